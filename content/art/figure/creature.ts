/** Everything that is no upright figure: beasts, floaters, crawlers, serpents, slimes and ships. */
import { Euler, Quaternion } from 'three';
import { loft, move, plate, SECTION } from '../geo/loft';
import type { Solid, V3 } from '../geo/solid';
import { lerp3, plus, SIDES } from './body';
import type { ClipInfo } from './clips';
import { Figure, type Joined, type Paint } from './figure';
import { frontOf } from './gear';
import type { Clip, Track } from './glb';
import type { Colours, Race } from './hero';
import { Skeleton } from './rig';

/**
 * Each name here needs an entry in PLANS, whose Record type makes the compiler reject a plan that
 * has no builder.
 */
export type Plan = 'beast' | 'floater' | 'crawler' | 'serpent' | 'slime' | 'ship';
/**
 * The numbers in a look steer both shape and part choice, so a small change can cross a threshold
 * and swap or drop whole parts, not just resize them.
 */
export interface CreatureLook {
  race: Race;
  plan: Plan;
  colours: Colours;
  size: number;
  /** 0..1 each: how heavy, how spiky, how armoured */
  bulk: number;
  /**
   * Mostly turned into a count by rounding, so small values can vanish: a beast with 0.05 gets
   * round(0.4) = 0 spines, while a floater starts from five thorns even at 0. It also lengthens
   * spines and widens a ship's wings.
   */
  spikes: number;
  /**
   * Works as a switch at 0.4 or 0.5 for beast, floater, crawler and slime, while the serpent
   * widens its fins by it. A beast between the two thresholds gets both the plates and the mane.
   */
  armour: number;
  /**
   * A wish that the plans bend: beast and crawler turn 1 into 2, the slime turns 3 into 2, the
   * serpent has two whatever is asked, and the floater has its one big eye.
   */
  eyes: 1 | 2 | 3;
  /**
   * Besides adding horns, this picks the thorn paint of a floater and decides whether a ship's
   * wings sweep forwards or backwards.
   */
  horns: boolean;
}

/** What the whole body does at one moment; every plan turns it into joint angles of its own. */
interface Drive {
  /**
   * Distance added to the resting z of the hips; +z is the way the creature faces.
   */
  fwd: number;
  /**
   * The two signs differ in unit: a positive value is a plain height, a negative one is a share of
   * the plan's own fall, so -1 means fully down for a tall ship and a low crawler alike.
   */
  up: number;
  /**
   * Degrees about x. Positive tips the front down, negative rears it up.
   */
  pitch: number;
  yaw: number;
  roll: number;
  /**
   * Degrees about x for plans that open a jaw bone; positive drops the tip of the jaw.
   */
  jaw: number;
  /**
   * Radians through the stride. It shows only where gait is above zero, since the leg formulas
   * multiply by gait.
   */
  phase: number;
  /**
   * Strength of the stride from 0 to 1, so a clip can fade walking out without touching phase.
   */
  gait: number;
  /**
   * Radians of the slow sway in tails, arms and necks. It runs on in standing clips too, which
   * keeps the body from freezing.
   */
  wave: number;
  /**
   * Positive stretches the body taller and narrower, negative flattens and widens it.
   */
  squash: number;
  /**
   * Rearing or threatening, 0 to 1; each plan picks the limbs that answer to it.
   */
  raise: number;
}
/**
 * Lies underneath each sampled drive, because the clips name just the channels they use. A channel
 * left undefined would turn the angles computed from it into NaN.
 */
const STILL: Drive = {
  fwd: 0,
  up: 0,
  pitch: 0,
  yaw: 0,
  roll: 0,
  jaw: 0,
  phase: 0,
  gait: 0,
  wave: 0,
  squash: 0,
  raise: 0,
};

/**
 * Half a sine arch: zero up to a, one midway, zero again from b on. For example bump(0.1, 0, 0.4)
 * is sin(45 degrees), about 0.71. A movement built from it returns to rest by itself.
 */
const bump = (t: number, a: number, b: number): number =>
  t <= a || t >= b ? 0 : Math.sin(((t - a) / (b - a)) * Math.PI);
/**
 * Smooth step that stays at 1 after b, for poses that must hold. A quarter of the way in it gives
 * 0.25 * 0.25 * 2.5, about 0.16, so it starts and ends without a jerk.
 */
const ramp = (t: number, a: number, b: number): number => {
  const q = Math.min(1, Math.max(0, (t - a) / (b - a)));
  return q * q * (3 - 2 * q);
};

/**
 * The keys become the clip names and their order the clip order. Lengths, hit times and the
 * argument of at are all in seconds, so a change to the timing of a strike must move its hits
 * entry too.
 */
const DRIVES: Record<string, { length: number; hits?: number[]; loop?: boolean; at: (t: number) => Partial<Drive> }> = {
  idle: {
    length: 2,
    loop: true,
    // In 2 seconds t * PI makes one full turn, so the last key matches the first and the loop
    // closes. Terms that run at half of wave also come back to zero at that point. The jaw
    // breathes between 0 and 8 degrees.
    at: (t) => ({
      wave: t * Math.PI,
      up: Math.sin(t * Math.PI) * 0.012,
      squash: Math.sin(t * Math.PI) * 0.03,
      jaw: 4 + 4 * Math.sin(t * Math.PI),
    }),
  },
  run: {
    length: 0.6,
    loop: true,
    // One stride per loop: phase and wave both make a full turn in 0.6 seconds. The absolute sine
    // gives two bounces per stride, and the pitch rocks between -2 and 8 degrees.
    at: (t) => ({
      phase: (t / 0.6) * Math.PI * 2,
      gait: 1,
      wave: (t / 0.6) * Math.PI * 2,
      up: Math.abs(Math.sin((t / 0.6) * Math.PI * 2)) * 0.05,
      pitch: Math.sin((t / 0.6) * Math.PI * 2) * 5 + 3,
    }),
  },
  attack: {
    length: 0.85,
    hits: [0.38],
    // Draws back first, then lunges. At the hit, 0.38, the pull back is over, the lunge stands at
    // 0.5 * sin(45 degrees), about 0.35, and the jaw has closed from 46 to about 18 degrees, so
    // the bite shuts on the target.
    at: (t) => ({
      fwd: -0.14 * bump(t, 0, 0.34) + 0.5 * bump(t, 0.24, 0.8),
      up: 0.14 * bump(t, 0.2, 0.5),
      pitch: -22 * bump(t, 0, 0.36) + 20 * bump(t, 0.3, 0.7),
      jaw: 46 * bump(t, 0.1, 0.42),
      raise: bump(t, 0.05, 0.4),
      wave: t * 3,
      squash: -0.12 * bump(t, 0.3, 0.6),
    }),
  },
  skill01: {
    length: 1.2,
    hits: [0.6],
    // A leap with one full spin. The yaw ends at 360, which faces the same way as 0, and even its
    // fastest step between two keys is about 53 degrees; a step past 180 would be interpolated the
    // other way round. The landing at 0.62 overlaps the flattening that starts at 0.56, close to
    // the hit.
    at: (t) => ({
      fwd: 0.3 * bump(t, 0.4, 1.1),
      up: 0.5 * bump(t, 0.2, 0.62),
      yaw: 360 * ramp(t, 0.2, 0.7),
      pitch: 18 * bump(t, 0.5, 0.9),
      jaw: 40 * bump(t, 0.1, 0.8),
      raise: bump(t, 0, 0.6),
      wave: t * 4,
      squash: 0.2 * bump(t, 0, 0.22) - 0.2 * bump(t, 0.56, 0.8),
    }),
  },
  skill02: {
    length: 1.5,
    hits: [0.9],
    // Rears up by 0.5, holds, and lets go between 0.78 and 0.9, so the hit at 0.9 falls where the
    // front comes down. The product of a rising and a falling ramp makes the plateau. The shake
    // advances 3 radians per key, so its sign flips from key to key and reads as trembling.
    at: (t) => ({
      fwd: -0.1 * bump(t, 0, 0.9) + 0.14 * bump(t, 0.8, 1.3),
      up: 0.1 * bump(t, 0.1, 0.9),
      pitch: -34 * ramp(t, 0, 0.5) * (1 - ramp(t, 0.78, 0.9)) + 16 * bump(t, 0.84, 1.3),
      jaw: 50 * ramp(t, 0.3, 0.6) * (1 - ramp(t, 1.1, 1.4)),
      raise: ramp(t, 0, 0.5) * (1 - ramp(t, 0.8, 0.9)),
      wave: t * 6,
      roll: Math.sin(t * 60) * 1.6 * bump(t, 0.2, 0.9),
    }),
  },
  show: {
    length: 2,
    // A roar on the spot, without hits. Every channel except wave is back at zero before the 2
    // seconds are up, so the clip ends close to the resting pose.
    at: (t) => ({
      pitch: -24 * bump(t, 0.2, 1.8),
      jaw: 38 * bump(t, 0.4, 1.6),
      raise: 0.8 * bump(t, 0.2, 1.7),
      up: 0.06 * bump(t, 0.2, 1.8),
      wave: t * 4,
      roll: Math.sin(t * 40) * 1.4 * bump(t, 0.6, 1.4),
    }),
  },
  hurt: {
    length: 0.45,
    // The recoil arches all start at 0 with no wind-up, and the longest is over at 0.4, just
    // inside the clip.
    at: (t) => ({
      fwd: -0.16 * bump(t, 0, 0.4),
      pitch: -14 * bump(t, 0, 0.3),
      roll: 8 * bump(t, 0, 0.35),
      squash: -0.16 * bump(t, 0, 0.3),
      wave: t * 4,
    }),
  },
  die: {
    length: 1.3,
    // Uses ramps for the channels that must stay, so the last key is the lying pose: up at -1,
    // roll at 84, jaw at 30 and the body flattened by a fifth. The small hop at the start comes
    // before the drop.
    at: (t) => ({
      fwd: -0.2 * ramp(t, 0, 0.3),
      up: 0.1 * bump(t, 0, 0.35) - ramp(t, 0.3, 0.9),
      pitch: -14 * bump(t, 0, 0.5),
      roll: 84 * ramp(t, 0.25, 0.95),
      jaw: 30 * ramp(t, 0, 0.3),
      wave: t * 2,
      squash: -0.2 * ramp(t, 0.5, 1),
    }),
  },
  mobileAttack: {
    length: 0.85,
    hits: [0.38],
    // Reuses the attack and adds legs that are still running; the stride fades out by 0.25, before
    // the hit at 0.38. Looking up DRIVES inside the function is what makes this legal, because the
    // table is complete by the time it is called.
    at: (t) => ({ ...DRIVES['attack']!.at(t), phase: t * 10, gait: 1 - ramp(t, 0, 0.25) }),
  },
};

