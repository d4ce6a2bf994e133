/*
 * Draws the starting values of a new particle from its system's settings and leaves them in static
 * fields shared by all systems. A caller fills the record with bear, and must read it before the
 * next birth overwrites it. Lifetime, speed, colour, size, rotation and picture are set in turn,
 * and constant parts of the colour and size modules are multiplied in at once. Particles that stay
 * in the world also get the emitter's position and rotation.
 */
import type { Transform3D } from '#engine/world/scene/Transform3D';
import { type Frame, Kind, type Triple } from './modules';
import type { ParticleInfo } from './ParticleInfo';
import { Seed } from './Rand';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

const mix = (low: number, high: number, share: number): number => low + (high - low) * share;

/**
 * One share serves all components, so a mixed colour lies on the straight line between both ends.
 * Only as many entries as low has are written; the rest of out keeps its values.
 */
function mixAll(out: Float32Array, low: Triple, high: Triple, share: number): void {
  for (let i = 0; i < low.length; i++) out[i] = mix(low[i]!, high[i]!, share);
}

/** Values of the next new particle: one shared record, which is read right after it was filled. */
export class ShurikenParticleData2 {
  static startLifeTime = Number.NaN;
  static startSpeed = Number.NaN;
  static readonly startColor = new Float32Array(4);
  static readonly startSize = new Float32Array(3);
  /** Three angles, and whether all of them count. */
  static readonly startRotation = new Float32Array(4);
  /** Width, height, left and top of its first picture. */
  static readonly startUVInfo = new Float32Array(4);
  static readonly simulationWorldPostion = new Float32Array(3);
  static readonly simulationWorldRotation = new Float32Array(4);

  /** Fills the record; false when the particle is over before it can be seen. */
  static bear(system: ShurikenParticleSystem2, info: ParticleInfo, time: number): boolean {
    ShurikenParticleData2.create(system, system.owner.transform);
    // Birth may lie in the past: at clock 10, a particle born at 9.5 with 0.4 seconds to live is
    // already over. Its entry is then left untouched, though its random numbers have been used up.
    if (system._currentTime - time >= ShurikenParticleData2.startLifeTime) return false;
    Object.assign(info, { startTimes: time, leftTimes: ShurikenParticleData2.startLifeTime, alive: true });
    return true;
  }

  static create(system: ShurikenParticleSystem2, transform: Transform3D): void {
    // Apart from the picture's, all draws use this one seed, so adding, dropping or moving a draw
    // changes the values that come after it.
    const random = (): number => system.random(Seed.StartValues);
    drawLifeTime(system, random);
    // Only two constants make the speed random; every other type takes the single constant.
    const isEven = system.startSpeedType !== Kind.TwoConstants;
    ShurikenParticleData2.startSpeed = isEven
      ? system.startSpeedConstant
      : mix(system.startSpeedConstantMin, system.startSpeedConstantMax, random());
    drawColor(system, random);
    drawSize(system, random);
    drawRotation(system, random);
    drawPicture(system);
    // For particles that follow the emitter, the two arrays below keep values of an earlier birth
    // and mustn't be relied on.
    if (system.simulationSpace !== 0) return;
    transform.position.toArray(ShurikenParticleData2.simulationWorldPostion);
    transform.rotation.toArray(ShurikenParticleData2.simulationWorldRotation);
  }
}

function drawLifeTime(system: ShurikenParticleSystem2, random: () => number): void {
  // Curves are read at the share of the duration that has passed, at most 1: 2 seconds into 5
  // gives 0.4.
  const progress = Math.min(1, system._emissionTime / system.duration);
  const { startLifetimeType: type, startLifeTimeGradientMin: low, startLifeTimeGradientMax: high } = system;
  let seconds = system.startLifetimeConstant;
  if (type === Kind.Curve) seconds = system.startLifeTimeGradient.at(progress);
  else if (type === Kind.TwoCurves) seconds = mix(low.at(progress), high.at(progress), random());
  else if (type === Kind.TwoConstants) {
    seconds = mix(system.startLifetimeConstantMin, system.startLifetimeConstantMax, random());
  }
  ShurikenParticleData2.startLifeTime = seconds;
}

