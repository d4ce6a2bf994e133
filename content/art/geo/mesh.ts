/** Turning solids and lofts into triangles. */
import { MeshoptSimplifier } from 'meshoptimizer';
import type { Solid, V3 } from './solid';

/**
 * Flat arrays: three numbers per vertex in `pos` and `nor`, three vertex indices per triangle in
 * `idx`. `nor` stays empty until `solidMesh` or `crease` fills it.
 */
export interface Tri {
  pos: number[];
  nor: number[];
  idx: number[];
}

// `simplify` calls the library synchronously, so importers of this module wait here until it is
// ready.
await MeshoptSimplifier.ready;

/**
 * Surface nets: one vertex per grid cell that the surface passes through,
 * then pulled exactly onto the surface. Far from the surface whole blocks are skipped.
 */
export function polygonise(s: Solid, cell: number): Tri {
  const { lo, hi } = s.bounds(cell * 2 + 0.002);
  // Counts grid points, not cells: an extent of 1 with cell 0.25 gives 5 points and 4 cells.
  const n = [0, 1, 2].map((i) => Math.ceil((hi[i]! - lo[i]!) / cell) + 1) as [number, number, number];
  const [nx, ny, nz] = n;
  const v = new Float32Array(nx * ny * nz).fill(1);
  const B = 4;
  // Blocks count as far when the centre value exceeds 5 * 1.6 = 8 cells. Samples lie at most 3.5
  // cells from the centre, so the sign holds throughout the block as long as the field changes by
  // less than about 2.3 per unit of distance.
  const reach = B * cell * 1.25;
  for (let k = 0; k < nz; k += B)
    for (let j = 0; j < ny; j += B)
      for (let i = 0; i < nx; i += B) {
        const d = s.at(lo[0] + (i + B / 2) * cell, lo[1] + (j + B / 2) * cell, lo[2] + (k + B / 2) * cell);
        const far = Math.abs(d) > reach * 1.6;
        for (let c = k; c < Math.min(k + B, nz); c++)
          for (let b = j; b < Math.min(j + B, ny); b++)
            for (let a = i; a < Math.min(i + B, nx); a++) {
              v[a + nx * (b + ny * c)] = far ? d : s.at(lo[0] + a * cell, lo[1] + b * cell, lo[2] + c * cell);
            }
      }
  // -1 marks a cell without a vertex; `quad` relies on it.
  const id = new Int32Array(nx * ny * nz).fill(-1);
  const pos: number[] = [];
  const at = (i: number, j: number, k: number): number => v[i + nx * (j + ny * k)]!;
  // Corner numbers are bit sets: bit 0 is x, bit 1 is y, bit 2 is z. The two ends of each edge
  // differ in exactly one bit.
  const E = [
    [0, 1],
    [0, 2],
    [0, 4],
    [1, 3],
    [1, 5],
    [2, 3],
    [2, 6],
    [3, 7],
    [4, 5],
    [4, 6],
    [5, 7],
    [6, 7],
  ] as const;
  const g = new Float32Array(8);
  for (let k = 0; k < nz - 1; k++)
    for (let j = 0; j < ny - 1; j++)
      for (let i = 0; i < nx - 1; i++) {
        let mask = 0;
        for (let c = 0; c < 8; c++) {
          const q = at(i + (c & 1), j + ((c >> 1) & 1), k + ((c >> 2) & 1));
          g[c] = q;
          if (q < 0) mask |= 1 << c;
        }
        // All eight corners are on one side, negative being inside, so no surface crosses the
        // cell. Past this point at least one edge is crossed and `m` cannot be zero.
        if (mask === 0 || mask === 255) continue;
        let x = 0,
          y = 0,
          z = 0,
          m = 0;
        for (const [a, b] of E) {
          const ga = g[a]!,
            gb = g[b]!;
          if (ga < 0 === gb < 0) continue;
          // Zero crossing by linear interpolation: values -1 and 3 give t = 0.25.
          const t = ga / (ga - gb);
          x += (a & 1) + t * ((b & 1) - (a & 1));
          y += ((a >> 1) & 1) + t * (((b >> 1) & 1) - ((a >> 1) & 1));
          z += ((a >> 2) & 1) + t * (((b >> 2) & 1) - ((a >> 2) & 1));
          m++;
        }
        let px = lo[0] + (i + x / m) * cell,
          py = lo[1] + (j + y / m) * cell,
          pz = lo[2] + (k + z / m) * cell;
        // Two steps along the normal by the field value. Each is limited to half a cell, so that a
        // field that is not a true distance cannot fling the vertex away.
        for (let r = 0; r < 2; r++) {
          const d = s.at(px, py, pz);
          const q = s.normal(px, py, pz, cell * 0.3);
          const st = Math.max(-cell * 0.5, Math.min(cell * 0.5, d));
          px -= q[0] * st;
          py -= q[1] * st;
          pz -= q[2] * st;
        }
        id[i + nx * (j + ny * k)] = pos.length / 3;
        pos.push(px, py, pz);
      }
  const idx: number[] = [];
  const quad = (a: number, b: number, c: number, d: number, flip: boolean): void => {
    if (a < 0 || b < 0 || c < 0 || d < 0) return;
    if (flip) idx.push(a, c, b, a, d, c);
    else idx.push(a, b, c, a, c, d);
  };
  const ix = (i: number, j: number, k: number): number => id[i + nx * (j + ny * k)]!;
  // Starts at 1 because each grid edge is shared by four cells, some of them one index lower.
  // Every edge that changes sign yields one quad, flipped when its lower end is outside so that
  // the front faces outward.
  for (let k = 1; k < nz - 1; k++)
    for (let j = 1; j < ny - 1; j++)
      for (let i = 1; i < nx - 1; i++) {
        const o = at(i, j, k) < 0;
        if (o !== at(i + 1, j, k) < 0) quad(ix(i, j - 1, k - 1), ix(i, j, k - 1), ix(i, j, k), ix(i, j - 1, k), !o);
        if (o !== at(i, j + 1, k) < 0) quad(ix(i - 1, j, k - 1), ix(i - 1, j, k), ix(i, j, k), ix(i, j, k - 1), !o);
        if (o !== at(i, j, k + 1) < 0) quad(ix(i - 1, j - 1, k), ix(i, j - 1, k), ix(i, j, k), ix(i - 1, j, k), !o);
      }
  return { pos, nor: [], idx };
}

