/*
 * Packs what is known of a particle at its birth into the first 44 numbers of an array, each at a
 * fixed index. Part of it comes from the arguments and the system, the rest from a shared start
 * record, which must hold this particle's values when writeRecord is called. Slots whose condition
 * fails keep what the array held before.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Kind } from './modules';
import type { ParticleInfo } from './ParticleInfo';
import { GRAVITY } from './ParticleSettings';
import { Seed } from './Rand';
import { ShurikenParticleData2 as start } from './ShurikenParticleData2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** Numbers that tell how a particle was born, in the order in which the programs read them. */
export const RECORD = 44;
export const BIRTH_TIME = 7;
/** The programs treat an earlier time as an empty slot. */
const EARLIEST = 0.0011;

/**
 * Both kinds lie between two bounds, so each particle needs its own share; an undefined kind
 * counts as not random.
 */
const isRandom = (kind: Kind | undefined): boolean => kind === Kind.TwoConstants || kind === Kind.TwoCurves;

/** Random values and the place in the world are only written when something reads them. */
export function writeRecord(
  out: Float32Array,
  system: ShurikenParticleSystem2,
  { startTimes, leftTimes }: ParticleInfo,
  position: Vector3,
  direction: Vector3,
): void {
  position.toArray(out, 0);
  out[3] = leftTimes;
  // Normalizes the caller's vector in place, so its length is lost; the speed has a slot of its
  // own, 23.
  direction.normalize().toArray(out, 4);
  // A particle born at 0 is written as 0.0011.
  out[BIRTH_TIME] = Math.max(EARLIEST, startTimes);
  out.set(start.startColor, 8);
  out.set(start.startSize, 12);
  out[15] = system.shape?.enable ? 1 : 0;
  out.set(start.startRotation, 16);
  out[20] = out[22] = 0;
  out[21] = GRAVITY * system.gravityModifier;
  out[23] = start.startSpeed;

  const { velocityOverLifetime, colorOverLifetime, sizeOverLifetime, rotationOverLifetime } = system;
  const { textureSheetAnimation } = system;
  if (velocityOverLifetime?.enable && isRandom(velocityOverLifetime.velocity.type)) {
    for (let i = 29; i < 32; i++) out[i] = system.random(Seed.Velocity);
  }
  // Unlike velocity and rotation, colour gets no random number here for two constants.
  if (colorOverLifetime?.enable && colorOverLifetime.color.type === Kind.TwoCurves) out[25] = system.random(Seed.Color);
  if (sizeOverLifetime?.enable) out[26] = system.random(Seed.Size);
  if (rotationOverLifetime?.enable && isRandom(rotationOverLifetime.angularVelocity!._type)) {
    out[27] = system.random(Seed.Rotation);
  }
  if (textureSheetAnimation?.enable && textureSheetAnimation.frame._type === Kind.TwoCurves) {
    out[28] = system.random(Seed.TextureSheet);
  }

  // Space 0 fills slots 32 to 39, space 1 leaves them alone. Any other value throws, when the
  // slots before are already written.
  if (system.simulationSpace === 0) {
    out.set(start.simulationWorldPostion, 32);
    out.set(start.simulationWorldRotation, 36);
  } else if (system.simulationSpace !== 1) {
    throw new Error('ShurikenParticleMaterial2: SimulationSpace value is invalid.');
  }
  out[40] = system.simulationSpace;
  out[41] = system.scaleMode;
  out[42] = system.owner.particleRenderer.renderMode;
  out[43] = system.index;
}
