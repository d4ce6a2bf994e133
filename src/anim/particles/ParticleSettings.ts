import { GeometryElement } from '#engine/world/drawing/GeometryElement';
import { NumberCurve } from './curves';
import { Kind, type Triple } from './modules';

export const GRAVITY = -9.81;

const ONE: Triple = [1, 1, 1];
const NONE: Triple = [0, 0, 0];
const EMPTY = new NumberCurve();

/** How the particles of a system are born. Seconds, radians, and colours from 0 to 1. */
export abstract class ParticleSettings extends GeometryElement {
  private static names: readonly string[] = [];

  duration = 5;
  looping = true;
  /** These two are kept for the files' sake: no particle depends on them. */
  prewarm = false;
  isPerformanceMode = true;
  startDelayType = 0;
  startDelay = 0;
  startDelayMin = 0;
  startDelayMax = 0;
  startLifetimeType = Kind.Constant;
  startLifetimeConstant = 5;
  startLifeTimeGradient = EMPTY;
  startLifetimeConstantMin = 0;
  startLifetimeConstantMax = 5;
  startLifeTimeGradientMin = EMPTY;
  startLifeTimeGradientMax = EMPTY;
  startSpeedType = Kind.Constant;
  startSpeedConstant = 5;
  startSpeedConstantMin = 0;
  startSpeedConstantMax = 5;
  threeDStartSize = false;
  startSizeType = Kind.Constant;
  startSizeConstant = 1;
  startSizeConstantMin = 0;
  startSizeConstantMax = 1;
  startSizeConstantSeparate = ONE;
  startSizeConstantMinSeparate = NONE;
  startSizeConstantMaxSeparate = ONE;
  threeDStartRotation = false;
  startRotationType = Kind.Constant;
  startRotationConstant = 0;
  startRotationConstantMin = 0;
  startRotationConstantMax = 0;
  startRotationConstantSeparate = NONE;
  startRotationConstantMinSeparate = NONE;
  startRotationConstantMaxSeparate = NONE;
  /** Share of the particles that turn the other way. */
  randomizeRotationDirection = 0;
  startColorType = Kind.Constant;
  startColorConstant: Triple = [1, 1, 1, 1];
  startColorConstantMin: Triple = [0, 0, 0, 0];
  startColorConstantMax: Triple = [1, 1, 1, 1];
  gravityModifier = 0;
  /** 0: particles stay in the world where they were born; 1: they follow the emitter. */
  simulationSpace = 1;
  /** 0 scales by the whole tree above, 1 by the emitter's own scale, 2 only the places of birth. */
  scaleMode = 1;
  playOnAwake = true;
  /** Which template the system was copied from. */
  Type = 0;

  constructor() {
    super();
    if (!ParticleSettings.names.length)
      ParticleSettings.names = Object.keys(this).filter((name) => name !== 'destroyed');
  }

  static is(name: string): boolean {
    return ParticleSettings.names.includes(name);
  }

  /** Seconds that the particle with the longest life may have. */
  get _maxStartLifetime(): number {
    switch (this.startLifetimeType) {
      case Kind.Constant:
        return this.startLifetimeConstant;
      case Kind.Curve:
        return this.startLifeTimeGradient.max;
      case Kind.TwoConstants:
        return Math.max(this.startLifetimeConstantMin, this.startLifetimeConstantMax);
      default:
        return Math.max(this.startLifeTimeGradientMin.max, this.startLifeTimeGradientMax.max);
    }
  }

  protected copySettings(to: ParticleSettings): void {
    const [from, target] = [this, to] as unknown as Record<string, unknown>[];
    for (const name of ParticleSettings.names) target![name] = from![name];
  }
}
