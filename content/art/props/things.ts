/** Things that can be photographed: each stands on the ground at the middle, about a metre high. */
import { loft, move, plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { coin, gear, gem, heap, hoop, lampTower, puff, put, rings } from './shapes';

const GOLD = { c: '#ffc24a', to: '#e0862a', surface: 'metal' } as const;

export interface ChestLook {
  wood: string;
  band: string;
  jewel?: string;
  /** degrees */
  open?: number;
  full?: 'coin' | 'gem' | 'none';
}

/** A sea chest, its front towards +z. */
export function chest(s: Scenery, { wood, band, jewel, open = 0, full = 'coin' }: ChestLook): void {
  const [w, h, d] = [0.72, 0.5, 0.48];
  const metal = { c: band, to: shadeOf(band, 0.66), surface: 'metal' } as const;
  // planks
  for (let i = 0; i < 3; i++) {
    const y = 0.06 + (i + 0.5) * ((h - 0.06) / 3);
    const tone = shadeOf(wood, 0.94 + i * 0.07);
    const half = (h - 0.06) / 6 - 0.004;
    for (const side of [-1, 1]) {
      s.put({ c: tone, to: shadeOf(tone, 0.7) }, slab([0, y, side * (d - 0.03)], [w, half, 0.03], 0.02));
      s.put({ c: tone, to: shadeOf(tone, 0.7) }, slab([side * (w - 0.03), y, 0], [0.03, half, d], 0.02));
    }
  }
  s.put(metal, slab([0, 0.05, 0], [w + 0.04, 0.05, d + 0.04], 0.02));
  for (const side of [-1, 1]) {
    s.put(metal, slab([0, h, side * (d - 0.02)], [w + 0.035, 0.035, 0.055], 0.015));
    s.put(metal, slab([side * (w - 0.02), h, 0], [0.055, 0.035, d + 0.035], 0.015));
  }
  for (const x of [-0.5, 0.5]) s.put(metal, slab([x, h / 2, 0], [0.065, h / 2, d + 0.03], 0.012));
  for (const x of [-w, w]) for (const z of [-d, d]) s.put(metal, slab([x, h / 2, z], [0.06, h / 2 + 0.01, 0.06], 0.02));
  // the lid turns about its back edge
  const lid = (t: Parameters<typeof put>[0]): ReturnType<typeof put> =>
    move(put(put(t, [0, 0, d]), [0, 0, 0], [-open, 0, 0]), (x, y, z) => [x, y + h + 0.035, z - d]);
  const arch = (r: number, from: number, to: number, inner: number): ReturnType<typeof plate> => {
    const outline: [number, number][] = [];
    for (let i = 0; i <= 12; i++)
      outline.push([Math.cos((i / 12) * Math.PI) * r, Math.sin((i / 12) * Math.PI) * r * 0.72]);
    if (inner)
      for (let i = 12; i >= 0; i--)
        outline.push([Math.cos((i / 12) * Math.PI) * inner, Math.sin((i / 12) * Math.PI) * inner * 0.66]);
    return move(plate(outline, to - from, 0.012), (x, y, z) => [z + (from + to) / 2, y, -x]);
  };
  s.put({ c: shadeOf(wood, 1.12), to: shadeOf(wood, 0.8) }, lid(arch(d, -w, w, open ? d * 0.82 : 0)), 30);
  for (const x of [-0.5, 0.5]) s.put(metal, lid(arch(d + 0.03, x - 0.065, x + 0.065, open ? d * 0.8 : 0)), 30);
  for (const x of [-w, w]) s.put(metal, lid(arch(d + 0.035, x - 0.05, x + 0.05, open ? d * 0.78 : 0)), 30);
  // lock
  s.put(
    GOLD,
    open
      ? slab([0, h - 0.06, d + 0.04], [0.12, 0.1, 0.03], 0.015)
      : slab([0, h + 0.02, d + 0.05], [0.13, 0.15, 0.04], 0.02),
  );
  if (jewel) gem(s, [0, h + (open ? -0.06 : 0.04), d + 0.1], 0.13, jewel, [90, 0, 0]);
  else s.put({ c: '#3a2030' }, slab([0, h - 0.01, d + 0.095], [0.025, 0.05, 0.01], 0.004));
  s.shadow([0, h / 2, 0], [w, h / 2, d]);
  if (!open) return;
  s.put({ c: '#3a2230' }, slab([0, 0.1, 0], [w * 0.9, 0.02, d * 0.9], 0.01));
  if (full === 'none') {
    coin(s, [0.2, 0.2, 0.1], 0.26, [20, 0, 10]);
    return;
  }
  s.put(
    { c: full === 'gem' ? '#5ab8ff' : '#ffb83a', surface: 'glow' },
    slab([0, h - 0.1, 0], [w * 0.9, 0.02, d * 0.9], 0.01),
  );
  for (const x of [-0.3, 0, 0.3]) {
    if (full === 'coin') heap(s, [x, h - 0.1, 0.02], 0.42, x ? 0.24 : 0.4, 60, 'coin', 0.25);
    else heap(s, [x, h - 0.1, 0.02], 0.4, x ? 0.22 : 0.38, 22, 'gem', 0.27);
  }
}

/** A lantern to carry: the sign of the whole voyage. */
export function lantern(s: Scenery, at: V3 = [0, 0, 0], size = 1, light = '#fff0b0'): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, [0, 0, 0], size);
  s.put(
    GOLD,
    o(
      rings(8, [
        [0.34, 0],
        [0.36, 0.06],
        [0.26, 0.12],
      ]),
    ),
    30,
  );
  s.put(
    { c: light, surface: 'glow' },
    o(
      rings(8, [
        [0.2, 0.14],
        [0.26, 0.36],
        [0.2, 0.58],
      ]),
    ),
    40,
  );
  for (let i = 0; i < 6; i++) {
    const a = (i / 6) * Math.PI * 2;
    s.put(
      GOLD,
      o(
        loft(
          [
            [Math.sin(a) * 0.27, 0.1, Math.cos(a) * 0.27],
            [Math.sin(a) * 0.33, 0.36, Math.cos(a) * 0.33],
            [Math.sin(a) * 0.25, 0.62, Math.cos(a) * 0.25],
          ],
          { section: SECTION.hexa, steps: 4, width: () => 0.022 },
        ),
      ),
      40,
    );
  }
  s.put(
    GOLD,
    o(
      rings(8, [
        [0.34, 0.6],
        [0.3, 0.68],
        [0.1, 0.84],
        [0.06, 0.9],
      ]),
    ),
    30,
  );
  s.put(
    GOLD,
    o(
      put(
        move(ringOf(0.12, 0.022), (x, y, z) => [x, y, z]),
        [0, 0.98, 0],
      ),
    ),
    40,
  );
}

