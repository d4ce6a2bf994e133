/** How heroes stand and greet when nobody fights: the weapon decides about the right hand, the race about the rest. */
import type { V3 } from '../geo/solid';
import type { Race } from './hero';
import { type Pose, REST } from './pose';
import type { Rig } from './rig';
import type { Grip } from './weapons';

/** Seconds. */
export const STAND = 4;
/**
 * Seconds. The share of a greeting is back at zero by this moment, so a figure can return to plain
 * standing without a jump.
 */
export const GREETING = 2;

/** Hands that hold something, away from the face. The left one is free where it isn't named. */
const CARRY: Record<Grip, Partial<Pose>> = {
  // over the shoulder
  heavy: { handR: [-0.12, -0.4, 0.46], aimR: [-0.42, 0.78, -0.5], elbowR: [-0.9, -0.7, 0.1] },
  single: { handR: [-0.34, -0.86, 0.2], aimR: [-0.3, -0.5, 0.8] },
  guard: {
    handR: [-0.36, -0.84, 0.2],
    aimR: [-0.35, -0.45, 0.8],
    handL: [0.2, -0.62, 0.46],
    aimL: [0, 1, 0.1],
    elbowL: [1, -0.5, 0.1],
  },
  thrust: { handR: [-0.5, -0.3, 0.42], aimR: [-0.08, 1, 0.03], elbowR: [-0.9, -0.6, -0.2] },
  dual: { handR: [-0.36, -0.84, 0.22], aimR: [-0.3, -0.4, 0.85], handL: [0.36, -0.84, 0.22], aimL: [0.3, -0.4, 0.85] },
  fist: { handR: [-0.5, -0.76, 0.22], aimR: [0.25, 0, 1], handL: [0.5, -0.76, 0.22], aimL: [-0.25, 0, 1] },
  // upright beside the shoulder
  aim: { handR: [-0.26, -0.42, 0.52], aimR: [-0.16, 1, -0.12], elbowR: [-0.9, -0.7, 0] },
  hip: { handR: [-0.08, -0.62, 0.24], aimR: [0.24, -0.12, 1], both: 1, elbowL: [0.8, -0.5, 0.1] },
  draw: { handL: [0.74, -0.6, 0.3], aimL: [0.5, 0.1, 1], handR: [-0.3, -0.9, 0.1] },
  cast: { handR: [-0.44, -0.48, 0.46], aimR: [-0.1, 1, 0.1], elbowR: [-0.9, -0.5, -0.3] },
};
/**
 * Grips that leave no spare left hand. Four of them name handL in CARRY; hip sets both instead,
 * which draws that hand to the weapon. A grip that takes the left hand but is left out here would
 * get the free-hand gesture in greet, and the hand would let go.
 */
const BUSY: readonly Grip[] = ['guard', 'dual', 'fist', 'hip', 'draw'];

/**
 * A sine between -1 and 1 that makes the given number of turns in STAND seconds. Turns must be
 * whole, or the loop jumps where it starts again. late is a share of one turn: wave(t, 1) peaks at
 * 1 s, wave(t, 1, 0.25) at 2 s.
 */
const wave = (t: number, turns: number, late = 0): number => Math.sin(((t / STAND) * turns - late) * Math.PI * 2);
/** From 0 to 1 and back, with pauses in both places. */
const look = (t: number, from: number, to: number, quick = 0.35): number => {
  // quick is the length of a ramp in seconds. With 2.2, 3.5 and 0.35 the value is full from 2.55
  // to 3.15, since to marks the end of the way back and not its start.
  const rise = Math.min(1, Math.max(0, (t - from) / quick));
  const fall = Math.min(1, Math.max(0, (to - t) / quick));
  // The smaller ramp wins, so a window shorter than two ramps turns back before it reaches 1. The
  // cubic below then takes the jerk out of both ends.
  const both = Math.min(rise, fall);
  return both * both * (3 - 2 * both);
};
/**
 * Gives a new triple, because greet still needs the standing pose unchanged as its starting point.
 */
const add = (v: V3, x: number, y: number, z: number): V3 => [v[0] + x, v[1] + y, v[2] + z];

