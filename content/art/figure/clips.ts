/**
 * The moves. Every way of holding a weapon has its stance; attacks are a few key poses each.
 * Keys give only what changes against the stance.
 */
import { Quaternion } from 'three';
import type { V3 } from '../geo/solid';
import type { Clip, Track } from './glb';
import type { Race } from './hero';
import { GREETING, greet, STAND, stand } from './manners';
import { mixPose, type Pose, REST, solve } from './pose';
import type { Rig } from './rig';
import type { Grip } from './weapons';

/**
 * Names a curve in EASE. It belongs to the key being approached, not to the one being left.
 */
export type Ease = 'soft' | 'in' | 'out' | 'snap' | 'line';
/** moment in seconds, what changes against the stance, how the move into this key goes */
export type Key = [number, Partial<Pose>, Ease?];
/**
 * `keys` must be in rising order of time, because `sample` stops at the first one that is not yet
 * past. Time 0 needs no key, since a move starts from the stance. The last key normally sits at
 * `length`; an empty change there brings the figure back to its stance.
 */
export interface Move {
  length: number;
  /**
   * A field that a key leaves out falls back to the stance, not to the key before. A pose that
   * should be held must therefore be written out again in the next key, which is why neighbouring
   * keys repeat so many values.
   */
  keys: Key[];
  /** moments at which a blow or shot lands */
  hits?: number[];
  loop?: boolean;
}

/**
 * The curves all map 0 to 0 and 1 to 1, so a key's pose is reached at its own time whichever is
 * chosen. Halfway through, `in` has covered 0.125 of the way, `out` 0.875 and `snap` about 0.97.
 * `in` ends at its fastest and `out` begins at its fastest, so an `in` followed by an `out`
 * carries a blow through without a stop.
 */
const EASE: Record<Ease, (t: number) => number> = {
  soft: (t) => t * t * (3 - 2 * t),
  in: (t) => t * t * t,
  out: (t) => 1 - (1 - t) ** 3,
  snap: (t) => 1 - (1 - t) ** 5,
  line: (t) => t,
};

/**
 * Lays changes over a whole pose, field by field. A triple is replaced as a unit, so a change to
 * one axis has to give all three numbers.
 */
const P = (o: Partial<Pose>, base: Pose = REST): Pose => ({ ...base, ...o });

/** feet apart, left foot leading */
const FIGHT: Partial<Pose> = {
  hips: [0, -0.075, 0],
  hipsTurn: [4, -24, 0],
  chest: [4, 8, 0],
  head: [-3, 16, 0],
  footL: [0.07, 0, 0.19],
  footR: [-0.11, 0, -0.17],
  toeL: [0, 4, 0],
  toeR: [0, -42, 0],
};

/**
 * These are complete poses, since `P` fills the gaps from REST. FIGHT is spread first, so what
 * follows wins: `guard` turns the hips by -14 instead of -24. The grips with `both` at 1 give no
 * left hand of their own, and `run` reads the same field to decide whether the arms may swing
 * freely.
 */
export const STANCE: Record<Grip, Pose> = {
  heavy: P({ ...FIGHT, handR: [0.3, -0.56, 0.5], aimR: [-0.42, 0.85, 0.42], both: 1, elbowR: [-0.9, -0.4, -0.2] }),
  single: P({
    ...FIGHT,
    handR: [-0.2, -0.6, 0.5],
    aimR: [0.25, 0.75, 0.7],
    handL: [0.3, -0.72, 0.3],
    aimL: [0, 0.3, 1],
  }),
  guard: P({
    ...FIGHT,
    hipsTurn: [4, -14, 0],
    chest: [4, 8, 0],
    head: [-3, 6, 0],
    handR: [-0.3, -0.6, 0.35],
    aimR: [0.1, 0.8, 0.62],
    handL: [-0.1, -0.42, 0.62],
    aimL: [0, 1, 0.1],
    elbowL: [1, -0.5, 0.1],
  }),
  thrust: P({ ...FIGHT, handR: [-0.12, -0.66, 0.16], aimR: [0.3, 0.2, 1], both: 1 }),
  dual: P({
    ...FIGHT,
    handR: [-0.3, -0.55, 0.5],
    aimR: [0.35, 0.35, 0.9],
    handL: [0.25, -0.5, 0.6],
    aimL: [-0.35, 0.3, 0.9],
  }),
  fist: P({
    ...FIGHT,
    handR: [0.05, -0.34, 0.5],
    aimR: [0.5, 0.7, 0.2],
    handL: [-0.02, -0.22, 0.66],
    aimL: [-0.5, 0.7, 0.2],
    elbowR: [-0.7, -0.8, 0],
    elbowL: [0.7, -0.8, 0],
  }),
  aim: P({
    ...FIGHT,
    handR: [0.2, -0.5, 0.32],
    aimR: [0.55, 0.12, 0.8],
    both: 1,
    elbowR: [-0.8, -0.7, -0.2],
    elbowL: [0.3, -1, 0.1],
  }),
  hip: P({ ...FIGHT, handR: [-0.08, -0.6, 0.22], aimR: [0.2, 0.1, 1], both: 1, elbowL: [0.8, -0.5, 0.1] }),
  draw: P({
    ...FIGHT,
    hipsTurn: [2, -46, 0],
    head: [-2, 36, 0],
    handL: [0.25, -0.62, 0.6],
    aimL: [0.15, -0.2, 1],
    handR: [0.05, -0.62, 0.45],
    aimR: [0.3, -0.3, 1],
  }),
  cast: P({
    ...FIGHT,
    hipsTurn: [1, -12, 0],
    chest: [1, 4, 0],
    head: [-2, 6, 0],
    handR: [-0.38, -0.5, 0.5],
    aimR: [-0.12, 1, 0.18],
    handL: [0.25, -0.52, 0.55],
    aimL: [0.3, 0.5, 0.8],
    footL: [0.03, 0, 0.08],
    footR: [-0.04, 0, -0.08],
    hips: [0, -0.03, 0],
    elbowR: [-0.9, -0.5, -0.3],
  }),
};

/** deep step forward onto the left or right foot */
const STEP_R: Partial<Pose> = { footR: [-0.06, 0, 0.42], toeR: [0, 6, 0], footL: [0.1, 0, -0.25], toeL: [0, 34, 0] };
/**
 * Sets feet and toes only. The lowering and forward shift of the hips that go with a deep step
 * have to come from the key that spreads this in, and fields written after the spread override it.
 */
const STEP_L: Partial<Pose> = { footL: [0.06, 0, 0.42], toeL: [0, -4, 0], footR: [-0.1, 0, -0.25], toeR: [0, -40, 0] };

/**
 * Every grip must supply these four. The names are also the clip names, and `makeClips` lists them
 * again when it builds the clips.
 */
type Four = Record<'attack' | 'skill01' | 'skill02' | 'show', Move>;

/**
 * The blow of `attack` lands at 0.4, between an `in` key at 0.36 and an `out` key at 0.44, where
 * the weapon moves fastest. `skill01` is a full spin: the hips go from -70 up to 384 degrees and
 * end at 336, which is FIGHT's -24 plus 360, and the toes end at 364 and 318 for the same reason.
 * An empty last key would make the figure whirl back through the whole turn. `skill02` leaps, with
 * hips and feet raised together, and strikes on landing at 0.82.
 */