/** An upright ring. */
export function ringOf(r: number, thick: number): ReturnType<typeof loft> {
  const line: V3[] = Array.from({ length: 13 }, (_, i) => [
    Math.sin((i / 12) * 6.283) * r,
    Math.cos((i / 12) * 6.283) * r,
    0,
  ]);
  return loft(line, { section: SECTION.hexa, steps: 20, width: () => thick });
}

export function crate(s: Scenery, at: V3 = [0, 0, 0], size = 1, wood = '#b97a44', turn = 0): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, [0, turn, 0], size);
  s.put({ c: wood, to: shadeOf(wood, 0.68) }, o(slab([0, 0.5, 0], [0.46, 0.46, 0.46], 0.02, 2)));
  s.shadow([at[0], at[1] + size / 2, at[2]], [size / 2, size / 2, size / 2]);
  const beam = { c: shadeOf(wood, 1.22), to: shadeOf(wood, 0.86) };
  for (const a of [-0.46, 0.46])
    for (const b of [-0.46, 0.46]) {
      s.put(beam, o(slab([a, 0.5, b], [0.07, 0.5, 0.07], 0.015)));
      s.put(beam, o(slab([0, 0.5 + a, b], [0.5, 0.07, 0.07], 0.015)));
      s.put(beam, o(slab([a, 0.5 + b, 0], [0.07, 0.07, 0.5], 0.015)));
    }
  s.put(beam, o(put(slab([0, 0, 0], [0.55, 0.05, 0.02], 0.01), [0, 0.5, 0.47], [0, 0, 42])));
}

export function anvil(s: Scenery): void {
  const iron = { c: '#8494b8', to: '#3f4868', surface: 'metal' } as const;
  s.put(
    { c: '#7a5a4a', to: '#46303a' },
    rings(9, [
      [0.62, 0],
      [0.56, 0.5],
    ]),
    20,
  );
  s.put(iron, slab([0, 0.56, 0], [0.46, 0.06, 0.3], 0.03));
  s.put(iron, slab([0, 0.7, 0], [0.22, 0.12, 0.18], 0.04));
  s.put(iron, slab([0.05, 0.92, 0], [0.5, 0.12, 0.24], 0.04));
  s.put(
    iron,
    put(
      rings(10, [
        [0.2, 0],
        [0.15, 0.22],
        [0.02, 0.52],
      ]),
      [-0.42, 0.93, 0],
      [0, 0, 90],
    ),
    40,
  );
  s.shadow([0, 0.5, 0], [0.4, 0.5, 0.25]);
}

