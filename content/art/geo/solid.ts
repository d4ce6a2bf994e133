/**
 * Soft modelling with distance functions.
 *
 * A Solid is a heap of simple bodies (cones, ellipsoids, boxes) that melt into
 * each other. Every body belongs to a bone, so a mesh cut from the solid knows
 * its skin weights without any painting by hand.
 */
export type V3 = readonly [number, number, number];
export type Field = (x: number, y: number, z: number) => number;

interface Body {
  f: Field;
  bone: string;
  /** melting radius towards what was added before */
  k: number;
  cut: boolean;
  /** bounding sphere, to size the sampling grid */
  c: V3;
  r: number;
}

export interface BodyOptions {
  /** melting radius; the solid's own when left out */
  k?: number;
  /** carve away instead of adding */
  cut?: boolean;
  /** squash along the axes, e.g. [1, 1, .7] for a flat chest */
  squash?: V3;
  /** rotation in degrees about x, then y, then z */
  turn?: V3;
}

const D = Math.PI / 180;

/** Rows of the inverse rotation, so that a sample point can be brought into body space. */
function inverseTurn(t: V3): number[] {
  const [a, b, c] = [t[0] * D, t[1] * D, t[2] * D];
  const [ca, sa, cb, sb, cc, sc] = [Math.cos(a), Math.sin(a), Math.cos(b), Math.sin(b), Math.cos(c), Math.sin(c)];
  // R = Rz * Ry * Rx; the inverse is its transpose
  return [
    cc * cb,
    sc * cb,
    -sb,
    cc * sb * sa - sc * ca,
    sc * sb * sa + cc * ca,
    cb * sa,
    cc * sb * ca + sc * sa,
    sc * sb * ca - cc * sa,
    cb * ca,
  ];
}

export function turned(p: V3, t: V3): V3 {
  const m = inverseTurn(t);
  return [
    m[0]! * p[0] + m[3]! * p[1] + m[6]! * p[2],
    m[1]! * p[0] + m[4]! * p[1] + m[7]! * p[2],
    m[2]! * p[0] + m[5]! * p[1] + m[8]! * p[2],
  ];
}

export class Solid {
  readonly bodies: Body[] = [];
  /** everything may be built upright and then rolled around an axis parallel to z */
  private tilt: { x: number; y: number; c: number; s: number } | null = null;
  constructor(readonly k = 0.02) {}

  roll(x: number, y: number, deg: number): this {
    this.tilt = { x, y, c: Math.cos(deg * D), s: Math.sin(deg * D) };
    return this;
  }

  private add(f: Field, bone: string, c: V3, r: number, o: BodyOptions): this {
    let field = f;
    const q = o.squash;
    const t = o.turn;
    if (q || t) {
      const m = t ? inverseTurn(t) : null;
      const [sx, sy, sz] = q ?? [1, 1, 1];
      const low = Math.min(sx, sy, sz);
      const [cx, cy, cz] = c;
      field = (x, y, z) => {
        let dx = x - cx,
          dy = y - cy,
          dz = z - cz;
        if (m) {
          const ax = m[0]! * dx + m[1]! * dy + m[2]! * dz;
          const ay = m[3]! * dx + m[4]! * dy + m[5]! * dz;
          const az = m[6]! * dx + m[7]! * dy + m[8]! * dz;
          dx = ax;
          dy = ay;
          dz = az;
        }
        return f(cx + dx / sx, cy + dy / sy, cz + dz / sz) * low;
      };
      r *= Math.max(sx, sy, sz);
    }
    this.bodies.push({ f: field, bone, k: o.k ?? this.k, cut: o.cut ?? false, c, r });
    return this;
  }

