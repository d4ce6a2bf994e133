/** Shapes drawn along a line: locks of hair, blades, horns, capes. */
import { CatmullRomCurve3, ExtrudeGeometry, Shape, Vector2, Vector3 } from 'three';
import type { Tri } from './mesh';
import type { V3 } from './solid';

/** Cross sections, as points on or inside the unit circle. */
export const SECTION = {
  round: ring(8),
  fine: ring(14),
  /** a flat lens: good for locks and leaves */
  lens: [
    [-1, 0],
    [-0.5, 0.8],
    [0, 1],
    [0.5, 0.8],
    [1, 0],
    [0.5, -0.55],
    [0, -0.7],
    [-0.5, -0.55],
  ] as [number, number][],
  /** two edges and two ridges: a blade */
  blade: [
    [-1, 0],
    [0, 1],
    [1, 0],
    [0, -1],
  ] as [number, number][],
  /** a blade with flat cheeks */
  sword: [
    [-1, 0],
    [-0.42, 1],
    [0.42, 1],
    [1, 0],
    [0.42, -1],
    [-0.42, -1],
  ] as [number, number][],
  square: [
    [-1, -1],
    [-1, 1],
    [1, 1],
    [1, -1],
  ] as [number, number][],
  hexa: ring(6),
};

function ring(n: number): [number, number][] {
  return Array.from({ length: n }, (_, i) => {
    const a = Math.PI - (i / n) * Math.PI * 2;
    return [Math.cos(a), Math.sin(a)];
  });
}

export interface LoftOptions {
  section?: [number, number][];
  /** number of rings along the line */
  steps?: number;
  /** half width at t = 0..1 */
  width: (t: number) => number;
  /** half thickness at t = 0..1; the width when left out */
  thick?: (t: number) => number;
  /** where the flat side looks */
  face?: V3 | ((t: number) => V3);
  closed?: boolean;
}

/** Sweeps a cross section along a smooth line through the given points. `along` holds t for every vertex. */
export function loft(line: V3[], o: LoftOptions): Tri & { along: number[] } {
  const sec = o.section ?? SECTION.round;
  const steps = o.steps ?? 8;
  const curve = new CatmullRomCurve3(
    line.map((p) => new Vector3(...p)),
    false,
    'centripetal',
  );
  const pos: number[] = [],
    idx: number[] = [],
    along: number[] = [];
  const m = sec.length;
  const p = new Vector3(),
    tan = new Vector3(),
    face = new Vector3(),
    side = new Vector3();
  for (let i = 0; i <= steps; i++) {
    const t = i / steps;
    if (line.length === 2) {
      p.set(...line[0]!).lerp(new Vector3(...line[1]!), t);
      tan
        .set(...line[1]!)
        .sub(new Vector3(...line[0]!))
        .normalize();
    } else {
      curve.getPoint(t, p);
      curve.getTangent(t, tan);
    }
    face.set(...(typeof o.face === 'function' ? o.face(t) : (o.face ?? [0, 0, 1])));
    side.crossVectors(tan, face);
    if (side.lengthSq() < 1e-6) side.set(1, 0, 0);
    side.normalize();
    face.crossVectors(side, tan).normalize();
    const w = o.width(t),
      h = (o.thick ?? o.width)(t);
    for (const [u, v] of sec) {
      pos.push(
        p.x + side.x * u * w + face.x * v * h,
        p.y + side.y * u * w + face.y * v * h,
        p.z + side.z * u * w + face.z * v * h,
      );
      along.push(t);
    }
  }
  for (let i = 0; i < steps; i++)
    for (let j = 0; j < m; j++) {
      const a = i * m + j,
        b = i * m + ((j + 1) % m),
        c = a + m,
        d = b + m;
      idx.push(a, b, d, a, d, c);
    }
  if (o.closed !== false) {
    for (const [row, flip] of [
      [0, true],
      [steps, false],
    ] as const) {
      const c = pos.length / 3;
      let x = 0,
        y = 0,
        z = 0;
      for (let j = 0; j < m; j++) {
        x += pos[(row * m + j) * 3]!;
        y += pos[(row * m + j) * 3 + 1]!;
        z += pos[(row * m + j) * 3 + 2]!;
      }
      pos.push(x / m, y / m, z / m);
      along.push(row / steps);
      for (let j = 0; j < m; j++) {
        const a = row * m + j,
          b = row * m + ((j + 1) % m);
        if (flip) idx.push(c, b, a);
        else idx.push(c, a, b);
      }
    }
  }
  return { pos, nor: [], idx, along };
}