/** The free hand rests on the hip. */
function onHip(rig: Rig): Partial<Pose> {
  // A pose wants the wrist as seen from the shoulder and in arm lengths, so the place beside the
  // hips is taken relative to armL and divided by the reach. solve multiplies by the measured arm
  // length again; if 0.405 strays from that, the hand misses the hip.
  const [arm, hips] = [rig.at('armL'), rig.at('hips')];
  const reach = 0.405 * rig.build.reach;
  // The wider of hips and waist decides, so the hand doesn't sink into a broad belly. With both at
  // 1 it lies 0.175 from the middle.
  const x = 0.125 * Math.max(rig.build.hips, rig.build.waist) + 0.05;
  return {
    handL: [(x - arm[0]) / reach, (hips[1] + 0.075 - arm[1]) / reach, 0.08],
    aimL: [-0.75, -0.3, 0.55],
    elbowL: [1, 0.15, -0.35],
  };
}

/** The face turns to the viewer, who sees figures a little from their left. */
const FACE = 15;

type Manner = (t: number, rig: Rig, free: boolean) => Partial<Pose>;
const STANDS: Record<Race, Manner> = {
  /** At ease, weight on one leg, a glance to the side. */
  human: (t, rig, free) => {
    const b = wave(t, 2);
    // The head goes from 21 degrees to -5 and back. The glance ends before STAND, so the loop
    // closes on the same face.
    const aside = look(t, 2.2, 3.5);
    return {
      ...(free ? onHip(rig) : {}),
      hips: [-0.035, -0.012 + b * 0.005, 0],
      hipsTurn: [0, -8, -3.5],
      spine: [0, 0, 2.5],
      chest: [-2 - b * 1.6, 2, 3],
      head: [-2 + b, FACE + 6 - aside * 26, -2 + aside * 2],
      footL: [0.07, 0, 0.07],
      footR: [-0.02, 0, -0.02],
      toeL: [0, 16, 0],
      toeR: [0, -14, 0],
      wind: 6 + wave(t, 2, 0.2) * 3,
      wings: 4 + b * 4,
    };
  },
  /** Floats above the ground. */
  psionic: (t, _rig, free) => {
    const b = wave(t, 1);
    // Hips and both ankles get this same lift, in leg lengths, so the body floats between 0.10 and
    // 0.16 as a whole. Lifting the hips alone would only stretch the legs.
    const up = 0.13 + b * 0.03;
    return {
      ...(free
        ? { handL: [0.5, -0.36 + b * 0.03, 0.42] as V3, aimL: [0.35, 0.9, 0.25] as V3, elbowL: [0.8, -0.8, -0.2] as V3 }
        : {}),
      hips: [0, up, 0],
      hipsTurn: [2, -10 + wave(t, 1, 0.3) * 3, 0],
      chest: [-3 - b * 1.5, 4, 0],
      head: [-2 - b * 1.5, FACE + 6, wave(t, 1, 0.25) * 3],
      footL: [-0.02, up + 0.02, 0.03],
      footR: [0.02, up + 0.07, -0.1],
      toeL: [42, 4, 0],
      toeR: [54, -6, 0],
      wind: 13 + wave(t, 1, 0.25) * 6,
      wings: 14 + b * 8,
    };
  },
  /** Upright; each part moves by itself, and stops at once. */
  machine: (t, _rig, free) => {
    // Two glances that don't overlap: a full one to one side, then 0.7 of it to the other. The
    // ramps of 0.09 s make them snap.
    const scan = look(t, 0.9, 1.9, 0.09) - look(t, 2.4, 3.2, 0.09) * 0.7;
    // Starts before the first glance and ends after it. The chest turns 5 degrees one way and the
    // head 5 back, so the torso moves under a steady face.
    const servo = look(t, 0.75, 2.1, 0.12);
    return {
      ...(free ? { handL: [0.34, -0.86 + servo * 0.05, 0.14] as V3, aimL: [0, -0.1, 1] as V3 } : {}),
      hips: [0, -0.02 - servo * 0.008, 0],
      hipsTurn: [0, -8, 0],
      chest: [0, 2 + servo * 5, 0],
      head: [-1 + look(t, 2.5, 3.1, 0.09) * 5, FACE + 6 - servo * 5 + scan * 24, look(t, 2.4, 3.2, 0.09) * 7],
      footL: [0.05, 0, 0.02],
      footR: [-0.05, 0, -0.02],
      toeL: [0, 12, 0],
      toeR: [0, -12, 0],
      wind: 4,
      wings: 6 + servo * 10,
    };
  },
  /** Chin up, wings wide. */
  god: (t, _rig, free) => {
    // One slow breath for hips, chest and head. The wings follow a tenth of a turn later, 0.4 s,
    // and swing between 4 and 36 degrees.
    const b = wave(t, 1);
    return {
      ...(free
        ? {
            handL: [0.56, -0.66 + b * 0.02, 0.26] as V3,
            aimL: [0.55, 0.15, 0.8] as V3,
            elbowL: [0.7, -0.3, -0.7] as V3,
          }
        : {}),
      hips: [0, -0.004 + b * 0.004, 0],
      hipsTurn: [-1, -12, 0],
      chest: [-6 - b * 2, 4, 0],
      head: [-1 + b, FACE + 8, 0],
      footL: [0.01, 0, 0.06],
      footR: [0, 0, -0.04],
      toeL: [0, 10, 0],
      toeR: [0, -22, 0],
      wind: 9 + wave(t, 1, 0.2) * 5,
      wings: 20 + wave(t, 1, 0.1) * 16,
    };
  },
  /** Never quite still, and ready to leap. */
  demon: (t, _rig, free) => {
    const b = wave(t, 2);
    // Half the pace of the breath. The hips turn by up to 5 degrees and the head by 4 against
    // them, which keeps the face near the viewer while the body sways.
    const sway = wave(t, 1);
    return {
      ...(free
        ? { handL: [0.52, -0.58 + b * 0.03, 0.4] as V3, aimL: [-0.3, 0.5, 0.8] as V3, elbowL: [1, -0.1, -0.4] as V3 }
        : {}),
      hips: [sway * 0.035, -0.075 + b * 0.008, 0],
      hipsTurn: [7, -12 + sway * 5, sway * -2],
      chest: [9 - b * 3, 2, sway * 3],
      head: [-15 + b, FACE + 8 - sway * 4, 5 + sway * 5],
      footL: [0.1, 0, 0.13],
      footR: [-0.1, 0, -0.1],
      toeL: [0, 20, 0],
      toeR: [0, -34, 0],
      wind: 8 + wave(t, 2, 0.2) * 6,
      wings: 8 + b * 12,
    };
  },
};