const SWING: Four = {
  attack: {
    length: 0.9,
    hits: [0.4],
    keys: [
      [
        0.26,
        {
          hips: [0, -0.05, -0.07],
          hipsTurn: [-4, -52, 0],
          chest: [-8, -26, 0],
          head: [0, 56, 0],
          handR: [-0.22, 0.32, 0.28],
          aimR: [-0.5, 0.5, -0.8],
          elbowR: [-1, -0.1, 0],
          wind: 0,
        },
      ],
      [
        0.36,
        {
          ...STEP_R,
          hips: [0, -0.12, 0.16],
          hipsTurn: [12, 6, 0],
          chest: [12, 10, 0],
          handR: [0.2, 0.1, 0.8],
          aimR: [0.1, 0.72, 0.8],
          wind: 18,
        },
        'in',
      ],
      [
        0.44,
        {
          ...STEP_R,
          hips: [0, -0.17, 0.2],
          hipsTurn: [20, 24, 0],
          chest: [18, 20, 0],
          head: [-22, -28, 0],
          handR: [0.45, -0.55, 0.55],
          aimR: [0.55, -0.5, 0.7],
          wind: 30,
        },
        'out',
      ],
      [
        0.6,
        {
          ...STEP_R,
          hips: [0, -0.17, 0.2],
          hipsTurn: [20, 28, 0],
          chest: [18, 24, 0],
          head: [-22, -34, 0],
          handR: [0.5, -0.62, 0.45],
          aimR: [0.7, -0.55, 0.5],
          wind: 6,
        },
      ],
      [0.9, {}],
    ],
  },
  skill01: {
    length: 1.15,
    hits: [0.45, 0.72],
    keys: [
      [
        0.28,
        {
          hips: [0, -0.12, 0],
          hipsTurn: [6, -70, 0],
          chest: [4, -34, 0],
          head: [0, 70, 0],
          handR: [-0.4, -0.15, 0.35],
          aimR: [-0.9, 0.2, -0.3],
          wind: 0,
        },
      ],
      [
        0.42,
        {
          ...STEP_R,
          hips: [0, -0.1, 0.08],
          hipsTurn: [8, 50, 0],
          chest: [6, 20, 0],
          head: [0, -20, 0],
          handR: [0.3, -0.2, 0.8],
          aimR: [0.6, 0.05, 0.9],
          wind: 40,
        },
        'in',
      ],
      [
        0.58,
        {
          hips: [0, -0.06, 0.1],
          hipsTurn: [6, 190, 0],
          chest: [0, 20, 0],
          head: [0, 30, 0],
          handR: [0.3, -0.2, 0.8],
          aimR: [0.5, 0.1, 0.9],
          footR: [0.1, 0.04, 0.1],
          footL: [-0.05, 0, 0.1],
          toeR: [0, 180, 0],
          toeL: [0, 170, 0],
          wind: 55,
        },
        'line',
      ],
      [
        0.76,
        {
          ...STEP_R,
          hips: [0, -0.17, 0.16],
          hipsTurn: [12, 380, 0],
          chest: [12, 22, 0],
          head: [-8, -30, 0],
          handR: [0.45, -0.3, 0.7],
          aimR: [0.9, -0.1, 0.4],
          toeR: [0, 366, 0],
          toeL: [0, 394, 0],
          wind: 45,
        },
        'out',
      ],
      [
        0.92,
        {
          ...STEP_R,
          hips: [0, -0.17, 0.16],
          hipsTurn: [12, 384, 0],
          chest: [12, 24, 0],
          head: [-8, -32, 0],
          handR: [0.45, -0.32, 0.68],
          aimR: [0.92, -0.1, 0.35],
          toeR: [0, 366, 0],
          toeL: [0, 394, 0],
          wind: 8,
        },
      ],
      [1.15, { hipsTurn: [4, 336, 0], toeL: [0, 364, 0], toeR: [0, 318, 0] }],
    ],
  },
  skill02: {
    length: 1.4,
    hits: [0.82],
    keys: [
      [
        0.26,
        {
          hips: [0, -0.24, -0.04],
          hipsTurn: [18, -30, 0],
          chest: [14, -10, 0],
          head: [-20, 30, 0],
          handR: [0.1, -0.6, 0.5],
          aimR: [-0.5, 0.3, -0.6],
          wind: 0,
        },
      ],
      [
        0.56,
        {
          hips: [0, 0.62, 0.1],
          hipsTurn: [-14, -18, 0],
          chest: [-18, -8, 0],
          head: [8, 14, 0],
          handR: [0.1, 0.75, 0.2],
          aimR: [0, 0.5, -0.9],
          footL: [0.04, 0.72, -0.12],
          footR: [-0.05, 0.5, -0.1],
          toeL: [50, 0, 0],
          toeR: [60, 0, 0],
          wind: -10,
          wings: 30,
        },
        'out',
      ],
      [
        0.72,
        {
          hips: [0, 0.5, 0.2],
          hipsTurn: [10, 0, 0],
          chest: [6, 0, 0],
          head: [-6, 0, 0],
          handR: [0.15, 0.6, 0.6],
          aimR: [0, 0.9, 0.3],
          footL: [0.06, 0.55, 0.2],
          footR: [-0.05, 0.42, -0.1],
          toeL: [10, 0, 0],
          toeR: [50, 0, 0],
          wind: 50,
          wings: -10,
        },
      ],
      [
        0.82,
        {
          ...STEP_L,
          hips: [0, -0.36, 0.22],
          hipsTurn: [30, 8, 0],
          chest: [24, 6, 0],
          head: [-36, -8, 0],
          handR: [0.35, -0.6, 0.62],
          aimR: [0.05, -0.4, 1],
          wind: 70,
          wings: -20,
        },
        'in',
      ],
      [
        1.08,
        {
          ...STEP_L,
          hips: [0, -0.34, 0.22],
          hipsTurn: [28, 8, 0],
          chest: [22, 6, 0],
          head: [-34, -8, 0],
          handR: [0.35, -0.6, 0.62],
          aimR: [0.05, -0.4, 1],
          wind: 6,
        },
      ],
      [1.4, {}],
    ],
  },
  show: {
    length: 2,
    keys: [
      [
        0.4,
        {
          hips: [0, -0.04, 0],
          hipsTurn: [0, -30, 0],
          chest: [-4, -14, 0],
          head: [0, 40, 0],
          handR: [-0.4, 0.3, 0.4],
          aimR: [-0.3, 1, -0.1],
          both: 0,
          handL: [0.35, -0.7, 0.2],
          wind: 10,
        },
      ],
      [
        0.72,
        {
          hips: [0, -0.1, 0.04],
          hipsTurn: [4, 10, 0],
          chest: [4, 14, 0],
          head: [-2, -18, 0],
          handR: [0.1, -0.1, 0.9],
          aimR: [0.5, 0.15, 0.9],
          both: 0,
          handL: [0.45, -0.62, -0.1],
          wind: 30,
        },
        'out',
      ],
      [
        1.15,
        {
          hips: [0, -0.02, 0],
          hipsTurn: [-2, -20, 0],
          chest: [-6, 2, 0],
          head: [-2, 14, 0],
          handR: [-0.25, 0.62, 0.35],
          aimR: [0.05, 1, 0.12],
          both: 0,
          handL: [0.42, -0.6, 0.1],
          footL: [0.08, 0, 0.08],
          footR: [-0.12, 0, -0.06],
          wind: 22,
          wings: 24,
        },
      ],
      [
        1.6,
        {
          hips: [0, -0.02, 0],
          hipsTurn: [-2, -20, 0],
          chest: [-7, 2, 0],
          head: [-4, 14, 0],
          handR: [-0.25, 0.64, 0.35],
          aimR: [0.05, 1, 0.12],
          both: 0,
          handL: [0.42, -0.6, 0.1],
          footL: [0.08, 0, 0.08],
          footR: [-0.12, 0, -0.06],
          wind: 16,
          wings: 28,
        },
      ],
      [2, {}],
    ],
  },
};

/**
 * The hand is drawn back to -0.3 and thrust to 0.84 with `in`, so it is fastest on arrival at
 * 0.36, exactly when the hit counts. Both skills are shallow copies that still share their key
 * arrays with SWING, and `show` is the very same object. Changing a key in place there changes the
 * thrust moves as well.
 */
const STAB: Four = {
  attack: {
    length: 0.8,
    hits: [0.36],
    keys: [
      [
        0.24,
        {
          hips: [0, -0.1, -0.12],
          hipsTurn: [2, -50, 0],
          chest: [0, -14, 0],
          head: [0, 52, 0],
          handR: [-0.3, -0.45, -0.3],
          aimR: [0.55, 0.1, 0.85],
          wind: 0,
        },
      ],
      [
        0.36,
        {
          ...STEP_L,
          hips: [0, -0.2, 0.22],
          hipsTurn: [16, 12, 0],
          chest: [10, 18, 0],
          head: [-14, -22, 0],
          handR: [0.3, -0.3, 0.84],
          aimR: [-0.22, 0.0, 1],
          wind: 40,
        },
        'in',
      ],
      [
        0.52,
        {
          ...STEP_L,
          hips: [0, -0.19, 0.22],
          hipsTurn: [16, 12, 0],
          chest: [10, 18, 0],
          head: [-14, -22, 0],
          handR: [0.28, -0.32, 0.78],
          aimR: [-0.22, 0.02, 1],
          wind: 6,
        },
      ],
      [0.8, {}],
    ],
  },
  skill01: { ...SWING.skill01 },
  skill02: { ...SWING.skill02 },
  show: SWING.show,
};