/**
 * Degrees about x, y and z, turned into a quaternion in creature.
 */
type Turn = [number, number, number];
interface Built {
  skeleton: Skeleton;
  mesh: Joined;
  /**
   * Called once per key. It must return the same bones each time: a bone left out at one key would
   * keep four zeros there, which is no valid rotation.
   */
  move: (d: Drive) => Record<string, Turn>;
  /**
   * How far the hips sink when up reaches -1.
   */
  fall: number;
}

/**
 * Builds the body once through its plan, then samples each drive into keyframes. The plan knows
 * nothing of clips and the drives nothing of bones; the plan's move function is the one link
 * between them, so a new drive works for each plan without extra code.
 */
export function creature(look: CreatureLook): { skeleton: Skeleton; mesh: Joined; clips: Clip[]; info: ClipInfo[] } {
  const b = PLANS[look.plan](look, new Figure(), new Skeleton());
  const clips: Clip[] = [],
    info: ClipInfo[] = [];
  // The resting place of the hips. Translation keys hold whole positions, not offsets, so this is
  // added to each of them.
  const hips = b.skeleton.at('hips');
  for (const [name, d] of Object.entries(DRIVES)) {
    // Twenty keys a second, plus one so that both ends get a key: 0.85 seconds gives 17 + 1 = 18
    // keys.
    const n = Math.round(d.length * 20) + 1;
    // All tracks of a clip share this one times array, so changing it in place for one bone would
    // retime the others.
    const times = new Float32Array(n),
      at = new Float32Array(n * 3),
      size = new Float32Array(n * 3);
    const rot = new Map<string, Float32Array>();
    for (let i = 0; i < n; i++) {
      // Dividing by n - 1 puts the last key exactly on the clip length, which loops need to close.
      const t = (i / (n - 1)) * d.length;
      const v: Drive = { ...STILL, ...d.at(t) };
      times[i] = t;
      // Only a drop is scaled by fall. A beast with up at -1 goes from 0.46 to 0.20, while a leap
      // of 0.5 lifts each plan by the same 0.5.
      at.set([hips[0], hips[1] + (v.up < 0 ? v.up * b.fall : v.up), hips[2] + v.fwd], i * 3);
      // The sides give half of what the height takes, which roughly keeps the volume: squash -0.16
      // gives 1.08 * 0.84 * 1.08, about 0.98.
      size.set([1 - v.squash * 0.5, 1 + v.squash, 1 - v.squash * 0.5], i * 3);
      // The drive's own turn of the hips comes first in the spread, so a plan that returns hips
      // replaces it whole. Slime and ship rely on this; the others take the full pitch, yaw and
      // roll.
      for (const [bone, [x, y, z]] of Object.entries({ hips: [v.pitch, v.yaw, v.roll] as Turn, ...b.move(v) })) {
        // With YXZ the yaw is outermost, so pitch and roll stay tied to the body while it spins
        // instead of tipping it about fixed world axes.
        const q = new Quaternion().setFromEuler(
          new Euler((x * Math.PI) / 180, (y * Math.PI) / 180, (z * Math.PI) / 180, 'YXZ'),
        );
        let a = rot.get(bone);
        if (!a) rot.set(bone, (a = new Float32Array(n * 4)));
        // A quaternion and its negative are the same rotation, but blending between opposite signs
        // takes the long way round. A negative dot product with the key before flips this one: (0,
        // 0, 0, -1) after (0, 0, 0, 1) is stored as (0, 0, 0, 1). The first key has nothing before
        // it and keeps its sign.
        const s =
          i && a[i * 4 - 4]! * q.x + a[i * 4 - 3]! * q.y + a[i * 4 - 2]! * q.z + a[i * 4 - 1]! * q.w < 0 ? -1 : 1;
        a.set([q.x * s, q.y * s, q.z * s, q.w * s], i * 4);
      }
    }
    // Moving and scaling happen on the hips alone and reach the rest through the hierarchy; root
    // stays put in every clip.
    const tracks: Track[] = [
      { bone: 'hips', path: 'translation', times, values: at },
      { bone: 'hips', path: 'scale', times, values: size },
    ];
    for (const [bone, values] of rot) tracks.push({ bone, path: 'rotation', times, values });
    clips.push({ name, tracks });
    // Pushed in step with clips, so the same index means the same clip in both lists.
    info.push({ name, length: d.length, hits: d.hits ?? [], loop: d.loop ?? false });
  }
  return { skeleton: b.skeleton, mesh: b.mesh, clips, info };
}

interface Paints {
  hide: Paint;
  belly: Paint;
  dark: Paint;
  plate: Paint;
  trim: Paint;
  glow: Paint;
  gem: Paint;
}
/**
 * Reduces the colour set to the roles shared by the plans. Glow and gem have the same colour and
 * differ in surface alone.
 */
function paints(k: Colours): Paints {
  return {
    hide: { c: k.main, to: k.dark, span: [-0.15, 0.62] },
    belly: { c: k.second },
    dark: { c: k.dark },
    plate: { c: k.metal, surface: 'metal' },
    trim: { c: k.trim },
    glow: { c: k.glow, surface: 'glow' },
    gem: { c: k.glow, surface: 'gem' },
  };
}
/**
 * Hands over the bone names in skeleton order. Call it after the last s.add and the last part, as
 * each plan does in its return; a bone added later would be missing from the list.
 */
const done = (s: Skeleton, f: Figure): Joined => f.join(s.bones.map((b) => b.name));

/** A spike or horn from a to c over b. */
function thorn(f: Figure, p: Paint, pts: V3[], w: number, bone: string): void {
  // The width falls as 1 - t^1.3, so a thorn stays stout for longer than a straight cone: at half
  // length about 0.59 of w is left. The floor of 0.02 keeps the tip from shrinking to zero width.
  f.mesh(p, loft(pts, { section: SECTION.hexa, steps: 5, width: (t) => w * Math.max(0.02, 1 - t ** 1.3) }), bone, 45);
}

/** Angry eyes set into the front of a head: glowing, with a heavy lid drawn over them. */
function eyes(f: Figure, p: Paints, head: Solid, y: number, gap: number, r: number, bone: string, n: 1 | 2 | 3): void {
  // The factors -1, 0 and 1 mirror the offsets and turns, so a middle eye sits straight without a
  // case of its own.
  const xs = n === 1 ? [0] : n === 2 ? [-1, 1] : [-1, 0, 1];
  for (const x of xs) {
    // With three eyes the middle one moves up by 1.7 radii, clear of the pair.
    const cy = n === 3 && x === 0 ? y + r * 1.7 : y;
    // The depth is asked from the finished head, so the head must be built first, and wide or
    // narrow heads need no numbers of their own. The eye is then sunk by 0.12 of its radius.
    const c: V3 = [x * gap, cy, frontOf(head, x * gap, cy, 1.5) - r * 0.12];
    f.solid(p.glow, (s) => s.ball(c, [r, r * 0.82, r * 0.5], bone, { turn: [0, x * 28, x * 14] }), {
      cell: 0.011,
      cover: false,
    });
    // The pupil's front lies at 0.36 + 0.24 = 0.60 r before the eye centre and the eye's own front
    // at 0.5 r, so the pupil shows by a tenth of r. Lowering either number buries it.
    f.solid(
      { c: '#140a18' },
      (s) => s.ball(plus(c, -x * r * 0.1, -r * 0.05, r * 0.36), [r * 0.22, r * 0.52, r * 0.24], bone),
      { cell: 0.008, cover: false },
    );
    f.solid(
      p.hide,
      (s) => {
        // The lid reaches down to about 0.3 r above the eye centre. Its roll follows the side,
        // which lowers the inner end and lifts the outer one; that slant makes the angry look.
        s.ball(plus(c, x * r * 0.1, r * 0.72, r * 0.12), [r * 1.4, r * 0.42, r * 0.7], bone, {
          turn: [0, x * 20, x * 26],
        });
      },
      { cell: 0.011, cover: false },
    );
  }
}

/**
 * Each builder adds bones, hangs parts on them by name and returns its own move. Joint positions
 * are given in model space, not relative to the parent, so they can be used directly as mesh
 * points.
 */
