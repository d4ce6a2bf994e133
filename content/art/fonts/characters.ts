/** Which characters the fonts hold. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const list = (file: string): string => readFileSync(join(import.meta.dirname, file), 'utf8').replace(/\s/g, '');

export const LATIN = new Set(Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)));

/** The font that we cut has none of these; the browser draws them in another. */
const LACKING = /[毖谰耪锨]/g;
/** The everyday characters (first level of GB 2312), for text that nobody knows beforehand, such as chat. */
function everyday(): string {
  const decoder = new TextDecoder('gb2312');
  let out = '';
  for (let row = 0xb0; row <= 0xd7; row++) {
    for (let cell = 0xa1; cell <= (row === 0xd7 ? 0xf9 : 0xfe); cell++) out += decoder.decode(Uint8Array.of(row, cell));
  }
  return out.replace(LACKING, '');
}

/** What the sign-in screen shows. */
export const WELCOME = new Set([...LATIN, ...list('welcome.txt')]);
/** All that the screens up to the home screen show besides. */
export const FIRST = without(list('first.txt'), WELCOME);
/** Everyday characters and the rare ones of the game's own texts. */
export const REST = without(everyday() + list('rare.txt'), WELCOME, FIRST);

export function without(characters: Iterable<string>, ...others: Set<string>[]): Set<string> {
  return new Set([...characters].filter((each) => !others.some((other) => other.has(each))));
}