function drawColor(system: ShurikenParticleSystem2, random: () => number): void {
  const { startColor } = ShurikenParticleData2;
  if (system.startColorType === Kind.TwoConstants) {
    mixAll(startColor, system.startColorConstantMin, system.startColorConstantMax, random());
  } else startColor.set(system.startColorConstant);
  const color = system.colorOverLifetime?.enable ? system.colorOverLifetime.color : undefined;
  // colours that don't change with time are part of the start
  if (color?.type === Kind.Constant) color.constant!.forEach((value, i) => void (startColor[i]! *= value));
  else if (color?.type === Kind.TwoConstants) {
    // A second share, independent of the one for the start colour. A start of 0.8 with limits 0.5
    // and 1 and a share of 0.5 becomes 0.8 × 0.75 = 0.6.
    const share = random();
    for (let i = 0; i < 4; i++) startColor[i]! *= mix(color.constantMin![i]!, color.constantMax![i]!, share);
  }
}

function drawSize(system: ShurikenParticleSystem2, random: () => number): void {
  const { startSize } = ShurikenParticleData2;
  const isRandom = system.startSizeType === Kind.TwoConstants;
  if (system.threeDStartSize) {
    const { startSizeConstantMinSeparate: low, startSizeConstantMaxSeparate: high } = system;
    if (isRandom) mixAll(startSize, low, high, random());
    else startSize.set(system.startSizeConstantSeparate);
  } else {
    startSize.fill(
      isRandom ? mix(system.startSizeConstantMin, system.startSizeConstantMax, random()) : system.startSizeConstant,
    );
  }
  const size = system.sizeOverLifetime?.enable ? system.sizeOverLifetime.size : undefined;
  if (size?._type !== 1) return;
  // A missing limit counts as 1, which leaves the size as it was. The same factor goes to all
  // three axes, so proportions are kept.
  const share = mix(size.constantMin ?? 1, size.constantMax ?? 1, random());
  for (let i = 0; i < 3; i++) startSize[i]! *= share;
}

function drawRotation(system: ShurikenParticleSystem2, random: () => number): void {
  const { startRotation } = ShurikenParticleData2;
  const isRandom = system.startRotationType === Kind.TwoConstants;
  // The record still holds the last particle's angles, and a single angle sets only the first
  // entry, so the others must be cleared here.
  startRotation.fill(0);
  if (system.threeDStartRotation) {
    const { startRotationConstantMinSeparate: low, startRotationConstantMaxSeparate: high } = system;
    if (isRandom) mixAll(startRotation, low, high, random());
    else startRotation.set(system.startRotationConstantSeparate);
    // The mix above writes just three entries, which leaves this one for the mark that all three
    // angles count.
    startRotation[3] = 1;
  } else {
    const { startRotationConstantMin: low, startRotationConstantMax: high, startRotationConstant: even } = system;
    startRotation[0] = isRandom ? mix(low, high, random()) : even;
  }
  // With 0 no random number is drawn. With 0.3 about three in ten particles turn the other way,
  // and with 1 all do, since random numbers stay below 1.
  if (system.randomizeRotationDirection > 0 && random() < system.randomizeRotationDirection) {
    // Stops before the fourth entry, which is a mark and not an angle.
    for (let i = 0; i < 3; i++) startRotation[i] = -startRotation[i]!;
  }
}

/** The first picture of a sheet; curves go on from there. */
function drawPicture(system: ShurikenParticleSystem2): void {
  const sheet = system.textureSheetAnimation?.enable ? system.textureSheetAnimation : undefined;
  if (!sheet) {
    // Without a sheet the picture is the whole texture: full width and height, from the corner 0,
    // 0.
    ShurikenParticleData2.startUVInfo.set([1, 1, 0, 0]);
    return;
  }
  const { tiles, frame, startFrame } = sheet;
  const first = Math.floor(drawFrame(system, frame) + drawFrame(system, startFrame));
  // Pictures are counted along the rows and start again after the last. On a 4 by 2 sheet, number
  // 9 gives column 1 and row 2 % 2 = 0, the same as number 1.
  const [column, row] = [first % tiles.x, Math.floor(first / tiles.x) % tiles.y];
  ShurikenParticleData2.startUVInfo.set([1 / tiles.x, 1 / tiles.y, column / tiles.x, row / tiles.y]);
}
function drawFrame(system: ShurikenParticleSystem2, frame?: Frame): number {
  // Types other than the two constant ones add nothing to the first picture.
  if (frame?._type === Kind.Constant) return frame.constant ?? 0;
  if (frame?._type !== Kind.TwoConstants) return 0;
  // Uses a seed of its own, so a random picture doesn't shift the other start values.
  return mix(frame.constantMin ?? 0, frame.constantMax ?? 0, system.random(Seed.TextureSheet));
}
