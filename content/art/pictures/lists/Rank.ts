/*
 * Describes a background and a title for each of five rankings. CARDS pairs a ranking's number
 * with its title and its photo, and the loop at the end files both under that number. The photos
 * pass through card, which fills in size, light, camera and a darkened right side. Their subjects
 * therefore stand mostly left of the middle.
 */
import { plate } from '../../geo/loft';
import type { Scenery } from '../../maps/scenery';
import { flag } from '../../props/features';
import { room } from '../../props/places';
import { put } from '../../props/shapes';
import { anvil } from '../../props/things';
import { word } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * Fields in photo replace the defaults whole, so a camera given there must be complete. Only
 * finish is merged, after the spread: a card that asks for halo or motes keeps the dark right
 * side, unless it brings a calm of its own.
 */
const card = (photo: Partial<Photo> & Pick<Photo, 'mood' | 'actors'>): Photo => ({
  size: [328, 214],
  quality: 72,
  light: [-0.3, 0.8, 0.6],
  fog: [9, 24],
  camera: { from: [0, 1.2, 6.2], look: [0.25, 0.85, 0], fov: 19 },
  ...photo,
  finish: { calm: [{ side: 'right', reach: 0.9, colour: '#0d1230', strength: 0.86 }], ...photo.finish },
});

/** Two blades, crossed over an anvil. */
function blades(s: Scenery): void {
  anvil(s);
  // The two passes mirror each other in x and in tilt. In depth they differ, z = 0.29 and z =
  // 0.39, which keeps one blade in front of the other where they cross.
  for (const d of [-1, 1]) {
    const blade: [number, number][] = [
      [-0.07, 0],
      [-0.07, 1.2],
      [0, 1.42],
      [0.07, 1.2],
      [0.07, 0],
    ];
    // Blade and guard are both modelled upright around the same origin and placed by this one
    // function, so the guard stays at the blade's foot whatever the tilt.
    const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> =>
      put(t, [d * -0.56, 0.66, 0.34 + d * 0.05], [0, 0, d * -42]);
    s.put({ c: '#f0f6ff', to: '#8a9cc8', surface: 'metal' }, o(plate(blade, 0.05, 0.02)), 20);
    s.put(
      { c: '#ffc84a', to: '#d8802a', surface: 'metal' },
      o(
        plate(
          [
            [-0.22, -0.05],
            [0.22, -0.05],
            [0.22, 0.04],
            [-0.22, 0.04],
          ],
          0.09,
          0.02,
        ),
      ),
      20,
    );
  }
}

/**
 * The key is the number in both file names, so changing it renames the pictures.
 */
const CARDS: Record<number, [name: string, photo: Photo]> = {
  1: [
    '战力排行',
    card({
      mood: 'hearth',
      actors: [{ who: blades, at: [-0.35, 0, 0] }],
      paint: (p) =>
        p.sky([
          [0, '#1c0c28'],
          [1, '#6a2a30'],
        ]),
      lamps: [{ at: [-0.35, 1.4, 1], colour: '#ff9a3a', reach: 2.6, strength: 1.4 }],
      finish: { halo: [0.4, 0.5], motes: 30 },
    }),
  ],
  4: [
    '竞技场排行',
    card({
      mood: 'arena',
      ground: 'arena',
      actors: [],
      // With no actors, the arena ground is the subject. The camera here therefore looks down from
      // 6.2 instead of the default height of 1.2.
      paint: (p) =>
        p.sky([
          [0, '#1c1040'],
          [1, '#8a4a98'],
        ]),
      lamps: [{ at: [-0.6, 1.2, 0], colour: '#ffe8b0', reach: 3.4, strength: 1.4 }],
      camera: { from: [0, 6.2, 7.4], look: [0.2, 0, -0.6], fov: 34 },
      finish: { rays: [{ from: [0.3, -0.1], colour: '#fff0c8', strength: 0.6, towards: 84, wide: 24 }] },
    }),
  ],
  6: [
    '联盟排行',
    card({
      mood: 'night',
      actors: [
        (s) => {
          room(s, 4, '#3a4480', '#3f4880', '#6a7ac0');
          // The flags stand 0.95 apart and end at x = 0.4, because the right side is darkened.
          for (const [x, c] of [
            [-1.5, '#e84a3a'],
            [-0.55, '#ffb02a'],
            [0.4, '#3a84e8'],
          ] as const)
            flag(s, [x, 0, -0.3], 1.6, c, 0.62);
        },
      ],
      lamps: [{ at: [-0.6, 0.2, 0.8], reach: 2.8, strength: 1.5 }],
    }),
  ],
  8: [
    '远征排行',
    card({
      mood: 'night',
      actors: [
        { who: 'lampWay', at: [-0.6, 0.5, 0] },
        { who: 'corvette', at: [-0.5, 0.55, -0.6], turn: 62, size: 0.7, shadow: false },
      ],
      paint: (p) =>
        p
          .sky([
            [0, '#0c1038'],
            [1, '#4a3f98'],
          ])
          .stars(70, 0.9),
    }),
  ],
  39: [
    '登塔排行',
    card({
      mood: 'night',
      actors: [{ who: 'tower', at: [-0.5, -0.4, 0] }],
      paint: (p) =>
        p
          .sky([
            [0, '#0c1038'],
            [1, '#4a4498'],
          ])
          .stars(60, 0.9),
      lamps: [{ at: [-0.5, 2.6, 1], reach: 2.4, strength: 1 }],
      camera: { from: [0.4, 0.1, 6.2], look: [0, 1.7, 0], fov: 34 },
    }),
  ],
};

const list: Pictures = {};
// Object.entries hands the numbers over as strings, which fit straight into the names: type 39
// yields bgtype39.jpg and type39.png.
for (const [type, [name, photo]] of Object.entries(CARDS)) {
  list[`Rank/bgtype${type}.jpg`] = photo;
  list[`Rank/type${type}.png`] = word([190, 54], name);
}
export default list;