/**
 * In `attack` the right blade cuts first, at 0.26, and the left follows at 0.46. `skill01` spins
 * in the air: toes and hips both turn to 130 and then 290 degrees, with `line` between them so
 * that the spin keeps an even speed. It closes on 336, 364 and 318, the stance plus one whole
 * turn, so nothing unwinds. `skill02` rises to 0.6 and brings both blades down at 0.72, together
 * with the landing.
 */
const DUAL: Four = {
  attack: {
    length: 0.8,
    hits: [0.26, 0.46],
    keys: [
      [
        0.16,
        {
          hipsTurn: [4, -46, 0],
          chest: [0, -20, 0],
          head: [0, 52, 0],
          handR: [-0.4, 0.15, 0.2],
          aimR: [-0.4, 0.8, 0],
          wind: 2,
        },
      ],
      [
        0.28,
        {
          ...STEP_R,
          hips: [0, -0.14, 0.14],
          hipsTurn: [14, 16, 0],
          chest: [10, 26, 0],
          head: [-10, -28, 0],
          handR: [0.5, -0.4, 0.66],
          aimR: [0.7, -0.3, 0.6],
          handL: [0.4, 0.1, 0.1],
          aimL: [0.5, 0.7, 0.1],
          wind: 30,
        },
        'out',
      ],
      [
        0.46,
        {
          ...STEP_R,
          hips: [0, -0.16, 0.2],
          hipsTurn: [16, -24, 0],
          chest: [10, -24, 0],
          head: [-10, 36, 0],
          handL: [-0.5, -0.35, 0.7],
          aimL: [-0.7, -0.3, 0.6],
          handR: [-0.3, -0.6, 0],
          aimR: [-0.3, -0.2, 0.9],
          wind: 34,
        },
        'out',
      ],
      [
        0.56,
        {
          ...STEP_R,
          hips: [0, -0.16, 0.2],
          hipsTurn: [16, -24, 0],
          chest: [10, -24, 0],
          head: [-10, 36, 0],
          handL: [-0.5, -0.4, 0.66],
          aimL: [-0.8, -0.3, 0.5],
          handR: [-0.3, -0.6, 0],
          aimR: [-0.3, -0.2, 0.9],
          wind: 8,
        },
      ],
      [0.8, {}],
    ],
  },
  skill01: {
    length: 1.1,
    hits: [0.4, 0.56, 0.74],
    keys: [
      [
        0.22,
        {
          hips: [0, -0.2, -0.05],
          hipsTurn: [14, -60, 0],
          chest: [8, -20, 0],
          head: [-10, 64, 0],
          handR: [-0.5, -0.3, -0.2],
          aimR: [-0.5, 0, -0.9],
          handL: [-0.2, -0.3, 0.6],
          aimL: [-0.8, 0, 0.5],
          wind: 0,
        },
      ],
      [
        0.42,
        {
          hips: [0, 0.16, 0.08],
          hipsTurn: [6, 130, 0],
          head: [0, 0, 0],
          handR: [-0.85, -0.1, 0.3],
          aimR: [-1, 0.1, 0.3],
          handL: [0.85, -0.1, 0.3],
          aimL: [1, 0.1, 0.3],
          footL: [0.05, 0.3, 0],
          footR: [-0.05, 0.22, 0],
          toeL: [40, 130, 0],
          toeR: [40, 130, 0],
          wind: 60,
        },
        'in',
      ],
      [
        0.6,
        {
          hips: [0, 0.12, 0.12],
          hipsTurn: [6, 290, 0],
          head: [0, 0, 0],
          handR: [-0.85, -0.1, 0.3],
          aimR: [-1, 0.1, 0.3],
          handL: [0.85, -0.1, 0.3],
          aimL: [1, 0.1, 0.3],
          footL: [0.05, 0.24, 0],
          footR: [-0.05, 0.2, 0],
          toeL: [40, 290, 0],
          toeR: [40, 290, 0],
          wind: 60,
        },
        'line',
      ],
      [
        0.76,
        {
          ...STEP_L,
          hips: [0, -0.24, 0.16],
          hipsTurn: [22, 366, 0],
          chest: [14, 6, 0],
          head: [-26, -8, 0],
          handR: [0.2, -0.4, 0.85],
          aimR: [0.4, -0.2, 0.9],
          handL: [-0.2, -0.4, 0.85],
          aimL: [-0.4, -0.2, 0.9],
          toeL: [0, 358, 0],
          toeR: [0, 320, 0],
          wind: 40,
        },
        'out',
      ],
      [1.1, { hipsTurn: [4, 336, 0], toeL: [0, 364, 0], toeR: [0, 318, 0] }],
    ],
  },
  skill02: {
    length: 1.3,
    hits: [0.72],
    keys: [
      [
        0.24,
        {
          hips: [0, -0.22, 0],
          hipsTurn: [16, -24, 0],
          chest: [12, 0, 0],
          handR: [-0.3, -0.6, -0.3],
          handL: [0.3, -0.6, -0.3],
          aimR: [0, -0.2, -1],
          aimL: [0, -0.2, -1],
          wind: 0,
        },
      ],
      [
        0.52,
        {
          hips: [0, 0.6, 0.12],
          hipsTurn: [-10, 0, 0],
          chest: [-14, 0, 0],
          head: [6, 0, 0],
          handR: [-0.45, 0.7, 0.1],
          handL: [0.45, 0.7, 0.1],
          aimR: [0.3, 0.9, -0.3],
          aimL: [-0.3, 0.9, -0.3],
          footL: [0.04, 0.74, -0.15],
          footR: [-0.05, 0.6, -0.1],
          toeL: [55, 0, 0],
          toeR: [55, 0, 0],
          wind: 0,
          wings: 30,
        },
        'out',
      ],
      [
        0.72,
        {
          ...STEP_L,
          hips: [0, -0.34, 0.24],
          hipsTurn: [30, 0, 0],
          chest: [20, 0, 0],
          head: [-34, 0, 0],
          handR: [0.15, -0.6, 0.7],
          handL: [-0.15, -0.6, 0.7],
          aimR: [0.2, -0.5, 0.9],
          aimL: [-0.2, -0.5, 0.9],
          wind: 60,
        },
        'in',
      ],
      [
        0.95,
        {
          ...STEP_L,
          hips: [0, -0.32, 0.24],
          hipsTurn: [28, 0, 0],
          chest: [20, 0, 0],
          head: [-34, 0, 0],
          handR: [0.15, -0.6, 0.7],
          handL: [-0.15, -0.6, 0.7],
          aimR: [0.2, -0.5, 0.9],
          aimL: [-0.2, -0.5, 0.9],
          wind: 6,
        },
      ],
      [1.3, {}],
    ],
  },
  show: {
    length: 2,
    keys: [
      [
        0.35,
        {
          handR: [0.35, -0.2, 0.6],
          aimR: [0.6, 0.7, 0.3],
          handL: [-0.35, -0.2, 0.6],
          aimL: [-0.6, 0.7, 0.3],
          hips: [0, -0.12, 0],
          wind: 4,
        },
      ],
      [
        0.62,
        {
          handR: [-0.75, -0.1, 0.35],
          aimR: [-0.8, 0.5, 0.4],
          handL: [0.75, -0.1, 0.35],
          aimL: [0.8, 0.5, 0.4],
          chest: [-8, 8, 0],
          hips: [0, -0.05, 0.04],
          wind: 30,
          wings: 26,
        },
        'out',
      ],
      [
        1.2,
        {
          handR: [-0.3, -0.25, 0.55],
          aimR: [-0.55, 0.85, 0.25],
          handL: [0.42, -0.62, 0],
          aimL: [0.2, -0.5, 0.8],
          hipsTurn: [0, -34, 0],
          chest: [-2, 0, 0],
          head: [-2, 32, 4],
          hips: [0, -0.02, 0],
          wind: 10,
        },
      ],
      [
        1.6,
        {
          handR: [-0.3, -0.23, 0.55],
          aimR: [-0.55, 0.85, 0.25],
          handL: [0.42, -0.62, 0],
          aimL: [0.2, -0.5, 0.8],
          hipsTurn: [0, -34, 0],
          chest: [-3, 0, 0],
          head: [-3, 32, 5],
          hips: [0, -0.02, 0],
          wind: 8,
        },
      ],
      [2, {}],
    ],
  },
};

/**
 * Each hit of `attack` falls on the key where a fist is fully stretched: the left at 0.22, the
 * right at 0.46 with a step. The uppercut of `skill01` lifts hips and feet at 0.5; the key at 0.78
 * names no feet, so they come down to their place in the stance. `skill02` and `show` share their
 * keys with DUAL.
 */
