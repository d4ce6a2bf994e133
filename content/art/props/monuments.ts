/** What whole screens are about: the stele of the heroes, and the brain that thinks for a race. */
import type { Tri } from '../geo/mesh';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { gem, hoop, put, rings } from './shapes';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const STONE = { c: '#8a86c8', to: '#3a3878' } as const;
/** How light the sides of a crystal are, from its foot to its point; neighbours differ. */
const SIDES = [
  [0.62, 0.9, 0.7, 0.5, 0.8, 0.55],
  [0.95, 1.3, 0.8, 0.7, 1.15, 0.75],
  [1.35, 1.8, 1.1, 0.9, 1.5, 1],
];

/** A six-sided crystal that ends in a point. */
export function crystal(s: Scenery, at: V3, r: number, tall: number, colour: string, turn: V3 = [0, 0, 0]): void {
  const profile = [
    [r * 0.8, 0],
    [r, tall * 0.3],
    [r * 0.86, tall * 0.8],
    [0.01, tall],
  ];
  const corner = (row: number, i: number): V3 => {
    const [wide, y] = profile[row];
    const a = (i / 6) * Math.PI * 2;
    return [Math.sin(a) * wide, y, Math.cos(a) * wide];
  };
  for (const [row, tones] of SIDES.entries())
    for (const [i, tone] of tones.entries()) {
      const pos = [corner(row, i), corner(row, i + 1), corner(row + 1, i + 1), corner(row + 1, i)].flat();
      const c = shadeOf(colour, tone);
      s.put({ c, surface: 'gem' }, put({ pos, nor: [], idx: [0, 1, 2, 0, 2, 3] }, at, turn), 1);
    }
}

/** What is written on the stele: strokes of each sign, their middle, width and height. */
const SIGNS: [x: number, y: number, wide: number, high: number][][] = [
  [
    [0, 1, 3, 0.5],
    [0, -0.2, 0.5, 2.6],
    [-1.2, -0.6, 0.5, 1.4],
    [1.2, -0.6, 0.5, 1.4],
  ],
  // behind the clasp
  [],
  [
    [-1, 0, 0.5, 2.6],
    [0.5, 1, 2, 0.5],
    [0.5, -0.1, 2, 0.5],
    [1.3, -0.8, 0.5, 1.2],
  ],
  [
    [0, 1.1, 0.6, 0.6],
    [0, 0.1, 3, 0.5],
    [-0.7, -0.8, 0.5, 1.4],
    [0.7, -0.8, 0.5, 1.4],
  ],
];

/** A crystal as high as a house, in a clasp with a stone for each race. */
export function crystalStele(s: Scenery): void {
  for (const [r, y] of [
    [1.3, 0],
    [1.02, 0.2],
  ])
    s.put(
      STONE,
      put(
        rings(8, [
          [r, 0],
          [r, 0.14],
          [r * 0.94, 0.2],
        ]),
        [0, y, 0],
        [0, 22.5, 0],
      ),
      20,
    );
  s.put(GOLD, put(hoop(8, 1.06, 0.9, 0.07), [0, 0.38, 0], [0, 22.5, 0]), 20);
  crystal(s, [0, 0.3, 0], 0.62, 3.5, '#4a74e8', [0, 18, 0]);
  for (const [row, strokes] of SIGNS.entries())
    for (const [x, y, wide, high] of strokes) {
      const up = 2.92 - row * 0.4 + y * 0.1;
      const far = 0.545 - (up - 1.35) * 0.045;
      s.put(
        { c: '#c8fbff', surface: 'glow' },
        put(slab([x * 0.1, up, far], [wide * 0.05, high * 0.05, 0.012], 0.004), [0, 0, 0], [0, -12, 0]),
      );
    }
  for (const [x, z, r, tall, lean, c] of [
    [-0.66, 0.16, 0.22, 1.5, 13, '#8a6af8'],
    [0.68, 0.1, 0.24, 1.8, -11, '#8a6af8'],
    [-0.36, 0.56, 0.15, 0.8, 16, '#4ac8f8'],
    [0.42, 0.54, 0.16, 0.95, -14, '#4ac8f8'],
  ] as const)
    crystal(s, [x, 0.3, z], r, tall, c, [8, 20, lean]);
  s.put(GOLD, put(hoop(6, 0.72, 0.56, 0.2), [0, 2.4, 0], [0, 18, 0]), 20);
  for (const [i, c] of ['#6aff9a', '#5ad8ff', '#ffc83a', '#ff6a5a', '#c07aff'].entries()) {
    const a = (i - 2) * 0.62 + 0.2;
    gem(s, [Math.sin(a) * 0.7, 2.5, Math.cos(a) * 0.7], 0.2, c, [90, (a * 180) / Math.PI, 0]);
  }
}

/** Half a brain, flat below and towards the other half: its folds, or the smooth core between them. */
function lobe(side: number, hasFolds: boolean): Tri {
  const [rows, parts] = [90, 150];
  const t: Tri = { pos: [], nor: [], idx: [] };
  for (let row = 0; row <= rows; row++)
    for (let i = 0; i < parts; i++) {
      const [a, b] = [(row / rows) * Math.PI, (i / parts) * Math.PI * 2];
      const [x, y, z] = [Math.sin(a) * Math.cos(b), Math.cos(a), Math.sin(a) * Math.sin(b)];
      const way = 8 * y + 2.6 * Math.sin(5.2 * z + 1.4 * x) + 2 * Math.sin(6 * x - 4 * y + 2) + 3 * z;
      const r = hasFolds ? 1 - 0.26 * (1 - Math.abs(Math.sin(way))) ** 2.2 : 0.86;
      t.pos.push(side * (0.34 + x * r * (x < 0 ? 0.32 : 0.5)), y * r * (y < 0 ? 0.56 : 0.74), z * r);
      if (row === rows) continue;
      const [c, d] = [row * parts + i, row * parts + ((i + 1) % parts)];
      const quad = [c, d, d + parts, c, d + parts, c + parts];
      t.idx.push(...(side > 0 ? quad : quad.reverse()));
    }
  return t;
}

/** A brain whose furrows shine; bright and without a colour of its own, since each race tints it. */
export function brain(s: Scenery): void {
  for (const side of [-1, 1]) {
    s.put({ c: '#a8a8a8', to: '#5a5a5a' }, put(lobe(side, true), [0, 1, 0]), 80);
    s.put({ c: '#ffffff', surface: 'glow' }, put(lobe(side, false), [0, 1, 0]), 80);
  }
  for (const [i, r] of [0.2, 0.27, 0.28, 0.22].entries())
    s.put(
      { c: '#a0a0a0', to: '#606060' },
      put(
        rings(24, [
          [r * 0.8, 0],
          [r, 0.03],
          [r, 0.08],
          [r * 0.8, 0.11],
        ]),
        [0, 0.28 + i * 0.1, -0.56],
      ),
      50,
    );
  s.column(
    [
      [0, 0.6, -0.2],
      [0, 0.1, -0.3],
    ],
    (t) => 0.17 - t * 0.06,
    { c: '#a0a0a0', to: '#606060' },
  );
}
