/** Small places cut out on their island or cloud: temples of the races, stations in the sky, a fortress, seats. */
import { plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { flag } from './features';
import { gear, gem, hoop, puff, put, rings } from './shapes';
import { lantern } from './things';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const RED = { c: '#e8583a', to: '#a8303a' } as const;

const pillar = (s: Scenery, at: V3, high: number, r: number, c: string): void => {
  s.column([at, [at[0], at[1] + high, at[2]]], () => r, { c, to: shadeOf(c, 0.66) }, 3, SECTION.fine);
  for (const y of [0, high])
    s.put(
      GOLD,
      put(
        rings(14, [
          [r * 1.5, -0.03],
          [r * 1.5, 0.06],
        ]),
        [at[0], at[1] + y, at[2]],
      ),
      30,
    );
};
const floor = (s: Scenery, r: number, c: string, steps = 2): void => {
  for (let i = 0; i < steps; i++)
    s.put(
      { c: shadeOf(c, 1 + i * 0.08), to: shadeOf(c, 0.6) },
      put(
        rings(26, [
          [r * (1.12 - i * 0.12), -0.16],
          [r * (1.12 - i * 0.12), 0],
        ]),
        [0, i * 0.16, 0],
      ),
      30,
    );
};
const cloud = (s: Scenery, c = '#ffffff', wide = 1.7): void => {
  for (const [x, z, w] of [
    [-wide * 0.5, 0.4, wide * 0.62],
    [wide * 0.5, 0.4, wide * 0.62],
    [0, 0.9, wide * 0.66],
    [0, -0.5, wide * 0.7],
  ])
    puff(s, [x, -0.62, z], w, w * 0.6, { c, to: '#a8b8f0', edge: 0 }, 6);
};
const dome = (r: number, high: number): ReturnType<typeof rings> =>
  rings(
    24,
    [0, 0.3, 0.55, 0.77, 0.93, 1].map((t): [number, number] => [
      Math.max(0.01, r * Math.cos((t * Math.PI) / 2)),
      high * Math.sin((t * Math.PI) / 2),
    ]),
  );

/** By the number of the race. */
export const TEMPLES: ((s: Scenery) => void)[] = [
  // a harbour chapel of ship planks
  (s) => {
    floor(s, 1.7, '#b09a98');
    for (let i = 0; i < 6; i++)
      s.put(
        { c: i % 2 ? '#c88a5a' : '#b87a50', to: '#7a4a48' },
        slab([0, 0.3 + i * 0.2, 0], [1.05 - i * 0.005, 0.095, 0.8], 0.03),
      );
    s.put(
      { c: '#3a70c8', to: '#26458a' },
      put(
        plate(
          [
            [-1.3, 0],
            [0, 1.1],
            [1.3, 0],
          ],
          1.9,
          0.04,
        ),
        [0, 1.38, 0],
      ),
      20,
    );
    s.put({ c: '#ffe0a0', surface: 'glow' }, slab([0, 0.56, 0.8], [0.26, 0.4, 0.02], 0.01));
    s.put(GOLD, put(hoop(20, 0.16, 0.1, 0.06), [0, 1.98, 0.96], [90, 0, 0]), 30);
    s.column(
      [
        [0, 1.82, 0.98],
        [0, 1.36, 0.98],
      ],
      () => 0.045,
      GOLD,
      1,
    );
    s.column(
      [
        [-0.26, 1.56, 0.98],
        [-0.16, 1.38, 0.98],
        [0, 1.34, 0.98],
        [0.16, 1.38, 0.98],
        [0.26, 1.56, 0.98],
      ],
      () => 0.045,
      GOLD,
      8,
    );
    for (const x of [-0.66, 0.66]) lantern(s, [x, 0.2, 1.1], 0.5);
  },
  // a shell over the sea of dreams
  (s) => {
    floor(s, 1.6, '#9a88d8');
    for (let i = 0; i < 9; i++) {
      const a = ((i - 4) / 4.6) * 1.35;
      s.put(
        { c: i % 2 ? '#c890ff' : '#a868f0', to: '#5a2fa8' },
        put(
          rings(8, [
            [0.05, 0],
            [0.3, 0.9],
            [0.26, 1.55],
            [0.04, 1.85],
          ]),
          [Math.sin(a) * 0.24, 0.2, -0.1 - Math.abs(i - 4) * 0.05],
          [0, 0, (-a * 180) / Math.PI],
        ),
        40,
      );
    }
    s.solid({ c: '#ffd0f8', surface: 'glow' }, (b) => b.ball([0, 0.68, 0.42], 0.3, 'root'), 0.05);
    s.put({ c: '#e8c8ff', to: '#9a6ae0' }, put(hoop(26, 0.52, 0.34, 0.14), [0, 0.7, 0.34], [90, 0, 0]), 40);
  },
  // a dome of gears
  (s) => {
    floor(s, 1.7, '#6a8aa8');
    s.put({ c: '#7ac0d0', to: '#2f5a78', surface: 'metal' }, put(dome(1.15, 1.35), [0, 0.16, 0]), 40);
    gear(s, [0, 0.86, 1.0], 0.52, 12, { c: '#f0b04a', to: '#a8603a', surface: 'metal' }, 0, 0.14);
    gear(s, [-0.86, 0.6, 0.74], 0.34, 10, { c: '#d87a4a', to: '#7a3a3c', surface: 'metal' }, 0.2, 0.12);
    gear(s, [0.86, 0.6, 0.74], 0.34, 10, { c: '#c8d4ea', to: '#5a6890', surface: 'metal' }, 0.1, 0.12);
    s.put(
      { c: '#f4faff', to: '#98a8c8', surface: 'metal' },
      put(
        rings(6, [
          [0.2, 0],
          [0.2, 0.16],
          [0.1, 0.2],
        ]),
        [0, 1.52, 0],
      ),
      20,
    );
    for (const d of [-1, 1])
      s.column(
        [
          [d * 1.3, 0.1, -0.3],
          [d * 1.35, 1.2, -0.3],
          [d * 0.9, 1.4, -0.3],
        ],
        () => 0.1,
        { c: '#8ab0c0', to: '#3f6478', surface: 'metal' },
        6,
        SECTION.fine,
      );
  },
  // a white hall open to the sky
  (s) => {
    floor(s, 1.75, '#f0e4e0', 3);
    for (let i = 0; i < 8; i++) {
      const a = (i / 8) * 6.283 + 0.39;
      pillar(s, [Math.sin(a) * 1.3, 0.34, Math.cos(a) * 1.0], 1.25, 0.11, '#fffaf0');
    }
    s.put(GOLD, put(hoop(32, 1.5, 1.28, 0.14), [0, 1.66, 0]), 30);
    for (const [x, c] of [
      [-0.5, '#ff8ab0'],
      [0, '#ffd04a'],
      [0.5, '#8ac8ff'],
    ] as const) {
      s.put(
        { c: '#fff4ec', to: '#c8a8b8' },
        put(
          rings(12, [
            [0.17, 0],
            [0.12, 0.06],
            [0.12, 0.36],
            [0.17, 0.42],
          ]),
          [x, 0.32, 0.3],
        ),
        30,
      );
      puff(s, [x, 0.7, 0.3], 0.16, 0.24, { c, to: shadeOf(c, 0.7) }, 3);
    }
  },
  // a red tower over glowing stones
  (s) => {
    floor(s, 1.6, '#6a3448');
    s.put(
      { c: '#e0503a', to: '#7a2034' },
      put(
        rings(10, [
          [0.95, 0],
          [0.72, 1.1],
          [0.78, 1.3],
          [0.66, 1.35],
        ]),
        [0, 0.16, 0],
      ),
      30,
    );
    s.put(
      { c: '#5a2438', to: '#341428' },
      put(
        rings(10, [
          [0.95, 0],
          [0.5, 0.44],
          [0.02, 0.95],
        ]),
        [0, 1.48, 0],
      ),
      20,
    );
    for (const d of [-1, 1])
      s.column(
        [
          [d * 0.5, 2.0, 0],
          [d * 0.95, 2.35, 0],
          [d * 0.86, 2.8, 0],
        ],
        (t) => 0.12 - t * 0.1,
        { c: '#f0d8b8', to: '#a8806a' },
        8,
        SECTION.fine,
      );
    s.put({ c: '#ffb04a', surface: 'glow' }, slab([0, 0.56, 0.84], [0.24, 0.36, 0.06], 0.02));
    for (let i = 0; i < 12; i++) {
      const a = (i / 12) * 6.283;
      s.put(
        { c: i % 2 ? '#ff8a3a' : '#5a2a3a', surface: i % 2 ? 'glow' : 'matte' },
        put(
          rings(
            6,
            [
              [0.2, -0.1],
              [0.18, 0.08],
              [0.08, 0.16],
            ],
            0.3,
            s.random,
          ),
          [Math.sin(a) * 1.5, 0.06, Math.cos(a) * 1.5],
        ),
        6,
      );
    }
    puff(s, [0.86, 1.0, 0.6], 0.4, 0.5, { c: '#d8b8c0', to: '#8a6a80', edge: 0 }, 4);
  },
];

/** Stations of the way through the sky. */
export const STATIONS: ((s: Scenery) => void)[] = [
  (s) => {
    cloud(s);
    for (let i = 0; i < 9; i++)
      s.put(
        { c: '#ffffff', to: '#b0b8f0' },
        slab([-1.1 + i * 0.26, 0.08 + i * 0.17, 0.3 - i * 0.06], [0.2, 0.07, 0.42], 0.04),
      );
    gem(s, [1.45, 1.95, -0.2], 0.62, '#ffb82a', [90, 0, 0]);
  },
  (s) => {
    cloud(s);
    s.put({ c: '#f0e8ff', to: '#a090d0' }, slab([0, 0.85, -0.1], [1.25, 0.85, 0.13], 0.06));
    s.put(GOLD, put(hoop(32, 0.72, 0.56, 0.16), [0, 0.95, 0.06], [90, 0, 0]), 30);
    s.put(
      { c: '#ffc04a', surface: 'glow' },
      put(
        rings(28, [
          [0.55, 0],
          [0.53, 0.03],
        ]),
        [0, 0.95, 0.08],
        [90, 0, 0],
      ),
    );
    for (const r of [0, 90]) s.put(GOLD, put(slab([0, 0, 0], [0.56, 0.035, 0.03], 0.01), [0, 0.95, 0.16], [0, 0, r]));
  },
  (s) => {
    cloud(s, '#d8e4ff');
    floor(s, 1.15, '#a8b0d8', 1);
    s.put({ c: '#c8c0e0', to: '#7a70a8' }, put(hoop(20, 0.5, 0.36, 0.4), [0, 0, 0.2]), 30);
    s.put(
      { c: '#8ad0ff', surface: 'glow' },
      put(
        rings(20, [
          [0.37, 0.26],
          [0.36, 0.28],
        ]),
        [0, 0, 0.2],
      ),
    );
    for (const d of [-1, 1]) pillar(s, [d * 0.62, 0, 0.1], 1.15, 0.06, '#e84a5a');
    s.put(
      { c: '#3a5ab0', to: '#263a78' },
      put(
        plate(
          [
            [-0.95, 0],
            [0, 0.5],
            [0.95, 0],
          ],
          0.9,
          0.04,
        ),
        [0, 1.2, 0.1],
      ),
      20,
    );
    for (let i = 0; i < 12; i++)
      s.column(
        [
          [-1.1 + i * 0.2, 1.5 - (i % 3) * 0.12, 0.7],
          [-1.1 + i * 0.2, 1.16 - (i % 3) * 0.12, 0.7],
        ],
        () => 0.012,
        { c: '#b8e8ff', surface: 'glow' },
        1,
      );
  },
  (s) => {
    cloud(s);
    floor(s, 1.25, '#e8d8e0', 2);
    for (const x of [-0.8, 0.8]) pillar(s, [x, 0.16, -0.3], 1.1, 0.1, '#e8483a');
    s.put(
      RED,
      put(
        plate(
          [
            [-1.35, 0],
            [-0.7, 0.36],
            [0, 0.62],
            [0.7, 0.36],
            [1.35, 0],
          ],
          1.0,
          0.05,
        ),
        [0, 1.28, -0.3],
      ),
      20,
    );
    s.put({ c: '#ffe0a0', surface: 'glow' }, slab([0, 0.66, -0.5], [0.6, 0.42, 0.02], 0.01));
    s.put(
      { c: '#d8483a', to: '#8a2434' },
      put(
        rings(20, [
          [0.34, -0.2],
          [0.4, 0],
          [0.34, 0.2],
        ]),
        [0, 0.62, 0.6],
        [90, 0, 0],
      ),
      40,
    );
    s.put(
      { c: '#fff0d0' },
      put(
        rings(20, [
          [0.33, 0.2],
          [0.32, 0.22],
        ]),
        [0, 0.62, 0.6],
        [90, 0, 0],
      ),
    );
    for (const x of [-0.95, 0.95]) lantern(s, [x, 0.16, 0.5], 0.5);
  },
];

/** A small fortress: breached, its gate broken, and taken. */
export function fortress(s: Scenery, fallen: number): void {
  const stone = { c: '#a8a8d0', to: '#5a5890' } as const;
  floor(s, 1.6, '#7a78a8', 1);
  for (const [x, z, h] of [
    [-1, 0.5, 1.3],
    [1, 0.5, fallen ? 1.3 : 0.7],
    [-1, -0.7, 1.5],
    [1, -0.7, 1.5],
  ]) {
    s.put(
      stone,
      put(
        rings(10, [
          [0.36, 0],
          [0.33, h],
          [0.42, h + 0.05],
          [0.42, h + 0.24],
        ]),
        [x, 0, z],
      ),
      20,
    );
    if (h > 1)
      s.put(
        { c: '#3f6ac8', to: '#2a4488' },
        put(
          rings(10, [
            [0.46, 0],
            [0.02, 0.55],
          ]),
          [x, h + 0.24, z],
        ),
        20,
      );
  }
  s.put(stone, slab([0, 0.42, -0.7], [1, 0.42, 0.14], 0.04));
  s.put(stone, slab([-0.62, 0.42, 0.55], [0.3, 0.42, 0.14], 0.04));
  if (fallen) s.put(stone, slab([0.62, 0.42, 0.55], [0.3, 0.42, 0.14], 0.04));
  s.put(
    stone,
    put(
      rings(12, [
        [0.5, 0],
        [0.46, 1.9],
        [0.58, 1.96],
        [0.58, 2.2],
      ]),
      [0, 0, -0.2],
    ),
    20,
  );
  if (fallen < 1) s.put({ c: '#8a5a4a', to: '#5a3440' }, slab([0, 0.36, 0.58], [0.3, 0.36, 0.06], 0.02));
  else
    for (const [x, t] of [
      [-0.2, 30],
      [0.24, -52],
    ])
      s.put(
        { c: '#8a5a4a', to: '#5a3440' },
        put(slab([0, 0, 0], [0.13, 0.32, 0.05], 0.02), [x, 0.12, 1.05], [80, 0, t]),
      );
  for (let i = 0; i < 9; i++)
    s.put(
      stone,
      put(
        rings(
          6,
          [
            [0.14, -0.08],
            [0.14, 0.06],
            [0.05, 0.14],
          ],
          0.4,
          s.random,
        ),
        [(fallen ? 0 : 0.75) + (s.random() - 0.5) * 0.9, 0.05, 0.95 + s.random() * 0.35],
      ),
      6,
    );
  if (fallen > 1) flag(s, [0, 2.1, -0.2], 1.3, '#ff9a2a', 0.8);
  else
    s.put(
      { c: '#c83a4a', to: '#7a2038' },
      put(
        rings(12, [
          [0.66, 0],
          [0.02, 0.7],
        ]),
        [0, 2.2, -0.2],
      ),
      20,
    );
}

/** A seat of honour: steps, a rim, and lamps that burn on it. */
export function dais(s: Scenery, steps: number, rim: string, lamps: number): void {
  for (let i = 0; i < steps; i++) {
    const r = 1.7 - i * 0.22;
    s.put(
      { c: '#b8b0e0', to: '#6a5aa8' },
      put(
        rings(36, [
          [r, 0],
          [r, 0.17],
        ]),
        [0, i * 0.17, 0],
      ),
      30,
    );
    s.put(
      { c: shadeOf(rim, 1.1), to: shadeOf(rim, 0.7), surface: 'metal' },
      put(hoop(40, r + 0.03, r - 0.12, 0.05), [0, i * 0.17 + 0.15, 0]),
      30,
    );
  }
  for (let i = 0; i < lamps; i++) {
    const a = lamps === 1 ? 0 : ((i / (lamps - 1)) * 2 - 1) * 1.25;
    lantern(s, [Math.sin(a) * 1.58, 0.15, Math.cos(a) * 1.58], 0.34);
  }
}
