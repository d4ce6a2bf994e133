/*
 * Exports a single 250 by 340 picture of the crystal stele, lit by an orange lamp and a blue one
 * placed higher.
 */
import { crystalStele } from '../../props/monuments';
import { thing } from '../kinds';
import type { Pictures } from '../Picture';

export default {
  'Stele/stele.png': thing([250, 340], crystalStele, {
    lamps: [
      { at: [-1.6, 1.6, 2.2], colour: '#ffb870', reach: 4, strength: 0.7 },
      { at: [0.6, 3.4, 1.6], colour: '#8ad8ff', reach: 3, strength: 0.8 },
    ],
    camera: { from: [0, 3.2, 9], look: [0, 1.9, 0], fov: 34 },
  }),
} satisfies Pictures;
