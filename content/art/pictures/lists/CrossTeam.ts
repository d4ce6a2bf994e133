/*
 * Describes one wide scene and three task strips that differ only in colour. The first strip is a
 * photo and the other two are tinted copies of it, so a change to that photo shows in all three.
 * The tints are shared with the Thunder list.
 */
import { FEATURES } from '../../props/features';
import { armoury } from '../../props/ship';
import { copy } from '../kinds';
import type { Pictures } from '../Picture';
import { GOLD, VIOLET } from './Thunder';

const TASK: [number, number] = [676, 150];
/**
 * Copies ask for a full address, while keys go without `module/`. The key below is cut from this
 * text, so the two can't drift apart.
 */
const steel = 'module/CrossTeam/task_item_bg0.png';

export default {
  'CrossTeam/floor_bg.png': {
    size: [668, 284],
    mood: 'night',
    quality: 66,
    fog: [9, 24],
    paint: (p) =>
      p
        .sky([
          [0, '#0c1038'],
          [1, '#5a3a98'],
        ])
        .stars(110, 0.9)
        .planet(90, 70, 44, ['#ffe0b0', '#e8836a', '#4a2560'], '#ffe0c0'),
    actors: [{ who: FEATURES.trial, at: [0.9, 0, -1.4] }],
    ground: 'tower',
    lamps: [
      { at: [-2.2, 1.4, 0], reach: 3, strength: 1 },
      { at: [2.2, 1.4, 0], reach: 3, strength: 1 },
    ],
    camera: { from: [0, 1.5, 7], look: [0, 1.1, 0], fov: 26 },
    finish: { calm: 'bottom' },
  },
  [steel.slice('module/'.length)]: {
    size: TASK,
    mood: 'night',
    quality: 60,
    actors: [armoury],
    lamps: [{ at: [2.4, 1.6, 0.8], colour: '#8ac8ff', reach: 3, strength: 1 }],
    camera: { from: [0, 1.3, 8], look: [0, 1.3, 0], fov: 11 },
    finish: { edge: '#8ac8ff', grade: [1, 1, 0.9] },
  },
  'CrossTeam/task_item_bg1.png': copy(TASK, steel, { tint: VIOLET }),
  'CrossTeam/task_item_bg2.png': copy(TASK, steel, { tint: GOLD }),
} satisfies Pictures;