  /** A limb: two balls of radius ra and rb with their hull between them. */
  cone(a: V3, b: V3, ra: number, rb: number, bone: string, o: BodyOptions = {}): this {
    const [ax, ay, az] = a;
    const bx = b[0] - ax,
      by = b[1] - ay,
      bz = b[2] - az;
    const l2 = bx * bx + by * by + bz * bz;
    const rr = ra - rb;
    const a2 = l2 - rr * rr;
    const il2 = 1 / l2;
    const f: Field = (x, y, z) => {
      const px = x - ax,
        py = y - ay,
        pz = z - az;
      const yy = px * bx + py * by + pz * bz;
      const zz = yy - l2;
      const qx = px * l2 - bx * yy,
        qy = py * l2 - by * yy,
        qz = pz * l2 - bz * yy;
      const x2 = qx * qx + qy * qy + qz * qz;
      const y2 = yy * yy * l2,
        z2 = zz * zz * l2;
      const k = Math.sign(rr) * rr * rr * x2;
      if (Math.sign(zz) * a2 * z2 > k) return Math.sqrt(x2 + z2) * il2 - rb;
      if (Math.sign(yy) * a2 * y2 < k) return Math.sqrt(x2 + y2) * il2 - ra;
      return (Math.sqrt(x2 * a2 * il2) + yy * rr) * il2 - ra;
    };
    const c: V3 = [ax + bx / 2, ay + by / 2, az + bz / 2];
    return this.add(f, bone, c, Math.sqrt(l2) / 2 + Math.max(ra, rb), o);
  }

  ball(c: V3, r: V3 | number, bone: string, o: BodyOptions = {}): this {
    const [rx, ry, rz] = typeof r === 'number' ? [r, r, r] : r;
    const [cx, cy, cz] = c;
    const [ix, iy, iz] = [1 / rx, 1 / ry, 1 / rz];
    const low = Math.min(rx, ry, rz);
    const f: Field = (x, y, z) => {
      const px = (x - cx) * ix,
        py = (y - cy) * iy,
        pz = (z - cz) * iz;
      const k0 = Math.sqrt(px * px + py * py + pz * pz);
      if (k0 < 0.05) return -low;
      const gx = px * ix,
        gy = py * iy,
        gz = pz * iz;
      return (k0 * (k0 - 1)) / Math.sqrt(gx * gx + gy * gy + gz * gz);
    };
    return this.add(f, bone, c, Math.max(rx, ry, rz), o);
  }

  /** A box with half sizes h and rounded edges. */
  box(c: V3, h: V3, round: number, bone: string, o: BodyOptions = {}): this {
    const [cx, cy, cz] = c;
    const [hx, hy, hz] = [h[0] - round, h[1] - round, h[2] - round];
    const f: Field = (x, y, z) => {
      const qx = Math.abs(x - cx) - hx,
        qy = Math.abs(y - cy) - hy,
        qz = Math.abs(z - cz) - hz;
      const ox = Math.max(qx, 0),
        oy = Math.max(qy, 0),
        oz = Math.max(qz, 0);
      return Math.sqrt(ox * ox + oy * oy + oz * oz) + Math.min(Math.max(qx, qy, qz), 0) - round;
    };
    return this.add(f, bone, c, Math.hypot(h[0], h[1], h[2]), o);
  }

  /** A ring lying flat (axis y) with radius r and thickness t; turn it for other axes. */
  ring(c: V3, r: number, t: number, bone: string, o: BodyOptions = {}): this {
    const [cx, cy, cz] = c;
    const f: Field = (x, y, z) => {
      const q = Math.hypot(x - cx, z - cz) - r;
      return Math.hypot(q, y - cy) - t;
    };
    return this.add(f, bone, c, r + t, o);
  }

