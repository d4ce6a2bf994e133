/** Corners of the flagship. */
import { SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { room } from './places';
import { hoop, put, rings } from './shapes';
import { crate, lantern, parcel } from './things';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const STEEL = { c: '#a8b4d8', to: '#4a5688', surface: 'metal' } as const;
const WOOD = { c: '#b8805a', to: '#6a4448' } as const;

/** A round window; what lies behind it is painted by the light of `colour`. */
export function porthole(s: Scenery, at: V3, r: number, colour: string): void {
  const o = (t: Parameters<typeof put>[0], z = 0): ReturnType<typeof put> =>
    put(put(t, [0, 0, 0], [90, 0, 0]), [at[0], at[1], at[2] + z]);
  s.put(
    { c: colour, surface: 'gem' },
    o(
      rings(32, [
        [r, 0],
        [r * 0.98, 0.02],
      ]),
    ),
    50,
  );
  s.put(GOLD, o(hoop(36, r * 1.16, r, 0.16)), 30);
  for (let i = 0; i < 10; i++) {
    const a = (i / 10) * 6.283;
    s.put(
      GOLD,
      o(
        rings(6, [
          [r * 0.05, 0.16],
          [r * 0.035, 0.2],
        ]),
        0,
      ),
      20,
    );
    s.put(
      STEEL,
      put(
        rings(6, [
          [r * 0.05, 0],
          [r * 0.035, 0.05],
        ]),
        [at[0] + Math.sin(a) * r * 1.08, at[1] + Math.cos(a) * r * 1.08, at[2] + 0.16],
        [90, 0, 0],
      ),
      20,
    );
  }
  for (let i = 0; i < 16; i++) {
    const [a, far, size] = [i * 2.4, Math.sqrt(i / 16) * r * 0.84, 0.012 + s.random() * 0.03];
    s.put(
      { c: '#ffffff', surface: 'glow' },
      put(
        rings(6, [
          [size, 0],
          [size, 0.01],
        ]),
        [at[0] + Math.sin(a) * far, at[1] + Math.cos(a) * far, at[2] + 0.03],
        [90, 0, 0],
      ),
    );
  }
}

/** Where the messages of the voyage come in: a set with dials, headphones, a window full of stars. */
export function radioCorner(s: Scenery): void {
  room(s, 5.4, '#2f3a70', '#3a3f70', '#5a6ab0', -2.4);
  for (const y of [3.4, 4.6, 5.8])
    s.put({ c: '#2f3a70', to: '#232a58' }, slab([0, y + 0.2, -2.4], [5.4, 0.62, 0.1], 0.05));
  porthole(s, [0, 5.3, -2.2], 1.0, '#1c2f90');
  s.put(WOOD, slab([0, 0.82, -0.6], [2.5, 0.07, 0.7], 0.03));
  for (const x of [-2.2, 2.2]) s.put(WOOD, slab([x, 0.4, -0.6], [0.12, 0.4, 0.5], 0.03));
  // the set
  s.put({ c: '#4a6ab8', to: '#2f3f80' }, slab([-0.75, 1.3, -0.8], [0.85, 0.42, 0.34], 0.06));
  for (const [x, c] of [
    [-1.25, '#ffd88a'],
    [-0.72, '#8ae8ff'],
  ] as const) {
    s.put(
      { c, surface: 'glow' },
      put(
        rings(18, [
          [0.17, 0],
          [0.16, 0.02],
        ]),
        [x, 1.42, -0.46],
        [90, 0, 0],
      ),
    );
    s.put(GOLD, put(hoop(20, 0.21, 0.17, 0.05), [x, 1.42, -0.46], [90, 0, 0]), 30);
  }
  for (let i = 0; i < 4; i++)
    s.put(
      GOLD,
      put(
        rings(10, [
          [0.06, 0],
          [0.05, 0.07],
        ]),
        [-1.3 + i * 0.26, 1.08, -0.46],
        [90, 0, 0],
      ),
      30,
    );
  for (let i = 0; i < 5; i++)
    s.put({ c: '#1c2450' }, slab([-0.2, 1.18 + i * 0.08, -0.455], [0.16, 0.016, 0.01], 0.004));
  s.column(
    [
      [-1.4, 1.7, -0.8],
      [-1.7, 3.0, -0.9],
    ],
    (t) => 0.025 - t * 0.015,
    STEEL,
    2,
  );
  // headphones on the desk
  const arc: V3[] = Array.from({ length: 11 }, (_, i) => [
    0.75 + Math.cos((i / 10) * Math.PI) * 0.27,
    1.06 + Math.sin((i / 10) * Math.PI) * 0.3,
    -0.2,
  ]);
  s.column(arc, () => 0.032, { c: '#e84a5a', to: '#a82a4a' }, 14, SECTION.fine);
  for (const d of [-1, 1])
    s.put(
      { c: '#e84a5a', to: '#a82a4a' },
      put(
        rings(14, [
          [0.12, -0.05],
          [0.14, 0],
          [0.1, 0.05],
        ]),
        [0.75 + d * 0.28, 1.02, -0.2],
        [0, 0, 90],
      ),
      30,
    );
  // microphone
  s.column(
    [
      [0.15, 0.9, -0.1],
      [0.15, 1.2, -0.1],
    ],
    () => 0.025,
    STEEL,
    1,
  );
  s.solid(STEEL, (b) => b.ball([0.15, 1.3, -0.1], 0.1, 'root'), 0.02);
  lantern(s, [1.65, 0.89, -0.5], 0.8);
  crate(s, [-2.6, 0, 0.5], 0.8, '#9a6a4a', 16);
}

/** The mess, dressed for a feast: paper lanterns on strings, confetti in the air. */
export function feast(s: Scenery): void {
  room(s, 5, '#8a4a5a', '#a8685a', '#a85a54', -2.2);
  s.put({ c: '#8a4a5a', to: '#6a3450' }, slab([0, 4.6, -2.2], [5, 1.6, 0.1], 0.05));
  const colours = ['#ff6a4a', '#ffb03a', '#e85a9a', '#5ab0f0', '#7ad07a'];
  for (const [row, [y, z, n]] of (
    [
      [4.5, -1.5, 7],
      [3.9, -0.4, 6],
    ] as const
  ).entries()) {
    const hang = (i: number): V3 => {
      const t = i / (n - 1) - 0.5;
      return [t * 7.2, y + t * t * 2.6 - 0.3, z];
    };
    s.column(
      Array.from({ length: n }, (_, i) => hang(i)),
      () => 0.014,
      { c: '#5a3040' },
      n * 3,
    );
    for (let i = 0; i < n; i++) {
      const [x, yy, zz] = hang(i);
      const c = colours[(i + row * 2) % 5];
      s.put(
        { c, surface: 'gem' },
        put(
          rings(14, [
            [0.12, -0.36],
            [0.3, -0.2],
            [0.32, 0.02],
            [0.12, 0.2],
          ]),
          [x, yy - 0.42, zz],
        ),
        50,
      );
      for (const d of [-0.8, -0.2])
        s.put(
          GOLD,
          put(
            rings(12, [
              [0.13, 0],
              [0.13, 0.05],
            ]),
            [x, yy + d + 0.02, zz],
          ),
          30,
        );
    }
  }
  for (let i = 0; i < 110; i++) {
    const side = i % 2 ? 1 : -1;
    s.put(
      { c: colours[i % 5] },
      put(
        slab([0, 0, 0], [0.045, 0.008, 0.025], 0.002),
        [side * (0.9 + s.random() * 2.4), 0.1 + s.random() * 3.4, -1.2 + s.random() * 3],
        [s.random() * 180, s.random() * 180, 0],
      ),
    );
  }
  for (const x of [-1.7, 1.7]) {
    s.put(
      WOOD,
      put(
        rings(18, [
          [0.7, 0.72],
          [0.7, 0.8],
        ]),
        [x, 0, 0.4],
      ),
      30,
    );
    s.column(
      [
        [x, 0, 0.4],
        [x, 0.72, 0.4],
      ],
      () => 0.09,
      WOOD,
      1,
    );
    lantern(s, [x, 0.8, 0.4], 0.6);
  }
}

/** Breakfast by a round window: tea, bread, a wrapped parcel. */
export function breakfast(s: Scenery): void {
  room(s, 4.4, '#a8785a', '#b8886a', '#ffd08a', -1.7);
  s.put({ c: '#a8785a', to: '#8a5f58' }, slab([0, 3.9, -1.7], [4.4, 0.95, 0.1], 0.05));
  porthole(s, [0, 2.55, -1.36], 0.95, '#3a80d0');
  s.put({ c: '#fff4e4', to: '#d8b8a8' }, slab([0, 0.98, 0.1], [2.3, 0.06, 0.75], 0.03));
  s.put({ c: '#e85a5a', to: '#b83a4a' }, slab([0, 0.92, 0.86], [2.3, 0.1, 0.02], 0.01));
  // tea
  s.put(
    { c: '#5a9ae8', to: '#2f5ab0' },
    put(
      rings(18, [
        [0.16, 0],
        [0.3, 0.14],
        [0.29, 0.32],
        [0.14, 0.44],
        [0.05, 0.47],
        [0.05, 0.54],
      ]),
      [-0.95, 1.04, 0.1],
    ),
    50,
  );
  s.column(
    [
      [-0.72, 1.2, 0.12],
      [-0.52, 1.3, 0.14],
      [-0.44, 1.46, 0.16],
    ],
    (t) => 0.06 - t * 0.03,
    { c: '#5a9ae8', to: '#2f5ab0' },
    5,
    SECTION.fine,
  );
  for (const x of [-0.3, 0.2]) {
    s.put(
      { c: '#ffffff', to: '#c8c0d8' },
      put(
        rings(16, [
          [0.18, 0],
          [0.2, 0.03],
        ]),
        [x, 1.04, 0.45],
      ),
      30,
    );
    s.put(
      { c: '#ffffff', to: '#c8c0d8' },
      put(
        rings(16, [
          [0.07, 0.03],
          [0.13, 0.12],
          [0.13, 0.2],
        ]),
        [x, 1.04, 0.45],
      ),
      40,
    );
    s.put(
      { c: '#d8783a' },
      put(
        rings(16, [
          [0.115, 0.2],
          [0.11, 0.205],
        ]),
        [x, 1.04, 0.45],
      ),
    );
  }
  // bread on a board
  s.put(WOOD, slab([0.62, 1.06, -0.05], [0.42, 0.025, 0.22], 0.02));
  s.solid({ c: '#e8a050', to: '#a8603a' }, (b) => b.ball([0.62, 1.2, -0.05], [0.36, 0.15, 0.17], 'root'), 0.03);
  for (let i = 0; i < 3; i++)
    s.put(
      { c: '#ffd898' },
      put(slab([0, 0, 0], [0.02, 0.012, 0.13], 0.005), [0.45 + i * 0.16, 1.34, -0.05], [0, 26, 0]),
    );
  parcel(s, [1.42, 1.04, 0.12], 0.62, '#4ac88a', '#fff0b0', -16);
  lantern(s, [-1.6, 1.04, 0.05], 0.6);
}

/** The armoury's wall: dark plates, a rack with tools. */
export function armoury(s: Scenery): void {
  for (let x = -6; x <= 6; x++)
    for (let y = 0; y < 4; y++)
      s.put(
        { c: shadeOf('#2a3870', 0.9 + s.random() * 0.2), to: '#1c2450' },
        slab([x + (y % 2) * 0.5, y * 0.8, -0.6], [0.48, 0.38, 0.1], 0.05),
      );
  for (const y of [0.6, 2.0])
    s.column(
      [
        [-6, y, -0.4],
        [6, y, -0.4],
      ],
      () => 0.04,
      STEEL,
      2,
      SECTION.fine,
    );
  for (let i = 0; i < 9; i++) {
    const x = -4.6 + i * 1.15;
    if (i % 3 === 0) {
      s.column(
        [
          [x, 2.0, -0.36],
          [x, 0.9, -0.36],
        ],
        () => 0.05,
        WOOD,
        2,
      );
      s.put(STEEL, slab([x, 1.9, -0.34], [0.26, 0.12, 0.1], 0.03));
    } else if (i % 3 === 1) {
      s.column(
        [
          [x, 1.9, -0.36],
          [x, 1.0, -0.36],
        ],
        () => 0.045,
        STEEL,
        2,
      );
      s.put(STEEL, put(hoop(14, 0.17, 0.09, 0.07), [x, 1.95, -0.36], [90, 0, 0]), 30);
      s.put(STEEL, put(hoop(14, 0.14, 0.07, 0.07), [x, 0.92, -0.36], [90, 0, 0]), 30);
    } else
      s.put(
        STEEL,
        put(
          rings(18, [
            [0.36, 0],
            [0.3, 0.1],
            [0.1, 0.16],
          ]),
          [x, 1.55, -0.4],
          [90, 0, 0],
        ),
        30,
      );
  }
}
