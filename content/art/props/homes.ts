/** Where the five races feel at home: grounds behind a hero, calm in the middle. */
import { SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { hoop, puff, put, rings } from './shapes';
import { lantern, pot } from './things';

const COPPER = { c: '#e08a4a', to: '#8a4438', surface: 'metal' } as const;

/** Clouds and slow bubbles of the dream sea. */
export function dreamSea(s: Scenery): void {
  // The big clouds stand at the sides, and the one at x = 0 lies low and further back, which
  // leaves the middle free for the hero. Height follows width at 0.6, so a new cloud needs only
  // its width.
  for (const [x, y, z, w, c] of [
    [-3.1, 0.1, -1, 1.8, '#c8a0ff'],
    [3.1, 0, -0.8, 1.9, '#b088f8'],
    [0, -0.5, -1.4, 2.2, '#a878f0'],
    [-3.4, 3.6, -2.4, 1.5, '#9a70e8'],
    [3.5, 3.9, -2.6, 1.5, '#b890ff'],
  ] as const)
    puff(s, [x, y, z], w, w * 0.6, { c, to: shadeOf(c, 0.5), edge: 0 }, 6);
  for (const [x, y, z, r] of [
    [-2.5, 2.5, 0, 0.44],
    [-3.2, 1.7, 0.4, 0.24],
    [2.6, 2.9, -0.4, 0.36],
    [3.1, 1.9, 0.2, 0.5],
    [-1.9, 3.8, -1.2, 0.28],
    [1.9, 4.1, -1.4, 0.42],
    [-1.5, 1.1, -0.6, 0.18],
    [1.6, 1.3, -0.4, 0.16],
  ] as const) {
    s.solid({ c: '#d8b8ff', to: '#8a5ae8', surface: 'jelly' }, (b) => b.ball([x, y, z], r, 'root'), 0.05);
    // The highlight sits up, left and to the front, about 0.965 r from the bubble's centre. With
    // its own radius of 0.13 r it breaks through the skin; for r = 0.5 it reaches to about 0.55. A
    // shorter offset would bury it in the jelly.
    s.solid(
      { c: '#ffffff', surface: 'glow' },
      (b) => b.ball([x - r * 0.4, y + r * 0.44, z + r * 0.76], r * 0.13, 'root'),
      0.02,
    );
  }
}

/** A service corridor: pipes and round lamps. */
export function corridor(s: Scenery): void {
  // Everything in this loop is built twice, with d mirroring x. Only the cross pipes after it span
  // both sides.
  for (const d of [-1, 1]) {
    for (const [i, [x, z, r]] of (
      [
        [2.3, -2.6, 0.2],
        [2.9, -1.6, 0.3],
        [3.5, -0.6, 0.36],
      ] as const
    ).entries()) {
      // The index i picks the colour of a pipe and later the shift of its clamps, so a fourth pipe
      // needs a fourth colour here.
      const c = ['#5a9ab8', '#3f7a9a', '#78b8c8'][i];
      s.column(
        [
          [d * x, -1, z],
          [d * x, 11, z],
        ],
        () => r,
        { c, to: shadeOf(c, 0.5), surface: 'metal' },
        6,
        SECTION.fine,
      );
      // The inner radius of 0.9 r lies inside the pipe and the outer one at 1.22 r stands out, so
      // each clamp grips without a gap. Adding i * 0.3 keeps clamps on neighbouring pipes from
      // lining up: the lowest are at 0.7, 1.0 and 1.3.
      for (const y of [0.7, 2.4, 4.2, 6.1, 7.9])
        s.put(
          { c: '#c8e8f0', to: '#5a8a9a', surface: 'metal' },
          put(hoop(20, r * 1.22, r * 0.9, 0.16), [d * x, y + i * 0.3, z]),
          30,
        );
    }
    for (const [y, z] of [
      [1.3, -3.3],
      [3.1, -3.3],
      [4.7, -3.3],
      [6.3, -3.3],
      [7.9, -3.3],
    ] as const) {
      // A helper for the lamp at hand: it closes over d, y and z, and turns the hoop to face the
      // viewer.
      const ring = (r: number, inner: number, h: number): ReturnType<typeof put> =>
        put(hoop(24, r, inner, h), [d * 1.45, y, z], [90, 0, 0]);
      s.put({ c: '#a8d0e0', surface: 'metal' }, ring(0.42, 0.32, 0.14), 30);
      // The glowing disc is 0.33 wide in radius and the hoop's opening 0.32, so no slit shows. It
      // is only 0.08 deep against 0.14 for the hoop, which leaves the light recessed.
      s.put(
        { c: '#a8fff4', surface: 'glow' },
        put(
          rings(20, [
            [0.33, 0],
            [0.28, 0.08],
          ]),
          [d * 1.45, y, z],
          [90, 0, 0],
        ),
        30,
      );
    }
  }
  // These heights alternate with those of the lamps (0.3, then a lamp at 1.3, then 2.2, then a
  // lamp at 3.1), and z = -3.7 keeps the pipes behind them. Change the two lists together.
  for (const y of [0.3, 2.2, 3.9, 5.4, 7.1, 8.8])
    s.column(
      [
        [-5, y, -3.7],
        [5, y, -3.7],
      ],
      () => 0.1,
      { c: '#2f6a88', to: '#1c4058', surface: 'metal' },
      4,
      SECTION.fine,
    );
}

/** A small shrine gate above golden clouds, paper lanterns at both sides. */
export function shrineGate(s: Scenery): void {
  const red = { c: '#e8583a', to: '#a8303a' } as const;
  for (const d of [-1, 1])
    s.column(
      [
        [d * 1.9, -0.6, -3],
        [d * 1.75, 4.1, -3],
      ],
      () => 0.19,
      red,
      4,
      SECTION.fine,
    );
  // The path of a crossbeam through three points, its ends lifted by h above the middle. beam(4.1,
  // 2.9, 0.3) is 4.1 high at the centre and 4.4 at x = 2.9 and -2.9; with h = 0 it is straight.
  const beam = (y: number, w: number, h: number): V3[] => [
    [-w, y + h, -3],
    [0, y, -3],
    [w, y + h, -3],
  ];
  s.column(beam(4.1, 2.9, 0.3), () => 0.2, red, 8, SECTION.square);
  s.column(beam(4.4, 3.05, 0.34), () => 0.13, { c: '#3a3a6a' }, 8, SECTION.square);
  s.column(beam(3.3, 2.3, 0), () => 0.13, red, 2, SECTION.square);
  // The plaque covers 3.42 to 4.02 in height, which fills the space between the straight lower
  // beam and the curved one above.
  s.put({ c: '#ffd06a', surface: 'metal' }, slab([0, 3.72, -2.9], [0.24, 0.3, 0.06], 0.03));
  for (const [x, y, z, k] of [
    [-2.9, 3.1, -0.8, 1],
    [-3.3, 1.7, 0.2, 1.2],
    [2.9, 3.3, -0.8, 1],
    [3.3, 1.9, 0.2, 1.2],
    [-2.2, 4.3, -1.6, 0.8],
    [2.2, 4.4, -1.6, 0.8],
  ] as const) {
    s.put(
      { c: '#ff9a3a', surface: 'glow' },
      put(
        rings(12, [
          [0.16, -0.36],
          [0.32, -0.18],
          [0.34, 0.1],
          [0.16, 0.34],
        ]),
        [x, y, z],
        [0, 0, 0],
        k,
      ),
      50,
    );
    // The offset is scaled by k just as put scales the shapes, so the caps stay at the ends of the
    // paper body whatever its size.
    for (const dy of [-0.4, 0.36])
      s.put(
        red,
        put(
          rings(12, [
            [0.18, 0],
            [0.18, 0.07],
          ]),
          [x, y + dy * k, z],
          [0, 0, 0],
          k,
        ),
      );
    s.column(
      [
        [x, y + 0.4, z],
        [x, 10, z],
      ],
      () => 0.012,
      { c: '#8a5a4a' },
      1,
    );
  }
  // These clouds lie in front of the gate and hide the feet of its posts.
  for (const [x, y, z, w] of [
    [-2.6, -0.4, -0.6, 1.9],
    [2.6, -0.4, -0.6, 1.9],
    [0, -0.8, -1.4, 2.2],
  ] as const)
    puff(s, [x, y, z], w, w * 0.6, { c: '#ffe8b8', to: '#e8a878', edge: 0 }, 6);
}

/** A hot world: glowing cracks in dark rock, copper pans and a pot on the fire. */
export function hotWorld(s: Scenery): void {
  for (let i = 0; i < 26; i++) {
    // Odd and even rocks go to opposite sides. Their centres keep at least 1.9 from the middle,
    // and since a rock can be about 1.27 wide in radius, some 0.6 on either side stays free.
    const d = i % 2 ? 1 : -1;
    // Each rock takes its random numbers in a fixed order: place, size, shade, then shape and
    // turn. One more draw anywhere changes every rock that follows.
    const [x, y, z] = [d * (1.9 + s.random() * 2.6), -0.6 + s.random() * 5, -1.4 - s.random() * 2];
    const r = 0.5 + s.random() * 0.6;
    const c = shadeOf('#8a4454', 0.8 + s.random() * 0.5);
    // s.random is handed to rings as a bare function, so it has to work without being called on s.
    s.put(
      { c, to: shadeOf(c, 0.4) },
      put(
        rings(
          7,
          [
            [r, -r],
            [r * 1.15, 0],
            [r * 0.5, r * 0.9],
          ],
          0.3,
          s.random,
        ),
        [x, y, z],
        [50, s.random() * 90, 0],
      ),
      6,
    );
  }
  // The two side cracks start exactly on points of the main one, [2.1, 0.6, -0.9] and [2.4, 2.2,
  // -1]. Move such a point in both lines, or the branch comes loose.
  for (const d of [-1, 1])
    for (const [k, line] of (
      [
        [
          [1.7, -0.4, -0.9],
          [2.1, 0.6, -0.9],
          [1.8, 1.3, -1],
          [2.4, 2.2, -1],
          [2.2, 3.4, -1.1],
        ],
        [
          [2.1, 0.6, -0.9],
          [2.9, 1.1, -0.8],
          [3.4, 2.1, -0.9],
        ],
        [
          [2.4, 2.2, -1],
          [3.1, 2.9, -1],
          [3.2, 4.2, -1.1],
        ],
      ] as V3[][]
    ).entries())
      s.column(
        line.map(([x, y, z]): V3 => [d * x, y, z]),
        (t) => (0.09 - k * 0.015) * (1.1 - t * 0.8),
        { c: '#ff9a3a', surface: 'glow' },
        10,
      );
  for (const [x, y] of [
    [-2.7, 3.9],
    [-3.4, 3.4],
    [2.7, 4.0],
    [3.4, 3.5],
  ] as const) {
    // The profile climbs the outside, crosses the rim and comes back down inside, which makes a
    // hollow pan. The turn of 90 degrees points its opening at the viewer.
    s.put(
      COPPER,
      put(
        rings(18, [
          [0.3, 0],
          [0.36, 0.1],
          [0.32, 0.1],
          [0.28, 0.03],
        ]),
        [x, y, -0.2],
        [90, 0, 0],
      ),
      30,
    );
    // The rod starts 0.34 above the pan's centre, just inside the rim radius of 0.36, so the two
    // touch.
    s.column(
      [
        [x, y + 0.34, -0.2],
        [x, y + 7, -0.2],
      ],
      () => 0.04,
      COPPER,
      1,
    );
  }
  pot(s, [-2.6, -0.1, 0.3], 1, '#c86a3a', '#ffb04a');
  lantern(s, [2.6, -0.1, 0.4], 0.8);
}
