import { fillPlaceholders } from '../values/placeholders';
import { Lang } from './Lang';

/** Texts of the language map by their id, for those that stand nowhere in the code. */
export class Language {
  static getString(id: string): string | undefined {
    return Lang.cfg[id];
  }
  static getStringByParam(id: string, ...values: unknown[]): string {
    return Language.format(Language.getString(id), ...values);
  }
  static getArray(id: string): string[] {
    return Language.getString(id)?.split(',') ?? [];
  }
  /** Fills the placeholders of a text as it stands; a list among the values is one value. */
  static format(text: string | undefined, ...values: unknown[]): string {
    return fillPlaceholders(text ?? '', values.map(String));
  }
}