const PLANS: Record<Plan, (l: CreatureLook, f: Figure, s: Skeleton) => Built> = {
  beast(l, f, s) {
    // Bulk from 0 to 1 makes m run from 0.85 to 1.35. It thickens the parts and moves the legs
    // apart, but the joint heights stay fixed so the feet still meet the ground.
    const p = paints(l.colours),
      m = 0.85 + l.bulk * 0.5;
    s.add('root', '', [0, 0, 0])
      .add('hips', 'root', [0, 0.46, -0.1])
      .add('rump', 'hips', [0, 0.44, -0.24])
      .add('chest', 'hips', [0, 0.5, 0.16])
      .add('neck', 'chest', [0, 0.56, 0.3])
      .add('skull', 'neck', [0, 0.66, 0.42])
      .add('jaw', 'skull', [0, 0.6, 0.5]);
    // The front legs hang on the chest and the hind legs on the rump, so they inherit those turns.
    // The names are put together here and again in move, so both spellings must change together.
    for (const [d, n] of SIDES)
      for (const [e, z, up] of [
        ['F', 0.2, 'chest'],
        ['B', -0.3, 'rump'],
      ] as const)
        s.add('up' + e + n, up, [d * 0.15 * m, 0.42, z]).add('low' + e + n, 'up' + e + n, [
          d * 0.17 * m,
          0.21,
          z + (e === 'F' ? -0.03 : -0.08),
        ]);
    s.add('tail1', 'rump', [0, 0.5, -0.42])
      .add('tail2', 'tail1', [0, 0.56, -0.62])
      .add('tail3', 'tail2', [0, 0.68, -0.78]);
    f.solid(
      p.hide,
      (b) => {
        b.ball([0, 0.5, 0.14], [0.2 * m, 0.2 * m, 0.24], 'chest');
        b.ball([0, 0.46, -0.12], [0.145 * m, 0.14 * m, 0.2], 'hips', { k: 0.1 });
        b.ball([0, 0.45, -0.29], [0.16 * m, 0.15 * m, 0.16], 'rump', { k: 0.1 });
        b.cone([0, 0.54, 0.24], [0, 0.64, 0.38], 0.15 * m, 0.13 * m, 'neck', { k: 0.08 });
        for (const [d, n] of SIDES)
          for (const [e, z] of [
            ['F', 0.2],
            ['B', -0.3],
          ] as const) {
            // Legs are drawn from the joints of the skeleton, so a moved joint takes the flesh
            // along and the bend stays where the mesh bends.
            const U = s.at('up' + e + n),
              L = s.at('low' + e + n),
              foot: V3 = [L[0] + d * 0.01, 0.055, z + 0.03];
            b.cone(U, L, 0.105 * m, 0.06 * m, 'up' + e + n, { k: 0.05 });
            b.cone(L, foot, 0.06 * m, 0.052 * m, 'low' + e + n, { k: 0.03 });
            // The paw is centred at 0.055 - 0.008 = 0.047 with a half height of 0.052, so its sole
            // dips about 0.005 under the ground and leaves no gap.
            b.ball(plus(foot, 0, -0.008, 0.04), [0.075 * m, 0.052, 0.1], 'low' + e + n, { k: 0.03 });
          }
      },
      { cell: 0.019, spread: 0.045 },
    );
    // Built apart from the body because the eyes need it as a surface to sit on.
    const head = f.solid(
      p.hide,
      (b) => {
        b.ball([0, 0.7, 0.48], [0.2 * m, 0.17 * m, 0.18], 'skull');
        for (const [d] of SIDES) b.ball([d * 0.12 * m, 0.65, 0.5], [0.1 * m, 0.09, 0.12], 'skull', { k: 0.05 });
        b.cone([0, 0.67, 0.56], [0, 0.645, 0.78], 0.11 * m, 0.072 * m, 'skull', { k: 0.05 });
      },
      { cell: 0.014 },
    );
    f.solid(
      p.belly,
      (b) => {
        b.cone([0, 0.585, 0.5], [0, 0.565, 0.74], 0.095 * m, 0.056 * m, 'jaw');
      },
      { cell: 0.014 },
    );
    f.solid(p.dark, (b) => b.ball([0, 0.69, 0.845], [0.045, 0.034, 0.03], 'skull'), { cell: 0.012 });
    // Four teeth a side on the skull, so they stay up when the jaw drops. The foremost is the
    // fang: thicker, and 0.10 long where the others are 0.065.
    for (const [d] of SIDES)
      for (let i = 0; i < 4; i++)
        thorn(
          f,
          { c: '#f6efdc' },
          [
            [d * (0.078 - i * 0.008) * m, 0.62, 0.62 + i * 0.05],
            [d * (0.08 - i * 0.008) * m, 0.555 - (i === 3 ? 0.035 : 0), 0.63 + i * 0.05],
          ],
          i === 3 ? 0.024 : 0.016,
          'skull',
        );
    eyes(f, p, head, 0.745, 0.1 * m, 0.048, 'skull', l.eyes === 1 ? 2 : l.eyes);
    for (const [d] of SIDES) {
      f.mesh(
        p.hide,
        loft(
          [
            [d * 0.12 * m, 0.8, 0.42],
            [d * 0.2 * m, 0.93, 0.38],
            [d * 0.21 * m, 1.05, 0.32],
          ],
          {
            section: SECTION.lens,
            steps: 6,
            // Starts at sin(0.35 PI), about 0.89 of full width, swells a little and then closes to
            // the floor of 0.02 at the ear's tip.
            width: (t) => 0.078 * Math.max(0.02, Math.sin((0.35 + t * 0.65) * Math.PI)),
            thick: () => 0.022,
            face: [d * 0.3, 0, 1],
          },
        ),
        'skull',
      );
      if (l.horns)
        thorn(
          f,
          p.trim,
          [
            [d * 0.07 * m, 0.84, 0.5],
            [d * 0.16, 0.98, 0.58],
            [d * 0.14, 1.08, 0.74],
          ],
          0.05,
          'skull',
        );
    }
    // mane
    const fur: Paint = { c: l.colours.second, to: l.colours.main, surface: 'hair' };
    // Plates take the mane's place on a well armoured beast. The first of the three rows rides on
    // the neck and the other two on the chest, so the mane opens when the head lifts.
    if (l.armour < 0.5)
      for (let row = 0; row < 3; row++)
        for (let i = 0; i < 9; i++) {
          // The angle is zero straight up and fans to 2.4 radians, about 137 degrees, on either
          // side, which leaves the throat free. The shift per row keeps the tufts from lining up.
          const a = ((i / 8) * 2 - 1) * 2.4 + row * 0.13,
            x = Math.sin(a),
            y = Math.cos(a),
            z = 0.36 - row * 0.1,
            r = (0.16 + row * 0.015) * m;
          f.mesh(
            fur,
            loft(
              [
                [x * r * 0.8, 0.6 - row * 0.03 + y * r * 0.8, z + 0.02],
                [x * (r + 0.06), 0.6 - row * 0.03 + y * (r + 0.06), z - 0.05],
                [x * (r + 0.08), 0.58 - row * 0.03 + y * (r + 0.09) - 0.03, z - 0.19],
              ],
              {
                section: SECTION.lens,
                steps: 4,
                width: (t) => 0.07 * Math.max(0.03, Math.sin((0.2 + t * 0.8) * Math.PI)),
                thick: (t) => 0.035 * (1.05 - t),
                face: [x, y, 0],
              },
            ),
            row ? 'chest' : 'neck',
          );
        }
    const spine = Math.round(l.spikes * 8);
    for (let i = 0; i < spine; i++) {
      // Runs from 0 at the shoulders to 1 at the rump. The Math.max saves the case of a single
      // spine, where 0 / 0 would give NaN.
      const t = i / Math.max(1, spine - 1),
        z = 0.24 - t * 0.64,
        y = 0.5 + 0.17 * m - t * 0.08;
      // Tallest about a third of the way back. With spikes at 1 that is 0.26, falling to 0.26 *
      // 0.48, about 0.12, at the last spine.
      const h = (0.12 + l.spikes * 0.14) * (1 - Math.abs(t - 0.35) * 0.8);
      // Each spine goes to chest, hips or rump by its z, matching the flesh it stands in, so the
      // row bends with the back instead of tearing out of it.
      f.mesh(
        l.spikes > 0.6 ? p.gem : p.trim,
        loft(
          [
            [0, y - 0.05, z],
            [0, y + h * 0.5, z - 0.03],
            [0, y + h, z - 0.1],
          ],
          {
            section: SECTION.blade,
            steps: 4,
            width: (q) => 0.062 * Math.max(0.02, 1 - q),
            thick: (q) => 0.03 * Math.max(0.02, 1 - q),
            face: [1, 0, 0],
          },
        ),
        z > 0.05 ? 'chest' : z > -0.2 ? 'hips' : 'rump',
        15,
      );
    }
    if (l.armour > 0.4) {
      for (const [d] of SIDES)
        for (const [z, up] of [
          [0.2, 'chest'],
          [-0.3, 'rump'],
        ] as const)
          f.solid(
            p.plate,
            (b) => {
              // A ball somewhat larger than the shoulder, of which the cuts take the inner side
              // and everything below 0.36. What is left is a cap that does not reach into the body
              // or block the leg.
              b.ball([d * 0.15 * m, 0.46, z], [0.125 * m, 0.15, 0.155], up);
              b.slice([d * 0.13 * m, 0, 0], [-d, 0, 0]);
              b.slice([0, 0.36, 0], [0, -1, 0]);
            },
            { cell: 0.015 },
          );
      f.solid(
        p.plate,
        (b) => {
          // Slightly larger than the skull's ball, 0.215 against 0.2, so that it lies over it. The
          // sloping cut keeps just the crown and leaves the eyes open.
          b.ball([0, 0.7, 0.475], [0.215 * m, 0.185 * m, 0.192], 'skull');
          b.slice([0, 0.79, 0.6], [0, -1, 0.3]);
        },
        { cell: 0.013 },
      );
      f.solid(
        p.plate,
        (b) => {
          b.ball([0, 0.5, 0.12], [0.215 * m, 0.215 * m, 0.2], 'chest');
          b.slice([0, 0.56, 0], [0, -1, 0]);
        },
        { cell: 0.015 },
      );
      f.mesh(
        p.glow,
        loft(
          [
            [0, 0.71, 0.2],
            [0, 0.72, 0.05],
          ],
          { section: SECTION.blade, steps: 1, width: () => 0.02, face: [0, 1, 0] },
        ),
        'chest',
      );
    }
    f.mesh(
      l.armour > 0.4 ? p.dark : fur,
      loft([[0, 0.48, -0.38], s.at('tail2'), s.at('tail3'), [0, 0.86, -0.82]], {
        steps: 12,
        width: (t) =>
          m *
          (l.armour > 0.4 ? 0.05 * (1.1 - t) : 0.04 + 0.075 * Math.sin(Math.min(1, t * 1.05) * Math.PI)) *
          (t > 0.96 ? 0.3 : 1),
        face: [1, 0, 0],
      }),
      (_x, _y, z) => {
        // Measures how far along the tail a point lies, with 0 at the first tail joint. Each
        // bone's share fades linearly around its own stretch: at z = -0.6, t is 1, giving tail1
        // 0.4 and tail2 0.7. Moving the tail joints means refitting these numbers.
        const t = (-0.42 - z) / 0.18;
        return new Map([
          ['rump', Math.max(0, 0.4 - t)],
          ['tail1', Math.max(0, 1 - Math.abs(t - 0.4))],
          ['tail2', Math.max(0, 1 - Math.abs(t - 1.3))],
          ['tail3', Math.max(0, Math.min(1, t - 1.5))],
        ]);
      },
      60,
    );
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.26,
      move: (d) => {
        // Neck and skull take back 0.4 and 0.3 of the body's pitch, so at a pitch of 20 the head
        // tips by just 6 and keeps looking ahead. The tail joints lag 0.8 radians each and swing
        // wider towards the tip, which makes the sway travel.
        const o: Record<string, Turn> = {
          jaw: [d.jaw, 0, 0],
          neck: [-d.raise * 16 + Math.sin(d.wave) * 3 - d.pitch * 0.4, 0, 0],
          skull: [-d.raise * 6 - d.pitch * 0.3, Math.sin(d.wave * 0.5) * 4, 0],
          chest: [-d.raise * 12, 0, 0],
          rump: [Math.sin(d.phase + 1) * 6 * d.gait, 0, 0],
          tail1: [-10, Math.sin(d.wave) * 12, 0],
          tail2: [0, Math.sin(d.wave - 0.8) * 16, 0],
          tail3: [0, Math.sin(d.wave - 1.6) * 20, 0],
        };
        // The front legs are close together in the stride and the hind legs follow a little under
        // half a cycle later, which gives a bounding run, not a trot.
        for (const [n, ph] of [
          ['FL', 0],
          ['FR', 0.6],
          ['BL', 2.6],
          ['BR', 3.2],
        ] as const) {
          // The swing follows the sine, and the knee bends only in the half of the cycle where the
          // cosine is positive. Both vanish with gait, so a standing beast has straight legs.
          const a = Math.sin(d.phase + ph) * 38 * d.gait,
            lift = Math.max(0, Math.cos(d.phase + ph)) * 50 * d.gait;
          // Taking off 0.8 of the pitch keeps the legs near upright under a tilting body. When
          // rearing, a front leg should turn by 30, but its chest already turned by 12, so only
          // the missing 18 is added; the lower leg turns 30 back.
          o['up' + n] = [a - d.pitch * 0.8 - (n[0] === 'F' ? d.raise * 30 - d.raise * 12 : 0), 0, 0];
          o['low' + n] = [n[0] === 'F' ? lift + d.raise * 30 : lift, 0, 0];
        }
        return o;
      },
    };
  },

  // One large eye in a shell with six hanging arms. The iris bone moves the eyeball and its layers
  // on their own, so the gaze can wander while the shell stays still.
  floater(l, f, s) {
    const p = paints(l.colours),
      m = 0.85 + l.bulk * 0.35,
      c: V3 = [0, 0.95, 0];
    s.add('root', '', [0, 0, 0])
      .add('hips', 'root', c)
      .add('iris', 'hips', plus(c, 0, 0, 0.1));
    const arms = 6;
    // Spreads the arms evenly round the body, with an offset of 0.5 so that none hangs straight in
    // front. The same formula stands in move and must stay equal to this one, or the arms would
    // swing askew.
    for (let i = 0; i < arms; i++) {
      const a = (i / arms) * Math.PI * 2 + 0.5,
        r = 0.17 * m;
      s.add(`t${i}a`, 'hips', [Math.sin(a) * r, 0.76, Math.cos(a) * r])
        .add(`t${i}b`, `t${i}a`, [Math.sin(a) * r * 1.5, 0.52, Math.cos(a) * r * 1.5])
        .add(`t${i}c`, `t${i}b`, [Math.sin(a) * r * 1.35, 0.3, Math.cos(a) * r * 1.35]);
    }
    const machine = l.race === 'machine';
    f.solid(
      machine ? p.plate : p.hide,
      (b) => {
        // The ball is the shell, and the second one is cut out of its front as a socket for the
        // eyeball.
        b.ball(c, [0.3 * m, 0.29 * m, 0.3 * m], 'hips');
        b.ball(plus(c, 0, 0.02, 0.3 * m), [0.2 * m, 0.17 * m, 0.1 * m], 'hips', { cut: true, k: 0.03 });
      },
      { cell: 0.018 },
    );
    // Eyeball, iris and pupil are nested so that each front lies just ahead of the last, at 0.275,
    // 0.287 and 0.302 times m from the centre. Growing one without the next hides what lies on it.
    f.solid(
      { c: machine ? l.colours.dark : '#fdf6ee' },
      (b) => b.ball(plus(c, 0, 0.015, 0.06 * m), [0.225 * m, 0.21 * m, 0.215 * m], 'iris'),
      { cell: 0.018, cover: false },
    );
    f.solid(
      p.glow,
      (b) => {
        b.ball(plus(c, 0, 0.015, 0.225 * m), [0.105 * m, 0.115 * m, 0.062 * m], 'iris');
      },
      { cell: 0.014, cover: false },
    );
    f.solid({ c: '#12081a' }, (b) => b.ball(plus(c, 0, 0.015, 0.272 * m), [0.03 * m, 0.085 * m, 0.03 * m], 'iris'), {
      cell: 0.012,
      cover: false,
    });
    // An upper lid: a shell a little larger than the body, cut away below a sloping line and
    // behind the middle. It is bound to the hips, so it stays while the eye turns under it.
    f.solid(
      p.dark,
      (b) => {
        b.ball(plus(c, 0, 0.05, 0.03), [0.315 * m, 0.29 * m, 0.315 * m], 'hips');
        b.slice(plus(c, 0, 0.13 * m, 0.2), [0, -1, -0.25]);
        b.slice(plus(c, 0, 0, 0.02), [0, 0, -1]);
      },
      { cell: 0.016, cover: false },
    );
    // Between 5 and 10 thorns, so the division by n - 1 below cannot meet a zero.
    const n = 5 + Math.round(l.spikes * 5);
    for (let i = 0; i < n; i++) {
      // Fans the thorns from -1.35 to 1.35 radians around the top, which leaves the underside to
      // the arms.
      const a = ((i / (n - 1)) * 2 - 1) * 1.35,
        x = Math.sin(a),
        y = Math.cos(a),
        h = 0.14 + l.spikes * 0.15;
      thorn(
        f,
        l.horns ? p.trim : p.gem,
        [
          plus(c, x * 0.27 * m, y * 0.27 * m, -0.04),
          plus(c, x * (0.3 * m + h * 0.6), y * (0.3 * m + h * 0.6), -0.06),
          plus(c, x * (0.3 * m + h), y * (0.3 * m + h) + 0.03, -0.14),
        ],
        0.05,
        'hips',
      );
    }
    for (let i = 0; i < arms; i++) {
      const [A, B, C] = ['a', 'b', 'c'].map((q) => s.at(`t${i}${q}`)) as [V3, V3, V3];
      // Weights go by height alone, which works because the arms hang almost straight at rest. At
      // y = 0.52 the first joint has 0.2 and the second 0.65. The bands must follow if the joint
      // heights change.
      f.mesh(
        machine ? p.dark : p.hide,
        loft([plus(A, 0, 0.08, 0), A, B, C, plus(C, 0, -0.16, 0.04)], {
          steps: 12,
          width: (t) => 0.052 * m * (1.05 - t),
          face: [1, 0, 0],
        }),
        (_x, y) =>
          new Map([
            ['hips', Math.max(0, (y - 0.76) * 8)],
            [`t${i}a`, Math.max(0, 1 - Math.abs(y - 0.68) * 5)],
            [`t${i}b`, Math.max(0, 1 - Math.abs(y - 0.45) * 5)],
            [`t${i}c`, Math.max(0, Math.min(1, (0.4 - y) * 5))],
          ]),
        60,
      );
      f.solid(p.gem, (b) => b.ball(plus(C, 0, -0.15, 0.04), 0.026, `t${i}c`), { cell: 0.012, cover: false });
    }
    if (l.armour > 0.4)
      f.solid(
        p.plate,
        (b) => {
          b.ring(plus(c, 0, 0, -0.02), 0.32 * m, 0.03, 'hips', { turn: [90, 0, 0] });
        },
        { cell: 0.016 },
      );
    // A fall of 0.55 brings the centre from 0.95 down to 0.40, about where the round body comes to
    // rest.
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.55,
      move: (d) => {
        const o: Record<string, Turn> = {
          iris: [-d.pitch * 0.6 + Math.sin(d.wave * 0.5) * 4, Math.sin(d.wave) * 8, 0],
        };
        for (let i = 0; i < arms; i++) {
          const a = (i / arms) * Math.PI * 2 + 0.5;
          ['a', 'b', 'c'].forEach((q, k) => {
            // The sway grows from 6 to 11 to 16 degrees down the arm and lags 0.9 radians per
            // joint, while i sets the arms out of step with each other. Raising adds 42 degrees at
            // each joint, so the arm curls instead of tilting stiffly.
            const w = Math.sin(d.wave - k * 0.9 + i) * (6 + k * 5) + d.raise * 42 + d.gait * 20;
            // The axis lies at right angles to the arm's own direction, so a positive w swings
            // each arm outwards wherever it hangs. The extra x turn while running lets all arms
            // trail behind.
            o[`t${i}${q}`] = [-Math.cos(a) * w + d.gait * 12, 0, Math.sin(a) * w];
          });
        }
        return o;
      },
    };
  },

  crawler(l, f, s) {
    const p = paints(l.colours),
      m = 0.85 + l.bulk * 0.45;
    s.add('root', '', [0, 0, 0])
      .add('hips', 'root', [0, 0.42, 0])
      .add('abdomen', 'hips', [0, 0.46, -0.2])
      .add('skull', 'hips', [0, 0.42, 0.24])
      .add('jaw', 'skull', [0, 0.36, 0.36]);
    // Where the hips of the legs sit along the body. The knees use 2.1 times and the feet 3.1
    // times these values, so the legs spread: the first goes from 0.2 over 0.42 to 0.62.
    const legs = [0.2, 0.05, -0.1, -0.24];
    // The knees stand at 0.68, well above the leg roots at 0.42, which gives the arched legs of a
    // spider. Upper legs hang on the hips directly, so a rising abdomen does not drag them along.
    for (const [d, n] of SIDES)
      for (const [i, z] of legs.entries())
        s.add(`u${i}${n}`, 'hips', [d * 0.15 * m, 0.42, z]).add(`l${i}${n}`, `u${i}${n}`, [
          d * (0.42 + 0.05 * m),
          0.68,
          z * 2.1,
        ]);
    // Trunk and head are one solid bound to two bones, so the neck bends without a seam. It also
    // serves as the surface for the eyes.
    const body = f.solid(
      l.armour > 0.5 ? p.plate : p.hide,
      (b) => {
        b.ball([0, 0.43, 0.02], [0.2 * m, 0.13 * m, 0.24], 'hips');
        b.ball([0, 0.42, 0.27], [0.15 * m, 0.115 * m, 0.15], 'skull', { k: 0.04 });
      },
      { cell: 0.016, spread: 0.03 },
    );
    f.solid(
      p.hide,
      (b) => {
        b.ball([0, 0.54, -0.42], [0.26 * m, 0.23 * m, 0.32], 'abdomen');
      },
      { cell: 0.02 },
    );
    // Four bands cut from one slightly larger shell. Each is 0.09 deep and they are 0.13 apart, so
    // 0.04 of hide shows between them; the last cut keeps them off the underside.
    for (let i = 0; i < 4; i++)
      f.solid(
        i % 2 ? p.trim : p.plate,
        (b) => {
          b.ball([0, 0.55, -0.42], [0.275 * m, 0.245 * m, 0.335], 'abdomen');
          b.slice([0, 0, -0.2 - i * 0.13], [0, 0, 1]);
          b.slice([0, 0, -0.29 - i * 0.13], [0, 0, -1]);
          b.slice([0, 0.5, 0], [0, -1, 0]);
        },
        { cell: 0.018 },
      );
    for (let i = 0; i < Math.round(l.spikes * 7); i++) {
      // Places the thorns in rows of three, left, middle and right, each row 0.14 further back.
      // Number 4 gives a = 0 and z = -0.42, the middle of the second row.
      const a = (i % 3) - 1,
        z = -0.28 - Math.floor(i / 3) * 0.14;
      thorn(
        f,
        p.gem,
        [
          [a * 0.13, 0.72 * 1 + 0.02, z],
          [a * 0.2, 0.88, z - 0.05],
          [a * 0.22, 0.98, z - 0.12],
        ],
        0.045,
        'abdomen',
      );
    }
    eyes(f, p, body, 0.46, 0.075 * m, 0.046, 'skull', l.eyes === 1 ? 2 : l.eyes);
    for (const [d, n] of SIDES) {
      thorn(
        f,
        p.trim,
        [
          [d * 0.07, 0.37, 0.36],
          [d * 0.15, 0.33, 0.5],
          [d * 0.05, 0.3, 0.6],
        ],
        0.042,
        'jaw',
      );
      if (l.horns)
        thorn(
          f,
          p.trim,
          [
            [d * 0.1, 0.5, 0.3],
            [d * 0.24, 0.62, 0.42],
            [d * 0.18, 0.74, 0.58],
          ],
          0.05,
          'skull',
        );
      legs.forEach((z, i) => {
        // Both segments start from the joints. The foot lies at y = 0, so the tip touches the
        // ground at rest.
        const U = s.at(`u${i}${n}`),
          L = s.at(`l${i}${n}`),
          foot: V3 = [L[0] + d * 0.16, 0.0, z * 3.1];
        f.solid(
          p.dark,
          (b) => {
            b.cone(U, L, 0.05 * m, 0.04, `u${i}${n}`);
          },
          { cell: 0.016 },
        );
        f.solid(p.trim, (b) => b.ball(L, 0.05, `l${i}${n}`), { cell: 0.016 });
        f.mesh(
          l.armour > 0.5 ? p.plate : p.hide,
          loft([L, lerp3(plus(L, d * 0.06, 0, 0), foot, 0.45), foot], {
            section: SECTION.hexa,
            steps: 5,
            width: (t) => 0.046 * (1.04 - t),
          }),
          `l${i}${n}`,
          40,
        );
      });
    }
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.14,
      move: (d) => {
        // The abdomen lies behind its joint, so a positive turn lifts it: raising swings it up by
        // 34 degrees while the head ducks or lifts by its own angle.
        const o: Record<string, Turn> = {
          jaw: [0, 0, 0],
          abdomen: [Math.sin(d.wave) * 4 + d.raise * 34, 0, 0],
          skull: [-d.raise * 16, 0, 0],
        };
        for (const [k, n] of SIDES)
          legs.forEach((_z, i) => {
            // Neighbouring legs are half a turn apart and so are the two sides, so at each moment
            // four legs carry while the other four step.
            const a = d.phase + (i % 2) * Math.PI + (k > 0 ? 0 : Math.PI),
              front = i === 0 ? d.raise : 0;
            // Multiplying by k mirrors the turns, so both sides lift with the same sign of effort.
            // Raising works on the first pair only, which swings forwards and up while six legs
            // keep standing.
            o[`u${i}${n}`] = [
              0,
              Math.sin(a) * 20 * d.gait * k - front * 30 * k,
              k * (Math.max(0, Math.cos(a)) * 18 * d.gait + front * 44 + Math.sin(d.wave + i) * 1.5),
            ];
            o[`l${i}${n}`] = [0, 0, -k * Math.max(0, Math.cos(a)) * 12 * d.gait];
          });
        return o;
      },
    };
  },

  serpent(l, f, s) {
    const p = paints(l.colours),
      m = 0.85 + l.bulk * 0.4;
    // The spine from tail tip to head: flat coils first, then the upright neck. Mesh, joints and
    // weights all read this list by index, so inserting a point shifts each of them.
    const line: V3[] = [
      [0, 0.1, -0.75],
      [0.22, 0.11, -0.52],
      [0.12, 0.13, -0.24],
      [-0.18, 0.16, -0.12],
      [-0.1, 0.32, 0.1],
      [0.03, 0.62, 0.08],
      [0, 0.92, 0.06],
      [0, 1.14, 0.16],
    ];
    s.add('root', '', [0, 0, 0]).add('hips', 'root', line[3]!);
    // The chain grows both ways from the hips, which sit at point 3: backwards through b2 to the
    // tail and upwards through b4 to the head. The neck can thus rear without moving the coils.
    s.add('b2', 'hips', line[2]!)
      .add('b1', 'b2', line[1]!)
      .add('b0', 'b1', line[0]!)
      .add('b4', 'hips', line[4]!)
      .add('b5', 'b4', line[5]!)
      .add('b6', 'b5', line[6]!)
      .add('skull', 'b6', line[7]!)
      .add('jaw', 'skull', plus(line[7]!, 0, -0.05, 0.05));
    // Must keep the order of line, since near pairs the two by index.
    const names = ['b0', 'b1', 'b2', 'hips', 'b4', 'b5', 'b6', 'skull'];
    // Weights fall off with distance from each joint: 1 at the joint, about 0.25 at 0.1 away and
    // 0.015 at 0.3. Distance in space fits here because the curled body has no simple axis to
    // measure along.
    const near = (x: number, y: number, z: number): Map<string, number> =>
      new Map(
        names.map((n, i) => {
          const q = line[i]!;
          return [n, Math.exp(-Math.hypot(x - q[0], y - q[1], z - q[2]) * 14)];
        }),
      );
    f.mesh(
      p.hide,
      loft(line, {
        section: SECTION.fine,
        steps: 34,
        // Grows from a thin tail tip to full girth at about t = 0.45, then widens by up to 16
        // percent around t = 0.84 below the head.
        width: (t) => m * (0.015 + 0.135 * Math.min(1, t * 2.2) ** 0.8 * (1 + 0.16 * bump(t, 0.68, 1))),
        thick: (t) => m * (0.015 + 0.12 * Math.min(1, t * 2.2) ** 0.8),
        // The facing switches where the body leaves the ground: the coils are laid out against up,
        // the standing neck against forwards, since up would run along the neck there.
        face: (t) => (t > 0.55 ? [0, 0, 1] : [0, 1, 0]),
      }),
      near,
      60,
    );
    // Belly scales climb the front of the neck in steps of 0.08 from 0.36 to 1.0. Their x shifts
    // with height to follow the curve, and the bone changes at 0.5 and 0.78.
    for (let i = 0; i < 9; i++) {
      const y = 0.36 + i * 0.08,
        x = y < 0.6 ? -0.05 + (y - 0.36) * 0.3 : 0.02;
      f.solid(
        p.belly,
        (b) =>
          b.ball(
            [x, y, (y < 0.5 ? 0.13 : 0.1) + 0.075 * m],
            [0.095 * m, 0.04, 0.05],
            y < 0.5 ? 'b4' : y < 0.78 ? 'b5' : 'b6',
          ),
        { cell: 0.016 },
      );
    }
    const H = line[7]!;
    serpentCharm(f, l, p, m, H, line[0]!);
    const head = f.solid(
      p.hide,
      (b) => {
        b.ball(plus(H, 0, 0.04, 0.02), [0.17 * m, 0.12 * m, 0.17], 'skull');
        b.cone(plus(H, 0, 0.03, 0.1), plus(H, 0, 0.0, 0.28), 0.11 * m, 0.07 * m, 'skull', { k: 0.05 });
      },
      { cell: 0.015 },
    );
    f.solid(p.belly, (b) => b.cone(plus(H, 0, -0.05, 0.08), plus(H, 0, -0.075, 0.26), 0.085 * m, 0.055 * m, 'jaw'), {
      cell: 0.015,
    });
    eyes(f, p, head, H[1] + 0.085, 0.095 * m, 0.044, 'skull', 2);
    for (const [d] of SIDES) {
      thorn(f, { c: '#f6efdc' }, [plus(H, d * 0.055, -0.03, 0.28), plus(H, d * 0.058, -0.14, 0.28)], 0.02, 'skull');
      if (l.horns)
        thorn(
          f,
          p.trim,
          [plus(H, d * 0.1, 0.12, 0), plus(H, d * 0.19, 0.24, -0.08), plus(H, d * 0.17, 0.34, -0.22)],
          0.05,
          'skull',
        );
      // hood or fins beside the neck
      const fin: [number, number][] = [
        [0.05, 0.12],
        [0.24 + l.armour * 0.1, 0.1],
        [0.17, 0],
        [0.26 + l.armour * 0.08, -0.08],
        [0.15, -0.14],
        [0.18, -0.26],
        [0.05, -0.28],
      ];
      // The flat outline is moved to the side of the neck: d mirrors it, and the outer parts are
      // drawn back by a quarter of their width so the hood is swept.
      f.mesh(
        l.spikes > 0.5 ? p.gem : p.trim,
        move(plate(fin, 0.02, 0.008), (x, y, z) => plus(H, d * x * m, y - 0.1, z - 0.05 - x * 0.25)),
        'b6',
        20,
      );
    }
    for (let i = 0; i < 5 + l.spikes * 6; i++) {
      const y = 1.2 - i * 0.1;
      // With spikes at 1 the loop would reach down to y = 0.2, where the body no longer stands
      // upright, so the low thorns are left out.
      if (y > 0.4)
        thorn(
          f,
          p.trim,
          [
            [0, y, -0.02],
            [0, y + 0.05, -0.17 * m],
            [0, y + 0.02, -0.26 * m],
          ],
          0.035,
          y > 0.95 ? 'b6' : 'b5',
        );
    }
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.1,
      move: (d) => {
        // One travelling wave for the whole body: k is the lag of a joint in radians and a its
        // swing in degrees.
        const w = (k: number, a: number): number => Math.sin(d.wave - k) * a;
        // In a lunge the neck joints bend down by 30 and 40 per unit of fwd and the skull turns 60
        // back, so at 0.5 the head is left only 5 degrees down and still faces the target. The
        // tail swings wider when running.
        return {
          b4: [d.pitch * 0.5, w(0, 5), 0],
          b5: [-d.raise * 10 + d.fwd * 30, w(0.6, 6), w(0.6, 4)],
          b6: [d.fwd * 40 - d.raise * 14, w(1.2, 6), w(1.2, 5)],
          skull: [-d.fwd * 60 + d.raise * 16 - d.pitch * 0.4, w(1.8, 5), 0],
          jaw: [d.jaw, 0, 0],
          b2: [0, w(0.5, 8 + d.gait * 16), 0],
          b1: [0, w(1.4, 12 + d.gait * 20), 0],
          b0: [0, w(2.3, 16 + d.gait * 20), 0],
        };
      },
    };
  },

  slime(l, f, s) {
    const p = paints(l.colours),
      m = 0.9 + l.bulk * 0.4;
    s.add('root', '', [0, 0, 0]).add('hips', 'root', [0, 0.05, 0]).add('top', 'hips', [0, 0.42, 0]);
    const jelly: Paint = { c: l.colours.main, to: l.colours.dark, surface: 'jelly' };
    // Two balls melted into a drop, with spread letting the top sway without a crease. It is kept
    // for placing the eyes and the mouth.
    const body = f.solid(
      jelly,
      (b) => {
        b.ball([0, 0.26 * m, 0], [0.4 * m, 0.3 * m, 0.37 * m], 'hips');
        b.ball([0, 0.5 * m, 0], [0.26 * m, 0.26 * m, 0.25 * m], 'top', { k: 0.16 });
        // Seven bulges round the foot, 0.9 radians apart, so they go once around with hardly an
        // overlap.
        for (let i = 0; i < 7; i++) {
          const a = i * 0.9 + 0.3,
            r = 0.4 * m;
          b.ball([Math.sin(a) * r, 0.05, Math.cos(a) * r * 0.92], [0.11, 0.055, 0.11], 'hips', { k: 0.08 });
        }
        // Cuts off what hangs below the ground, so the slime stands on a flat base.
        b.slice([0, 0, 0], [0, -1, 0]);
      },
      { cell: 0.02, spread: 0.14 },
    );
    eyes(f, p, body, 0.52 * m, 0.125 * m, 0.075, 'top', l.eyes === 1 ? 1 : 2);
    f.solid(
      { c: '#1c0c22' },
      (b) => {
        b.ball([0, 0.31 * m, frontOf(body, 0, 0.31 * m, 1) - 0.01], [0.15 * m, 0.06, 0.035], 'hips');
      },
      { cell: 0.014, cover: false },
    );
    // Asks for the surface again at each tooth, because the body curves away from the middle and
    // one shared depth would leave the outer teeth floating.
    for (const d of [-0.07, 0, 0.07])
      thorn(
        f,
        { c: '#ffffff' },
        [
          [d, 0.36 * m, frontOf(body, d, 0.33 * m, 1) + 0.015],
          [d, 0.29 * m, frontOf(body, d, 0.3 * m, 1) + 0.025],
        ],
        0.024,
        'hips',
      );
    for (const [d] of SIDES)
      if (l.horns)
        thorn(
          f,
          p.trim,
          [
            [d * 0.12 * m, 0.7 * m, 0],
            [d * 0.22 * m, 0.82 * m, 0.02],
            [d * 0.2 * m, 0.94 * m, 0.06],
          ],
          0.055,
          'top',
        );
    // Up to six spikes, 1.05 radians apart, so a full set closes the ring.
    for (let i = 0; i < Math.round(l.spikes * 6); i++) {
      const a = i * 1.05 + 2,
        x = Math.sin(a),
        z = Math.cos(a);
      thorn(
        f,
        p.glow,
        [
          [x * 0.2 * m, 0.6 * m, z * 0.2 * m],
          [x * 0.32 * m, 0.82 * m, z * 0.32 * m],
        ],
        0.05,
        'top',
      );
    }
    slimeCharm(f, l, p, m);
    // The machine is left out because its charm already puts a metal ring on the same spot.
    if (l.armour > 0.4 && l.race !== 'machine')
      f.solid(
        p.plate,
        (b) => {
          b.ball([0, 0.66 * m, 0], [0.2 * m, 0.16 * m, 0.2 * m], 'top');
          b.slice([0, 0.67 * m, 0], [0, -1, 0.15]);
          b.ring([0, 0.67 * m, 0.0], 0.19 * m, 0.024, 'top');
        },
        { cell: 0.015 },
      );
    // With a fall of 0 the slime never sinks, as it lies on the ground already; dying shows in the
    // flattening and the leaning top.
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.0,
      // Returning hips drops the body's pitch and roll, so the base stays flat on the ground. The
      // top takes them instead: a roll of 84 becomes a lean of about 25 degrees.
      move: (d) => ({
        hips: [0, d.yaw, 0],
        top: [d.pitch * 0.9 + Math.sin(d.wave) * 3, 0, Math.sin(d.wave * 0.5) * 6 + d.roll * 0.3],
      }),
    };
  },

  ship(l, f, s) {
    // Bulk does more than widen here: above 0.45 the ship becomes a cruiser, with a fatter hull,
    // five decks instead of two, shorter wings and no canopy.
    const p = paints(l.colours),
      m = 0.9 + l.bulk * 0.3,
      y = 0.95,
      cruiser = l.bulk > 0.45;
    const hull: Paint = { c: l.colours.metal, surface: 'metal' },
      main: Paint = { c: l.colours.main, surface: 'metal' },
      trim: Paint = { c: l.colours.trim, surface: 'metal' };
    s.add('root', '', [0, 0, 0])
      .add('hips', 'root', [0, y, 0])
      .add('gun', 'hips', [0, y + 0.2, 0.25]);
    for (const [d, n] of SIDES) s.add('wing' + n, 'hips', [d * 0.15, y, -0.1]);
    // Cross-section of the hull in units of width and thickness. The belts use the same outline,
    // so they fit the hull.
    const six: [number, number][] = [
      [-1, 0.1],
      [-0.62, 0.85],
      [0.62, 0.85],
      [1, 0.1],
      [0.5, -0.9],
      [-0.5, -0.9],
    ];
    const fat = cruiser ? 1.35 : 1;
    f.mesh(
      hull,
      loft(
        [
          [0, y, -0.82],
          [0, y + 0.02, -0.5],
          [0, y + 0.02, 0],
          [0, y, 0.5],
          [0, y - 0.03, 1.05],
        ],
        {
          section: six,
          steps: 14,
          // Before scaling, the stern is 0.15 wide and the nose 0.11 on a cruiser but 0.04
          // otherwise, which makes the blunt and the pointed bow.
          width: (t) =>
            m * fat * (0.15 + 0.12 * Math.sin(Math.min(1, t * 1.1) * Math.PI) - t * t * (cruiser ? 0.04 : 0.11)),
          thick: (t) => m * fat * (0.13 + 0.04 * Math.sin(t * 3) - t * t * 0.07),
          face: [0, 1, 0],
        },
      ),
      'hips',
      28,
    );
    // armour belts around the hull
    for (const [z, w] of [
      [-0.45, 1.06],
      [-0.05, 1.05],
      [0.34, 1.05],
    ] as const)
      f.mesh(
        main,
        loft(
          [
            [0, y + 0.015, z - 0.11],
            [0, y + 0.015, z + 0.11],
          ],
          {
            section: six,
            steps: 1,
            // The belt before the middle narrows with the hull: at z = 0.34 the base is about
            // 0.216 instead of 0.27. The factor w keeps each belt slightly outside the hull.
            width: () => m * fat * (0.27 - Math.max(0, z) * 0.16) * w,
            thick: () => m * fat * 0.17 * w,
            face: [0, 1, 0],
          },
        ),
        'hips',
        28,
      );
    f.mesh(
      trim,
      loft(
        [
          [0, y - 0.02, 0.86],
          [0, y - 0.03, 1.16],
        ],
        {
          section: SECTION.blade,
          steps: 2,
          width: (t) => 0.13 * m * fat * (1.04 - t),
          thick: (t) => 0.08 * (1.04 - t),
          face: [0, 1, 0],
        },
      ),
      'hips',
      20,
    );
    // Height of the deck, tied to the hull's thickness, so that bridge, canopy and gun sit on it
    // for any bulk.
    const top = y + 0.16 * m * fat;
    // bridge
    const decks = cruiser ? 5 : 2;
    // Each deck is smaller than the one below and set further back, so the bridge tapers into
    // steps.
    for (let i = 0; i < decks; i++)
      f.solid(
        i % 2 ? p.plate : main,
        (b) =>
          b.box(
            [0, top + 0.03 + i * 0.075, -0.4 - i * 0.025],
            [0.12 - i * 0.017, 0.042, 0.19 - i * 0.028],
            0.016,
            'hips',
          ),
        { cell: 0.0145 },
      );
    // The windows sit on the front face of their deck: its centre moves back by 0.025 per deck and
    // its half depth shrinks by 0.028, which together make the 0.053 used here. Change the three
    // together.
    for (let i = 0; i < decks; i++)
      f.solid(
        p.glow,
        (b) => b.box([0, top + 0.04 + i * 0.075, -0.21 - i * 0.053], [0.085 - i * 0.012, 0.01, 0.012], 0.004, 'hips'),
        { cell: 0.01, cover: false },
      );
    f.mesh(
      p.plate,
      loft(
        [
          [0, top + decks * 0.075, -0.5],
          [0, top + decks * 0.075 + 0.26, -0.54],
        ],
        { steps: 1, width: (t) => 0.014 * (1.2 - t) },
      ),
      'hips',
    );
    if (!cruiser)
      f.solid(p.gem, (b) => b.ball([0, top + 0.005, 0.2], [0.07, 0.055, 0.19], 'hips'), { cell: 0.014, cover: false });
    for (const [d, n] of SIDES) {
      // A positive sweep brings the wing tips forwards, a negative one draws them back.
      const span = (cruiser ? 0.5 : 0.66) + l.spikes * 0.3,
        sweep = l.horns ? 0.45 : -0.4;
      // The plate is drawn upright and laid flat here: its height becomes length along the ship
      // and its thickness points up. The wing droops by 0.14 per unit of x, so at 0.5 it is 0.07
      // lower.
      f.mesh(
        main,
        move(
          plate(
            [
              [0.1, 0.24],
              [span, sweep * 0.5],
              [span + 0.05, sweep - 0.05],
              [span * 0.6, -0.42],
              [0.1, -0.5],
            ],
            0.07,
            0.028,
          ),
          (x, yy, z) => [d * x * m, y + z - x * 0.14, yy],
        ),
        'wing' + n,
        25,
      );
      // The same mapping as the wing with a thickness of 0.086 against 0.07, so the stripe stands
      // out by 0.008 above and below instead of flickering in the same plane.
      f.mesh(
        trim,
        move(
          plate(
            [
              [0.2, 0.14],
              [span * 0.94, sweep * 0.5 - 0.02],
              [span * 0.94, sweep * 0.5 - 0.11],
              [0.2, 0.02],
            ],
            0.086,
            0.004,
          ),
          (x, yy, z) => [d * x * m, y + z - x * 0.14, yy],
        ),
        'wing' + n,
        25,
      );
      // The tip fin stands upright at the end of the wing and uses the same droop of 0.14, so it
      // stays attached for any span.
      f.mesh(
        hull,
        move(
          plate(
            [
              [-0.22, -0.1],
              [0.16, -0.06],
              [0.2, 0.02],
              [0.02, 0.27],
              [-0.18, 0.32],
            ],
            0.045,
            0.016,
          ),
          (x, yy, z) => [d * span * m + z, y + yy - span * 0.14, x + sweep * 0.6 - 0.02],
        ),
        'wing' + n,
        25,
      );
      const e = (cruiser ? 0.3 : 0.25) * m;
      f.solid(
        p.plate,
        (b) => {
          // The second disc is cut out of the rear end and makes the nozzle hollow; the exhaust
          // cone starts inside it.
          b.disc([d * e, y - 0.03, -0.58], 0.125, 0.24, 0.035, 'hips', { turn: [90, 0, 0] });
          b.disc([d * e, y - 0.03, -0.82], 0.09, 0.06, 0.01, 'hips', { turn: [90, 0, 0], cut: true });
        },
        { cell: 0.016 },
      );
      f.solid(
        p.glow,
        (b) => {
          b.cone([d * e, y - 0.03, -0.74], [d * e, y - 0.03, -1.1], 0.085, 0.012, 'hips');
        },
        { cell: 0.016, cover: false },
      );
      // Two barrels per wing, lifted 0.04 above the drooping surface. The outer one ends further
      // back, at 0.36 against about 0.42.
      for (const q of [0.34, 0.5])
        f.mesh(
          p.plate,
          loft(
            [
              [d * q * m, y - q * 0.14 + 0.04, -0.1],
              [d * q * m, y - q * 0.14 + 0.04, 0.56 - q * 0.4],
            ],
            { steps: 1, width: () => 0.028 },
          ),
          'wing' + n,
        );
      f.mesh(
        p.glow,
        loft(
          [
            [d * 0.19 * m * fat, y + 0.02, -0.25],
            [d * 0.15 * m * fat, y + 0.01, 0.55],
          ],
          { section: SECTION.blade, steps: 4, width: () => 0.016 },
        ),
        'hips',
      );
    }
    f.solid(
      p.plate,
      (b) => {
        b.disc([0, top + 0.02, 0.25], 0.1, 0.035, 0.014, 'gun');
        b.box([0, top + 0.065, 0.27], [0.07, 0.04, 0.085], 0.02, 'gun', { k: 0.01 });
      },
      { cell: 0.0145 },
    );
    for (const x of [-0.036, 0.036])
      f.mesh(
        p.plate,
        loft(
          [
            [x, top + 0.07, 0.3],
            [x, top + 0.09, 0.68],
          ],
          { steps: 3, width: (t) => (t > 0.8 ? 0.026 : 0.019) },
        ),
        'gun',
      );
    // Sinks by 0.75, from 0.95 to 0.20, the deepest fall of all plans because it starts high and
    // is flat.
    return {
      skeleton: s,
      mesh: done(s, f),
      fall: 0.75,
      // Replaces the turn of the hips with a calmer one: half the pitch and 0.6 of the roll, so
      // the death roll of 84 ends near 50. The wings get opposite signs so that they flap
      // together.
      move: (d) => ({
        hips: [d.pitch * 0.5, d.yaw, d.roll * 0.6 + Math.sin(d.wave) * 2.5],
        gun: [-d.raise * 12, Math.sin(d.wave) * 10, 0],
        wingL: [0, 0, Math.sin(d.wave) * 2 + d.raise * 10],
        wingR: [0, 0, -Math.sin(d.wave) * 2 - d.raise * 10],
      }),
    };
  },
};

