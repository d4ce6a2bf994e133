/** The seas of the world map, each on its islands; `harbour` in `places.ts` is the first one. */
import { plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { gem, hoop, house, island, lampTower, puff, put, rings } from './shapes';
import { crate, lantern } from './things';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;

/**
 * `w` is the half width; the height is 0.62 of it. With six balls puff adds three more in an upper
 * row, so a cloud is nine balls.
 */
function clouds(s: Scenery, c: string, places: [x: number, y: number, z: number, w: number][]): void {
  for (const [x, y, z, w] of places) puff(s, [x, y, z], w, w * 0.62, { c, to: shadeOf(c, 0.66), edge: 0 }, 6);
}
/**
 * Low clouds in front of the islands, shared by two of the seas; a change here shows in both.
 */
const UNDER: [number, number, number, number][] = [
  [-2.4, -1.5, 1.2, 1.1],
  [2.2, -1.7, 1.4, 1.3],
  [0.2, -2.2, 0.8, 0.9],
];

function ball(s: Scenery, at: V3, r: number, c: string, surface: 'matte' | 'glow' | 'jelly' | 'gem' = 'matte'): void {
  s.solid({ c, to: surface === 'glow' ? undefined : shadeOf(c, 0.6), surface }, (b) => b.ball(at, r, 'root'), r * 0.14);
}

/**
 * A six-sided crystal standing on `at`, widest at 0.3 of its height and closing to 0.01 at the
 * tip. The twist comes from the place, 70 degrees for a unit of x, so neighbours show different
 * faces without drawing a random number. `lean` is in degrees about z; put turns about z last, so
 * the twist does not change its direction, and a positive lean tips towards -x.
 */
function spire(s: Scenery, at: V3, h: number, w: number, c: string, lean = 0): void {
  s.put(
    { c: shadeOf(c, 1.1), to: shadeOf(c, 0.5), surface: 'gem' },
    put(
      rings(6, [
        [w * 0.7, 0],
        [w, h * 0.3],
        [w * 0.76, h * 0.74],
        [0.01, h],
      ]),
      at,
      [0, at[0] * 70, lean],
    ),
    4,
  );
}

/** Storm clouds around a narrow gate; behind it a burning star in a ring of mirrors. */
export function stormGate(s: Scenery): void {
  // Both sides come from the same numbers, with `d` flipping x. Pillar shades and bumps are drawn
  // anew from s.random, so the halves match in layout, not in detail.
  for (const d of [-1, 1]) {
    island(s, [d * 1.55, -0.3, 0.5], 1.25, '#6a86b8', '#5a5490');
    // The tallest pillar stands innermost. With radius 0.46 at x = 1 the gap at the foot is about
    // 1.08, and the outward lean of 6 degrees carries its top, 3.1 up, another 0.32 away from the
    // middle.
    for (const [x, h, w] of [
      [1.0, 3.1, 0.46],
      [1.55, 2.2, 0.42],
      [2.05, 1.4, 0.36],
    ] as const)
      s.put(
        { c: shadeOf('#8a8cc8', 0.9 + s.random() * 0.2), to: '#4a4688' },
        put(
          rings(
            7,
            [
              [w, 0],
              [w * 0.86, h * 0.5],
              [w * 0.6, h * 0.9],
              [w * 0.2, h],
            ],
            0.16,
            s.random,
          ),
          [d * x, -0.25, 0.4],
          [0, 0, d * -6],
        ),
        8,
      );
    lantern(s, [d * 0.95, 1.6, 1.05], 0.5);
    s.column(
      [
        [d * 2.9, 3.2, 0.8],
        [d * 2.6, 2.5, 0.9],
        [d * 2.95, 2.1, 0.9],
        [d * 2.6, 1.2, 1],
      ],
      (t) => 0.07 * (1.1 - t),
      { c: '#a8f0ff', surface: 'glow' },
      6,
    );
  }
  ball(s, [0, 2.5, -2.4], 0.85, '#ff9a3a', 'glow');
  s.put(GOLD, put(hoop(40, 1.75, 1.66, 0.1), [0, 2.5, -2.3], [90, 0, 0]), 30);
  for (let i = 0; i < 8; i++) {
    // The 0.39 is about half a step, so no mirror stands right at the top.
    const a = (i / 8) * 6.283 + 0.39;
    // The angle runs clockwise from the top while put turns the other way about z, hence the
    // minus; it points the long side outwards. For the first mirror 0.39 becomes about -22
    // degrees.
    s.put(
      { c: '#e8f8ff', to: '#8ac0f0', surface: 'metal' },
      put(
        slab([0, 0, 0], [0.24, 0.36, 0.05], 0.03),
        [Math.sin(a) * 1.7, 2.5 + Math.cos(a) * 1.7, -2.2],
        [0, 0, (-a / 6.283) * 360],
      ),
    );
  }
  clouds(s, '#7a88d8', [
    [-3.0, -0.3, 0.4, 1.5],
    [3.0, -0.3, 0.4, 1.5],
    [-2.9, 2.7, -0.2, 1.3],
    [2.9, 2.8, -0.2, 1.3],
    [-1.1, -1.4, 1.5, 1.2],
    [1.2, -1.5, 1.5, 1.2],
  ]);
}

/** A long coast with the great lamp tower at its end. */
export function longCoast(s: Scenery): void {
  // The islands rise from -0.3 to 0 and widen towards the right. The heights of the houses and
  // lanterns are chosen to match, so moving an island means moving what stands on it.
  for (const [x, y, z, r] of [
    [-2.7, -0.3, 0.9, 1.3],
    [-1.0, -0.15, 0.3, 1.6],
    [1.3, 0, -0.4, 1.9],
  ] as const)
    island(s, [x, y, z], r, '#8acf78', '#a88a98');
  for (const [x, z, r] of [
    [-2.2, 1.9, 1.0],
    [0.2, 1.5, 1.2],
    [-3.2, 1.7, 0.6],
  ] as const)
    s.put(
      { c: '#ffe8b8', to: '#d8a888' },
      put(
        rings(14, [
          [r, -0.2],
          [r * 1.02, -0.06],
          [r * 0.9, 0],
        ]),
        [x, -0.2, z - 0.7],
      ),
      40,
    );
  lampTower(s, [1.7, 0.05, -0.6], 3.9);
  for (const [x, y, z, w, c, t] of [
    [0.5, 0.05, 0.2, 0.56, '#e0603a', 14],
    [-0.5, -0.1, 0.4, 0.5, '#3a78d8', -10],
    [-1.5, -0.1, 0.4, 0.5, '#e8a03a', 20],
    [-2.5, -0.26, 0.8, 0.46, '#3aa88a', 6],
    [1.3, 0.05, 0.7, 0.5, '#b04a8a', -16],
  ] as const)
    house(s, [x, y, z], [w, w * 0.8, w * 0.8], '#f8ead0', c, t);
  for (let i = 0; i < 7; i++) lantern(s, [-3.2 + i * 0.66, -0.16 + i * 0.03, 1.35 - i * 0.02], 0.3);
  clouds(s, '#ffffff', [
    [-3.0, -1.5, 1.6, 0.9],
    [2.6, -1.5, 1.0, 1.2],
    [0, -1.9, 1.4, 1.0],
  ]);
}

/** A valley of crystals, a sleeping town, and two moons. */
export function echoValley(s: Scenery): void {
  // The grass in the middle of an island lies about 0.045 of its radius above `at`, here near
  // 0.11, so the houses at 0.1 are sunk a hair and no gap shows.
  island(s, [0, 0, 0], 2.5, '#7a6ad0', '#5a4a98');
  island(s, [-3.2, -0.5, 0.6], 0.9, '#7a6ad0', '#5a4a98');
  island(s, [3.25, -0.6, 0.2], 0.95, '#7a6ad0', '#5a4a98');
  // Crystals more than 3 from the middle in x belong to the side islands and start at -0.5; the
  // others start at 0. So x = -3.3 gives -0.5 and x = 2.1 gives 0. A side island moved closer than
  // that would need another test.
  for (const [x, z, h, w, c, lean] of [
    [-1.5, -0.9, 2.6, 0.36, '#3ac0e8', 10],
    [-1.0, -1.2, 1.7, 0.3, '#8a6af0', -8],
    [-2.0, -0.4, 1.5, 0.28, '#5a90f8', 18],
    [1.6, -1.0, 2.9, 0.4, '#b05af0', -8],
    [2.1, -0.5, 1.7, 0.3, '#3ac0e8', -20],
    [1.0, -1.4, 1.6, 0.28, '#5a90f8', 6],
    [-3.3, 0.5, 1.1, 0.24, '#b05af0', 6],
    [3.3, 0.1, 1.2, 0.24, '#3ac0e8', -6],
  ] as const)
    spire(s, [x, Math.abs(x) > 3 ? -0.5 : 0, z], h, w, c, lean);
  for (const [x, z, w, t] of [
    [-0.6, 0.2, 0.6, 12],
    [0.3, 0.0, 0.7, -8],
    [0.9, 0.6, 0.54, -20],
    [-0.2, 0.95, 0.5, 8],
    [-1.2, 0.8, 0.5, 24],
  ] as const)
    house(s, [x, 0.1, z], [w, w * 0.8, w * 0.8], '#c8c0f0', '#3f3a90', t);
  ball(s, [-2.7, 2.9, -1.4], 0.6, '#fff0d0');
  ball(s, [0.1, 3.5, -1.6], 0.4, '#ffc8e8');
  clouds(s, '#b8a8f0', UNDER);
}

/** A dark theatre, a whale under black water, and a garden that hangs upside down. */
export function lostDeep(s: Scenery): void {
  island(s, [-1.7, 0.1, -0.3], 1.7, '#4a5a98', '#3a3468');
  // the stage
  for (const d of [-1, 1])
    s.column(
      [
        [-1.7 + d * 0.95, 0.15, -0.2],
        [-1.7 + d * 0.95, 1.7, -0.2],
      ],
      () => 0.13,
      { c: '#e8dcc8', to: '#8a80a8' },
      3,
      SECTION.fine,
    );
  s.put({ c: '#8a3a6a', to: '#4a1a48' }, slab([-1.7, 0.95, -0.6], [0.95, 0.8, 0.12], 0.04));
  // Six strips, 0.32 apart from -2.5 to -0.9, are centred on the stage at -1.7. The outermost hang
  // down to 0.2, the middle two to 0.24.
  for (let i = 0; i < 6; i++)
    s.column(
      [
        [-2.5 + i * 0.32, 1.7, -0.42],
        [-2.5 + i * 0.32, 0.25 + Math.abs(i - 2.5) * -0.02, -0.42],
      ],
      () => 0.13,
      { c: i % 2 ? '#d8385a' : '#b82a4a', to: '#6a1a3a' },
      2,
      SECTION.fine,
    );
  s.put(
    { c: '#f0e0c8', to: '#a898b8' },
    put(
      plate(
        [
          [-1.35, 0],
          [0, 0.62],
          [1.35, 0],
        ],
        0.5,
        0.04,
      ),
      [-1.7, 1.75, -0.3],
    ),
    20,
  );
  s.put(GOLD, put(hoop(20, 0.17, 0.1, 0.06), [-1.7, 1.95, -0.02], [90, 0, 0]), 30);
  for (const [x, z] of [
    [-2.6, 0.55],
    [-1.7, 0.85],
    [-0.8, 0.55],
  ] as const)
    lantern(s, [x, 0.16, z], 0.34);
  // black water with the whale
  s.put(
    { c: '#141c48', to: '#0a0e2c', surface: 'metal' },
    put(
      rings(28, [
        [0.3, -1.1],
        [1.5, -0.5],
        [1.95, -0.1],
        [1.85, 0],
      ]),
      [1.9, -0.7, 1.0],
    ),
    40,
  );
  // Body, tail and both flukes go into one solid. The flukes start at the same point just inside
  // the tail's end, so they join it; move that point along with the tail. The body is centred at
  // -0.62, a little over the water's top at -0.7, so more than half of it shows.
  s.solid(
    { c: '#6ab0f0', to: '#2a4a98' },
    (b) =>
      b
        .ball([1.7, -0.62, 1.2], [0.95, 0.44, 0.5], 'root')
        .cone([2.4, -0.5, 1.1], [3.15, 0.0, 0.9], 0.24, 0.08, 'root')
        .cone([3.12, -0.04, 0.9], [2.78, 0.36, 1.0], 0.1, 0.05, 'root')
        .cone([3.12, -0.04, 0.9], [3.56, 0.3, 0.8], 0.1, 0.05, 'root'),
    0.05,
    0.1,
  );
  for (const z of [1.62]) ball(s, [1.12, -0.48, z], 0.06, '#fff0a0', 'glow');
  // Lies 0.01 above the water's top, so that the two surfaces do not coincide.
  s.put({ c: '#a8e8ff', surface: 'glow' }, put(hoop(30, 1.5, 1.46, 0.02), [1.9, -0.69, 1.0]));
  // the garden
  const hang = (t: ReturnType<typeof rings>): ReturnType<typeof rings> => put(t, [1.8, 2.75, -1.2], [180, 0, 0]);
  // Built the right way up and flipped by `hang` as a finished mesh. That is a turn of 180
  // degrees, not a mirroring, so the faces still look outwards; the lowest row, at -0.8, ends up
  // on top at 3.55.
  s.put(
    { c: '#6a5a98', to: '#3f3470' },
    hang(
      rings(
        12,
        [
          [0.1, -0.8],
          [0.7, -0.5],
          [1.35, -0.05],
        ],
        0.14,
        s.random,
      ),
    ),
    8,
  );
  s.put(
    { c: '#5ac88a', to: '#2a7a6a' },
    hang(
      rings(16, [
        [1.38, -0.1],
        [1.3, 0.1],
      ]),
    ),
    40,
  );
  // These trees do not go through `hang`, so they are given in world places and grow by
  // subtracting: a trunk goes from 2.7 down by `h`. The turf's surface is near 2.65, so the upper
  // ends are buried.
  for (const [x, z, h] of [
    [-0.7, 0.2, 0.6],
    [0.1, 0.5, 0.8],
    [0.8, 0.1, 0.55],
    [-0.1, -0.4, 0.5],
  ] as const) {
    s.column(
      [
        [1.8 + x, 2.7, -1.2 + z],
        [1.8 + x, 2.7 - h, -1.2 + z],
      ],
      () => 0.06,
      { c: '#8a5a5a' },
      1,
    );
    // The crown's colour follows from the trunk's length: 0.8 gives 8 % 4 = 0, the first; 0.6
    // gives 6 % 4 = 2, the third. 0.55 rounds up to 6 and shares that colour.
    ball(s, [1.8 + x, 2.55 - h, -1.2 + z], 0.34, ['#ff8ab8', '#6ad88a', '#ffc06a', '#8ac0ff'][Math.round(h * 10) % 4]);
  }
  clouds(s, '#5a68b8', [
    [-2.9, -1.3, 0.9, 1.0],
    [-0.8, -1.7, 1.2, 1.0],
  ]);
}

/** Mines in glittering dust, an empty throne, and dawn behind it. */
export function dawnSea(s: Scenery): void {
  island(s, [0, 0, 0], 2.3, '#ffc890', '#b0707a');
  island(s, [-3.1, -0.5, 0.7], 1.0, '#ffc890', '#b0707a');
  island(s, [3.1, -0.6, 0.5], 1.05, '#ffc890', '#b0707a');
  // the sun
  s.put(
    { c: '#f0701c', surface: 'glow' },
    put(
      rings(36, [
        [2.1, 0],
        [2.05, 0.06],
      ]),
      [0, 1.1, -2.6],
      [90, 0, 0],
    ),
    40,
  );
  // steps and throne
  for (const [i, r] of [1.25, 0.95, 0.66].entries())
    s.put(
      { c: '#fff0dc', to: '#c89aa8' },
      put(
        rings(20, [
          [r, 0],
          [r, 0.16],
        ]),
        [0, 0.08 + i * 0.16, -0.1],
      ),
      30,
    );
  s.put({ c: '#e05a6a', to: '#8a2a4a' }, slab([0, 0.82, -0.05], [0.3, 0.1, 0.28], 0.05));
  s.put({ c: '#e05a6a', to: '#8a2a4a' }, slab([0, 1.42, -0.32], [0.26, 0.6, 0.05], 0.04));
  s.put(
    GOLD,
    put(
      plate(
        [
          [-0.42, 0],
          [-0.42, 1.5],
          [-0.24, 1.34],
          [0, 1.78],
          [0.24, 1.34],
          [0.42, 1.5],
          [0.42, 0],
        ],
        0.1,
        0.03,
      ),
      [0, 0.6, -0.42],
    ),
    20,
  );
  for (const d of [-1, 1]) s.put(GOLD, slab([d * 0.38, 0.92, -0.05], [0.07, 0.16, 0.3], 0.03));
  // The quarter turn makes the stone's table face forwards instead of up.
  gem(s, [0, 2.12, -0.32], 0.26, '#e8305a', [90, 0, 0]);
  for (const [x, y, z, h, w, c, lean] of [
    [-1.7, 0.05, 0.3, 1.1, 0.24, '#ff8a5a', 12],
    [-1.35, 0.05, 0.8, 0.7, 0.2, '#ff6aa8', -8],
    [1.7, 0.05, 0.4, 1.2, 0.25, '#ffb03a', -12],
    [1.3, 0.05, 0.95, 0.7, 0.2, '#ff8a5a', 10],
    [-3.2, -0.45, 0.6, 1.0, 0.24, '#ffb03a', 8],
    [3.2, -0.55, 0.4, 0.9, 0.22, '#ff6aa8', -8],
  ] as const)
    spire(s, [x, y, z], h, w, c, lean);
  crate(s, [-2.75, -0.46, 1.1], 0.34);
  crate(s, [2.7, -0.56, 0.95], 0.34);
  lantern(s, [-0.8, 0.1, 1.1], 0.4);
  lantern(s, [0.8, 0.1, 1.1], 0.4);
  clouds(s, '#ffe0d0', UNDER);
}

/** An island that somebody has only half drawn, on empty paper. */
export function undrawnSea(s: Scenery): void {
  // the sheet
  s.put({ c: '#fff8ea', to: '#e0d0c8' }, put(slab([0, 0, 0], [3.4, 0.05, 2.3], 0.02, 4), [0, -0.35, 0.2], [0, -6, 0]));
  island(s, [-0.75, 0.1, 0], 1.45, '#6ad07a', '#8a7ac0');
  house(s, [-1.2, 0.15, 0.1], [0.62, 0.5, 0.5], '#fff0d8', '#e0603a', 14);
  lampTower(s, [-0.5, 0.15, -0.5], 2.5);
  ball(s, [-1.8, 0.55, -0.3], 0.34, '#5ac86a');
  // the other half is only lines
  const ink = { c: '#4a5690' } as const;
  // The width stays the same along the line, and the last argument grows with the points: 5 points
  // pass 10.
  const line = (points: V3[], w = 0.028): void => s.column(points, () => w, ink, points.length * 2);
  // Part of an ellipse, 2.3 by 1.7: `a` goes from -0.3 to 3.4, from the front round the right side
  // to the back. At -0.24 the line stays just over the sheet, whose top is at -0.3.
  line(
    Array.from({ length: 14 }, (_, i): V3 => {
      const a = -0.3 + (i / 13) * 3.7;
      return [-0.6 + Math.sin(a) * 2.3, -0.24, 0.1 + Math.cos(a) * 1.7];
    }),
  );
  line([
    [0.9, -0.25, 0.4],
    [0.9, 0.5, 0.4],
    [1.3, 0.95, 0.4],
    [1.7, 0.5, 0.4],
    [1.7, -0.25, 0.4],
  ]);
  line([
    [0.9, 0.5, 0.4],
    [1.7, 0.5, 0.4],
  ]);
  line([
    [1.5, -0.25, -0.6],
    [1.62, 1.5, -0.6],
    [1.78, 1.5, -0.6],
    [1.9, -0.25, -0.6],
  ]);
  line([
    [1.5, 1.5, -0.6],
    [1.7, 1.95, -0.6],
    [1.9, 1.5, -0.6],
    [1.5, 1.5, -0.6],
  ]);
  // the pencil
  const pencil = (t: ReturnType<typeof rings>): ReturnType<typeof rings> => put(t, [2.15, -0.22, 0.95], [-18, 0, -34]);
  // Five pieces share the pencil's own axis, with the tip at 0 and the far end at 2.32. Adjoining
  // pieces repeat the same height, 0.12, 0.36, 1.9 and 2.06, so changing one length means changing
  // its neighbour too.
  s.put(
    { c: '#3a4470' },
    pencil(
      rings(6, [
        [0.01, 0],
        [0.06, 0.12],
      ]),
    ),
    20,
  );
  s.put(
    { c: '#ffe0b0', to: '#e8b890' },
    pencil(
      rings(6, [
        [0.06, 0.12],
        [0.15, 0.36],
      ]),
    ),
    20,
  );
  s.put(
    { c: '#ffb82a', to: '#f0902a' },
    pencil(
      rings(6, [
        [0.15, 0.36],
        [0.15, 1.9],
      ]),
    ),
    20,
  );
  s.put(
    GOLD,
    pencil(
      rings(8, [
        [0.16, 1.9],
        [0.16, 2.06],
      ]),
    ),
    20,
  );
  s.put(
    { c: '#ff8a9a', to: '#e05a78' },
    pencil(
      rings(8, [
        [0.15, 2.06],
        [0.15, 2.26],
        [0.1, 2.32],
      ]),
    ),
    30,
  );
  clouds(s, '#f8f4ff', [
    [-3.1, -0.6, 0.8, 0.9],
    [3.2, -0.7, -0.6, 0.9],
    [0.6, -0.9, 2.0, 0.9],
  ]);
}
