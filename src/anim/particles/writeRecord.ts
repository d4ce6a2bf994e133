import { Quaternion } from 'three/src/math/Quaternion.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Kind } from './modules';
import { Seed, type ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { start } from './startValues';

/** Numbers that tell how a particle was born, in the order in which the programs read them. */
export const RECORD = 44;
export const BIRTH_TIME = 7;
const GRAVITY = -9.81;
const turn = new Quaternion();

const isRandom = (kind: Kind | undefined): boolean => kind === Kind.TwoConstants || kind === Kind.TwoCurves;

/** Chance and the place in the world are written only where something reads them. */
export function writeRecord(
  out: Float32Array,
  system: ShurikenParticleSystem2,
  position: Vector3,
  direction: Vector3,
  time: number,
): void {
  position.toArray(out, 0);
  out[3] = start.lifeTime;
  direction.normalize().toArray(out, 4);
  out[BIRTH_TIME] = time;
  out.set(start.color, 8);
  out.set(start.size, 12);
  out[15] = system.shape?.enable ? 1 : 0;
  out.set(start.rotation, 16);
  out[20] = out[22] = 0;
  out[21] = GRAVITY * system.gravityModifier;
  out[23] = start.speed;

  const { velocityOverLifetime, colorOverLifetime, sizeOverLifetime, rotationOverLifetime } = system;
  const { textureSheetAnimation } = system;
  if (velocityOverLifetime?.enable && isRandom(velocityOverLifetime.velocity.type)) {
    for (let i = 29; i < 32; i++) out[i] = system.random(Seed.Velocity);
  }
  if (colorOverLifetime?.enable && colorOverLifetime.color.type === Kind.TwoCurves) out[25] = system.random(Seed.Color);
  if (sizeOverLifetime?.enable) out[26] = system.random(Seed.Size);
  if (rotationOverLifetime?.enable && isRandom(rotationOverLifetime.angularVelocity!._type)) {
    out[27] = system.random(Seed.Rotation);
  }
  if (textureSheetAnimation?.enable && textureSheetAnimation.frame._type === Kind.TwoCurves) {
    out[28] = system.random(Seed.TextureSheet);
  }

  const { transform, particleRenderer } = system.owner;
  if (system.simulationSpace === 0) {
    transform.position.toArray(out, 32);
    turn.copy(transform.rotation).toArray(out, 36);
  } else if (system.simulationSpace !== 1) {
    throw new Error('ShurikenParticleMaterial2: SimulationSpace value is invalid.');
  }
  out.set([system.simulationSpace, system.scaleMode, particleRenderer.renderMode, system.index], 40);
}
