/**
 * Draws effects. Where a particle is follows from the time alone, so an effect can be shown
 * at any moment, paused, slowed down or skipped together with the battle.
 */
import {
  AdditiveBlending,
  Color,
  DoubleSide,
  InstancedBufferAttribute,
  InstancedBufferGeometry,
  Mesh,
  NormalBlending,
  PlaneGeometry,
  ShaderMaterial,
  type Texture,
  Vector3,
} from 'three';
import type { Effect, Emitter } from './effects';
import { SPRITES } from './sprites';

/**
 * Two layouts. `along.x` above 90 is the mark set in `draw` for a quad lying flat in world xz, so
 * real velocities must stay under it. Otherwise the quad faces the camera, and a positive stretch
 * replaces its angle with the direction of flight on screen. The sheet is 4 by 4 with cell 0 at
 * the top left: cell 5 covers u 0.25 to 0.5 and v 0.5 to 0.75.
 */
const VERTEX = /* glsl */ `
attribute vec3 spot; attribute vec3 along; attribute vec4 tint; attribute vec4 shape; // half size, angle, stretch, cell
varying vec2 vT; varying vec4 vC;
void main() {
  vC = tint;
  float c = cos(shape.y), s = sin(shape.y);
  vec2 q = vec2(position.x * c - position.y * s, position.x * s + position.y * c) * shape.x;
  vec4 p;
  if (along.x > 90.0) p = viewMatrix * vec4(spot + vec3(q.x, 0.0, -q.y), 1.0);
  else {
    p = viewMatrix * vec4(spot, 1.0);
    if (shape.z > 0.0) {
      vec2 d = (viewMatrix * vec4(along, 0.0)).xy;
      float l = length(d);
      d = l > 0.001 ? d / l : vec2(0.0, 1.0);
      q = position.x * vec2(-d.y, d.x) * shape.x + position.y * d * shape.x * (1.0 + (shape.z - 1.0) * min(1.0, l));
    }
    p.xy += q;
  }
  vT = (uv + vec2(mod(shape.w, 4.0), 3.0 - floor(shape.w / 4.0))) / 4.0;
  gl_Position = projectionMatrix * p;
}`;
/**
 * Only the sheet's alpha is read; the colour comes wholly from the tint.
 */
const FRAGMENT = /* glsl */ `
uniform sampler2D sheet; varying vec2 vT; varying vec4 vC;
void main() {
  float a = texture2D(sheet, vT).a * vC.a;
  if (a < 0.004) discard;
  gl_FragColor = vec4(vC.rgb, a);
  #include <colorspace_fragment>
}`;

interface Running {
  effect: Effect;
  at: Vector3;
  turn: number;
  start: number;
  size: number;
  seed: number;
}

/**
 * The state lives in the closure, so one seed gives one sequence of numbers from 0 up to but not
 * including 1. Every call moves it on, which makes the order of calls part of the result.
 */
