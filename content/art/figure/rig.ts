/** Bones of the upright figures and their resting places. All bones rest unrotated. */
import type { V3 } from '../geo/solid';

/** Body proportions; 1 is the middle-sized hero. */
export interface Build {
  /** overall size */
  size: number;
  head: number;
  shoulders: number;
  /**
   * Also sets how far behind the body the wings and the cape hang, so a deeper torso does not
   * swallow them.
   */
  chest: number;
  waist: number;
  hips: number;
  arms: number;
  legs: number;
  /** leg length */
  tall: number;
  /** arm length */
  reach: number;
  /** bust and softer lines */
  female: number;
}

/**
 * Keys are plain strings, so the compiler does not catch a misspelled build name.
 */
export const BUILD: Record<string, Build> = {
  lean: {
    size: 1,
    head: 1.02,
    shoulders: 1.12,
    chest: 1.08,
    waist: 1.14,
    hips: 0.96,
    arms: 1.18,
    legs: 1.16,
    tall: 0.9,
    reach: 1,
    female: 0,
  },
  lady: {
    size: 0.98,
    head: 1.02,
    shoulders: 0.92,
    chest: 0.9,
    waist: 0.8,
    hips: 1.12,
    arms: 0.92,
    legs: 1.1,
    tall: 0.93,
    reach: 0.96,
    female: 1,
  },
  strong: {
    size: 1.06,
    head: 0.98,
    shoulders: 1.34,
    chest: 1.3,
    waist: 1.2,
    hips: 1.12,
    arms: 1.46,
    legs: 1.3,
    tall: 0.9,
    reach: 1.06,
    female: 0,
  },
  giant: {
    size: 1.16,
    head: 0.86,
    shoulders: 1.6,
    chest: 1.55,
    waist: 1.42,
    hips: 1.2,
    arms: 1.8,
    legs: 1.42,
    tall: 0.78,
    reach: 1.2,
    female: 0,
  },
  small: {
    size: 0.8,
    head: 1.26,
    shoulders: 0.96,
    chest: 1,
    waist: 1.12,
    hips: 1.06,
    arms: 1.1,
    legs: 1.15,
    tall: 0.72,
    reach: 0.92,
    female: 0,
  },
};

/**
 * `parent` names another bone and is empty for the root. `at` is measured from the figure's
 * origin, not from the parent.
 */
export interface Bone {
  name: string;
  parent: string;
  at: V3;
}

/** Any set of bones. */
export class Skeleton {
  readonly bones: Bone[] = [];
  private readonly byName = new Map<string, Bone>();

  /**
   * Neither the parent nor a repeated name is checked: a second bone of the same name joins the
   * list too, and lookups then find the newer one. Returns the skeleton for chaining.
   */
  add(name: string, parent: string, at: V3): this {
    const bone = { name, parent, at };
    this.bones.push(bone);
    this.byName.set(name, bone);
    return this;
  }

  /**
   * Hands out the stored array itself, so writing into the result would move the bone. An unknown
   * name throws rather than giving a default place.
   */
  at(name: string): V3 {
    const b = this.byName.get(name);
    if (!b) throw new Error(`no bone ${name}`);
    return b.at;
  }
}

/** The bones of everything that walks upright. */
export class Rig extends Skeleton {
  constructor(readonly build: Build) {
    super();
    const b = build;
    // Heights build up from here: for `lean`, 0.72 * 0.9 gives legs of 0.648 and hips at 0.668,
    // and spine, chest, neck and head add fixed steps to that.
    const leg = 0.72 * b.tall;
    const hips = leg + 0.02;
    const sh = 0.16 * b.shoulders;
    const add = (name: string, parent: string, at: V3): void => {
      this.add(name, parent, at);
    };
    add('root', '', [0, 0, 0]);
    add('hips', 'root', [0, hips, 0]);
    add('spine', 'hips', [0, hips + 0.09, 0]);
    add('chest', 'spine', [0, hips + 0.21, -0.005]);
    add('neck', 'chest', [0, hips + 0.375, -0.015]);
    add('head', 'neck', [0, hips + 0.435, -0.005]);
    const sy = hips + 0.315;
    const ua = 0.205 * b.reach,
      la = 0.2 * b.reach;
    // arms rest hanging outwards at 45 degrees: bends well both ways
    const q = Math.SQRT1_2;
    // The left side is +x. Both sides share one formula, with `s` mirroring x alone.
    for (const [s, n] of [
      [1, 'L'],
      [-1, 'R'],
    ] as const) {
      add('shoulder' + n, 'chest', [s * sh * 0.45, sy + 0.005, -0.005]);
      add('arm' + n, 'shoulder' + n, [s * sh, sy, -0.01]);
      add('fore' + n, 'arm' + n, [s * (sh + ua * q), sy - ua * q, -0.015]);
      add('hand' + n, 'fore' + n, [s * (sh + (ua + la) * q), sy - (ua + la) * q, 0]);
      // The grip lies 0.06 beyond the wrist on the same 45 degree line, in the palm. Weapons are
      // placed and rolled around this point, so its direction must stay in step with theirs.
      const g = ua + la + 0.06;
      add('grip' + n, 'hand' + n, [s * (sh + g * q), sy - g * q, 0.012]);
      const hx = 0.082 * b.hips;
      add('thigh' + n, 'hips', [s * hx, hips - 0.02, 0]);
      add('shin' + n, 'thigh' + n, [s * (hx + 0.012), leg * 0.55, 0.012]);
      add('foot' + n, 'shin' + n, [s * (hx + 0.02), 0.085, -0.012]);
      add('wing' + n, 'chest', [s * 0.06, sy - 0.03, -0.11 * b.chest]);
    }
    add('cape1', 'chest', [0, sy - 0.02, -0.11 * b.chest]);
    add('cape2', 'cape1', [0, sy - 0.3, -0.17 * b.chest]);
    add('cape3', 'cape2', [0, sy - 0.56, -0.22 * b.chest]);
    // Read back from the skeleton, so the head must be added before the hair.
    const hy = this.at('head')[1];
    add('hair1', 'head', [0, hy + 0.26 * b.head, -0.19 * b.head]);
    add('hair2', 'hair1', [0, hy - 0.02, -0.27 * b.head]);
    add('tail1', 'hips', [0, hips - 0.02, -0.1]);
    add('tail2', 'tail1', [0, hips - 0.12, -0.3]);
    add('tail3', 'tail2', [0, hips - 0.08, -0.52]);
    add('orbit', 'chest', [0, sy + 0.1, -0.05]);
  }
}
