/**
 * Poses are written as places: where the hands, feet and hips are and where the weapon points.
 * This file finds the joint angles for them.
 */
import { Euler, Matrix4, Quaternion, Vector3 } from 'three';
import type { V3 } from '../geo/solid';
import type { Rig } from './rig';

export interface Pose {
  /** hips away from rest, in leg lengths; turns in degrees: x bows forward, y turns left, z leans left */
  hips: V3;
  hipsTurn: V3;
  spine: V3;
  chest: V3;
  head: V3;
  /** wrists seen from their own shoulder, in arm lengths, in the frame of the chest */
  handR: V3;
  handL: V3;
  /** where the weapon points, in the frame of the chest */
  aimR: V3;
  aimL: V3;
  elbowR: V3;
  elbowL: V3;
  /** ankles away from rest, in leg lengths */
  footR: V3;
  footL: V3;
  /** pitch and yaw of the feet in degrees */
  toeR: V3;
  toeL: V3;
  /** 1: the left hand holds the weapon too */
  both: number;
  /** lifts cloth and hair, degrees */
  wind: number;
  /** spreads the wings, degrees */
  wings: number;
}

export const REST: Pose = {
  hips: [0, 0, 0],
  hipsTurn: [0, 0, 0],
  spine: [0, 0, 0],
  chest: [0, 0, 0],
  head: [0, 0, 0],
  handR: [-0.25, -0.93, 0.1],
  handL: [0.25, -0.93, 0.1],
  aimR: [0, 0, 1],
  aimL: [0, 0, 1],
  elbowR: [-0.6, -0.5, -0.7],
  elbowL: [0.6, -0.5, -0.7],
  footR: [0, 0, 0],
  footL: [0, 0, 0],
  toeR: [0, 0, 0],
  toeL: [0, 0, 0],
  both: 0,
  wind: 4,
  wings: 0,
};

export function mixPose(a: Pose, b: Pose, t: number): Pose {
  const o: Record<string, unknown> = {};
  for (const k of Object.keys(a) as (keyof Pose)[]) {
    const x = a[k],
      y = b[k];
    o[k] = typeof x === 'number' ? x + ((y as number) - x) * t : (x as V3).map((v, i) => v + ((y as V3)[i]! - v) * t);
  }
  return o as unknown as Pose;
}

const D = Math.PI / 180;
const vec = (p: V3): Vector3 => new Vector3(p[0], p[1], p[2]);
const turn = (t: V3): Quaternion => new Quaternion().setFromEuler(new Euler(t[0] * D, t[1] * D, t[2] * D, 'YXZ'));

/** The rotation that carries the frame (a0, b0) onto (a1, b1); b need not be square to a. */
function carry(a0: Vector3, b0: Vector3, a1: Vector3, b1: Vector3): Quaternion {
  const frame = (a: Vector3, b: Vector3): Matrix4 => {
    const x = a.clone().normalize();
    const z = x.clone().cross(b);
    if (z.lengthSq() < 1e-8) z.set(x.y, -x.x, 0.001);
    z.normalize();
    return new Matrix4().makeBasis(x, z.clone().cross(x), z);
  };
  return new Quaternion().setFromRotationMatrix(frame(a1, b1).multiply(frame(a0, b0).transpose()));
}

export type Angles = Map<string, Quaternion>;

