/** What changes particles while they live. To change a module, assign it to the system again. */
import type { ColourGradient, NumberCurve } from './curves';

export type Triple = readonly number[];

/** How a value is given. */
export enum Kind {
  Constant,
  Curve,
  TwoConstants,
  TwoCurves,
}

type Axis = 'X' | 'Y' | 'Z';
type Axes = Record<`gradient${Axis}${'' | 'Min' | 'Max'}`, NumberCurve>;
type Curves = Axes & Record<`gradient${'' | 'Min' | 'Max'}`, NumberCurve>;

interface Velocity extends Partial<Axes> {
  type: Kind;
  constant?: Triple;
  constantMin?: Triple;
  constantMax?: Triple;
}
interface Colour {
  type: Kind;
  constant?: Triple;
  constantMin?: Triple;
  constantMax?: Triple;
  gradient?: ColourGradient;
  gradientMin?: ColourGradient;
  gradientMax?: ColourGradient;
}
interface Size extends Partial<Curves> {
  /** 0 a curve, 1 between two constants, 2 between two curves. */
  _type: number;
  _separateAxes: boolean;
  constantMin?: number;
  constantMax?: number;
}
/** Radians a second. */
interface AngularVelocity extends Partial<Curves> {
  _type: Kind;
  _separateAxes: boolean;
  constant?: number;
  constantMin?: number;
  constantMax?: number;
  constantSeparate?: Triple;
  constantMinSeparate?: Triple;
  constantMaxSeparate?: Triple;
}
/** Numbers of pictures. */
export interface Frame {
  _type: Kind;
  constant?: number;
  constantMin?: number;
  constantMax?: number;
  frameOverTimeData?: NumberCurve;
  frameOverTimeDataMin?: NumberCurve;
  frameOverTimeDataMax?: NumberCurve;
}

abstract class LifetimeModule {
  enable = false;

  /** Values are replaced rather than changed, so the copy may have the same. */
  clone(): this {
    return Object.assign(Object.create(Object.getPrototypeOf(this)), this);
  }
}
export class VelocityOverLifetime2 extends LifetimeModule {
  /** 0: turns with the emitter. */
  space = 0;
  constructor(readonly velocity: Velocity) {
    super();
  }
}
export class ColorOverLifetime2 extends LifetimeModule {
  constructor(readonly color: Colour) {
    super();
  }
}
export class SizeOverLifetime extends LifetimeModule {
  constructor(readonly size: Size) {
    super();
  }
}
export class RotationOverLifetime extends LifetimeModule {
  constructor(readonly angularVelocity?: AngularVelocity) {
    super();
  }
}
/** Shows the pictures of a sheet one after the other. */
export class TextureSheetAnimation extends LifetimeModule {
  tiles = { x: 1, y: 1 };
  /** How often the pictures come round in a life. */
  cycles = 1;
  startFrame?: Frame;
  constructor(readonly frame: Frame) {
    super();
  }
}
