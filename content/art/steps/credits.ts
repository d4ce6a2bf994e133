/*
 * Writes a constant text of attributions to `credits.txt`, at the top of the folder of committed
 * files. The text lies in the step's only source, so editing it changes the hash and calls for a
 * new build. Saving overwrites the old file, hence nothing is cleared first.
 */
import type { Step } from './Step';
import { save } from './save';

const TEXT = `Icons by Lorc, Delapouite, John Colburn, Felbrigg, John Redman, Carl Olsen, Sbed, PriorBlue, Willdabeast, Viscious Speed, Lord Berandas, Irongamer, HeavenlyDog and other contributors of https://game-icons.net
Licence: CC BY 3.0, https://creativecommons.org/licenses/by/3.0/
Changed: coloured, outlined and framed for this game.

Fonts: ZCOOL QingKe HuangYou (The ZCOOL QingKe HuangYou Project Authors), Saira Condensed (The Saira Project Authors) and Noto Sans SC (The Noto Project Authors), reduced to the characters used.
Licence: SIL Open Font License 1.1, https://openfontlicense.org, also beside the fonts.
`;

/** What the licences ask the game to say; the settings show it. */
export const credits: Step = {
  sources: ['steps/credits.ts'],
  async build(files) {
    save(files, 'credits.txt', TEXT);
  },
};