export function solve(rig: Rig, p: Pose, second: V3 | undefined): { local: Angles; hips: V3 } {
  const world = new Map<string, { p: Vector3; q: Quaternion }>();
  const local: Angles = new Map();
  const parent = (n: string): string => rig.bones.find((b) => b.name === n)!.parent;
  /** places a bone whose parent is placed already, with a rotation in the parent's frame or in the world's */
  const set = (n: string, q: Quaternion, isWorld: boolean): { p: Vector3; q: Quaternion } => {
    const up = world.get(parent(n))!;
    const at = vec(rig.at(n))
      .sub(vec(rig.at(parent(n))))
      .applyQuaternion(up.q)
      .add(up.p);
    const w = isWorld ? q.clone() : up.q.clone().multiply(q);
    local.set(n, isWorld ? up.q.clone().invert().multiply(q) : q.clone());
    const r = { p: at, q: w };
    world.set(n, r);
    return r;
  };
  world.set('root', { p: new Vector3(), q: new Quaternion() });
  const leg = rig.at('hips')[1];
  const shift = vec(p.hips).multiplyScalar(leg);
  set('hips', turn(p.hipsTurn), false);
  world.get('hips')!.p.add(shift);
  set('spine', turn(p.spine), false);
  const chest = set('chest', turn(p.chest), false);
  set('neck', turn([p.head[0] * 0.3, p.head[1] * 0.3, p.head[2] * 0.3]), false);
  set('head', turn([p.head[0] * 0.7, p.head[1] * 0.7, p.head[2] * 0.7]), false);

  const limb = (
    a: string,
    b: string,
    c: string,
    target: Vector3,
    hint: Vector3,
    hinge0: (d: Vector3) => Vector3,
  ): Vector3 => {
    const A = set(a, new Quaternion(), false).p;
    const la = vec(rig.at(b)).distanceTo(vec(rig.at(a))),
      lb = vec(rig.at(c)).distanceTo(vec(rig.at(b)));
    const d = target.clone().sub(A);
    const l = Math.min(Math.max(d.length(), Math.abs(la - lb) + 0.02), (la + lb) * 0.998);
    d.normalize();
    const x = (la * la - lb * lb + l * l) / (2 * l),
      h = Math.sqrt(Math.max(0, la * la - x * x));
    const side = hint.clone().addScaledVector(d, -hint.dot(d)).normalize();
    const B = A.clone().addScaledVector(d, x).addScaledVector(side, h);
    const C = A.clone().addScaledVector(d, l);
    const du = B.clone().sub(A).normalize(),
      dl = C.clone().sub(B).normalize();
    // the joint's axis is square to the plane of the bend, also when the limb is almost straight
    const n = side.clone().cross(d).normalize();
    const u0 = vec(rig.at(b))
        .sub(vec(rig.at(a)))
        .normalize(),
      l0 = vec(rig.at(c))
        .sub(vec(rig.at(b)))
        .normalize();
    set(a, carry(u0, hinge0(u0), du, n), true);
    set(b, carry(l0, hinge0(l0), dl, n), true);
    return dl;
  };

  const armHinge = (d: Vector3): Vector3 => d.clone().cross(new Vector3(0, 0, 1));
  const down = new Vector3(0, -1, 0).applyQuaternion(chest.q);
  const hand = (n: 'L' | 'R', wrist: Vector3, aim: Vector3, hint: Vector3): Quaternion => {
    const dl = limb('arm' + n, 'fore' + n, 'hand' + n, wrist, hint, armHinge);
    const long = dl.clone().addScaledVector(down, 0.45);
    const rest = vec(rig.at('hand' + n))
      .sub(vec(rig.at('fore' + n)))
      .normalize();
    const q = carry(new Vector3(0, 0, 1), rest, aim.clone().normalize(), long);
    set('hand' + n, q, true);
    set('grip' + n, new Quaternion(), false);
    return q;
  };
  set('shoulderR', turn([0, 0, 0]), false);
  set('shoulderL', turn([0, 0, 0]), false);
  const reach =
    vec(rig.at('foreL')).distanceTo(vec(rig.at('armL'))) + vec(rig.at('handL')).distanceTo(vec(rig.at('foreL')));
  const wristAt = (n: 'L' | 'R', v: V3): Vector3 =>
    vec(rig.at('arm' + n))
      .sub(vec(rig.at('chest')))
      .addScaledVector(vec(v), reach)
      .applyQuaternion(chest.q)
      .add(chest.p);
  const inChest = (v: V3): Vector3 => vec(v).applyQuaternion(chest.q);
  const qr = hand('R', wristAt('R', p.handR), inChest(p.aimR), inChest(p.elbowR));
  let wl = wristAt('L', p.handL),
    al = inChest(p.aimL);
  if (p.both > 0 && second) {
    // weapons are modelled upright: roll the second hold like the weapon itself
    const s = Math.SQRT1_2;
    const hold = new Vector3((second[0] + second[1]) * s, (second[1] - second[0]) * s, second[2])
      .applyQuaternion(qr)
      .add(world.get('gripR')!.p);
    const axis = new Vector3(0, 0, 1).applyQuaternion(qr);
    const free = wl.clone();
    al = al.lerp(axis, p.both);
    let q = hand('L', hold, al, inChest(p.elbowL));
    for (let i = 0; i < 2; i++) {
      const off = vec(rig.at('gripL'))
        .sub(vec(rig.at('handL')))
        .applyQuaternion(q);
      wl = free.clone().lerp(hold.clone().sub(off), p.both);
      q = hand('L', wl, al, inChest(p.elbowL));
    }
  } else hand('L', wl, al, inChest(p.elbowL));

  for (const [n, foot, toe, d] of [
    ['R', p.footR, p.toeR, -1],
    ['L', p.footL, p.toeL, 1],
  ] as const) {
    const target = vec(rig.at('foot' + n)).addScaledVector(vec(foot), leg);
    const q = turn(toe);
    const knee = new Vector3(d * 0.18 + Math.sin(toe[1] * D) * 0.8, 0.1, 1).applyQuaternion(
      turn([0, p.hipsTurn[1] * 0.5, 0]),
    );
    limb('thigh' + n, 'shin' + n, 'foot' + n, target, knee, () => new Vector3(1, 0, 0));
    set('foot' + n, q, true);
  }
  const h = rig.at('hips');
  return { local, hips: [h[0] + shift.x, h[1] + shift.y, h[2] + shift.z] };
}