const PUNCH: Four = {
  attack: {
    length: 0.8,
    hits: [0.22, 0.46],
    keys: [
      [0.12, { hipsTurn: [4, -44, 0], chest: [0, -16, 0], head: [0, 48, 0], handL: [-0.1, -0.3, 0.4], wind: 2 }],
      [
        0.22,
        {
          hips: [0, -0.1, 0.06],
          hipsTurn: [8, -50, 0],
          chest: [6, -26, 0],
          head: [0, 60, 0],
          handL: [0.15, 0.0, 0.98],
          aimL: [-0.7, 0.5, 0.1],
          wind: 20,
        },
        'out',
      ],
      [
        0.34,
        {
          hips: [0, -0.12, 0.02],
          hipsTurn: [4, -60, 0],
          chest: [0, -24, 0],
          head: [0, 66, 0],
          handR: [-0.2, -0.35, 0.1],
          wind: 4,
        },
      ],
      [
        0.46,
        {
          ...STEP_R,
          hips: [0, -0.14, 0.24],
          hipsTurn: [14, 30, 0],
          chest: [8, 26, 0],
          head: [-10, -36, 0],
          handR: [0.15, 0.02, 1],
          aimR: [0.7, 0.5, 0.1],
          handL: [0.15, -0.4, 0.3],
          wind: 36,
        },
        'in',
      ],
      [
        0.56,
        {
          ...STEP_R,
          hips: [0, -0.14, 0.24],
          hipsTurn: [14, 30, 0],
          chest: [8, 26, 0],
          head: [-10, -36, 0],
          handR: [0.15, 0.0, 0.95],
          aimR: [0.7, 0.5, 0.1],
          handL: [0.15, -0.4, 0.3],
          wind: 6,
        },
      ],
      [0.8, {}],
    ],
  },
  skill01: {
    length: 1.1,
    hits: [0.5],
    keys: [
      [
        0.3,
        {
          hips: [0, -0.3, -0.04],
          hipsTurn: [18, -56, 0],
          chest: [14, -20, 0],
          head: [-18, 60, 0],
          handR: [-0.3, -0.75, -0.1],
          wind: 0,
        },
      ],
      [
        0.5,
        {
          hips: [0, 0.35, 0.14],
          hipsTurn: [-14, 30, 0],
          chest: [-16, 20, 0],
          head: [10, -30, 0],
          handR: [0.12, 0.75, 0.62],
          aimR: [0.8, 0.2, -0.3],
          footR: [0, 0.5, 0.1],
          footL: [0.05, 0.24, -0.1],
          toeL: [50, 0, 0],
          toeR: [20, 0, 0],
          wind: -14,
        },
        'out',
      ],
      [0.78, { hips: [0, -0.2, 0.1], hipsTurn: [14, -10, 0], wind: 40 }, 'in'],
      [1.1, {}],
    ],
  },
  skill02: { ...DUAL.skill02 },
  show: DUAL.show,
};

/**
 * A shot has two keys: one holds the aim until the moment of the hit, the next kicks back with
 * `snap`, so the recoil begins at the hit and not before it. `skill01` generates such a pair for
 * each of its four times, with the kick 0.05 later. The shots are 0.16 apart, so the keys stay in
 * order. That list of times repeats `hits`, and both must be changed together. `show` sets `both`
 * to 0 to free the left hand from the weapon.
 */
const SHOOT: Four = {
  attack: {
    length: 0.75,
    hits: [0.3],
    keys: [
      [0.2, { handR: [0.34, -0.2, 0.34], aimR: [0.32, 0.0, 1], chest: [2, -2, 0], head: [4, 20, -6], wind: 2 }],
      [0.3, { handR: [0.34, -0.2, 0.36], aimR: [0.32, 0.0, 1], chest: [2, -2, 0], head: [4, 20, -6] }],
      [
        0.36,
        {
          handR: [0.3, -0.12, 0.14],
          aimR: [0.32, 0.24, 1],
          hips: [0, -0.08, -0.06],
          chest: [-8, -6, 0],
          head: [6, 20, -6],
          wind: 24,
        },
        'snap',
      ],
      [0.52, { handR: [0.34, -0.2, 0.32], aimR: [0.32, 0.02, 1], chest: [2, -2, 0], head: [4, 20, -6], wind: 4 }],
      [0.75, {}],
    ],
  },
  skill01: {
    length: 1.2,
    hits: [0.36, 0.52, 0.68, 0.84],
    keys: [
      [0.24, { handR: [0.3, -0.24, 0.34], aimR: [0.32, 0, 1], hips: [0, -0.14, 0.02], ...STEP_L, wind: 2 }],
      ...[0.36, 0.52, 0.68, 0.84].flatMap((t): Key[] => [
        [t, { ...STEP_L, handR: [0.3, -0.24, 0.36], aimR: [0.32, 0, 1], hips: [0, -0.14, 0.02] }],
        [
          t + 0.05,
          {
            ...STEP_L,
            handR: [0.28, -0.2, 0.2],
            aimR: [0.32, 0.14, 1],
            hips: [0, -0.14, -0.02],
            chest: [-4, 4, 0],
            wind: 20,
          },
          'snap',
        ],
      ]),
      [1.2, {}],
    ],
  },
  skill02: {
    length: 1.5,
    hits: [0.8],
    keys: [
      [
        0.35,
        {
          hips: [0, -0.34, 0],
          footL: [0.05, 0, 0.3],
          footR: [-0.08, 0.02, -0.3],
          toeR: [50, -20, 0],
          hipsTurn: [6, -20, 0],
          handR: [0.32, -0.2, 0.3],
          aimR: [0.26, 0.06, 1],
          head: [4, 14, -8],
          wind: 4,
        },
      ],
      [
        0.8,
        {
          hips: [0, -0.35, 0],
          footL: [0.05, 0, 0.3],
          footR: [-0.08, 0.02, -0.3],
          toeR: [50, -20, 0],
          hipsTurn: [6, -20, 0],
          handR: [0.32, -0.2, 0.32],
          aimR: [0.26, 0.04, 1],
          head: [4, 14, -8],
          wind: 12,
        },
      ],
      [
        0.88,
        {
          hips: [0, -0.3, -0.12],
          footL: [0.05, 0, 0.26],
          footR: [-0.08, 0.02, -0.34],
          toeR: [50, -20, 0],
          hipsTurn: [-10, -24, 0],
          chest: [-14, 0, 0],
          handR: [0.26, 0, 0.05],
          aimR: [0.26, 0.5, 1],
          head: [10, 14, -8],
          wind: 60,
          wings: -20,
        },
        'snap',
      ],
      [
        1.15,
        {
          hips: [0, -0.3, -0.06],
          footL: [0.05, 0, 0.26],
          footR: [-0.08, 0.02, -0.34],
          toeR: [50, -20, 0],
          hipsTurn: [2, -20, 0],
          handR: [0.3, -0.2, 0.25],
          aimR: [0.26, 0.1, 1],
          wind: 4,
        },
      ],
      [1.5, {}],
    ],
  },
  show: {
    length: 2,
    keys: [
      [
        0.4,
        {
          handR: [-0.1, -0.1, 0.5],
          aimR: [0.1, 1, 0.1],
          both: 0,
          handL: [0.3, -0.62, 0.3],
          hipsTurn: [0, -30, 0],
          head: [0, 30, 4],
          hips: [0, -0.02, 0],
          footL: [0.05, 0, 0.1],
          footR: [-0.08, 0, -0.05],
        },
      ],
      [
        1.1,
        {
          handR: [-0.12, 0.0, 0.45],
          aimR: [-0.1, 1, -0.2],
          both: 0,
          handL: [0.5, -0.5, 0],
          hipsTurn: [0, -34, 4],
          chest: [-4, 4, -4],
          head: [-2, 32, 6],
          hips: [0, -0.02, 0],
          footL: [0.05, 0, 0.1],
          footR: [-0.08, 0, -0.05],
          wind: 10,
          wings: 22,
        },
      ],
      [
        1.55,
        {
          handR: [-0.12, 0.02, 0.45],
          aimR: [-0.1, 1, -0.2],
          both: 0,
          handL: [0.5, -0.5, 0],
          hipsTurn: [0, -34, 4],
          chest: [-5, 4, -4],
          head: [-3, 32, 7],
          hips: [0, -0.02, 0],
          footL: [0.05, 0, 0.1],
          footR: [-0.08, 0, -0.05],
          wind: 8,
          wings: 24,
        },
      ],
      [2, {}],
    ],
  },
};

