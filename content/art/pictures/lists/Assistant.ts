/*
 * Describes two scenes of the same width, each built from a single prop with lamps around it. Both
 * carry a camera, so list.ts counts them among the photos, and both keep the bottom calm.
 */
import { breakfast, feast } from '../../props/ship';
import type { Pictures } from '../Picture';

/**
 * The keys go without `module/`, which addressOf puts before names that don't begin with `icon/`
 * or `spine/`.
 */
export default {
  // confetti and lanterns at both sides of whoever celebrates
  'Assistant/bgUp.png': {
    size: [616, 764],
    mood: 'hearth',
    quality: 66,
    fog: [9, 22],
    actors: [feast],
    lamps: [
      { at: [0, 2.4, 0], colour: '#ffc080', reach: 5.4, strength: 1 },
      { at: [-2.3, 1.4, 0.8], reach: 2.4, strength: 0.9 },
      { at: [2.3, 1.4, 0.8], reach: 2.4, strength: 0.9 },
    ],
    camera: { from: [0, 1.9, 8], look: [0, 2.1, 0], fov: 40 },
    finish: { blur: 0.002, halo: [0.5, 0.5], corners: 0.7, calm: 'bottom' },
  },
  'Assistant/bgReward.png': {
    size: [616, 544],
    mood: 'day',
    quality: 66,
    fog: [9, 30],
    light: [0.4, 0.8, 0.5],
    actors: [breakfast],
    lamps: [
      { at: [0, 2.4, -0.7], colour: '#ffe8c0', reach: 3.4, strength: 0.6 },
      { at: [-1.6, 1.4, 0.5], reach: 1.6, strength: 0.8 },
    ],
    camera: { from: [0, 2.3, 6.2], look: [0, 1.3, 0], fov: 33 },
    finish: { halo: [0.5, 0.24], corners: 0.3, calm: 'bottom' },
  },
} satisfies Pictures;
