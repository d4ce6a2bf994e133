/** What all grounds are built with. */
import { Figure, type Joined, type Paint } from '../figure/figure';
import { dice } from '../geo/dice';
import { loft, SECTION } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import { Solid, type V3 } from '../geo/solid';

/** Width and length of one tile in metres; it repeats along z while the party moves on. */
export const TILE = { width: 15, length: 12 };

/** A block with bevelled top; the top is divided so that painted shade has somewhere to sit. */
export function slab(c: V3, h: V3, bevel: number, div = 1, turn = 0): Tri {
  const t: Tri = { pos: [], nor: [], idx: [] };
  const cs = Math.cos(turn),
    sn = Math.sin(turn);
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
      t.idx.push(a, d, e, a, e, b);
    }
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
      const j = (i + 1) % a.length;
      t.idx.push(a[i]!, a[j]!, b[j]!, a[i]!, b[j]!, b[i]!);
    }
  return t;
}

/** A colour made darker or lighter. */
export function shadeOf(c: string, k: number): string {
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

export class Scenery {
  private readonly figure = new Figure();
  readonly random: () => number;

  constructor(seed: number) {
    this.random = dice(seed);
  }

  put(paint: Paint, shape: Tri, sharp = 30): void {
    this.figure.mesh({ edge: 0, ...paint }, shape, 'root', sharp);
  }

  /** Something round and soft. */
  solid(paint: Paint, build: (s: Solid) => void, cell = 0.05, k = 0.05): void {
    this.figure.solid({ edge: 0.6, ...paint }, build, { cell, k });
  }

  /** Something that throws painted shade without being drawn itself. */
  shadow(centre: V3, half: V3): void {
    this.figure.shade(new Solid(0).box(centre, half, 0.02, 'root'));
  }

  /** A block that throws shade on what stands around it. */
  block(centre: V3, half: V3, paint: Paint, bevel = 0.04, turn = 0): void {
    this.put(paint, slab(centre, half, bevel, 1, turn));
    this.shadow(centre, half);
  }

  /** Something round along a line. */
  column(line: V3[], width: (t: number) => number, paint: Paint, steps = 10, section = SECTION.round): void {
    this.put(paint, loft(line, { section, steps, width }), 40);
  }

  finish(): Joined {
    return this.figure.join(['root']);
  }
}