/**
 * Only `attack` is replaced. The other three moves are the same objects as in SHOOT, but they are
 * laid over the `hip` stance, so fields their keys leave out come out differently. Here the weapon
 * is thrown back from 0.32 to -0.05 within 0.07 seconds after the shot.
 */
const HIP: Four = {
  ...SHOOT,
  attack: {
    length: 0.8,
    hits: [0.3],
    keys: [
      [0.22, { handR: [-0.05, -0.55, 0.3], aimR: [0.3, 0.05, 1], hips: [0, -0.13, 0.03], wind: 2 }],
      [0.3, { handR: [-0.05, -0.55, 0.32], aimR: [0.3, 0.05, 1], hips: [0, -0.14, 0.04] }],
      [
        0.37,
        {
          handR: [-0.1, -0.45, -0.05],
          aimR: [0.3, 0.42, 1],
          hips: [0, -0.1, -0.12],
          hipsTurn: [-8, -30, 0],
          chest: [-10, 0, 0],
          head: [8, 20, 0],
          wind: 40,
        },
        'snap',
      ],
      [0.56, { handR: [-0.05, -0.55, 0.2], aimR: [0.3, 0.1, 1], hips: [0, -0.12, -0.04], wind: 4 }],
      [0.8, {}],
    ],
  },
};

/**
 * The right hand meets the left at 0.2, draws back until 0.46 and lets go after the hit at 0.52.
 * The two skills start with empty keys because they are derived from `attack`, which must exist
 * first. The statements below fill them while the module loads, before `makeClips` can be called.
 */
const BOW: Four = {
  attack: {
    length: 0.95,
    hits: [0.52],
    keys: [
      [
        0.2,
        {
          hipsTurn: [2, -70, 0],
          chest: [0, -10, 0],
          head: [0, 74, 0],
          handL: [0.92, 0.05, 0.32],
          aimL: [0.96, 0.05, 0.3],
          handR: [0.9, -0.05, 0.5],
          aimR: [0.96, 0, 0.3],
          elbowR: [-0.3, 0.1, -1],
          wind: 2,
        },
      ],
      [
        0.46,
        {
          hipsTurn: [2, -74, 0],
          chest: [-2, -12, 0],
          head: [0, 80, 0],
          handL: [0.95, 0.06, 0.3],
          aimL: [0.96, 0.05, 0.3],
          handR: [0.12, 0.08, 0.42],
          aimR: [0.96, 0, 0.3],
          elbowR: [-1, 0.3, -0.6],
          wind: 2,
        },
      ],
      [
        0.52,
        {
          hipsTurn: [2, -74, 0],
          chest: [-2, -12, 0],
          head: [0, 80, 0],
          handL: [0.95, 0.06, 0.3],
          aimL: [0.96, 0.05, 0.3],
          handR: [0.1, 0.08, 0.42],
          aimR: [0.96, 0, 0.3],
          elbowR: [-1, 0.3, -0.6],
        },
      ],
      [
        0.58,
        {
          hipsTurn: [2, -78, 0],
          chest: [-4, -16, 0],
          head: [0, 86, 0],
          handL: [0.97, 0.02, 0.2],
          aimL: [0.9, -0.2, 0.3],
          handR: [-0.4, 0.15, 0.3],
          aimR: [0.6, 0.5, 0.3],
          elbowR: [-1, 0.2, -0.6],
          wind: 24,
        },
        'snap',
      ],
      [0.95, {}],
    ],
  },
  skill01: { length: 1.25, hits: [0.8], keys: [] },
  skill02: { length: 1.45, hits: [0.95], keys: [] },
  show: {
    length: 2,
    keys: [
      [
        0.45,
        {
          handL: [0.55, 0.1, 0.5],
          aimL: [0.9, 0.3, 0.4],
          handR: [-0.4, -0.5, 0.1],
          hipsTurn: [0, -20, 0],
          head: [0, 18, 0],
          wind: 10,
        },
      ],
      [
        1.1,
        {
          handL: [0.72, 0.15, 0.3],
          aimL: [0.95, 0.1, 0.3],
          handR: [-0.45, -0.55, 0.05],
          aimR: [-0.2, 0, 1],
          hipsTurn: [0, -20, 0],
          chest: [-6, 0, 0],
          head: [-2, 16, -6],
          hips: [0, -0.02, 0],
          wind: 14,
          wings: 24,
        },
      ],
      [
        1.6,
        {
          handL: [0.72, 0.18, 0.3],
          aimL: [0.95, 0.12, 0.3],
          handR: [-0.45, -0.55, 0.05],
          aimR: [-0.2, 0, 1],
          hipsTurn: [0, -20, 0],
          chest: [-7, 0, 0],
          head: [-3, 16, -7],
          hips: [0, -0.02, 0],
          wind: 12,
          wings: 26,
        },
      ],
      [2, {}],
    ],
  },
};
// the stronger shots: the same draw, held longer, aimed higher or out of a jump
BOW.skill01.keys = BOW.attack.keys.map(
  ([t, p, e], i): Key => [
    i === 4 ? 1.25 : t * 1.55,
    { ...p, ...(i < 4 ? { chest: [-16, -10, 0] as V3, hips: [0, -0.2, -0.04] as V3, ...STEP_L } : {}) },
    e,
  ],
);
// Stretches the times by 1.83, so the release key moves from 0.52 to about 0.95, where `hits` has
// it. The closing key would land at about 1.74 and is set to the length of 1.45 instead. Keys 1 to
// 3 are lifted into the air, while the first stays on the ground and the last returns to the
// stance. The indexes count on `attack` having exactly five keys, so adding one there means
// adjusting both derived skills.
BOW.skill02.keys = BOW.attack.keys.map(
  ([t, p, e], i): Key => [
    i === 4 ? 1.45 : t * 1.83,
    {
      ...p,
      ...(i > 0 && i < 4
        ? {
            hips: [0, 0.5, 0] as V3,
            footL: [0.05, 0.55, 0.1] as V3,
            footR: [-0.05, 0.72, -0.2] as V3,
            toeL: [45, -10, 0] as V3,
            toeR: [60, -30, 0] as V3,
            wings: 26,
            wind: i === 3 ? 40 : 10,
          }
        : {}),
    },
    e,
  ],
);

/**
 * `attack` pushes the right hand forward, and its hit sits on the stretched key at 0.38. In
 * `skill01` the arms are up at 0.64, just before the hit at 0.66, and are held there until 1.0.
 * `skill02` hovers: the feet are raised along with the hips, toes pointing down, and both hands
 * are thrown forward by 1.06 for the hit at 1.05. The next key sinks a little, and the last one
 * sets the figure down.
 */
