import type { NodeProps } from './Sprite3D';

type Triple = readonly number[];
type Colour = readonly number[];

/** A value over the life of a particle: up to four keys from 0 to 1. */
export interface Curve {
  key: number;
  value: number;
}
export interface ColourCurve {
  alphas: Curve[];
  rgbs: { key: number; value: Triple }[];
}

/** 0: `constant`, 1: a curve, 2: random between two constants, 3: random between two curves. */
type Kind = 0 | 1 | 2 | 3;

/** What model files say about a particle system. Angles are degrees. */
export interface ParticleProps extends NodeProps {
  material?: { path: string };
  meshPath?: string;
  /** 0 facing the eye, 1 drawn out along its way, 2 lying, 3 upright, 4 a mesh. */
  renderMode: number;
  stretchedBillboardCameraSpeedScale: number;
  stretchedBillboardSpeedScale: number;
  stretchedBillboardLengthScale: number;
  sortingFudge?: number;

  isPerformanceMode: boolean;
  duration: number;
  looping: boolean;
  prewarm: boolean;
  startDelayType: number;
  startDelay: number;
  startDelayMin: number;
  startDelayMax: number;
  startLifetimeType: Kind;
  startLifetimeConstant: number;
  startLifetimeConstantMin: number;
  startLifetimeConstantMax: number;
  startSpeedType: Kind;
  startSpeedConstant: number;
  startSpeedConstantMin: number;
  startSpeedConstantMax: number;
  threeDStartSize: boolean;
  startSizeType: Kind;
  startSizeConstant: number;
  startSizeConstantMin: number;
  startSizeConstantMax: number;
  startSizeConstantSeparate: Triple;
  startSizeConstantMinSeparate: Triple;
  startSizeConstantMaxSeparate: Triple;
  threeDStartRotation: boolean;
  startRotationType: Kind;
  startRotationConstant: number;
  startRotationConstantMin: number;
  startRotationConstantMax: number;
  startRotationConstantSeparate: Triple;
  startRotationConstantMinSeparate: Triple;
  startRotationConstantMaxSeparate: Triple;
  randomizeRotationDirection: number;
  startColorType: Kind;
  startColorConstant: Colour;
  startColorConstantMin: Colour;
  startColorConstantMax: Colour;
  gravityModifier: number;
  /** 0 in the world, 1 with the emitter. */
  simulationSpace: number;
  simulationSpeed?: number;
  scaleMode: number;
  playOnAwake: boolean;
  maxParticles: number;
  autoRandomSeed?: boolean;
  randomSeed?: number;

  emission?: { emissionRate: number; bursts?: { time: number; min: number; max: number }[]; enable: boolean };
  shape?: ParticleShape;
  velocityOverLifetime?: { velocity: { type: Kind; constant?: Triple }; space: number; enable: boolean };
  colorOverLifetime?: { color: { type: Kind; constant?: Colour; gradient?: ColourCurve }; enable: boolean };
  sizeOverLifetime?: { size: { type: 0; separateAxes: false; gradient: Curve[] }; enable: boolean };
  rotationOverLifetime?: {
    angularVelocity: {
      type: Kind;
      separateAxes: boolean;
      constant?: number;
      constantMin?: number;
      constantMax?: number;
    };
    enable: boolean;
  };
}

/** Where particles start, and that they fly away from its middle or along its axis, which is +z. */
export interface ParticleShape {
  /** 0 ball, 1 half a ball, 2 cone, 3 box, 7 circle. */
  shapeType: number;
  sphereRadius?: number;
  hemiSphereRadius?: number;
  coneAngle?: number;
  coneRadius?: number;
  coneLength?: number;
  boxX?: number;
  boxY?: number;
  boxZ?: number;
  circleRadius?: number;
  /** Degrees of the circle that are used. */
  circleArc?: number;
  randomDirection?: boolean;
  enable: boolean;
}
