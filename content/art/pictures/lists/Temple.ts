/*
 * Makes three platforms from one dais prop under one camera; from platform_1 to platform_3 the
 * steps fall 3, 2, 1 and the lamps 6, 4, 1.
 */
import { dais } from '../../props/temples';
import { thing } from '../kinds';
import { FLAT } from '../moods';
import type { Photo, Pictures } from '../Picture';

const seat = (steps: number, rim: string, lamps: number): Photo =>
  thing([210, 90], [{ who: (s) => dais(s, steps, rim, lamps) }], {
    mood: FLAT,
    camera: { from: [0, 3, 8], look: [0, 0.3, 0], fov: 30 },
  });

export default {
  'Temple/platform_1.png': seat(3, '#ffc02a', 6),
  'Temple/platform_2.png': seat(2, '#c8d8f0', 4),
  'Temple/platform_3.png': seat(1, '#c87a48', 1),
} satisfies Pictures;
