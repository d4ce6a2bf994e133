/*
 * Describes a single picture of robotEgg, slightly turned, between a warm lamp on the left and a
 * cool one low in front.
 */
import { robotEgg } from '../../props/egg';
import { thing } from '../kinds';
import type { Pictures } from '../Picture';

export default {
  'Robot/egg.png': thing([290, 320], [{ who: robotEgg, turn: -14 }], {
    lamps: [
      { at: [-1.6, 1.6, 2.2], colour: '#ffb870', reach: 4, strength: 0.7 },
      { at: [0.4, 0.2, 1.6], colour: '#7af0ff', reach: 2, strength: 0.6 },
    ],
    camera: { from: [0, 1.7, 6.2], look: [0, 0.74, 0], fov: 16 },
  }),
} satisfies Pictures;