/** A parcel with a ribbon. */
export function parcel(s: Scenery, at: V3, size: number, paper: string, ribbon: string, turn = 0): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, [0, turn, 0], size);
  s.put({ c: shadeOf(paper, 1.1), to: shadeOf(paper, 0.66) }, o(slab([0, 0.34, 0], [0.5, 0.34, 0.42], 0.03)));
  s.put({ c: shadeOf(paper, 1.25), to: shadeOf(paper, 0.95) }, o(slab([0, 0.72, 0], [0.55, 0.1, 0.47], 0.03)));
  const silk = { c: shadeOf(ribbon, 1.15), to: shadeOf(ribbon, 0.7), surface: 'metal' } as const;
  s.put(silk, o(slab([0, 0.42, 0], [0.1, 0.42, 0.48], 0.01)));
  s.put(silk, o(slab([0, 0.42, 0], [0.56, 0.42, 0.09], 0.01)));
  for (const d of [-1, 1]) {
    const bow: V3[] = [
      [0, 0.84, 0],
      [d * 0.2, 1.08, 0.05],
      [d * 0.44, 1.02, 0.08],
      [d * 0.36, 0.86, 0.08],
      [0, 0.84, 0.04],
    ];
    s.put(
      silk,
      o(loft(bow, { section: SECTION.lens, steps: 14, width: () => 0.09, thick: () => 0.022, face: [0, 0.2, 1] })),
      50,
    );
  }
  s.put(silk, o(slab([0, 0.87, 0.03], [0.08, 0.07, 0.08], 0.03)));
  s.shadow([at[0], at[1] + size * 0.4, at[2]], [size / 2, size * 0.4, size * 0.42]);
}

/** A sealed letter, upright. */
export function letter(
  s: Scenery,
  at: V3,
  size: number,
  turn: V3 = [0, 0, 0],
  paper = '#fff0d0',
  wax = '#e0384a',
): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, turn, size);
  s.put({ c: paper, to: shadeOf(paper, 0.82) }, o(slab([0, 0, 0], [0.6, 0.4, 0.03], 0.015)));
  s.put(
    { c: shadeOf(paper, 1.06), to: shadeOf(paper, 0.74) },
    o(
      move(
        plate(
          [
            [-0.58, 0.38],
            [0, -0.08],
            [0.58, 0.38],
          ],
          0.03,
          0.01,
        ),
        (x, y, z) => [x, y, z + 0.045],
      ),
    ),
  );
  s.put(
    { c: wax, to: shadeOf(wax, 0.66) },
    o(
      put(
        rings(12, [
          [0.15, 0],
          [0.13, 0.05],
        ]),
        [0, -0.04, 0.05],
        [90, 0, 0],
      ),
    ),
    30,
  );
}

/** A pot on the fire. */
export function pot(s: Scenery, at: V3, size: number, colour: string, soup: string): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, [0, 0, 0], size);
  s.put(
    { c: shadeOf(colour, 1.15), to: shadeOf(colour, 0.6), surface: 'metal' },
    o(
      rings(18, [
        [0.3, 0],
        [0.48, 0.12],
        [0.52, 0.44],
        [0.56, 0.5],
        [0.5, 0.5],
        [0.46, 0.42],
      ]),
    ),
    40,
  );
  s.put(
    { c: soup, surface: 'glow' },
    o(
      rings(18, [
        [0.46, 0.4],
        [0.46, 0.42],
      ]),
    ),
  );
  s.shadow([at[0], at[1] + size * 0.25, at[2]], [size * 0.5, size * 0.25, size * 0.5]);
}