  /** A disc or short tube (axis y) with half height h and rounded rims. */
  disc(c: V3, r: number, h: number, round: number, bone: string, o: BodyOptions = {}): this {
    const [cx, cy, cz] = c;
    const f: Field = (x, y, z) => {
      const dx = Math.hypot(x - cx, z - cz) - r + round,
        dy = Math.abs(y - cy) - h + round;
      return Math.min(Math.max(dx, dy), 0) + Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) - round;
    };
    return this.add(f, bone, c, Math.hypot(r, h), o);
  }

  /** Any other field, when the ready bodies do not do. */
  field(f: Field, bone: string, c: V3, r: number, o: BodyOptions = {}): this {
    return this.add(f, bone, c, r, o);
  }

  /** Keeps only one side of a plane through p with normal n (the side the normal points away from). */
  slice(p: V3, n: V3, k = 0.004): this {
    const l = Math.hypot(n[0], n[1], n[2]);
    const [nx, ny, nz] = [n[0] / l, n[1] / l, n[2] / l];
    return this.add((x, y, z) => -((x - p[0]) * nx + (y - p[1]) * ny + (z - p[2]) * nz), '', p, 0, { cut: true, k });
  }

  at(x: number, y: number, z: number): number {
    const q = this.tilt;
    if (q) {
      const dx = x - q.x,
        dy = y - q.y;
      x = q.x + dx * q.c + dy * q.s;
      y = q.y - dx * q.s + dy * q.c;
    }
    let d = 1e3;
    for (let i = 0; i < this.bodies.length; i++) {
      const b = this.bodies[i]!;
      const k = b.k;
      const e = b.f(x, y, z);
      if (b.cut) {
        const a = -e;
        const h = k > 0 ? Math.max(k - Math.abs(d - a), 0) / k : 0;
        d = Math.max(d, a) + h * h * k * 0.25;
      } else {
        const h = k > 0 ? Math.max(k - Math.abs(d - e), 0) / k : 0;
        d = Math.min(d, e) - h * h * k * 0.25;
      }
    }
    return d;
  }

  bounds(pad: number): { lo: V3; hi: V3 } {
    const lo = [1e9, 1e9, 1e9],
      hi = [-1e9, -1e9, -1e9];
    for (const b of this.bodies) {
      if (b.cut) continue;
      const q = this.tilt;
      const c = q
        ? [q.x + (b.c[0] - q.x) * q.c - (b.c[1] - q.y) * q.s, q.y + (b.c[0] - q.x) * q.s + (b.c[1] - q.y) * q.c, b.c[2]]
        : b.c;
      for (let i = 0; i < 3; i++) {
        lo[i] = Math.min(lo[i]!, c[i]! - b.r - pad);
        hi[i] = Math.max(hi[i]!, c[i]! + b.r + pad);
      }
    }
    return { lo: lo as unknown as V3, hi: hi as unknown as V3 };
  }

  normal(x: number, y: number, z: number, e = 0.003): V3 {
    const a = this.at(x + e, y - e, z - e),
      b = this.at(x - e, y - e, z + e);
    const c = this.at(x - e, y + e, z - e),
      d = this.at(x + e, y + e, z + e);
    const nx = a - b - c + d,
      ny = -a - b + c + d,
      nz = -a + b - c + d;
    const l = Math.hypot(nx, ny, nz) || 1;
    return [nx / l, ny / l, nz / l];
  }

  /** Bones near a point with their shares; `spread` is how softly a joint bends. */
  weights(x: number, y: number, z: number, spread: number): Map<string, number> {
    const q = this.tilt;
    if (q) {
      const dx = x - q.x,
        dy = y - q.y;
      x = q.x + dx * q.c + dy * q.s;
      y = q.y - dx * q.s + dy * q.c;
    }
    let low = 1e9;
    const ds: number[] = [];
    for (const b of this.bodies) {
      const d = b.cut ? 1e9 : b.f(x, y, z);
      ds.push(d);
      low = Math.min(low, d);
    }
    const w = new Map<string, number>();
    this.bodies.forEach((b, i) => {
      if (b.cut) return;
      const s = Math.exp(-(ds[i]! - low) / spread);
      if (s > 0.02) w.set(b.bone, Math.max(w.get(b.bone) ?? 0, s));
    });
    return w;
  }
}
