/**
 * Collects the pieces of one figure and joins them into a single skinned mesh.
 * Light that never changes (corners, folds, worn edges) is painted into the vertex colours here.
 */
import { Color } from 'three';
import { crease, solidMesh, type Tri } from '../geo/mesh';
import { Solid, type V3 } from '../geo/solid';

/** Surface kinds; the number goes into the alpha of the vertex colour and steers the shader. */
export const SURFACE = { matte: 1, skin: 0.9, hair: 0.8, metal: 0.6, jelly: 0.5, gem: 0.4, glow: 0.1 } as const;
export type Surface = keyof typeof SURFACE;

export interface Paint {
  /** colour at the top */
  c: string;
  /** colour at the bottom, when it fades */
  to?: string;
  /** height range of the fade in metres; the piece's own when left out */
  span?: [number, number];
  surface?: Surface;
  /** how strongly edges are lightened */
  edge?: number;
}

export interface Joined {
  pos: Float32Array;
  nor: Float32Array;
  col: Float32Array;
  uv: Float32Array;
  joints: Uint16Array;
  weights: Float32Array;
  idx: Uint32Array;
  bones: string[];
}

interface Piece {
  tri: Tri;
  paint: Paint;
  solid?: Solid;
  weight: (x: number, y: number, z: number, i: number) => Map<string, number>;
  uv?: (x: number, y: number, z: number, n: V3) => [number, number];
  shade: number;
}

export interface SolidOptions {
  cell?: number;
  error?: number;
  k?: number;
  /** softness of the joints */
  spread?: number;
  uv?: Piece['uv'];
  /** what it hides is cut away, and it throws painted shade; off for thin or see-through things */
  cover?: boolean;
}

/** A spot of pure white in the picture, for all that has no drawing on it. */
const BLANK: [number, number] = [0.012, 0.012];

export class Figure {
  private readonly pieces: Piece[] = [];
  private readonly covers: { s: Solid; lo: V3; hi: V3; hides: boolean }[] = [];

  solid(paint: Paint, build: (s: Solid) => void, o: SolidOptions = {}): Solid {
    const s = new Solid(o.k ?? 0.02);
    build(s);
    const cell = o.cell ?? 0.014;
    const tri = solidMesh(s, cell, o.error ?? cell * 0.2);
    const spread = o.spread ?? 0.02;
    const p: Piece = { tri, paint, solid: s, weight: (x, y, z) => s.weights(x, y, z, spread), shade: 1 };
    if (o.uv) p.uv = o.uv;
    this.pieces.push(p);
    if (o.cover !== false) {
      const { lo, hi } = s.bounds(0.1);
      this.covers.push({ s, lo, hi, hides: true });
    }
    return s;
  }

  /** Something that only throws painted shade. */
  shade(s: Solid): void {
    const { lo, hi } = s.bounds(0.1);
    this.covers.push({ s, lo, hi, hides: false });
  }

  /** Adds ready triangles. `bone` names one bone or gives shares by place. */
  mesh(paint: Paint, tri: Tri, bone: string | Piece['weight'], sharp = 35): void {
    const t = tri.nor.length ? tri : crease(tri, sharp);
    const one = typeof bone === 'string' ? new Map([[bone, 1]]) : null;
    this.pieces.push({ tri: t, paint, weight: one ? () => one : (bone as Piece['weight']), shade: 1 });
  }

  private near(x: number, y: number, z: number, not: Solid | undefined): { s: Solid; hides: boolean }[] {
    return this.covers.filter(
      (c) => c.s !== not && x > c.lo[0] && x < c.hi[0] && y > c.lo[1] && y < c.hi[1] && z > c.lo[2] && z < c.hi[2],
    );
  }

  /** 0 in deep corners, 1 in the open. */
  private open(p: V3, n: V3, own: Solid | undefined): number {
    const cs = this.near(p[0], p[1], p[2], undefined);
    let dark = 0,
      w = 1;
    for (let i = 1; i <= 4; i++) {
      const h = 0.012 + 0.022 * i;
      const x = p[0] + n[0] * h,
        y = p[1] + n[1] * h,
        z = p[2] + n[2] * h;
      let d = h;
      for (const c of cs) {
        // what lies over the start point itself must not blacken it
        d = Math.min(d, Math.max(c.s.at(x, y, z), c.s === own ? -h : 0));
      }
      dark += (w * (h - d)) / h;
      w *= 0.7;
    }
    return Math.max(0, 1 - dark * 0.42);
  }

