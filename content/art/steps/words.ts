/*
 * Draws hero names, title names and the floor numbers 1 to 12 as lettering, encodes each as WebP
 * and hands it to save under its icon path. The glyphs for all these characters are opened once
 * beforehand, because every picture is drawn from that one set.
 */
import sharp from 'sharp';
import { heroRows, titleRows } from '../cast/rows';
import { openLetters, word } from '../title/letters';
import type { Step } from './Step';
import { clear, save } from './save';

/** From top to bottom, and the rim. */
const INK = ['#ffffff', '#e6f0ff', '#9cc0f8', '#3f6ad0'];
const GOLD = ['#fffdf0', '#ffe08a', '#ff9a3a', '#a8541c'];
const VIOLET = ['#ffffff', '#f0d0ff', '#b070f0', '#5a2ca8'];
const TITLES = [INK, GOLD, VIOLET];

/** Names and titles as lettering. */
export const words: Step = {
  sources: ['title/letters.ts', 'steps/words.ts'],
  facts: () => [heroRows(), titleRows()],
  async build(files) {
    clear(files, 'icon/name', 'icon/dress/3', 'icon/number');
    const [heroes, titles] = [heroRows(), titleRows()];
    const characters = [...heroes, ...titles].map((row) => row.name).join('');
    const letters = await openLetters(`${characters}0123456789第层`);
    const write = async (name: string, text: string, size: number, inks: string[]): Promise<void> =>
      save(
        files,
        `icon/${name}.png`,
        await sharp(word(letters, text, size, inks))
          .webp({ quality: 82, effort: 6 })
          .toBuffer(),
      );
    for (const { icon, name } of heroes) await write(`name/${icon}`, name, 52, INK);
    // Titles take their inks in runs of eight: index 7 gives 0 (INK), 8 gives 1 (GOLD), 16 gives 2
    // (VIOLET), and 24 wraps round to INK.
    for (const [i, { icon, name }] of titles.entries())
      await write(`dress/3/${icon}`, name, 34, TITLES[Math.floor(i / 8) % 3]);
    for (let floor = 1; floor <= 12; floor++) await write(`number/num${floor}`, String(floor), 64, GOLD);
  },
};