/** What each people of slimes wears or has swallowed. */
function slimeCharm(f: Figure, l: CreatureLook, p: ReturnType<typeof paints>, m: number): void {
  const pearl = (at: V3, r: number, paint: Paint, bone = 'top'): void => {
    f.solid(paint, (b) => b.ball(at, r, bone), { cell: 0.014, cover: false });
  };
  // drops that run down, and those that got away
  const jelly: Paint = { c: l.colours.main, to: l.colours.dark, surface: 'jelly' };
  // Angle, radius and distance. The drops are sunk by 0.3 of their radius so they look wet, and
  // being bound to the hips they stretch with the body and do not sway with the top.
  for (const [a, r, far] of [
    [0.7, 0.05, 0.56],
    [2.6, 0.065, 0.56],
    [4.4, 0.045, 0.57],
  ] as const) {
    pearl([Math.sin(a) * far * m, r * 0.7, Math.cos(a) * far * m], r, jelly, 'hips');
  }
  // round cheeks
  for (const [d] of SIDES) pearl([d * 0.24 * m, 0.4 * m, 0.27 * m], 0.035, { c: l.colours.second });
  // Just under the highest point of the body, so that what is placed here sinks in slightly
  // instead of hovering.
  const crown: V3 = [0, 0.74 * m, 0];
  // There is no default: a race without a case keeps just the drops and cheeks.
  switch (l.race) {
    case 'human':
      // a lost sailor's cap
      f.solid(
        { c: '#f4f6fa' },
        (b) => b.disc(plus(crown, 0.03, 0.04, 0), 0.17, 0.055, 0.03, 'top', { turn: [0, 0, -12] }),
        { cell: 0.015 },
      );
      f.solid(
        { c: l.colours.dark },
        (b) => b.disc(plus(crown, 0.02, -0.01, 0), 0.155, 0.03, 0.012, 'top', { turn: [0, 0, -12] }),
        { cell: 0.014 },
      );
      f.solid(p.trim, (b) => b.ball(plus(crown, 0.03, 0.02, 0.155), [0.035, 0.035, 0.015], 'top'), { cell: 0.011 });
      break;
    case 'psionic':
      // Six pearls 60 degrees apart; every second one hangs higher and is smaller, 0.035 instead
      // of 0.05.
      for (let i = 0; i < 6; i++) {
        const a = i * 1.047;
        pearl(
          [Math.sin(a) * 0.36 * m, (0.72 + (i % 2) * 0.1) * m, Math.cos(a) * 0.36 * m],
          0.05 - (i % 2) * 0.015,
          p.gem,
        );
      }
      break;
    case 'machine':
      f.solid(
        { c: l.colours.metal, surface: 'metal' },
        (b) => b.ring(plus(crown, 0, -0.02, 0), 0.17 * m, 0.04, 'top'),
        { cell: 0.014 },
      );
      // Eight bolts, 45 degrees apart. Each is turned by its own angle in degrees, so a flat side
      // faces outwards.
      for (let i = 0; i < 8; i++) {
        const a = i * 0.785;
        f.solid(
          { c: l.colours.metal, surface: 'metal' },
          (b) =>
            b.box([Math.sin(a) * 0.22 * m, 0.72 * m, Math.cos(a) * 0.22 * m], [0.035, 0.035, 0.035], 0.008, 'top', {
              turn: [0, (a * 180) / Math.PI, 0],
            }),
          { cell: 0.013 },
        );
      }
      thorn(f, p.trim, [crown, plus(crown, 0.03, 0.2, 0), plus(crown, 0.02, 0.34, 0)], 0.022, 'top');
      pearl(plus(crown, 0.02, 0.35, 0), 0.05, p.glow);
      break;
    case 'god':
      f.solid(p.glow, (b) => b.ring(plus(crown, 0, 0.2, 0), 0.17, 0.018, 'top', { turn: [12, 0, 0] }), {
        cell: 0.013,
        cover: false,
      });
      for (const [d] of SIDES) {
        f.mesh(
          { c: '#7ac86a', to: '#3f8a4a' },
          loft([crown, plus(crown, d * 0.1, 0.12, 0), plus(crown, d * 0.22, 0.1, 0.04)], {
            section: SECTION.blade,
            steps: 5,
            width: (t) => 0.07 * Math.sin(Math.min(1, t + 0.1) * 2.9),
            thick: () => 0.012,
            face: [0, 1, 0],
          }),
          'top',
          50,
        );
      }
      break;
    case 'demon':
      // Three tongues of flame that bow outwards at half height, by 1.5 times x, and lean in again
      // at the tip.
      for (const [x, tall, c] of [
        [0, 0.36, '#ffb03a'],
        [-0.09, 0.24, '#ff7a2a'],
        [0.09, 0.26, '#ff7a2a'],
      ] as const) {
        f.mesh(
          { c, surface: 'glow' },
          loft([plus(crown, x, -0.05, 0), plus(crown, x * 1.5, tall * 0.5, 0.02), plus(crown, x * 0.8, tall, -0.03)], {
            section: SECTION.round,
            steps: 6,
            // The sine is zero at the tip, and the added 0.002 keeps a little width there.
            width: (t) => 0.08 * Math.sin(Math.min(1, t * 0.82 + 0.22) * Math.PI) + 0.002,
          }),
          'top',
          60,
        );
      }
  }
}