const CAST: Four = {
  attack: {
    length: 0.85,
    hits: [0.38],
    keys: [
      [
        0.24,
        {
          hips: [0, -0.04, -0.05],
          hipsTurn: [-4, -30, 0],
          chest: [-6, -12, 0],
          head: [0, 36, 0],
          handR: [-0.35, 0.15, 0.3],
          aimR: [-0.2, 1, -0.3],
          handL: [0.2, -0.35, 0.45],
          wind: 2,
        },
      ],
      [
        0.38,
        {
          ...STEP_L,
          hips: [0, -0.1, 0.1],
          hipsTurn: [10, 10, 0],
          chest: [8, 10, 0],
          head: [-10, -14, 0],
          handR: [0.1, -0.12, 0.92],
          aimR: [0.15, 0.5, 0.95],
          handL: [0.4, -0.4, 0.1],
          wind: 34,
        },
        'out',
      ],
      [
        0.54,
        {
          ...STEP_L,
          hips: [0, -0.1, 0.1],
          hipsTurn: [10, 10, 0],
          chest: [8, 10, 0],
          head: [-10, -14, 0],
          handR: [0.1, -0.14, 0.9],
          aimR: [0.15, 0.55, 0.95],
          handL: [0.4, -0.42, 0.1],
          wind: 8,
        },
      ],
      [0.85, {}],
    ],
  },
  skill01: {
    length: 1.3,
    hits: [0.66],
    keys: [
      [
        0.36,
        {
          hips: [0, -0.12, 0],
          hipsTurn: [12, 0, 0],
          chest: [12, 0, 0],
          head: [6, 0, 0],
          handR: [0.15, -0.45, 0.62],
          aimR: [0.05, 1, 0.1],
          handL: [-0.1, -0.4, 0.66],
          wind: 0,
        },
      ],
      [
        0.64,
        {
          hips: [0, 0.05, 0],
          hipsTurn: [-6, 0, 0],
          chest: [-12, 0, 0],
          head: [-12, 0, 0],
          handR: [-0.35, 0.76, 0.3],
          aimR: [-0.1, 1, 0.05],
          handL: [0.5, 0.66, 0.3],
          aimL: [0.2, 1, 0.2],
          wind: 40,
          wings: 40,
          toeL: [20, 4, 0],
          toeR: [20, -20, 0],
          footL: [0.04, 0.05, 0.06],
          footR: [-0.04, 0.05, -0.04],
        },
        'out',
      ],
      [
        1.0,
        {
          hips: [0, 0.06, 0],
          hipsTurn: [-6, 0, 0],
          chest: [-13, 0, 0],
          head: [-14, 0, 0],
          handR: [-0.37, 0.78, 0.3],
          aimR: [-0.1, 1, 0.05],
          handL: [0.52, 0.68, 0.3],
          aimL: [0.2, 1, 0.2],
          wind: 30,
          wings: 44,
          toeL: [20, 4, 0],
          toeR: [20, -20, 0],
          footL: [0.04, 0.06, 0.06],
          footR: [-0.04, 0.06, -0.04],
        },
      ],
      [1.3, {}],
    ],
  },
  skill02: {
    length: 1.7,
    hits: [1.05],
    keys: [
      [
        0.3,
        {
          hips: [0, -0.16, 0],
          hipsTurn: [10, 0, 0],
          chest: [12, 0, 0],
          handR: [0.1, -0.5, 0.55],
          handL: [-0.1, -0.5, 0.55],
          wind: 0,
        },
      ],
      [
        0.75,
        {
          hips: [0, 0.42, 0],
          hipsTurn: [-8, 0, 0],
          chest: [-16, 0, 0],
          head: [-10, 0, 0],
          handR: [-0.8, 0.25, 0.15],
          aimR: [-0.5, 1, 0.1],
          handL: [0.8, 0.25, 0.15],
          aimL: [0.6, 0.8, 0.2],
          footL: [0.0, 0.36, -0.02],
          footR: [0.0, 0.46, -0.1],
          toeL: [62, 0, 0],
          toeR: [66, 0, 0],
          wind: 28,
          wings: 46,
        },
      ],
      [
        0.96,
        {
          hips: [0, 0.46, 0],
          hipsTurn: [-10, 0, 0],
          chest: [-18, 0, 0],
          head: [-10, 0, 0],
          handR: [-0.78, 0.35, 0.05],
          aimR: [-0.5, 1, 0.0],
          handL: [0.78, 0.35, 0.05],
          aimL: [0.6, 0.8, 0.2],
          footL: [0.0, 0.4, -0.02],
          footR: [0.0, 0.5, -0.1],
          toeL: [62, 0, 0],
          toeR: [66, 0, 0],
          wind: 24,
          wings: 50,
        },
      ],
      [
        1.06,
        {
          hips: [0, 0.4, 0.06],
          hipsTurn: [12, 0, 0],
          chest: [14, 0, 0],
          head: [-14, 0, 0],
          handR: [0.05, -0.05, 0.95],
          aimR: [0.1, 0.6, 0.9],
          handL: [-0.05, -0.05, 0.95],
          aimL: [0, 0.4, 0.9],
          footL: [0.0, 0.36, -0.1],
          footR: [0.0, 0.46, -0.2],
          toeL: [60, 0, 0],
          toeR: [64, 0, 0],
          wind: 66,
          wings: -20,
        },
        'in',
      ],
      [
        1.34,
        {
          hips: [0, 0.3, 0.06],
          hipsTurn: [10, 0, 0],
          chest: [10, 0, 0],
          head: [-12, 0, 0],
          handR: [0.05, -0.08, 0.93],
          aimR: [0.1, 0.7, 0.9],
          handL: [-0.05, -0.08, 0.93],
          aimL: [0, 0.4, 0.9],
          footL: [0.0, 0.28, -0.06],
          footR: [0.0, 0.36, -0.16],
          toeL: [50, 0, 0],
          toeR: [56, 0, 0],
          wind: 14,
          wings: 10,
        },
      ],
      [1.7, {}],
    ],
  },
  show: {
    length: 2,
    keys: [
      [
        0.45,
        {
          handR: [-0.3, 0.3, 0.5],
          aimR: [0.0, 1, 0.1],
          handL: [0.2, -0.2, 0.7],
          aimL: [0, 1, 0.4],
          chest: [-4, 0, 0],
          head: [-2, 8, 0],
          wind: 16,
          wings: 26,
        },
      ],
      [
        1.05,
        {
          handR: [-0.4, -0.35, 0.45],
          aimR: [-0.1, 1, 0.1],
          handL: [0.12, -0.08, 0.6],
          aimL: [0, 1, 0.2],
          hipsTurn: [0, -18, 3],
          chest: [-3, 0, -3],
          head: [0, 16, 7],
          hips: [0, -0.02, 0],
          wind: 10,
          wings: 18,
        },
      ],
      [
        1.6,
        {
          handR: [-0.4, -0.35, 0.45],
          aimR: [-0.1, 1, 0.1],
          handL: [0.12, -0.05, 0.6],
          aimL: [0, 1, 0.2],
          hipsTurn: [0, -18, 3],
          chest: [-4, 0, -3],
          head: [-1, 16, 8],
          hips: [0, -0.02, 0],
          wind: 9,
          wings: 20,
        },
      ],
      [2, {}],
    ],
  },
};

/**
 * Several grips can share one set because the keys are laid over the grip's own stance. The attack
 * in SWING names neither `both` nor the left hand, so `heavy` keeps two hands on the weapon while
 * `guard` keeps its left arm in front.
 */
const MOVES: Record<Grip, Four> = {
  heavy: SWING,
  single: SWING,
  guard: SWING,
  thrust: STAB,
  dual: DUAL,
  fist: PUNCH,
  aim: SHOOT,
  hip: HIP,
  draw: BOW,
  cast: CAST,
};

/**
 * The pose at `t` seconds, found between the last key before `t` and the first one at or after it.
 * For SWING's attack at 0.31 these are the keys at 0.26 and 0.36; half the time has passed, and
 * `in` turns that into 0.125 of the way.
 */
function sample(m: Move, stance: Pose, t: number): Pose {
  // An empty key at time 0 stands for the stance, so the first real key has something to start
  // from.
  let a: Key = [0, {}],
    b: Key | undefined;
  for (const k of m.keys) {
    if (k[0] >= t) {
      b = k;
      break;
    }
    a = k;
  }
  const from = { ...stance, ...a[1] };
  // Past the last key the pose simply stays as that key left it. A move that ends lying down
  // therefore remains so.
  if (!b) return from;
  // The 1 steps in when both keys have the same time, for example a first key at 0, where 0
  // divided by 0 would give NaN and spoil the whole pose.
  const q = (t - a[0]) / (b[0] - a[0] || 1);
  return mixPose(from, { ...stance, ...b[1] }, EASE[b[2] ?? 'soft'](Math.min(1, Math.max(0, q))));
}

/**
 * Breathing on the spot. The sine of `t` times pi repeats after 2 seconds, which is the length
 * `makeClips` gives this clip; another length that isn't a multiple of 2 would make the loop jump.
 */
function idle(s: Pose, t: number): Pose {
  // `c` trails `b` by 0.9 radians, so the hands and the sideways turn of the head follow the chest
  // a little late instead of moving in step with it.
  const a = t * Math.PI,
    b = Math.sin(a),
    c = Math.sin(a - 0.9);
  const add = (v: V3, x: number, y: number, z: number): V3 => [v[0] + x, v[1] + y, v[2] + z];
  return {
    ...s,
    hips: add(s.hips, 0, -0.008 + b * 0.009, 0),
    chest: add(s.chest, -1.5 - b * 1.8, 0, 0),
    head: add(s.head, b * 1.2, c * 1.5, 0),
    handR: add(s.handR, 0, c * 0.025, 0),
    handL: add(s.handL, 0, c * 0.025, 0),
    wind: 5 + c * 3,
    wings: 4 + b * 5,
  };
}

/**
 * One full stride, left and right, in `L` seconds. It is computed from sines instead of keys, so
 * the end meets the beginning exactly. What is not set here, such as `both` and the elbows, is
 * kept from the stance.
 */
