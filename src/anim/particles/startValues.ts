/*
 * Fills one shared record, start, with the values a new particle is born with: lifetime, speed,
 * colour, size, rotation and picture, in that order. isBorn makes the whole draw first, because
 * only then is the lifetime known that tells whether the particle is over already. On success the
 * info gets just the times and the alive flag; the rest stays in start until the next call
 * overwrites it. So a caller has to use the record before it asks about another particle.
 */
import type { Triple } from './modules';
import { Kind } from './modules';
import { type ParticleInfo, Seed, type ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** How the next particle is born; one record for all, read right after it was filled. */
export const start = {
  lifeTime: 0,
  speed: 0,
  color: new Float32Array(4),
  size: new Float32Array(3),
  /** Three angles, and whether all of them count. */
  rotation: new Float32Array(4),
  /** Width, height, left and top of its first picture. */
  uv: new Float32Array(4),
};

/**
 * A share of 0 gives low and 1 gives high: mix(2, 6, 0.25) is 3.
 */
const mix = (low: number, high: number, share: number): number => low + (high - low) * share;

/**
 * One share serves all components, so a colour lies on the straight line between its two bounds
 * instead of varying by channel. The length of low decides how many entries are written; later
 * ones in out keep their value.
 */
function mixAll(out: Float32Array, low: Triple, high: Triple, share: number): void {
  for (let i = 0; i < low.length; i++) out[i] = mix(low[i]!, high[i]!, share);
}

/** False for a particle that is over before it is seen. */
export function isBorn(system: ShurikenParticleSystem2, info: ParticleInfo, time: number): boolean {
  // Has to come first: until then start.lifeTime belongs to the particle before.
  drawStartValues(system, time);
  // Equality counts as over: with a lifetime of 0.5, a particle due at 2 is dropped once the
  // system is at 2.5. The info is left untouched then.
  if (system._currentTime - time >= start.lifeTime) return false;
  Object.assign(info, { startTimes: time, leftTimes: start.lifeTime, alive: true });
  return true;
}
function drawStartValues(system: ShurikenParticleSystem2, time: number): void {
  const random = (): number => system.random(Seed.StartValues);
  // The share of the current cycle that has passed: a time of 7 with a duration of 5 gives 0.4.
  // Curves are read at this point.
  const progress = (time % system.duration) / system.duration;

  if (system.startLifetimeType === Kind.Constant) start.lifeTime = system.startLifetimeConstant;
  else if (system.startLifetimeType === Kind.Curve) start.lifeTime = system.startLifeTimeGradient.at(progress);
  else if (system.startLifetimeType === Kind.TwoConstants) {
    start.lifeTime = mix(system.startLifetimeConstantMin, system.startLifetimeConstantMax, random());
  } else {
    // Any kind that is left is read as two curves, both at the same progress, with a random place
    // between them.
    const { startLifeTimeGradientMin: low, startLifeTimeGradientMax: high } = system;
    start.lifeTime = mix(low.at(progress), high.at(progress), random());
  }

  // Just two constants need a random number; every other kind takes the constant.
  const isEven = system.startSpeedType !== Kind.TwoConstants;
  start.speed = isEven
    ? system.startSpeedConstant
    : mix(system.startSpeedConstantMin, system.startSpeedConstantMax, random());

  if (system.startColorType === Kind.TwoConstants) {
    mixAll(start.color, system.startColorConstantMin, system.startColorConstantMax, random());
  } else start.color.set(system.startColorConstant);
  const color = system.colorOverLifetime?.enable ? system.colorOverLifetime.color : undefined;
  // colours that don't change with time are part of the start
  if (color?.type === Kind.Constant) color.constant!.forEach((value, i) => void (start.color[i]! *= value));
  else if (color?.type === Kind.TwoConstants) {
    // Drawn once, before the loop, so that all four channels are tinted by the same share. The
    // tint multiplies: a start value of 0.5 and a factor of 0.8 give 0.4.
    const share = random();
    for (let i = 0; i < 4; i++) start.color[i]! *= mix(color.constantMin![i]!, color.constantMax![i]!, share);
  }

  drawSize(system, random);
  drawRotation(system, random);
  drawPicture(system);
}

function drawSize(system: ShurikenParticleSystem2, random: () => number): void {
  const isRandom = system.startSizeType === Kind.TwoConstants;
  if (system.threeDStartSize) {
    if (isRandom)
      mixAll(start.size, system.startSizeConstantMinSeparate, system.startSizeConstantMaxSeparate, random());
    else start.size.set(system.startSizeConstantSeparate);
  } else {
    // A single number for all three axes keeps the particle's proportions.
    start.size.fill(
      isRandom ? mix(system.startSizeConstantMin, system.startSizeConstantMax, random()) : system.startSizeConstant,
    );
  }
  const size = system.sizeOverLifetime?.enable ? system.sizeOverLifetime.size : undefined;
  if (size?._type !== Kind.Curve) return;
  // A bound that is missing counts as 1. With both missing the size stays as it is, but a random
  // number is used up all the same.
  const share = mix(size.constantMin ?? 1, size.constantMax ?? 1, random());
  for (let i = 0; i < 3; i++) start.size[i]! *= share;
}

function drawRotation(system: ShurikenParticleSystem2, random: () => number): void {
  const { rotation } = start;
  const isRandom = system.startRotationType === Kind.TwoConstants;
  // The record still holds the last particle's angles. Without this, a particle with a single
  // angle would inherit the other two and the flag.
  rotation.fill(0);
  if (system.threeDStartRotation) {
    const { startRotationConstantMinSeparate: low, startRotationConstantMaxSeparate: high } = system;
    if (isRandom) mixAll(rotation, low, high, random());
    else rotation.set(system.startRotationConstantSeparate);
    // Set after the angles, which fill just the first three entries.
    rotation[3] = 1;
  } else {
    const { startRotationConstantMin: low, startRotationConstantMax: high, startRotationConstant: even } = system;
    rotation[0] = isRandom ? mix(low, high, random()) : even;
  }
  // A value of 0 ends the test before a random number is drawn. With 0.25 about one particle in
  // four turns the other way; the flag in the fourth entry keeps its sign.
  if (system.randomizeRotationDirection > 0 && random() < system.randomizeRotationDirection) {
    for (let i = 0; i < 3; i++) rotation[i] = -rotation[i]!;
  }
}

function drawPicture(system: ShurikenParticleSystem2): void {
  const sheet = system.textureSheetAnimation?.enable ? system.textureSheetAnimation : undefined;
  if (!sheet) {
    // Without a sheet the picture is the whole texture, beginning at its corner.
    start.uv.set([1, 1, 0, 0]);
    return;
  }
  const { tiles, frame } = sheet;
  // Kinds other than one or two constants start with the first tile.
  let first = 0;
  if (frame._type === Kind.Constant) first = frame.constant ?? 0;
  else if (frame._type === Kind.TwoConstants) {
    first = mix(frame.constantMin ?? 0, frame.constantMax ?? 0, system.random(Seed.TextureSheet));
  }
  // Tiles count along the rows. On a sheet of 4 by 2, frame 5.7 gives column 1 and row 1, so uv
  // becomes 0.25, 0.5, 0.25, 0.5.
  const column = Math.floor(first) % tiles.x;
  const row = Math.floor(first / tiles.x);
  start.uv.set([1 / tiles.x, 1 / tiles.y, column / tiles.x, row / tiles.y]);
}