function dice(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/**
 * One instanced draw call per blending mode. A frame has to run `begin`, then any number of `put`,
 * then `end`.
 */
class Layer {
  readonly mesh: Mesh;
  private readonly spot;
  private readonly along;
  private readonly tint;
  private readonly shape;
  private readonly geo = new InstancedBufferGeometry();
  private n = 0;
  constructor(
    sheet: Texture,
    private readonly max: number,
    add: boolean,
  ) {
    // Corners lie at -1 and 1, so the size handed to `put` is half the width of the sprite.
    const q = new PlaneGeometry(2, 2);
    this.geo.setAttribute('position', q.getAttribute('position'));
    this.geo.setAttribute('uv', q.getAttribute('uv'));
    this.geo.setIndex(q.getIndex());
    const attr = (name: string, k: number): InstancedBufferAttribute => {
      const a = new InstancedBufferAttribute(new Float32Array(max * k), k);
      a.usage = 35048; // rewritten every frame
      this.geo.setAttribute(name, a);
      return a;
    };
    this.spot = attr('spot', 3);
    this.along = attr('along', 3);
    this.tint = attr('tint', 4);
    this.shape = attr('shape', 4);
    this.mesh = new Mesh(
      this.geo,
      new ShaderMaterial({
        vertexShader: VERTEX,
        fragmentShader: FRAGMENT,
        uniforms: { sheet: { value: sheet } },
        transparent: true,
        depthWrite: false,
        side: DoubleSide,
        blending: add ? AdditiveBlending : NormalBlending,
      }),
    );
    // Instance places are applied in the shader, so bounds taken from the small base quad would
    // cull sprites that are in view.
    this.mesh.frustumCulled = false;
    this.mesh.renderOrder = add ? 11 : 10;
  }
  begin(): void {
    this.n = 0;
  }
  put(p: Vector3, v: Vector3, c: Color, a: number, size: number, angle: number, stretch: number, cell: number): void {
    // A full layer drops further particles for this frame; the buffers never grow.
    if (this.n >= this.max) return;
    const i = this.n++;
    this.spot.setXYZ(i, p.x, p.y, p.z);
    this.along.setXYZ(i, v.x, v.y, v.z);
    this.tint.setXYZW(i, c.r, c.g, c.b, a);
    this.shape.setXYZW(i, size, angle, stretch, cell);
  }
  end(): void {
    // Slots past `n` still hold older particles, and this count keeps them from being drawn.
    this.geo.instanceCount = this.n;
    for (const a of [this.spot, this.along, this.tint, this.shape]) a.needsUpdate = true;
  }
}

export class EffectPlayer {
  private running: Running[] = [];
  private readonly add: Layer;
  private readonly mix: Layer;
  private now = 0;

  constructor(sheet: Texture, max = 600) {
    this.add = new Layer(sheet, max, true);
    this.mix = new Layer(sheet, max >> 1, false);
  }
  get meshes(): Mesh[] {
    return [this.mix.mesh, this.add.mesh];
  }

  /** Starts an effect at a place; `turn` is the way it faces in radians. */
  play(effect: Effect, at: Vector3, turn = 0, size = 1, start = this.now): void {
    // The place is cloned so that the caller may go on moving its vector. The seed is fixed here,
    // because the list length it uses changes as effects end: with two running and 2 parts it is 2
    // * 7919 + 62 = 15900.
    this.running.push({
      effect,
      at: at.clone(),
      turn,
      start,
      size,
      seed: (this.running.length * 7919 + effect.parts.length * 31) | 0,
    });
  }

  update(now: number): void {
    this.now = now;
    // An effect whose start lies ahead is kept, as its age is negative. One that has been dropped
    // does not come back when time runs backwards.
    this.running = this.running.filter((r) => now - r.start < r.effect.length + 0.1);
    this.add.begin();
    this.mix.begin();
    // Each emitter gets a fresh generator on every update, offset by its index, so its throws do
    // not depend on the other emitters or on earlier frames.
    for (const r of this.running)
      for (const [i, e] of r.effect.parts.entries()) this.draw(r, e, now - r.start, dice(r.seed + i * 101));
    this.add.end();
    this.mix.end();
  }

  private draw(r: Running, e: Emitter, t: number, rnd: () => number): void {
    const cs = Math.cos(r.turn),
      sn = Math.sin(r.turn),
      k = r.size;
    const p = new Vector3(),
      v = new Vector3(),
      c = new Color(),
      c2 = new Color();
    const [ax, ay, az] = e.at ?? [0, 0, 0],
      [bx, by, bz] = e.box ?? [0, 0, 0],
      [dx, dy, dz] = e.dir ?? [0, 0, 0],
      wide = e.wide ?? 0;
    const span = (a: [number, number] | undefined, q: number): number => (a ? a[0] + (a[1] - a[0]) * q : 0);
    const layer = e.blend === 'mix' || e.blend === 'cover' ? this.mix : this.add;
    // All eleven throws are taken before any particle is skipped. Particle 3 thus uses throws 33
    // to 43 whether or not its predecessors are alive; drawing them lazily would make particles
    // jump.
    for (let i = 0; i < e.count; i++) {
      // the same throws for every moment, so that the particle keeps its way
      const q = Array.from({ length: 11 }, rnd) as [
        number,
        number,
        number,
        number,
        number,
        number,
        number,
        number,
        number,
        number,
        number,
      ];
      // Births are spread evenly from first to last: delay 0.2, over 1 and count 5 give particle 2
      // a birth at 0.2 + 2 / 4 = 0.7. A single particle skips the division by zero.
      const born = (e.delay ?? 0) + (e.count > 1 ? ((e.over ?? 0) * i) / (e.count - 1) : 0);
      const life = span(e.life, q[0]),
        a = (t - born) / life;
      if (a < 0 || a >= 1) continue;
      // Dividing by `count` keeps the last particle off the first: four stand at 0, 90, 180 and
      // 270 degrees. On a circle, spin carries the particle around the ring instead of turning its
      // sprite.
      const w = e.circle ? (i / e.count) * Math.PI * 2 + (e.spin ? span(e.spin, q[9]) * t : 0) : 0;
      p.set(
        ax + (q[1] * 2 - 1) * bx + Math.sin(w) * (e.circle ?? 0),
        ay + (q[2] * 2 - 1) * by,
        az + (q[3] * 2 - 1) * bz + Math.cos(w) * (e.circle ?? 0),
      );
      // An even height `h` with an even angle `u` gives an even spread over the unit sphere,
      // without crowding at the poles.
      const u = q[4] * Math.PI * 2,
        h = q[5] * 2 - 1,
        f = Math.sqrt(1 - h * h);
      v.set(dx + Math.cos(u) * f * wide, dy + h * wide, dz + Math.sin(u) * f * wide);
      if (v.lengthSq() > 0) v.normalize().multiplyScalar(span(e.speed, q[6]));
      const s = t - born,
        drag = e.drag ?? 0;
      // Closed form of a speed that decays by `drag`, so no earlier frame is needed. Speed 4 with
      // drag 2 covers about 1.73 after one second instead of 4. This must come before `v` is
      // slowed below, as it needs the starting velocity.
      p.addScaledVector(v, drag ? (1 - Math.exp(-drag * s)) / drag : s);
      p.y -= (e.gravity ?? 0) * s * s * 0.5;
      v.multiplyScalar(drag ? Math.exp(-drag * s) : 1);
      v.y -= (e.gravity ?? 0) * s;
      // Turns about the vertical axis, scales, then moves to the place; a quarter turn sends +z to
      // +x. The floor of 0.03 is applied before `r.at` is added, so it is measured from the
      // effect's own height.
      p.set((p.x * cs + p.z * sn) * k, Math.max(0.03, p.y * k), (-p.x * sn + p.z * cs) * k).add(r.at);
      v.set(v.x * cs + v.z * sn, v.y, -v.x * sn + v.z * cs);
      // Rises fast and eases into the middle size at 35% of life, then changes linearly to the
      // last. Sizes 0.1, 0.5, 0.2 give 0.1 + 0.4 * 0.75 = 0.4 at a = 0.175.
      const size =
        a < 0.35
          ? e.size[0] + (e.size[1] - e.size[0]) * (1 - (1 - a / 0.35) ** 2)
          : e.size[1] + (e.size[2] - e.size[1]) * ((a - 0.35) / 0.65);
      if (a < 0.4) c.set(e.colour[0]).lerp(c2.set(e.colour[1]), a / 0.4);
      else c.set(e.colour[1]).lerp(c2.set(e.colour[2]), (a - 0.4) / 0.6);
      // Has to stay above the 90 tested in the vertex shader, and come after the velocity is
      // final.
      if (e.lies === 'ground') v.set(99, 0, 0);
      // Opacity holds until 60% of life and then falls to zero; at a = 0.8 it is half. The cell is
      // the sprite's index in `SPRITES`, so that order must match the sheet.
      layer.put(
        p,
        v,
        c,
        (e.alpha ?? 0.85) * Math.min(1, (1 - a) * 2.5),
        size * k,
        span(e.angle, q[8]) + (e.circle ? 0 : span(e.spin, q[9]) * s),
        e.stretch ?? 0,
        SPRITES.indexOf(e.sprite),
      );
    }
  }
}