  join(boneNames: string[]): Joined {
    const pos: number[] = [],
      nor: number[] = [],
      col: number[] = [],
      uv: number[] = [],
      js: number[] = [],
      ws: number[] = [],
      idx: number[] = [];
    const number = new Map(boneNames.map((n, i) => [n, i]));
    const c = new Color(),
      c2 = new Color();
    for (const p of this.pieces) {
      const t = p.tri;
      const n = t.pos.length / 3;
      let y0 = 1e9,
        y1 = -1e9;
      for (let i = 1; i < t.pos.length; i += 3) {
        y0 = Math.min(y0, t.pos[i]!);
        y1 = Math.max(y1, t.pos[i]!);
      }
      if (p.paint.span) [y0, y1] = p.paint.span;
      // what lies well inside another solid is never seen; long triangles are tested along their edges too
      const inside = (x: number, y: number, z: number): boolean => {
        for (const q of this.near(x, y, z, p.solid)) if (q.hides && q.s.at(x, y, z) < -0.012) return true;
        return false;
      };
      const hidden = new Uint8Array(n);
      for (let i = 0; i < n; i++) if (inside(t.pos[i * 3]!, t.pos[i * 3 + 1]!, t.pos[i * 3 + 2]!)) hidden[i] = 1;
      const edgeHidden = (a: number, b: number): boolean => {
        const l = Math.hypot(
          t.pos[a * 3]! - t.pos[b * 3]!,
          t.pos[a * 3 + 1]! - t.pos[b * 3 + 1]!,
          t.pos[a * 3 + 2]! - t.pos[b * 3 + 2]!,
        );
        const m = Math.ceil(l / 0.025);
        for (let k = 1; k < m; k++) {
          const q = k / m;
          if (
            !inside(
              t.pos[a * 3]! + (t.pos[b * 3]! - t.pos[a * 3]!) * q,
              t.pos[a * 3 + 1]! + (t.pos[b * 3 + 1]! - t.pos[a * 3 + 1]!) * q,
              t.pos[a * 3 + 2]! + (t.pos[b * 3 + 2]! - t.pos[a * 3 + 2]!) * q,
            )
          )
            return false;
        }
        return true;
      };
      const map = new Int32Array(n).fill(-1);
      const surface = SURFACE[p.paint.surface ?? 'matte'];
      const take = (i: number): number => {
        if (map[i]! >= 0) return map[i]!;
        const v: V3 = [t.pos[i * 3]!, t.pos[i * 3 + 1]!, t.pos[i * 3 + 2]!];
        const m: V3 = [t.nor[i * 3]!, t.nor[i * 3 + 1]!, t.nor[i * 3 + 2]!];
        map[i] = pos.length / 3;
        pos.push(...v);
        nor.push(...m);
        c.set(p.paint.c);
        if (p.paint.to) c.lerp(c2.set(p.paint.to), 1 - Math.min(1, Math.max(0, (v[1] - y0) / (y1 - y0 || 1))));
        if (surface > 0.2) {
          const a = this.open(v, m, p.solid);
          // shade leans towards violet instead of grey
          const d = 1 - a;
          c.r *= 1 - d * 0.72;
          c.g *= 1 - d * 0.8;
          c.b *= 1 - d * 0.6;
          if (p.solid && (p.paint.edge ?? 1) > 0) {
            const e = 0.011;
            const s = p.solid;
            const u: V3 = Math.abs(m[1]) < 0.9 ? [m[2], 0, -m[0]] : [0, m[2], -m[1]];
            const lu = Math.hypot(...u) || 1;
            const ux = u[0] / lu,
              uy = u[1] / lu,
              uz = u[2] / lu;
            const wx = m[1] * uz - m[2] * uy,
              wy = m[2] * ux - m[0] * uz,
              wz = m[0] * uy - m[1] * ux;
            const b =
              (s.at(v[0] + ux * e, v[1] + uy * e, v[2] + uz * e) +
                s.at(v[0] - ux * e, v[1] - uy * e, v[2] - uz * e) +
                s.at(v[0] + wx * e, v[1] + wy * e, v[2] + wz * e) +
                s.at(v[0] - wx * e, v[1] - wy * e, v[2] - wz * e)) /
              (4 * e);
            const worn =
              Math.min(1, Math.max(0, (b - 0.14) * 3.2)) * (p.paint.edge ?? 1) * (p.paint.surface === 'skin' ? 0 : 1);
            c.r += (Math.min(1, c.r * 1.9 + 0.08) - c.r) * worn * 0.55;
            c.g += (Math.min(1, c.g * 1.9 + 0.08) - c.g) * worn * 0.55;
            c.b += (Math.min(1, c.b * 1.9 + 0.1) - c.b) * worn * 0.55;
          }
        }
        col.push(c.r, c.g, c.b, surface);
        uv.push(...(p.uv ? p.uv(...v, m) : BLANK));
        const w = [...p.weight(...v, i)].sort((a, b) => b[1] - a[1]).slice(0, 4);
        const sum = w.reduce((a, b) => a + b[1], 0) || 1;
        for (let k = 0; k < 4; k++) {
          const e = w[k];
          js.push(e ? number.get(e[0])! : 0);
          ws.push(e ? e[1] / sum : 0);
        }
        return map[i]!;
      };
      for (let i = 0; i < t.idx.length; i += 3) {
        const [a, b, d] = [t.idx[i]!, t.idx[i + 1]!, t.idx[i + 2]!];
        if (hidden[a] && hidden[b] && hidden[d] && edgeHidden(a, b) && edgeHidden(b, d) && edgeHidden(d, a)) continue;
        idx.push(take(a), take(b), take(d));
      }
    }
    return {
      pos: new Float32Array(pos),
      nor: new Float32Array(nor),
      col: new Float32Array(col),
      uv: new Float32Array(uv),
      joints: new Uint16Array(js),
      weights: new Float32Array(ws),
      idx: new Uint32Array(idx),
      bones: boneNames,
    };
  }
}