/** Diamonds in something that holds them: each kind is worth more than the one before. */
export const HOARDS: ((s: Scenery) => void)[] = [
  (s) => THINGS3D.gems3(s),
  (s) => {
    // a pouch, its mouth open
    s.solid(
      { c: '#c8603a', to: '#7a2f3c' },
      (b) =>
        b
          .ball([0, 0.42, 0], [0.62, 0.46, 0.54], 'root')
          .cone([0, 0.7, 0], [0, 0.98, 0], 0.34, 0.42, 'root')
          .disc([0, 1.12, 0], 0.33, 0.2, 0.03, 'root', { cut: true }),
      0.03,
      0.12,
    );
    s.put(
      GOLD,
      put(
        rings(14, [
          [0.38, -0.04],
          [0.4, 0],
          [0.38, 0.04],
        ]),
        [0, 0.8, 0],
      ),
      40,
    );
    heap(s, [0, 0.92, 0], 0.36, 0.22, 16, 'gem', 0.3);
    gem(s, [0.66, 0.16, 0.42], 0.34, undefined, [30, 0, 20]);
    gem(s, [-0.6, 0.14, 0.5], 0.28, undefined, [20, 0, -30]);
  },
  (s) => {
    // the noodle bowl
    s.put(
      { c: '#fffaf0', to: '#d8c8d8' },
      rings(22, [
        [0.34, 0],
        [0.36, 0.08],
        [0.74, 0.42],
        [0.84, 0.64],
        [0.78, 0.64],
        [0.6, 0.4],
      ]),
      50,
    );
    s.put({ c: '#e0483a' }, put(hoop(24, 0.8, 0.76, 0.07), [0, 0.47, 0]), 50);
    heap(s, [0, 0.5, 0], 0.72, 0.42, 34, 'gem', 0.32);
    for (const d of [0, 0.12])
      s.column(
        [
          [0.2 + d, 0.7, 0.2],
          [1.1 + d, 1.35, -0.3],
        ],
        (t) => 0.035 - t * 0.01,
        { c: '#c8503a' },
        2,
      );
  },
  (s) => {
    crate(s, [0, 0, 0], 0.9, '#c88a4a');
    heap(s, [0, 0.78, 0], 0.44, 0.42, 26, 'gem', 0.32);
    s.put(
      { c: '#d89a5a', to: '#a86a3a' },
      put(slab([0, 0, 0], [0.48, 0.04, 0.48], 0.015), [0.72, 0.4, 0.3], [0, 20, 66]),
    );
    gem(s, [-0.62, 0.16, 0.5], 0.34, undefined, [20, 0, -30]);
  },
  (s) => {
    const oak = { c: '#a8603a', to: '#6a3a34' };
    s.put(
      oak,
      rings(16, [
        [0.52, 0],
        [0.64, 0.3],
        [0.66, 0.5],
        [0.62, 0.76],
        [0.54, 1.0],
        [0.48, 1.0],
        [0.5, 0.86],
      ]),
      30,
    );
    for (const y of [0.14, 0.76])
      s.put(
        GOLD,
        put(
          rings(20, [
            [0.61, 0],
            [0.64, 0.05],
            [0.61, 0.13],
          ]),
          [0, y, 0],
        ),
        40,
      );
    heap(s, [0, 0.9, 0], 0.5, 0.42, 30, 'gem', 0.32);
    for (const [x, z] of [
      [0.78, 0.4],
      [-0.76, 0.46],
      [0.5, 0.76],
    ] as const)
      gem(s, [x, 0.17, z], 0.34, undefined, [24, x * 90, 20]);
  },
  (s) => chest(s, { wood: '#3f78c8', band: '#e4ecfa', open: 105, full: 'gem' }),
  (s) => {
    chest(s, { wood: '#b83a4a', band: '#ffc24a', open: 105, full: 'gem' });
    heap(s, [0, 0, 0.72], 0.95, 0.34, 40, 'gem', 0.3);
    lantern(s, [-1.05, 0, 0.35], 0.75);
  },
  (s) => {
    // a rowing boat, loaded to the brim
    const outline = (w: number, y: number): V3[] =>
      Array.from({ length: 21 }, (_, i) => {
        const t = (i / 20) * 2 - 1;
        return [t * 1.35, y + t * t * 0.26, w * Math.sqrt(Math.max(0, 1 - t * t * 0.98))];
      });
    for (const side of [1, -1])
      for (const [w, y, c] of [
        [0.34, 0.08, '#8a4a3a'],
        [0.5, 0.2, '#b0643c'],
        [0.62, 0.34, '#c87a44'],
        [0.68, 0.48, '#ffc24a'],
      ] as const)
        s.put(
          { c, to: shadeOf(c, 0.74), surface: c === '#ffc24a' ? 'metal' : 'matte' },
          loft(outline(w * side, y), {
            section: SECTION.square,
            steps: 24,
            width: () => 0.075,
            thick: () => 0.04,
            face: [0, 0, 1],
          }),
          40,
        );
    s.solid({ c: '#8a4a3a' }, (b) => b.ball([0, 0.3, 0], [1.2, 0.26, 0.5], 'root'), 0.06);
    for (const x of [-0.55, 0, 0.55]) heap(s, [x, 0.36, 0], 0.52, x ? 0.36 : 0.62, x ? 26 : 34, 'gem', 0.32);
    s.column(
      [
        [1.3, 0.6, 0],
        [1.42, 1.2, 0],
      ],
      () => 0.035,
      GOLD,
      1,
    );
    lantern(s, [1.42, 0.62, 0.06], 0.62);
  },
];

