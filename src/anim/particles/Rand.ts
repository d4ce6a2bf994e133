/** Seeds of a system's random numbers, one for each random property. */
export enum Seed {
  StartDelay = 2,
  Velocity = 9,
  Color,
  Size,
  Rotation,
  TextureSheet = 15,
  StartValues = 16,
  Shape,
}

/** Repeatable random numbers. The state is one number, so that a sequence can be left and taken up again. */
export class Rand {
  seed = 0;

  getFloat(): number {
    this.seed = (this.seed + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(this.seed ^ (this.seed >>> 15), this.seed | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
}