/** Fewer triangles where the surface is flat; `error` is in metres. */
export function simplify(t: Tri, error: number): Tri {
  if (!t.idx.length) return t;
  // The target of 3 indices is as low as it can be, so in practice the error limit decides where
  // reduction stops.
  const [idx] = MeshoptSimplifier.simplify(new Uint32Array(t.idx), new Float32Array(t.pos), 3, 3, error, [
    'ErrorAbsolute',
  ]);
  // The returned indices still refer to the old vertices. Renumbering them in order of first use
  // leaves out vertices that no triangle needs.
  const map = new Map<number, number>();
  const pos: number[] = [];
  const out: number[] = [];
  for (const i of idx) {
    let m = map.get(i);
    if (m === undefined) {
      m = pos.length / 3;
      map.set(i, m);
      pos.push(t.pos[i * 3]!, t.pos[i * 3 + 1]!, t.pos[i * 3 + 2]!);
    }
    out.push(m);
  }
  return { pos, nor: [], idx: out };
}

export function solidMesh(s: Solid, cell: number, error = cell * 0.12): Tri {
  const t = simplify(polygonise(s, cell), error);
  // Normals come from the solid itself rather than from the triangles, so large flat faces still
  // shade like the true surface. They are added last because `simplify` returns none.
  for (let i = 0; i < t.pos.length; i += 3)
    t.nor.push(...s.normal(t.pos[i]!, t.pos[i + 1]!, t.pos[i + 2]!, cell * 0.45));
  return t;
}

/** Splits the mesh at edges sharper than `deg`, keeps the rest smooth. */
export function crease(t: Tri, deg = 35): Tri {
  // A larger cosine means a smaller angle: 35 degrees gives 0.819, and faces at or above that are
  // smoothed together.
  const cos = Math.cos((deg * Math.PI) / 180);
  const faces: V3[] = [];
  // Joins vertices by place instead of index, since meshes such as those from `plate` share no
  // indices between triangles.
  const key = (i: number): string =>
    `${t.pos[i * 3]!.toFixed(4)},${t.pos[i * 3 + 1]!.toFixed(4)},${t.pos[i * 3 + 2]!.toFixed(4)}`;
  const around = new Map<string, number[]>();
  for (let f = 0; f < t.idx.length; f += 3) {
    const [a, b, c] = [t.idx[f]! * 3, t.idx[f + 1]! * 3, t.idx[f + 2]! * 3];
    const u = [0, 1, 2].map((i) => t.pos[b + i]! - t.pos[a + i]!) as unknown as V3;
    const w = [0, 1, 2].map((i) => t.pos[c + i]! - t.pos[a + i]!) as unknown as V3;
    // Left at its raw length, twice the triangle's area, so that big faces weigh more in the sums
    // below. Empty triangles are stored too, which keeps `faces[f / 3]` aligned.
    faces.push([u[1] * w[2] - u[2] * w[1], u[2] * w[0] - u[0] * w[2], u[0] * w[1] - u[1] * w[0]]);
    for (let e = 0; e < 3; e++) {
      const k = key(t.idx[f + e]!);
      const l = around.get(k);
      if (l) l.push(f / 3);
      else around.set(k, [f / 3]);
    }
  }
  const out: Tri = { pos: [], nor: [], idx: [] };
  const seen = new Map<string, number>();
  for (let f = 0; f < t.idx.length; f += 3) {
    const n = faces[f / 3]!;
    const ln = Math.hypot(...n);
    // A triangle without area has no direction to compare and is left out of the result.
    if (ln < 1e-12) continue;
    for (let e = 0; e < 3; e++) {
      const i = t.idx[f + e]!;
      const k = key(i);
      let x = 0,
        y = 0,
        z = 0;
      for (const g of around.get(k)!) {
        const m = faces[g]!;
        const lm = Math.hypot(...m);
        // Neighbours are measured against this triangle, not against each other, so every corner
        // gathers its own smooth group.
        if (lm > 1e-12 && (n[0] * m[0] + n[1] * m[1] + n[2] * m[2]) / (ln * lm) >= cos) {
          x += m[0];
          y += m[1];
          z += m[2];
        }
      }
      const l = Math.hypot(x, y, z) || 1;
      // Corners share a vertex when place and rounded normal agree. A cube's 8 corners become 24
      // vertices, one per adjoining side.
      const id = `${k}|${(x / l).toFixed(2)},${(y / l).toFixed(2)},${(z / l).toFixed(2)}`;
      let o = seen.get(id);
      if (o === undefined) {
        o = out.pos.length / 3;
        seen.set(id, o);
        out.pos.push(t.pos[i * 3]!, t.pos[i * 3 + 1]!, t.pos[i * 3 + 2]!);
        out.nor.push(x / l, y / l, z / l);
      }
      out.idx.push(o);
    }
  }
  return out;
}
