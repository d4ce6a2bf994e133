/** What changes particles while they live. A system notices a change when the module is assigned to it anew. */
import type { ParticleProps } from '#engine/world/ParticleProps';
import { ColourGradient, NumberCurve } from './curves';

export type Triple = readonly number[];

/** How a value is given. */
export enum Kind {
  Constant,
  Curve,
  TwoConstants,
  TwoCurves,
}

interface Axes {
  gradientX: NumberCurve;
  gradientY: NumberCurve;
  gradientZ: NumberCurve;
  gradientXMin: NumberCurve;
  gradientYMin: NumberCurve;
  gradientZMin: NumberCurve;
  gradientXMax: NumberCurve;
  gradientYMax: NumberCurve;
  gradientZMax: NumberCurve;
}
interface Curves extends Axes {
  gradient: NumberCurve;
  gradientMin: NumberCurve;
  gradientMax: NumberCurve;
}

export interface VelocityOverLifetime {
  enable: boolean;
  /** 0: turns with the emitter. */
  space: number;
  velocity: Partial<Axes> & { type: Kind; constant?: Triple; constantMin?: Triple; constantMax?: Triple };
}
export interface ColorOverLifetime {
  enable: boolean;
  color: {
    type: Kind;
    constant?: Triple;
    constantMin?: Triple;
    constantMax?: Triple;
    gradient?: ColourGradient;
    gradientMin?: ColourGradient;
    gradientMax?: ColourGradient;
  };
}
export interface SizeOverLifetime {
  enable: boolean;
  /** 0 a curve, 1 between two constants, 2 between two curves. */
  size: Partial<Curves> & { _type: number; _separateAxes: boolean; constantMin?: number; constantMax?: number };
}
export interface RotationOverLifetime {
  enable: boolean;
  /** Radians a second. */
  angularVelocity?: Partial<Curves> & {
    _type: Kind;
    _separateAxes: boolean;
    constant?: number;
    constantMin?: number;
    constantMax?: number;
    constantSeparate?: Triple;
    constantMinSeparate?: Triple;
    constantMaxSeparate?: Triple;
  };
}
export interface TextureSheetAnimation {
  enable: boolean;
  tiles: { x: number; y: number };
  cycles: number;
  /** Number of the picture over time. */
  frame: {
    _type: Kind;
    constant?: number;
    constantMin?: number;
    constantMax?: number;
    frameOverTimeData?: NumberCurve;
    frameOverTimeDataMin?: NumberCurve;
    frameOverTimeDataMax?: NumberCurve;
  };
}

export const radians = (degrees: number): number => (degrees * Math.PI) / 180;

type Document = Readonly<Record<string, unknown>>;

const isColour = (value: unknown): value is ConstructorParameters<typeof ColourGradient>[0] =>
  typeof value === 'object' && value !== null && 'rgbs' in value;

/** Turns the curves of a module's document into what the programs read; angles, where it holds some, into radians. */
function read(document: Document, areAngles = false): Document {
  const turn = (value: unknown): unknown => {
    if (isColour(value)) return new ColourGradient(value);
    if (Array.isArray(value) && typeof value[0] === 'object') {
      return new NumberCurve(value.map(({ key, value: at }) => ({ key, value: areAngles ? radians(at) : at })));
    }
    if (!areAngles) return value;
    return Array.isArray(value) ? value.map(radians) : typeof value === 'number' ? radians(value) : value;
  };
  return Object.fromEntries(Object.entries(document).map(([name, value]) => [name, turn(value)]));
}

export function readVelocity({ enable, space, velocity }: NonNullable<ParticleProps['velocityOverLifetime']>) {
  return { enable, space, velocity: read(velocity) } as unknown as VelocityOverLifetime;
}
export function readColor({ enable, color }: NonNullable<ParticleProps['colorOverLifetime']>) {
  return { enable, color: read(color) } as unknown as ColorOverLifetime;
}
export function readSize({ enable, size }: NonNullable<ParticleProps['sizeOverLifetime']>) {
  const { type, separateAxes, ...values } = size;
  return { enable, size: { ...read(values), _type: type, _separateAxes: separateAxes } } as SizeOverLifetime;
}
export function readRotation({ enable, angularVelocity }: NonNullable<ParticleProps['rotationOverLifetime']>) {
  const { type, separateAxes, ...values } = angularVelocity;
  // two curves an axis were never written
  const isKnown = !(type === Kind.TwoCurves && separateAxes);
  const turn = isKnown ? { ...read(values, true), _type: type, _separateAxes: separateAxes } : undefined;
  return { enable, angularVelocity: turn } as RotationOverLifetime;
}
