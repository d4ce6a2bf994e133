/** One banner a contest between servers. */

import { plate } from '../../geo/loft';
import type { Painting } from '../../maps/Painting';
import { type Scenery, slab } from '../../maps/scenery';
import { BADGES, badge } from '../../props/emblems';
import { FEATURES } from '../../props/features';
import { gem, hoop, put } from '../../props/shapes';
import { dais } from '../../props/temples';
import { banner } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * Passed on by contest for each entry, so the list itself names no size.
 */
const SIZE: [number, number] = [680, 234];

/**
 * Returns a painter that remembers its colours, because `paint` is given the painting alone.
 * `sky('#140c30', '#5a2f86', '#e8709a', 60)` sets the three colours at 0, 0.6 and 1 and then adds
 * 60 stars.
 */
const sky =
  (above: string, middle: string, below: string, stars: number) =>
  (p: Painting): void => {
    p.sky([
      [0, above],
      [0.6, middle],
      [1, below],
    ]).stars(stars, 0.7);
  };
/**
 * Stands between banner and the entries. An entry's own camera or quality wins, while `finish` is
 * merged twice: `{ halo: [0.74, 0.3] }` gains 16 motes here and the calm left side in banner. Mood
 * and actors have no default, and the type demands them.
 */
const contest = ({ finish, ...rest }: Parameters<typeof banner>[1]): Photo =>
  banner(SIZE, {
    quality: 62,
    camera: { from: [-0.8, 1.1, 6.3], look: [-0.8, 1, 0], fov: 24 },
    ...rest,
    finish: { motes: 16, ...finish },
  });

/**
 * `as const` keeps `surface` the literal 'metal' instead of a plain string.
 */
const GOLD = { c: '#ffd05a', to: '#e08a2a', surface: 'metal' } as const;

/** A crown on its cushion. */
function crown(s: Scenery): void {
  s.put({ c: '#c8283e', to: '#7a1430' }, slab([0, 0.18, 0], [0.62, 0.18, 0.62], 0.14, 3), 60);
  s.put(GOLD, put(hoop(32, 0.5, 0.43, 0.2), [0, 0.36, 0]), 30);
  // Eight points stand on a circle of radius 0.47, between the band's 0.5 and 0.43. At i = 2 the
  // angle is a quarter turn, so the point sits at x 0.47 and z 0, turned by 90 degrees to face
  // outwards.
  for (let i = 0; i < 8; i++) {
    // Sine and cosine take radians, while the turns below are in degrees, hence `i * 45` for the
    // same angle.
    const a = (i / 8) * Math.PI * 2;
    const [x, z] = [Math.sin(a) * 0.47, Math.cos(a) * 0.47];
    const point = plate(
      [
        [-0.19, 0],
        [0, 0.46],
        [0.19, 0],
      ],
      0.06,
    );
    s.put(GOLD, put(point, [x, 0.54, z], [0, i * 45, 0]), 20);
    s.solid({ c: '#e8385a', edge: 0 }, (b) => b.ball([x, 1.02, z], 0.07, 'root'), 0.02);
    // The factor 1.08 moves the gem out to about 0.51, just past the band's outer 0.5, so that it
    // isn't buried in the metal.
    gem(s, [x * 1.08, 0.46, z * 1.08], 0.15, i % 2 ? '#3a8cf8' : '#18c878', [90, i * 45, 0]);
  }
}

/**
 * `who` takes a name or a function that builds into the scene. Dais and badge need further
 * arguments and are wrapped for that; `crown` takes the scene alone and is passed as it is.
 */
export default {
  'CrossBattle/crossLadder.png': contest({
    mood: 'dusk',
    paint: sky('#141a5c', '#6a4ab0', '#f08a9a', 90),
    actors: [
      { who: FEATURES.ladder, at: [0.9, 0.3, -0.8], size: 0.64 },
      { who: 'corvette', at: [0.3, 0.95, 0.6], turn: 58, lean: [4, -10], size: 0.66, shadow: false },
    ],
    lamps: [{ at: [2.4, 1.6, 0.6], reach: 2.6, strength: 1 }],
  }),
  'CrossBattle/weekChampion.png': contest({
    mood: 'arena',
    ground: 'arena',
    paint: sky('#140c30', '#5a2f86', '#e8709a', 60),
    actors: [
      { who: (s) => dais(s, 2, '#ffc84a', 5), at: [1.2, 0, -0.3], size: 0.8 },
      {
        who: '陆远',
        at: [1.2, 0.27, -0.2],
        turn: 8,
        size: 1.16,
        face: 'shout',
        pose: { handL: [0.34, 0.85, 0.2] },
      },
    ],
    lamps: [{ at: [1.6, 2, 1.2], colour: '#ffe0a0', reach: 3, strength: 1.2 }],
    finish: { halo: [0.74, 0.3] },
  }),
  'CrossBattle/grad.png': contest({
    mood: 'night',
    paint: sky('#0c1038', '#3a3a8c', '#7a4ab0', 120),
    actors: [
      { who: (s) => badge(s, BADGES.badge5), at: [-0.1, 0.35, -0.9], turn: 16, size: 0.6, shadow: false },
      { who: (s) => badge(s, BADGES.badge6), at: [2.34, 0.35, -0.9], turn: -16, size: 0.6, shadow: false },
      { who: (s) => badge(s, BADGES.badge7), at: [1.1, 0.1, 0], turn: -6, size: 0.84, shadow: false },
    ],
    lamps: [{ at: [1.6, 1.8, 1.6], colour: '#ffd88a', reach: 3, strength: 0.8 }],
    finish: { halo: [0.74, 0.45] },
  }),
  'CrossBattle/crossArena.png': contest({
    mood: 'arena',
    ground: 'arena',
    paint: sky('#1c1040', '#7a3a8a', '#ff9a8a', 50),
    actors: [
      { who: '雷虎', at: [0.36, 0, 0.5], turn: 66, clip: 'attack', time: 0.4, face: 'shout' },
      { who: '烬川', at: [1.84, 0, 0.5], turn: -50, clip: 'attack', time: 0.5, face: 'shout' },
      { who: '橘晴', at: [-0.4, 0, -0.9], turn: 60, clip: 'run', time: 0.2, face: 'shout' },
      { who: '炉骨', at: [2.66, 0, -0.9], turn: -50, clip: 'run', time: 0.2, face: 'shout' },
    ],
    lamps: [{ at: [1.1, 1.3, 0.8], colour: '#ffe0a0', reach: 2.2, strength: 1.3 }],
    effects: [{ name: 'hit_cut', race: 'god', at: [1.08, 1, 0.6], age: 0.2, size: 0.5 }],
  }),
  'CrossBattle/peakChampion.png': contest({
    mood: 'brass',
    paint: sky('#1c0c38', '#8a4a6a', '#ffc07a', 70),
    actors: [
      { who: (s) => dais(s, 4, '#ffc84a', 7), at: [1.15, -0.1, -0.4], size: 0.86 },
      { who: crown, at: [1.15, 0.5, -0.4], turn: 12, size: 1.1 },
    ],
    lamps: [{ at: [1, 1.9, 1], colour: '#ffd06a', reach: 3, strength: 0.9 }],
    finish: { halo: [0.74, 0.3] },
  }),
} satisfies Pictures;