/** A plate cut along an outline, with bevelled rims, lying in the xy plane around z = 0. */
export function plate(outline: [number, number][], thick: number, bevel = thick * 0.5): Tri {
  const g = new ExtrudeGeometry(new Shape(outline.map(([x, y]) => new Vector2(x, y))), {
    depth: Math.max(thick - bevel * 2, 0.0005),
    bevelEnabled: true,
    bevelThickness: bevel,
    bevelSize: bevel,
    bevelOffset: -bevel,
    bevelSegments: 1,
    steps: 1,
    curveSegments: 4,
  });
  const pos = Array.from(g.getAttribute('position').array as Float32Array);
  const z0 = Math.max(thick - bevel * 2, 0.0005) / 2;
  for (let i = 2; i < pos.length; i += 3) pos[i]! -= z0;
  return { pos, nor: [], idx: Array.from({ length: pos.length / 3 }, (_, i) => i) };
}

/** Cuts long edges in half until none is longer than `max`, so that flat plates can be bent. */
export function subdivide(t: Tri, max: number): Tri {
  const pos = [...t.pos];
  let idx = [...t.idx];
  for (let round = 0; round < 6; round++) {
    const out: number[] = [];
    const mids = new Map<string, number>();
    let cut = false;
    const mid = (a: number, b: number): number => {
      const l = Math.hypot(
        pos[a * 3]! - pos[b * 3]!,
        pos[a * 3 + 1]! - pos[b * 3 + 1]!,
        pos[a * 3 + 2]! - pos[b * 3 + 2]!,
      );
      if (l <= max) return -1;
      const k = [a, b]
        .map((i) => `${pos[i * 3]!.toFixed(5)},${pos[i * 3 + 1]!.toFixed(5)},${pos[i * 3 + 2]!.toFixed(5)}`)
        .sort()
        .join('|');
      let m = mids.get(k);
      if (m === undefined) {
        m = pos.length / 3;
        mids.set(k, m);
        for (let i = 0; i < 3; i++) pos.push((pos[a * 3 + i]! + pos[b * 3 + i]!) / 2);
        cut = true;
      }
      return m;
    };
    for (let f = 0; f < idx.length; f += 3) {
      const [a, b, c] = [idx[f]!, idx[f + 1]!, idx[f + 2]!];
      const [ab, bc, ca] = [mid(a, b), mid(b, c), mid(c, a)];
      // walk around the rim, then fan it
      const rim = [a, ...(ab >= 0 ? [ab] : []), b, ...(bc >= 0 ? [bc] : []), c, ...(ca >= 0 ? [ca] : [])];
      if (rim.length === 6) out.push(a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca);
      else {
        const s = ab >= 0 ? 1 : bc >= 0 ? 2 : ca >= 0 ? 3 : 0;
        for (let i = 1; i < rim.length - 1; i++)
          out.push(rim[s]!, rim[(s + i) % rim.length]!, rim[(s + i + 1) % rim.length]!);
      }
    }
    idx = out;
    if (!cut) break;
  }
  return { pos, nor: [], idx };
}

/** Bends or places triangles; when the map mirrors, the winding is turned so that the outside stays outside. */
export function move(t: Tri, f: (x: number, y: number, z: number) => V3): Tri {
  const o = f(0, 0, 0),
    e = 0.01;
  const [a, b, c] = [f(e, 0, 0), f(0, e, 0), f(0, 0, e)].map((p) => [p[0] - o[0], p[1] - o[1], p[2] - o[2]]) as [
    number[],
    number[],
    number[],
  ];
  const det =
    a[0]! * (b[1]! * c[2]! - b[2]! * c[1]!) -
    a[1]! * (b[0]! * c[2]! - b[2]! * c[0]!) +
    a[2]! * (b[0]! * c[1]! - b[1]! * c[0]!);
  if (det < 0) for (let i = 0; i < t.idx.length; i += 3) [t.idx[i + 1], t.idx[i + 2]] = [t.idx[i + 2]!, t.idx[i + 1]!];
  for (let i = 0; i < t.pos.length; i += 3) {
    const [x, y, z] = f(t.pos[i]!, t.pos[i + 1]!, t.pos[i + 2]!);
    t.pos[i] = x;
    t.pos[i + 1] = y;
    t.pos[i + 2] = z;
  }
  return t;
}
