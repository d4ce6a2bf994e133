import type { NodeProps } from '#engine/world/scene/Sprite3D';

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

type Curves = Partial<
  Record<`gradient${'' | 'Min' | 'Max' | 'X' | 'Y' | 'Z' | `${'X' | 'Y' | 'Z'}${'Min' | 'Max'}`}`, Curve[]>
>;

/** What model files say about a particle system. Angles are degrees. What is left out stays as usual. */
export interface ParticleProps extends NodeProps {
  material?: { path: string };
  meshPath?: string;
  /** 0 facing the eye, 1 drawn out along its way, 2 lying, 3 upright, 4 a mesh. */
  renderMode?: number;
  stretchedBillboardCameraSpeedScale?: number;
  stretchedBillboardSpeedScale?: number;
  stretchedBillboardLengthScale?: number;
  sortingFudge?: number;

  /** Seconds. */
  duration?: number;
  looping?: boolean;
  prewarm?: boolean;
  isPerformanceMode?: boolean;
  startDelayType?: 0 | 1;
  startDelay?: number;
  startDelayMin?: number;
  startDelayMax?: number;
  startLifetimeType?: Kind;
  startLifetimeConstant?: number;
  startLifetimeConstantMin?: number;
  startLifetimeConstantMax?: number;
  startLifetimeGradient?: Curve[];
  startLifetimeGradientMin?: Curve[];
  startLifetimeGradientMax?: Curve[];
  startSpeedType?: Kind;
  startSpeedConstant?: number;
  startSpeedConstantMin?: number;
  startSpeedConstantMax?: number;
  threeDStartSize?: boolean;
  startSizeType?: Kind;
  startSizeConstant?: number;
  startSizeConstantMin?: number;
  startSizeConstantMax?: number;
  startSizeConstantSeparate?: Triple;
  startSizeConstantMinSeparate?: Triple;
  startSizeConstantMaxSeparate?: Triple;
  threeDStartRotation?: boolean;
  startRotationType?: Kind;
  startRotationConstant?: number;
  startRotationConstantMin?: number;
  startRotationConstantMax?: number;
  startRotationConstantSeparate?: Triple;
  startRotationConstantMinSeparate?: Triple;
  startRotationConstantMaxSeparate?: Triple;
  randomizeRotationDirection?: number;
  startColorType?: Kind;
  startColorConstant?: Colour;
  startColorConstantMin?: Colour;
  startColorConstantMax?: Colour;
  gravityModifier?: number;
  /** 0 in the world, 1 with the emitter. */
  simulationSpace?: number;
  simulationSpeed?: number;
  /** 0 scales by the whole tree above, 1 by the emitter's own scale, 2 only the places of birth. */
  scaleMode?: number;
  playOnAwake?: boolean;
  maxParticles?: number;
  autoRandomSeed?: boolean;
  randomSeed?: number;

  emission?: { emissionRate: number; bursts?: { time: number; min: number; max: number }[]; enable: boolean };
  shape?: ParticleShape;
  velocityOverLifetime?: {
    velocity: Curves & { type: Kind; constant?: Triple; constantMin?: Triple; constantMax?: Triple };
    /** 0 turns with the emitter, 1 stays with the world. */
    space: number;
    enable: boolean;
  };
  colorOverLifetime?: {
    color: {
      type: Kind;
      constant?: Colour;
      constantMin?: Colour;
      constantMax?: Colour;
      gradient?: ColourCurve;
      gradientMin?: ColourCurve;
      gradientMax?: ColourCurve;
    };
    enable: boolean;
  };
  sizeOverLifetime?: {
    /** 0 a curve, 1 random between two constants, 2 random between two curves. */
    size: Curves & { type: 0 | 1 | 2; separateAxes: boolean; constantMin?: number; constantMax?: number };
    enable: boolean;
  };
  rotationOverLifetime?: {
    /** Each second. */
    angularVelocity: Curves & {
      type: Kind;
      separateAxes: boolean;
      constant?: number;
      constantMin?: number;
      constantMax?: number;
      constantSeparate?: Triple;
      constantMinSeparate?: Triple;
      constantMaxSeparate?: Triple;
    };
    enable: boolean;
  };
  textureSheetAnimation?: {
    /** Columns and rows. */
    tiles: readonly [number, number];
    cycles: number;
    startFrame?: FrameProps;
    frame: FrameProps & { overTime?: Curve[]; overTimeMin?: Curve[]; overTimeMax?: Curve[] };
    enable: boolean;
  };
}

interface FrameProps {
  type: Kind;
  constant?: number;
  constantMin?: number;
  constantMax?: number;
}

/** Where particles start, and that they fly away from its middle or along its axis, which is +z. */
export interface ParticleShape {
  /** 0 ball, 1 half a ball, 2 cone, 3 box, 7 circle. */
  shapeType: number;
  sphereRadius?: number;
  sphereEmitFromShell?: boolean;
  hemiSphereRadius?: number;
  hemiSphereEmitFromShell?: boolean;
  /** Degrees between the axis and the cone's side. */
  coneAngle?: number;
  coneRadius?: number;
  coneLength?: number;
  /** 0 from its floor, 1 from the edge of its floor, 2 from anywhere within, 3 from its side. */
  coneEmitType?: number;
  boxX?: number;
  boxY?: number;
  boxZ?: number;
  circleRadius?: number;
  /** Degrees of the circle that are used. */
  circleArc?: number;
  circleEmitFromEdge?: boolean;
  randomDirection?: boolean;
  enable: boolean;
}