/** What tells the serpents of the peoples apart: hoods, manes, drills, lights. */
function serpentCharm(f: Figure, l: CreatureLook, p: ReturnType<typeof paints>, m: number, head: V3, tail: V3): void {
  // Seven bands from one height to the other, both ends included, as i / 6 runs from 0 to 1. Each
  // takes the neck bone of its height, so the bands bend with the neck.
  const ridge = (from: number, to: number, paint: Paint): void => {
    for (let i = 0; i < 7; i++) {
      const y = from + ((to - from) * i) / 6;
      f.solid(
        paint,
        (b) =>
          b.ball([0.02, y, -0.045], [0.125 * m, 0.045, 0.085 * m], y > 0.95 ? 'b6' : y > 0.62 ? 'b5' : 'b4', {
            turn: [-24, 0, 0],
          }),
        { cell: 0.016, cover: false },
      );
    }
  };
  switch (l.race) {
    case 'human':
      // bands, as on a harbour buoy
      ridge(0.42, 1.06, { c: l.colours.second });
      f.solid(p.trim, (b) => b.ring(plus(head, 0, -0.13, -0.03), 0.125 * m, 0.026, 'b6', { turn: [14, 0, 0] }), {
        cell: 0.013,
      });
      break;
    case 'psionic': {
      // a hood with an eye on it
      const hood = Array.from({ length: 22 }, (_, i): [number, number] => {
        // Dividing by the number of points leaves out a repeat of the first one, which would give
        // the outline an edge of no length.
        const a = (i / 22) * Math.PI * 2;
        return [0.34 * Math.sin(a) * (1 + 0.12 * Math.cos(a)), 0.33 * Math.cos(a) - 0.17];
      });
      // The sides are drawn back by a tenth of their distance from the middle, which cups the hood
      // behind the head.
      f.mesh(
        { c: l.colours.main, to: l.colours.dark },
        move(plate(hood, 0.045, 0.02), (x, y, z) => plus(head, x * m, y - 0.04, z - 0.13 - Math.abs(x) * 0.1)),
        'b6',
        30,
      );
      for (const [d] of SIDES)
        f.solid(
          p.glow,
          (b) => b.ball(plus(head, d * 0.2 * m, -0.16, -0.115), [0.035, 0.065, 0.025], 'b6', { turn: [0, 0, d * 16] }),
          { cell: 0.012, cover: false },
        );
      break;
    }
    case 'machine':
      ridge(0.42, 1.06, { c: l.colours.metal, surface: 'metal' });
      // Each cone begins where the last one ends but a little wider, 0.07 after 0.062, and these
      // steps give the snout the look of a drill.
      for (let i = 0; i < 3; i++) {
        f.solid(
          { c: l.colours.metal, surface: 'metal' },
          (b) =>
            b.cone(
              plus(head, 0, -0.01, 0.24 + i * 0.07),
              plus(head, 0, -0.015, 0.31 + i * 0.07),
              (0.1 - i * 0.03) * m,
              (0.062 - i * 0.027) * m,
              'skull',
            ),
          { cell: 0.012 },
        );
      }
      break;
    case 'god':
      // a mane and two long whiskers
      for (let i = 0; i < 9; i++) {
        const a = -1.9 + i * 0.475;
        thorn(
          f,
          { c: l.colours.trim, surface: 'hair' },
          [
            plus(head, Math.sin(a) * 0.1, Math.cos(a) * 0.08, -0.06),
            plus(head, Math.sin(a) * 0.27, Math.cos(a) * 0.22, -0.16),
            plus(head, Math.sin(a) * 0.36, Math.cos(a) * 0.25 - 0.05, -0.32),
          ],
          0.06,
          'b6',
        );
      }
      for (const [d] of SIDES)
        thorn(
          f,
          p.trim,
          [plus(head, d * 0.06, 0, 0.26), plus(head, d * 0.24, -0.06, 0.34), plus(head, d * 0.34, -0.26, 0.3)],
          0.018,
          'skull',
        );
      break;
    case 'demon':
      ridge(0.42, 1.06, { c: l.colours.glow, surface: 'glow' });
  }
  // Stands after the switch, so every serpent has this tail tip, glowing for machine and demon and
  // a gem for the rest. It rides on b0 and so makes the widest swing of the tail.
  f.solid(
    l.race === 'machine' || l.race === 'demon' ? p.glow : p.gem,
    (b) => b.ball(plus(tail, -0.02, 0.03, -0.06), 0.065, 'b0'),
    { cell: 0.014 },
  );
}