/** Everything by name. */
export const THINGS3D: Record<string, (s: Scenery) => void> = {
  chestWood: (s) => chest(s, { wood: '#a8683a', band: '#8a94a8' }),
  chestWoodOpen: (s) => chest(s, { wood: '#a8683a', band: '#8a94a8', open: 105, full: 'none' }),
  chestIron: (s) => chest(s, { wood: '#4a78b8', band: '#dfe8f8', jewel: '#6affc8' }),
  chestGold: (s) => chest(s, { wood: '#b83a4a', band: '#ffc24a', jewel: '#4ac8ff' }),
  chestGoldOpen: (s) => chest(s, { wood: '#b83a4a', band: '#ffc24a', open: 105, full: 'coin' }),
  chestGems: (s) => chest(s, { wood: '#7a4ab8', band: '#ffc24a', open: 105, full: 'gem' }),
  gems3: (s) => {
    gem(s, [-0.42, 0.42, 0.2], 0.8, undefined, [16, 10, 14]);
    gem(s, [0.46, 0.36, 0.25], 0.66, undefined, [18, 30, -16]);
    gem(s, [0.02, 0.74, -0.2], 1.05, undefined, [14, 0, 0]);
  },
  coins: (s) => heap(s, [0, 0, 0], 1, 0.62, 190, 'coin', 0.3),
  coinHill: (s) => heap(s, [0, 0, 0], 1.9, 1.15, 620, 'coin', 0.3),
  crate: (s) => crate(s),
  lantern: (s) => lantern(s),
  parcelGreen: (s) => parcel(s, [0, 0, 0], 1, '#4ac87a', '#fff0b0'),
  parcelBlue: (s) => parcel(s, [0, 0, 0], 1, '#3a8cf0', '#ffd04a'),
  parcelViolet: (s) => {
    parcel(s, [0, 0, 0], 1, '#9a5af0', '#ffd04a');
    gem(s, [0.62, 0.16, 0.6], 0.4, '#c050f0', [30, 0, 20]);
  },
  parcelGold: (s) => {
    parcel(s, [0, 0, 0], 1, '#ff9a2a', '#fff6d0');
    gem(s, [0.66, 0.18, 0.6], 0.42, '#e8306a', [30, 0, 20]);
    coin(s, [-0.5, 0.1, 0.72], 0.36, [60, 0, 20]);
    coin(s, [-0.2, 0.06, 0.8], 0.36, [10, 0, 0]);
  },
  letters: (s) => {
    for (const [i, [x, y, r]] of (
      [
        [-0.34, 0.6, 22],
        [0.34, 0.62, -20],
        [0, 0.72, 0],
      ] as const
    ).entries())
      letter(
        s,
        [x, y, i * 0.12],
        1,
        [-8, 0, r],
        ['#e8d0ff', '#d0e8ff', '#fff0d0'][i],
        ['#8a3ae0', '#2a6fe0', '#e0384a'][i],
      );
  },
  potBlue: (s) => pot(s, [0, 0, 0], 0.62, '#5a8ae0', '#ffe08a'),
  potRed: (s) => pot(s, [0, 0, 0], 0.62, '#8a8fa8', '#ff7a4a'),
  anvil,
  gear: (s) => gear(s, [0, 1, 0], 1, 12, { c: '#d8a04a', to: '#8a5a3a', surface: 'metal' }),
  tower: (s) => lampTower(s, [0, 0, 0], 4),
  cloud: (s) => puff(s, [0, 0, 0], 1.2, 0.6, { c: '#ffffff', to: '#a8c0f0', edge: 0 }),
};
for (const [i, build] of HOARDS.entries()) THINGS3D[`hoard${i + 1}`] = build;
