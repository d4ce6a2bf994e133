import { fillPlaceholders } from '../values/placeholders';

/** Turns the texts of the source language into those that the player reads, and fills their placeholders. */
export class Lang {
  /** Source text to shown text; empty where the source language is played. */
  static texts: Record<string, string> = {};

  static get(text: string | null | undefined, ...values: unknown[]): string {
    if (!text) return '';
    const shown = Object.hasOwn(Lang.texts, text) ? Lang.texts[text]! : text;
    return fillPlaceholders(shown, values);
  }
}
