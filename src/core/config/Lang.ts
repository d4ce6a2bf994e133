import { Paramas } from '../run/Paramas';
import { fillPlaceholders } from '../values/placeholders';
import { ConfigMgr } from './ConfigMgr';

/** The platform on which the source language is played. */
const SOURCE_LANGUAGE = '默认';

/** Turns the texts of the source language into those that the player reads, and fills their placeholders. */
export class Lang {
  private static map?: Record<string, string>;

  /** Source text to shown text; empty until the client's settings are there. */
  static get cfg(): Record<string, string> {
    Lang.map ??= ConfigMgr.clientCfg<Record<string, string>>('language');
    return Lang.map ?? {};
  }

  static get(text: string | null | undefined, ...values: unknown[]): string {
    if (!text) return '';
    const translated = Paramas.platform !== SOURCE_LANGUAGE && Object.hasOwn(Lang.cfg, text);
    return fillPlaceholders(translated ? Lang.cfg[text]! : text, values);
  }
}