function run(s: Pose, t: number, L: number): Pose {
  const a = (t / L) * Math.PI * 2,
    sn = Math.sin(a),
    cs = Math.cos(a);
  // For the left foot at the start `u` is 1, so the foot is in front at 0.44. Through the first
  // half it slides back to -0.40 with `up` at 0, then it is lifted by up to 0.26 while it swings
  // forward again.
  const foot = (ph: number, d: number): [V3, V3] => {
    const u = Math.cos(a + ph),
      up = Math.max(0, -Math.sin(a + ph));
    // The toe angle changes sign with the foot's place: up to -18 degrees in front, up to 55 when
    // it trails behind. Both branches give 0 where `u` is 0, apart from the share of `up`.
    return [
      [d * -0.03, 0.02 + up * 0.26 + (u < 0 ? 0.05 * -u : 0), u * 0.42 + 0.02],
      [u > 0 ? -18 * u : -55 * u + up * 20, 0, 0],
    ];
  };
  // Half a turn of phase apart, so one foot is on its way forward while the other pushes back.
  const [fl, tl] = foot(0, 1),
    [fr, tr] = foot(Math.PI, -1);
  // With both hands on the weapon the grip keeps close to the stance and rocks by just 0.06.
  // Otherwise each arm swings against the leg on its own side: when the left foot is in front, the
  // right hand is at 0.54 and the left at -0.30.
  const two = s.both > 0;
  // The hips use the absolute value of the sine and so bounce twice a stride, lowest when the feet
  // are furthest apart. Chest and hips turn in opposite directions to balance the legs.
  return {
    ...s,
    hips: [0, -0.07 + Math.abs(sn) * 0.075, 0.02],
    hipsTurn: [14, cs * -8, 0],
    spine: [2, 0, 0],
    chest: [6, cs * 14, 0],
    head: [-16, cs * -6, 0],
    handR: two
      ? [s.handR[0], s.handR[1], s.handR[2] - 0.06 + cs * 0.06]
      : [-0.22, -0.62 + Math.abs(cs) * 0.06, 0.12 + cs * 0.42],
    handL: [0.22, -0.6 + Math.abs(cs) * 0.06, 0.12 - cs * 0.42],
    aimR: two ? s.aimR : [0.1, 0.2 + cs * 0.3, 1],
    aimL: [0, 0.2 - cs * 0.3, 1],
    footL: fl,
    footR: fr,
    toeL: tl,
    toeR: tr,
    wind: 42 + sn * 7,
    wings: -14 + sn * 8,
  };
}

/**
 * Thrown back within 0.09 seconds, doubled forward at 0.2, then back in the stance. The hands are
 * left out on purpose of neither key's pose being tied to a weapon: they stay where the grip has
 * them, so the one move serves every grip.
 */
const HURT: Move = {
  length: 0.45,
  keys: [
    [
      0.09,
      {
        hips: [0, -0.09, -0.1],
        hipsTurn: [-12, -10, 0],
        chest: [-16, -16, 0],
        head: [-14, 10, 8],
        footL: [0.07, 0, 0.12],
        wind: -6,
      },
      'out',
    ],
    [0.2, { hips: [0, -0.12, -0.07], hipsTurn: [4, -20, 0], chest: [10, -8, 0], head: [12, 16, 0], wind: 16 }],
    [0.45, {}],
  ],
};

/**
 * A stagger, a drop to the knees that is held from 0.5 to 0.66, then the fall forward. The hips
 * sink to about -0.84 while the body tips by 80 degrees and the feet stretch out behind. The keys
 * set `both` to 0 so that the left hand comes off a two-handed weapon. The last key repeats the
 * lying pose instead of being empty, because an empty one would stand the figure up again.
 */
const DIE: Move = {
  length: 1.3,
  keys: [
    [
      0.16,
      {
        hips: [0, -0.1, -0.14],
        hipsTurn: [-16, -14, 0],
        chest: [-20, -10, 0],
        head: [-20, 0, 10],
        handR: [-0.6, -0.2, 0.4],
        handL: [0.6, -0.1, 0.4],
        both: 0,
        wind: 0,
      },
      'out',
    ],
    [
      0.5,
      {
        hips: [0, -0.42, -0.1],
        hipsTurn: [12, -10, 4],
        chest: [26, 0, 4],
        head: [26, 0, 6],
        handR: [-0.3, -0.85, 0.3],
        handL: [0.3, -0.85, 0.3],
        aimR: [-0.3, -0.3, 1],
        both: 0,
        footL: [0.05, 0, 0.06],
        footR: [-0.05, 0.03, -0.28],
        toeR: [60, 0, 0],
        wind: 20,
      },
      'in',
    ],
    [
      0.66,
      {
        hips: [0, -0.42, -0.08],
        hipsTurn: [14, -10, 5],
        chest: [30, 0, 5],
        head: [30, 0, 8],
        handR: [-0.3, -0.85, 0.35],
        handL: [0.3, -0.85, 0.35],
        aimR: [-0.3, -0.3, 1],
        both: 0,
        footL: [0.05, 0, 0.06],
        footR: [-0.05, 0.03, -0.28],
        toeR: [60, 0, 0],
        wind: 10,
      },
    ],
    [
      1.02,
      {
        hips: [0.1, -0.83, 0.1],
        hipsTurn: [78, -20, 14],
        chest: [4, -10, 4],
        head: [-14, 40, 6],
        handR: [-0.75, 0.35, 0.2],
        handL: [0.6, 0.4, 0.2],
        aimR: [-0.3, 0.9, 0.1],
        aimL: [0.3, 0.9, 0],
        both: 0,
        footL: [0.1, 0.02, -0.85],
        footR: [-0.05, 0.02, -0.88],
        toeL: [82, 10, 0],
        toeR: [82, -12, 0],
        wind: -30,
      },
      'in',
    ],
    [
      1.3,
      {
        hips: [0.1, -0.845, 0.1],
        hipsTurn: [80, -20, 14],
        chest: [4, -10, 4],
        head: [-12, 42, 6],
        handR: [-0.75, 0.35, 0.18],
        handL: [0.6, 0.4, 0.18],
        aimR: [-0.3, 0.9, 0.1],
        aimL: [0.3, 0.9, 0],
        both: 0,
        footL: [0.1, 0.02, -0.85],
        footR: [-0.05, 0.02, -0.88],
        toeL: [82, 10, 0],
        toeR: [82, -12, 0],
        wind: -30,
      },
    ],
  ],
};

/**
 * Samples per second when a move is turned into tracks. It also sets how quickly cloth catches up
 * with the body, since the lag in `makeClips` advances once per sample.
 */
const RATE = 18;
/** Calm moves need fewer. */
const CALM_RATE = 10;

/** Cloth, hair, tails and wings follow the body by themselves. */
function follow(p: Pose, wind: number[], t: number, loop: number): Map<string, Quaternion> {
  const out = new Map<string, Quaternion>();
  // Takes degrees: `a` is half a degree in radians and is doubled again below. The product order
  // means that a vector is turned about z first, then y, then x.
  const q = (x: number, y = 0, z = 0): Quaternion => {
    const a = Math.PI / 360;
    return new Quaternion()
      .setFromAxisAngle({ x: 1, y: 0, z: 0 } as never, x * a * 2)
      .multiply(new Quaternion().setFromAxisAngle({ x: 0, y: 1, z: 0 } as never, y * a * 2))
      .multiply(new Quaternion().setFromAxisAngle({ x: 0, y: 0, z: 1 } as never, z * a * 2));
  };
  // One sway takes `loop` seconds. A repeating clip closes without a jump only if its length is a
  // whole number of these periods.
  const w = (Math.PI * 2) / loop;
  // How far hips and chest bend forward together. Cape and hair are turned back by a part of it,
  // so they hang down instead of sticking to the bent back. Leaning backwards counts as 0.
  const lean = Math.max(0, p.hipsTurn[0] + p.chest[0]);
  const [w0, w1, w2] = wind as [number, number, number];
  // `k` delays the sway. Pieces further down a chain get a larger delay and a larger swing, so a
  // wave seems to run down to the tip. A tenth of the wind is added to the swing: at a wind of 30
  // an amplitude of 1 becomes 4 degrees.
  const flap = (k: number, amp: number): number => Math.sin(t * w - k) * (amp + Math.abs(w0) * 0.1);
  // At the start of a run the wind is 42 and the lean is 14 plus 6, so the first piece lifts by 42
  // times 0.62 less 20 times 0.25, about 21 degrees. The lower pieces use the second and third
  // wind value, which may lag behind.
  out.set('cape1', q(w0 * 0.62 - lean * 0.25 + flap(0, 1), 0, flap(1, 0.8)));
  out.set('cape2', q(w1 * 0.4 + flap(0.9, 2)));
  out.set('cape3', q(w2 * 0.34 + flap(1.8, 3)));
  out.set('hair1', q(w0 * 0.4 - lean * 0.3 + flap(0.3, 1.5), 0, flap(1.2, 1.5)));
  out.set('hair2', q(w1 * 0.5 + flap(1.2, 3)));
  // Tails hardly react to wind. They mostly swing from side to side, by 7, 11 and 15 degrees
  // before the wind's share, growing towards the tip.
  out.set('tail1', q(flap(0, 2) - w0 * 0.1, flap(0.4, 7)));
  out.set('tail2', q(flap(1, 3), flap(1.2, 11)));
  out.set('tail3', q(flap(2, 4), flap(2, 15)));
  // The two wings are mirror images, so each sign here is the reverse of the one in the next line.
  // `wings` at 30 turns this one by -21 about y and 13.5 about z, the other by 21 and -13.5.
  // Change one and the other must follow.
  out.set('wingL', q(0, -p.wings * 0.7 + flap(0, 2.5), p.wings * 0.45));
  out.set('wingR', q(0, p.wings * 0.7 - flap(0, 2.5), -p.wings * 0.45));
  out.set('orbit', q(flap(0.6, 1.5), 0, flap(0, 2.5)));
  return out;
}