/**
 * Later spreads win: REST fills the fields a race leaves out, the race sets the body, and the grip
 * has the last word on the hands. t isn't wrapped here: beyond STAND the waves go on, but the
 * glances stay at zero.
 */
export function stand(rig: Rig, grip: Grip, race: Race, t: number): Pose {
  return { ...REST, ...STANDS[race](t, rig, !BUSY.includes(grip)), ...CARRY[grip] };
}

/** What changes against the way of standing at the height of a greeting, and how far it goes at a time. */
const GREETS: Record<Race, (p: Pose, t: number, free: boolean) => Partial<Pose>> = {
  // A free hand waves about 2.4 times a second. Otherwise the chest and head lift instead. Values
  // made with add keep the breathing of the standing pose; plain ones replace it.
  human: (p, t, free) =>
    free
      ? {
          handL: [0.5 + Math.sin(t * 15) * 0.09, 0.42, 0.42],
          aimL: [Math.sin(t * 15) * 0.5, 0.5, 0.8],
          elbowL: [1, -0.7, 0],
          chest: add(p.chest, -2, 0, -3),
          head: [-3, FACE + 6, 8],
          wind: 14,
        }
      : { chest: add(p.chest, -5, 6, 0), head: [-7, FACE, 8], hips: add(p.hips, 0, 0.02, 0), wind: 14 },
  // Hips and feet rise together, as in the standing pose, so the float gets higher without bending
  // the legs much.
  psionic: (p, _t, free) => ({
    ...(free ? { handL: [0.7, 0.2, 0.42] as V3, aimL: [0.4, 0.8, 0.5] as V3, elbowL: [0.7, -0.8, 0] as V3 } : {}),
    hips: add(p.hips, 0, 0.14, 0),
    footL: add(p.footL, 0, 0.14, 0),
    footR: add(p.footR, 0, 0.16, 0),
    chest: add(p.chest, -7, 0, 0),
    wind: 34,
    wings: 36,
  }),
  // The head tilts by 10 degrees between 0.9 and 1.3 s with no ramp; the share is already full
  // then, so the tilt shows as a click.
  machine: (p, t, free) => ({
    ...(free ? { handL: [0.46, 0.4, 0.32] as V3, aimL: [-0.35, 0.9, 0.2] as V3, elbowL: [1, 0, 0.1] as V3 } : {}),
    hips: add(p.hips, 0, 0.012, 0),
    chest: [-4, 4, 0],
    head: [-3, FACE + 4, t > 0.9 && t < 1.3 ? 10 : 0],
    wings: 30,
  }),
  god: (p, _t, free) => ({
    ...(free ? { handL: [0.82, 0.12, 0.3] as V3, aimL: [0.7, 0.6, 0.4] as V3, elbowL: [0.5, -0.9, -0.3] as V3 } : {}),
    hips: add(p.hips, 0, 0.02, 0),
    chest: add(p.chest, -8, 6, 0),
    head: [2, FACE + 4, 4],
    wind: 32,
    wings: 52,
  }),
  // The left hand starts across the body and changes sides at 0.7 s. The share is full from 0.47
  // s, so the swipe shows at full size.
  demon: (p, t, free) => ({
    ...(free ? { handL: [t < 0.7 ? -0.3 : 0.8, -0.5, 0.5] as V3, aimL: [t < 0.7 ? -0.8 : 0.8, 0.2, 0.5] as V3 } : {}),
    hips: add(p.hips, 0, -0.06, -0.04),
    hipsTurn: add(p.hipsTurn, 14, 0, 0),
    chest: add(p.chest, 12, 0, 0),
    head: [-30, FACE + 6, 12],
    wind: 20,
    wings: 44,
  }),
};

