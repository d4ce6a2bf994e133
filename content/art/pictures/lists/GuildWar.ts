/*
 * Renders one fortress three times, passing `fortress` the values 0, 1 and 2, while the file names
 * count from 1 to 3.
 */
import { fortress } from '../../props/temples';
import { thing } from '../kinds';
import { FLAT } from '../moods';
import type { Pictures } from '../Picture';

export default Object.fromEntries(
  [0, 1, 2].map((fallen) => [
    `GuildWar/challengeStar${fallen + 1}.png`,
    thing([120, 110], [{ who: (s) => fortress(s, fallen), turn: -16 }], {
      mood: FLAT,
      camera: { from: [0, 3.4, 8], look: [0, 1, 0], fov: 34 },
    }),
  ]),
) satisfies Pictures;
