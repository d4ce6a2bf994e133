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
/** What is written there in the font for titles, which is large. */
export const WELCOME_TITLES = new Set(list('welcomeTitles.txt'));
/** Titles up to the first fight. */
const TITLES = without(list('titles.txt'), WELCOME_TITLES);
/** All else that the screens up to there show. */
const FIRST = without(list('welcome.txt') + list('first.txt'), TITLES);
/** The game's other characters, the most frequent first, and everyday ones for what players write. */
const REST = without(list('often.txt') + everyday() + list('rare.txt'), TITLES, FIRST);

/** Few enough to arrive in a second when one of them is needed. */
const MOST = 280;
const parted = (signs: Set<string>): Set<string>[] =>
  Array.from({ length: Math.ceil(signs.size / MOST) }, (_, i) => new Set([...signs].slice(i * MOST, (i + 1) * MOST)));

/** The parts in which fonts follow those of the sign-in screen: first those up to the first fight. */
export const EARLY = [TITLES, ...parted(FIRST)];
export const LATE = parted(REST);

export function without(characters: Iterable<string>, ...others: Set<string>[]): Set<string> {
  return new Set([...characters].filter((each) => !others.some((other) => other.has(each))));
}