/** Joint angles of a moment that no move has: the stance, and what a picture wants changed. */
export function strike(
  rig: Rig,
  grip: Grip,
  second: V3 | undefined,
  change: Partial<Pose>,
): { local: Map<string, Quaternion>; hips: V3 } {
  // Unlike a move's key, the change is laid directly over the stance, with no blending.
  const pose = P(change, STANCE[grip]);
  const { local, hips } = solve(rig, pose, second);
  const root = rig.at('root');
  // The wind is given three times because a still picture has no past to lag behind. The moment
  // 0.3 out of 1.1 is close to the peak of the sway, so the cloth is caught in motion. The hips
  // are given relative to the root, as in the tracks of `makeClips`.
  return {
    local: new Map([...local, ...follow(pose, [pose.wind, pose.wind, pose.wind], 0.3, 1.1)]),
    hips: [hips[0] - root[0], hips[1] - root[1], hips[2] - root[2]],
  };
}

/**
 * What a player of the clips has to know beyond the tracks. `makeClips` returns these in the same
 * order as the clips, with the same names.
 */
export interface ClipInfo {
  name: string;
  length: number;
  /**
   * In seconds from the start of the clip; empty when nothing lands.
   */
  hits: number[];
  loop: boolean;
}

/** `race`: heroes also have ways to stand and to greet, which close views show. */
export function makeClips(
  rig: Rig,
  grip: Grip,
  second: V3 | undefined,
  race?: Race,
): { clips: Clip[]; info: ClipInfo[] } {
  const stance = STANCE[grip];
  const four = MOVES[grip];
  // Serves as both the length of the clip and the period handed to `run`. If the two differed, the
  // stride would break off at the loop.
  const RUN = 0.62;
  // The attack as done out of a run: 8 degrees more forward lean wherever a key turns the hips,
  // and a strong wind throughout, including the closing key. New keys and poses are built because
  // the originals are shared between grips and must stay as they are.
  const dash: Move = {
    length: four.attack.length,
    hits: four.attack.hits ?? [],
    keys: four.attack.keys.map(
      ([t, p, e]): Key => [
        t,
        { ...p, hipsTurn: p.hipsTurn ? [p.hipsTurn[0] + 8, p.hipsTurn[1], p.hipsTurn[2]] : stance.hipsTurn, wind: 48 },
        e,
      ],
    ),
  };
  // Name, length, hits, whether it repeats, and a function that gives the pose at any moment. The
  // loop below treats computed and keyed moves alike through that function. `mobileAttack` fades
  // from the first steps of the run into the dash during its first 0.12 seconds, so at 0.06 the
  // two count equally.
  const all: [string, number, number[], boolean, (t: number) => Pose][] = [
    ['idle', 2, [], true, (t) => idle(stance, t)],
    ['run', RUN, [], true, (t) => run(stance, t, RUN)],
    ...(['attack', 'skill01', 'skill02', 'show'] as const).map(
      (n): [string, number, number[], boolean, (t: number) => Pose] => [
        n,
        four[n].length,
        four[n].hits ?? [],
        false,
        (t) => sample(four[n], stance, t),
      ],
    ),
    ['hurt', HURT.length, [], false, (t) => sample(HURT, stance, t)],
    ['die', DIE.length, [], false, (t) => sample(DIE, stance, t)],
    [
      'mobileAttack',
      dash.length,
      dash.hits!,
      false,
      (t) => (t < 0.12 ? mixPose(run(stance, t, RUN), sample(dash, stance, t), t / 0.12) : sample(dash, stance, t)),
    ],
  ];
  if (race) {
    // `greet` names two poses and how far to go from one to the other, so the same mixing as
    // between keys applies here.
    const hello = (t: number): Pose => {
      const { from, to, share } = greet(rig, grip, race, t);
      return mixPose(from, to, share);
    };
    all.push(['stand', STAND, [], true, (t) => stand(rig, grip, race, t)], ['standby01', GREETING, [], false, hello]);
  }
  const clips: Clip[] = [],
    info: ClipInfo[] = [];
  for (const [name, length, hits, loop, at] of all) {
    // Both ends are sampled, hence the extra 1: an attack of 0.9 seconds gets 16 steps and 17
    // samples. At least 2 are needed, or the division by `n - 1` would fail. Keys that fall
    // between two samples are not met exactly, so very short peaks come out a little flatter.
    const n = Math.max(2, Math.round(length * (name === 'stand' ? CALM_RATE : RATE)) + 1);
    const times = new Float32Array(n);
    const rot = new Map<string, Float32Array>();
    const hips = new Float32Array(n * 3);
    // Starts all three at the wind of the first pose, so the cloth is at rest relative to it and
    // does not swing in from 0.
    const lag = [at(0).wind, at(0).wind, at(0).wind];
    for (let i = 0; i < n; i++) {
      const t = (i / (n - 1)) * length;
      times[i] = t;
      const p = at(t);
      // Each value closes half the gap to the one before it, which makes the tip trail behind the
      // top. If the wind jumps from 0 to 40, the three read 20, 10 and 5 after one sample and 30,
      // 20 and 12.5 after the next. The order of the lines matters, because each uses the value
      // just updated.
      lag[0]! += (p.wind - lag[0]!) * 0.5;
      lag[1]! += (lag[0]! - lag[1]!) * 0.5;
      lag[2]! += (lag[1]! - lag[2]!) * 0.5;
      const s = solve(rig, p, second);
      hips.set(s.hips, i * 3);
      // Body joints come first, then the loose parts; for a name in both, the later value would
      // win. Repeating clips use the plain wind, since a lag depends on what went before and would
      // not match at the seam. They sway once per clip, or every 2 seconds if longer; the others
      // every 1.1 seconds.
      for (const [b, q] of [
        ...s.local,
        ...follow(p, loop ? [p.wind, p.wind, p.wind] : lag, t, loop ? Math.min(length, 2) : 1.1),
      ]) {
        // The array for a bone is made when it first appears and starts out as zeros. A bone must
        // therefore turn up in every sample, as the fixed list in `follow` does; a gap would leave
        // a rotation of all zeros.
        let a = rot.get(b);
        if (!a) rot.set(b, (a = new Float32Array(n * 4)));
        // stay on the short way round
        const d = i ? a[i * 4 - 4]! * q.x + a[i * 4 - 3]! * q.y + a[i * 4 - 2]! * q.z + a[i * 4 - 1]! * q.w : 1;
        // A quaternion and its negative are the same rotation, but blending between opposite signs
        // would take the long way. A negative product with the sample stored before flips this
        // one. The comparison uses the stored, possibly flipped value, so the sign stays
        // consistent along the whole track. The first sample has no predecessor and is kept.
        const f = d < 0 ? -1 : 1;
        a.set([q.x * f, q.y * f, q.z * f, q.w * f], i * 4);
      }
    }
    // The solved hips include the root's position, so it is taken off for each axis; `i % 3` picks
    // x, y or z from the flat array.
    const root = rig.at('root');
    const tracks: Track[] = [
      { bone: 'hips', path: 'translation', times, values: hips.map((v, i) => v - root[i % 3]!) },
    ];
    // Joints whose names start with `grip` get no track, although the solver may return them. The
    // remaining tracks of a clip share a single `times` array, so it must not be altered for one
    // bone alone.
    for (const [bone, values] of rot)
      if (!bone.startsWith('grip')) tracks.push({ bone, path: 'rotation', times, values });
    clips.push({ name, tracks });
    info.push({ name, length, hits, loop });
  }
  return { clips, info };
}
