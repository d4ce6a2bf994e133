/**
 * Battle grounds. A ground is a tile that repeats along z while the party moves on,
 * with scenery on both sides, and a painted skyline far behind.
 */

import { Figure, type Joined, type Paint } from '../figure/figure';
import { loft, move, plate, SECTION } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import type { V3 } from '../geo/solid';
import { Solid } from '../geo/solid';
import { TILE } from './size';

/**
 * The type below is drawn from this list, so a new name widens it at once. `ground` tests only for
 * 'deck', though: any other name gets the shrine and its seed.
 */
export const GROUNDS = ['deck', 'shrine'] as const;
export type Ground = (typeof GROUNDS)[number];

/**
 * Each call moves the captured 32-bit `seed` on and scrambles a copy of it, so the same seed gives
 * the same series again. `Math.imul` and `| 0` keep the sums within 32 bits, and `>>> 0` makes the
 * result unsigned before it is divided by 2^32, which gives 0 or more and always less than 1.
 */
export function dice(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/** A block with bevelled top; the top is divided so that painted shade has somewhere to sit. */
function slab(c: V3, h: V3, bevel: number, div = 1, turn = 0): Tri {
  // `c` is the centre and `h` holds half sizes, so a slab at y -0.1 with half height 0.1 has its
  // top at 0. `bevel` must be smaller than `h[0]` and `h[2]`, because `ring` divides by what is
  // left of them. No underside is made, and `nor` stays empty.
  const t: Tri = { pos: [], nor: [], idx: [] };
  const cs = Math.cos(turn),
    sn = Math.sin(turn);
  // Takes a point relative to the centre, turns it about y, stores it and returns its index.
  const at = (x: number, y: number, z: number): number => {
    t.pos.push(c[0] + x * cs + z * sn, c[1] + y, c[2] - x * sn + z * cs);
    return t.pos.length / 3 - 1;
  };
  const grid: number[][] = [];
  const ix = h[0] - bevel,
    iz = h[2] - bevel;
  for (let j = 0; j <= div; j++)
    grid.push(Array.from({ length: div + 1 }, (_, i) => at(-ix + (2 * ix * i) / div, h[1], -iz + (2 * iz * j) / div)));
  for (let j = 0; j < div; j++)
    for (let i = 0; i < div; i++) {
      const [a, b, d, e] = [grid[j]![i]!, grid[j]![i + 1]!, grid[j + 1]![i]!, grid[j + 1]![i + 1]!];
      // Both triangles run counter-clockwise seen from above, so the top faces up. The sides below
      // keep the same sense, facing outward.
      t.idx.push(a, d, e, a, e, b);
    }
  // Walks once round the edge of the grid without naming a corner twice: first row, right column,
  // last row backwards, left column backwards. That makes 4 * div points, for example 2 + 1 + 1 +
  // 0 = 4 for div 1.
  const rim = [
    ...grid[0]!,
    ...grid.slice(1).map((r) => r[div]!),
    ...[...grid[div]!].slice(0, div).reverse(),
    ...grid
      .slice(1, div)
      .map((r) => r[0]!)
      .reverse(),
  ];
  const ring = (x: number, y: number, z: number): number[] =>
    rim.map((k) => {
      // The stored points are already moved and turned, so this undoes both before scaling.
      // Dividing by `ix` and `iz` gives -1 to 1, which puts a corner of the rim on a corner of the
      // larger ring and keeps the points of all rings paired.
      const px = (t.pos[k * 3]! - c[0]) * cs - (t.pos[k * 3 + 2]! - c[2]) * sn,
        pz = (t.pos[k * 3]! - c[0]) * sn + (t.pos[k * 3 + 2]! - c[2]) * cs;
      return at((px / ix) * x, y, (pz / iz) * z);
    });
  const edge = ring(h[0], h[1] - bevel, h[2]),
    foot = ring(h[0], -h[1], h[2]);
  for (const [a, b] of [
    [rim, edge],
    [edge, foot],
  ] as const)
    for (let i = 0; i < a.length; i++) {
      // The last point joins up with the first, which closes the band.
      const j = (i + 1) % a.length;
      t.idx.push(a[i]!, a[j]!, b[j]!, a[i]!, b[j]!, b[i]!);
    }
  return t;
}

/**
 * Expects '#rrggbb' and scales each channel by `k`, clamped to 0 to 255. '#b5652c' at 0.6 becomes
 * 109, 61, 26, that is '#6d3d1a'. Without the padding, a channel below 16 would give one digit and
 * shift the rest.
 */
function shadeOf(c: string, k: number): string {
  return (
    '#' +
    [1, 3, 5]
      .map((i) =>
        Math.min(255, Math.max(0, Math.round(parseInt(c.slice(i, i + 2), 16) * k)))
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')
  );
}

/**
 * Collects all parts in one figure on the bone 'root' and joins them at the end. Every random
 * choice comes from one series with a fixed seed per kind, so a ground looks the same each time,
 * but adding, dropping or moving a single `rnd()` call changes everything placed after it.
 */
export function ground(kind: Ground): Joined {
  const f = new Figure(),
    rnd = dice(kind === 'deck' ? 11 : 23);
  const L = TILE.length,
    W = TILE.width;
  // `edge: 0` is only a default: it comes before the spread, so a paint may set its own.
  const put = (p: Paint, t: Tri, sharp = 30): void => f.mesh({ edge: 0, ...p }, t, 'root', sharp);
  /** something that throws painted shade without being drawn itself */
  const shadow = (c: V3, h: V3): void => f.shade(new Solid(0).box(c, h, 0.02, 'root'));
  const col = (line: V3[], r: (t: number) => number, p: Paint, steps = 10, sec = SECTION.round): void =>
    put(p, loft(line, { section: sec, steps, width: r }), 40);

  if (kind === 'deck') {
    const S = 1.5;
    // Rows start at one end of the tile. `L` has to be a multiple of `S`, or the last row reaches
    // past the other end and into the next repeat.
    for (let z = 0; z < L / S; z++)
      for (let x = 0; x < W / S; x++) {
        const cx = -W / 2 + (x + 0.5) * S,
          cz = (z + 0.5) * S - L / 2,
          mid = Math.abs(cx) < 0.8,
          side = Math.abs(cx) > 4.9;
        const k = 0.94 + rnd() * 0.12;
        put(
          { c: shadeOf(side ? '#3a4258' : mid ? '#5d6a86' : '#4d5872', k) },
          slab([cx, -0.1, cz], [S / 2 - 0.012, 0.1, S / 2 - 0.012], 0.035, 4),
        );
        // `rnd()` is not called for side plates, since `&&` stops before it; swapping the two
        // tests would change the whole pattern.
        if (!side && rnd() < 0.3) put({ c: shadeOf('#3c465e', k) }, slab([cx, 0.0, cz], [0.42, 0.012, 0.42], 0.01));
        // Five bars, 0.13 apart. Their tops are at 0.016 and that of the panel above is at 0.012,
        // so the bars still show where a plate gets both.
        if (!side && rnd() < 0.2)
          for (let i = -2; i <= 2; i++)
            put({ c: '#2a3146' }, slab([cx + i * 0.13, 0.004, cz], [0.035, 0.012, 0.4], 0.005));
      }
    // light lines along the field and cross marks
    for (const d of [1, -1]) {
      put({ c: '#55e0ff', surface: 'glow' }, slab([d * 4.52, 0.004, 0], [0.045, 0.02, L / 2], 0.008));
      put({ c: '#2b3248' }, slab([d * 4.7, 0.03, 0], [0.1, 0.05, L / 2], 0.02));
      // Eight marks of 1.5 cover 12 units from -L/2, as do the four wall pieces of 3 below. These
      // counts don't follow `L`.
      for (let z = 0; z < 8; z++)
        put(
          { c: z % 2 ? '#e8a83a' : '#22283a' },
          slab([d * 4.34, 0.002, -L / 2 + (z + 0.5) * 1.5], [0.075, 0.014, 0.75], 0.004),
        );
      // wall with ribs, pipes and lamps
      for (let z = 0; z < 4; z++) {
        const cz = -L / 2 + (z + 0.5) * 3;
        put({ c: '#414b66', to: '#2a3048' }, slab([d * 6.9, 0.75, cz], [0.5, 0.8, 1.44], 0.12, 2));
        shadow([d * 6.9, 0.7, cz], [0.5, 0.8, 1.44]);
        // Wall pieces are 2.88 long at a spacing of 3, and this rib stands over the gap of 0.12.
        // The last one sits on the end of the row and so covers the joint to the next repeat; a
        // rib at the start would double it.
        put({ c: '#6a7694', surface: 'metal' }, slab([d * 6.55, 0.95, cz + 1.5], [0.36, 1.15, 0.16], 0.08));
        // The wall's inner face is at 6.4 and the lamp reaches in to 6.355, so it stands out by
        // 0.045.
        put(
          { c: z % 2 ? '#ff9a4a' : '#55e0ff', surface: 'glow' },
          slab([d * 6.385, 0.95, cz], [0.03, 0.05, 0.7], 0.01),
        );
      }
      for (const [y, r, c] of [
        [0.32, 0.1, '#8a5a3c'],
        [0.55, 0.06, '#55617e'],
      ] as const)
        col(
          [
            [d * 6.3, y, -L / 2],
            [d * 6.3, y, L / 2],
          ],
          () => r,
          { c, surface: 'metal' },
          1,
        );
      // crates and a terminal
      for (const [x, z, s, c] of [
        [5.5, -3.9, 0.42, '#b5652c'],
        [5.7, -3.0, 0.3, '#3f7a86'],
        [5.45, 3.4, 0.36, '#5a6684'],
      ] as const) {
        // One draw per crate, shared by body, lid and strip so that they turn together.
        const a = rnd() * 0.7;
        put({ c, to: shadeOf(c, 0.6) }, slab([d * x, s, z], [s, s, s], 0.06, 1, a));
        shadow([d * x, s, z], [s, s, s]);
        put({ c: shadeOf(c, 1.35) }, slab([d * x, s * 2, z], [s * 0.7, 0.02, s * 0.7], 0.012, 1, a));
        put({ c: '#ffd27a', surface: 'glow' }, slab([d * x, s * 2.02, z], [s * 0.28, 0.015, 0.03], 0.004, 1, a));
      }
      col(
        [
          [d * 5.5, 0, 0.6],
          [d * 5.5, 0.7, 0.6],
        ],
        (t) => 0.2 - t * 0.08,
        { c: '#4a546e', surface: 'metal' },
        2,
        SECTION.hexa,
      );
      shadow([d * 5.5, 0.3, 0.6], [0.2, 0.4, 0.2]);
      // The screen is made flat and then tilted: its edge at z 0.18 ends up at height 0.89 and z
      // 0.456, the opposite one at height 0.71 and z 0.744.
      put(
        { c: '#6af0d0', surface: 'glow' },
        move(slab([0, 0, 0], [0.26, 0.012, 0.18], 0.004), (x, y, z) => [d * 5.5 + x, 0.8 + z * 0.5 + y, 0.6 - z * 0.8]),
      );
    }
    // An open ring as one outline: out along radius 1.5, back along 1.4. The factor 1.86 instead
    // of 2 stops at about 335 degrees and leaves a gap of 25.
    const ring: [number, number][] = [];
    for (let i = 0; i <= 40; i++) {
      const a = (i / 40) * Math.PI * 1.86;
      ring.push([Math.sin(a) * 1.5, Math.cos(a) * 1.5]);
    }
    for (let i = 40; i >= 0; i--) {
      const a = (i / 40) * Math.PI * 1.86;
      ring.push([Math.sin(a) * 1.4, Math.cos(a) * 1.4]);
    }
    put(
      { c: '#8fa0c4' },
      move(plate(ring, 0.014, 0.002), (x, y, z) => [x, 0.008 + z, y]),
    );
  } else {
    const S = 1.2;
    for (let z = 0; z < L / S; z++)
      for (let x = 0; x < 12; x++) {
        // Every other row is shifted by 0.55 in all, like brickwork. An odd number of rows would
        // put two equal rows side by side where the tile repeats.
        const cx = -6.6 + x * S + ((z % 2) - 0.5) * 0.55,
          cz = (z + 0.5) * S - L / 2,
          far = Math.abs(cx) > 4.4;
        // Leaves out nearly half of the outer stones, before any of their other numbers are drawn.
        if (far && rnd() < 0.45) continue;
        const k = 0.88 + rnd() * 0.24,
          sink = far ? rnd() * 0.1 : rnd() * 0.016;
        const moss = rnd() < (far ? 0.4 : 0.13);
        put(
          { c: shadeOf(moss ? '#76906a' : rnd() < 0.5 ? '#a89684' : '#968a8e', k) },
          slab(
            [cx, -0.11 - sink, cz],
            [S / 2 - 0.02 - rnd() * 0.02, 0.11, S / 2 - 0.02],
            0.045,
            3,
            (rnd() - 0.5) * (far ? 0.16 : 0.025),
          ),
        );
      }
    // The earth's top lies at -0.09, below the stones' usual tops, so it shows in the joints and
    // where stones were left out.
    put({ c: '#5a7050' }, slab([0, -0.17, 0], [W / 2 + 1, 0.08, L / 2], 0.001, 10));
    for (let i = 0; i < 64; i++) {
      // tufts of grass at the rims and in the cracks
      const d = rnd() < 0.5 ? 1 : -1,
        x = d * (rnd() < 0.2 ? rnd() * 4 : 4.3 + rnd() * 2.9),
        z = (rnd() - 0.5) * L,
        h = 0.12 + rnd() * 0.2;
      for (let k = 0; k < 3; k++) {
        const a = rnd() * 6.28;
        put(
          { c: rnd() < 0.5 ? '#86a860' : '#6a9258', to: '#3f5c40' },
          loft(
            [
              [x, -0.1, z],
              [x + Math.cos(a) * h * 0.25, h * 0.55, z + Math.sin(a) * h * 0.25],
              [x + Math.cos(a) * h * 0.7, h, z + Math.sin(a) * h * 0.7],
            ],
            {
              section: SECTION.blade,
              steps: 2,
              // Tapers from 0.0412 to 0.0012, so the tip never shrinks to zero width.
              width: (t) => 0.04 * (1.03 - t),
              thick: () => 0.006,
              face: [Math.cos(a), 0, Math.sin(a)],
            },
          ),
          50,
        );
      }
    }
    for (const d of [1, -1]) {
      // The heights differ by side so that each has two whole columns and one stump: 2.5, 1.1, 2.6
      // on the right and 2.5, 2.7, 0.8 on the left. Above 2 a column gets capital and banner,
      // otherwise rubble.
      for (const [z, tall, c] of [
        [-4.4, 2.5, '#c4b09a'],
        [-0.4, d > 0 ? 1.1 : 2.7, '#b8a694'],
        [3.6, d > 0 ? 2.6 : 0.8, '#c4b09a'],
      ] as const) {
        const x = d * 5.6;
        put({ c: shadeOf(c, 0.86), to: shadeOf(c, 0.6) }, slab([x, 0.14, z], [0.52, 0.2, 0.52], 0.05, 2));
        shadow([x, 0.2, z], [0.5, 0.25, 0.5]);
        col(
          [
            [x, 0.3, z],
            [x, tall, z],
          ],
          (t) => 0.33 - t * 0.05 + (t < 0.06 ? 0.06 : 0),
          { c, to: shadeOf(c, 0.7) },
          12,
          SECTION.fine,
        );
        shadow([x, tall / 2, z], [0.16, tall / 2, 0.16]);
        if (tall > 2) {
          put({ c: shadeOf(c, 1.04) }, slab([x, tall + 0.1, z], [0.46, 0.12, 0.46], 0.05));
          // Cut out in x and y, then hung so that its width runs along z and its face looks to the
          // middle of the way. The offset 0.36 clears the shaft; the diamond below uses 0.37 and
          // more thickness to stay in front.
          put(
            { c: '#e05a3a' },
            move(
              plate(
                [
                  [-0.2, 0],
                  [0.2, 0],
                  [0.2, -1.1],
                  [0, -0.9],
                  [-0.2, -1.1],
                ],
                0.02,
                0.004,
              ),
              (px, py, pz) => [x - d * (0.36 + pz), tall - 0.1 + py, z + px],
            ),
          );
          put(
            { c: '#ffe08a', surface: 'glow' },
            move(
              plate(
                [
                  [0, 0.1],
                  [0.08, 0],
                  [0, -0.1],
                  [-0.08, 0],
                ],
                0.026,
                0.004,
              ),
              (px, py, pz) => [x - d * (0.37 + pz), tall - 0.55 + py, z + px],
            ),
          );
        } else {
          // the fallen drum lies beside its stump
          col(
            [
              [x + d * 0.6, 0.24, z + 0.5],
              [x + d * 1.1, 0.26, z + 1.6],
            ],
            () => 0.3,
            { c: shadeOf(c, 0.9), to: shadeOf(c, 0.6) },
            2,
            SECTION.fine,
          );
          for (let i = 0; i < 5; i++)
            put(
              { c: shadeOf(c, 0.8) },
              slab(
                [x + (rnd() - 0.5) * 1.5, 0.06, z + (rnd() - 0.5) * 1.6],
                [0.08 + rnd() * 0.1, 0.08, 0.1],
                0.03,
                1,
                rnd() * 3,
              ),
            );
        }
      }
      // stone lanterns
      for (const z of [-2.4, 1.7]) {
        const x = d * 4.95;
        col(
          [
            [x, -0.05, z],
            [x, 0.12, z],
            [x, 0.5, z],
          ],
          (t) => (t < 0.3 ? 0.2 : 0.09),
          { c: '#9a8e90' },
          6,
          SECTION.hexa,
        );
        shadow([x, 0.2, z], [0.14, 0.3, 0.14]);
        // The light fills 0.51 to 0.73, between the stem's end at 0.5 and the roof's start at
        // 0.73.
        put({ c: '#ffb65a', surface: 'glow' }, slab([x, 0.62, z], [0.11, 0.11, 0.11], 0.02));
        for (const [a, b] of [
          [1, 1],
          [1, -1],
          [-1, 1],
          [-1, -1],
        ] as const)
          put({ c: '#82777c' }, slab([x + a * 0.12, 0.62, z + b * 0.12], [0.025, 0.13, 0.025], 0.005));
        col(
          [
            [x, 0.73, z],
            [x, 0.8, z],
            [x, 0.98, z],
          ],
          (t) => (t < 0.2 ? 0.24 : 0.24 * (1.02 - t)),
          { c: '#a89a9a' },
          6,
          SECTION.hexa,
        );
      }
    }
    // the old seal in the floor
    for (const [r, w, n] of [
      [1.7, 0.09, 1],
      [1.25, 0.05, 1],
      [1.48, 0.1, 12],
    ] as const)
      for (let k = 0; k < n; k++) {
        const o: [number, number][] = [],
          span = n === 1 ? Math.PI * 1.995 : 0.2,
          a0 = (k / n) * Math.PI * 2,
          m = n === 1 ? 48 : 3;
        for (let i = 0; i <= m; i++) {
          const a = a0 + (i / m) * span;
          o.push([Math.sin(a) * (r + w), Math.cos(a) * (r + w)]);
        }
        for (let i = m; i >= 0; i--) {
          const a = a0 + (i / m) * span;
          o.push([Math.sin(a) * r, Math.cos(a) * r]);
        }
        put(
          n === 12 ? { c: '#ffd27a', surface: 'glow' } : { c: '#d8c49c' },
          move(plate(o, 0.02, 0.003), (x, y, z) => [x, 0.012 + z, y]),
        );
      }
  }
  // `put` and `shadow` bind everything to 'root', so this one name takes in the whole ground.
  return f.join(['root']);
}
