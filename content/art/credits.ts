/** What the licences ask the game to say. The client shows this text in its settings. */
import { copyFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';

const ICONS = `Icons by Lorc, Delapouite, John Colburn, Felbrigg, John Redman, Carl Olsen, Sbed, PriorBlue, Willdabeast, Viscious Speed, Lord Berandas, Irongamer, HeavenlyDog and other contributors of https://game-icons.net
Licence: CC BY 3.0, https://creativecommons.org/licenses/by/3.0/
Changed: coloured, outlined and framed for this game.`;
const FONTS = `Fonts: ZCOOL QingKe HuangYou (The ZCOOL QingKe HuangYou Project Authors) and Noto Sans SC (Google), reduced to the characters used.
Licence: SIL Open Font License 1.1, see OFL-display.txt and OFL-text.txt beside the fonts.`;

/**
 * `out` must already contain a `font` folder, because neither writing nor copying creates folders
 * and both would reject. The text goes first, so a failed copy leaves `credits.txt` in place
 * without the licence files it points to.
 */
export async function writeCredits(out: string): Promise<void> {
  const need = createRequire(import.meta.url);
  await writeFile(join(out, 'credits.txt'), `${ICONS}\n\n${FONTS}\n`);
  // The first word of a pair ends up in the file name, so it has to agree with the
  // `OFL-display.txt` and `OFL-text.txt` that FONTS mentions.
  for (const [name, pack] of [
    ['display', 'zcool-qingke-huangyou'],
    ['text', 'noto-sans-sc'],
  ] as const)
    await copyFile(
      join(need.resolve(`@fontsource/${pack}/package.json`), '..', 'LICENSE'),
      join(out, 'font', `OFL-${name}.txt`),
    );
}