/** Hands that are both full greet with what they hold. */
const SALUTE: Partial<Record<Grip, Partial<Pose>>> = {
  guard: { handR: [-0.56, 0.34, 0.3], aimR: [-0.3, 1, 0.1], elbowR: [-0.9, -0.5, 0] },
  dual: { handR: [-0.86, -0.12, 0.3], aimR: [-0.5, 0.8, 0.3], handL: [0.86, -0.12, 0.3], aimL: [0.5, 0.8, 0.3] },
  fist: { handR: [-0.3, -0.3, 0.66], aimR: [0.5, 0.7, 0.2], handL: [0.3, -0.3, 0.66], aimL: [-0.5, 0.7, 0.2] },
  draw: { handR: [-0.55, 0.42, 0.36], aimR: [-0.1, 0.6, 0.8], elbowR: [-1, -0.6, 0] },
};
/** Which share of the greeting a moment shows. Machines know no in-between. */
const share = (race: Race, t: number): number => {
  // Seconds for the way in and the way out: machines hold the full greeting from 0.21 to 1.84 s,
  // the others from 0.47 to 1.58 s.
  const quick = race === 'machine' ? 0.16 : 0.42;
  return look(t, 0.05, GREETING, quick);
};
/**
 * Hands back both ends and the share instead of a mixed pose; mixPose can blend them. Both ends
 * belong to the same t, so breathing goes on below the gesture.
 */
export function greet(rig: Rig, grip: Grip, race: Race, t: number): { from: Pose; to: Pose; share: number } {
  const from = stand(rig, grip, race, t);
  // SALUTE comes last and overrides the hands. Grips without an entry add nothing here: those with
  // a free left hand use the race's gesture, and hip greets with the body alone.
  const to = { ...from, ...GREETS[race](from, t, !BUSY.includes(grip)), ...SALUTE[grip] };
  return { from, to, share: share(race, t) };
}
