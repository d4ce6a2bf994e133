/** Reads what files say about the modules of a particle system. */
import type { ColourCurve, Curve, ParticleProps } from '#engine/world/effects/ParticleProps';
import { ColourGradient, NumberCurve } from './curves';
import {
  ColorOverLifetime2,
  type Frame,
  Kind,
  RotationOverLifetime,
  SizeOverLifetime,
  TextureSheetAnimation,
  VelocityOverLifetime2,
} from './modules';

type Given<K extends keyof ParticleProps> = NonNullable<ParticleProps[K]>;

const isColour = (value: unknown): value is ColourCurve =>
  typeof value === 'object' && value !== null && 'rgbs' in value;
/**
 * An empty list isn't taken for a curve, as it has no first element.
 */
const isCurve = (value: unknown): value is Curve[] => Array.isArray(value) && typeof value[0] === 'object';

/** Numbers, lists of numbers and the values of curves, each times `unit`. */
export function scaled(value: unknown, unit: number): unknown {
  // Colours take no unit. Curves must be recognised before plain lists, because they are lists too
  // and their keys can't be multiplied as numbers.
  if (isColour(value)) return new ColourGradient(value);
  // A key is a time, so only the value takes the unit.
  if (isCurve(value)) return new NumberCurve(value.map((each) => ({ key: each.key, value: each.value * unit })));
  if (Array.isArray(value)) return value.map((each: number) => each * unit);
  return typeof value === 'number' ? value * unit : value;
}
/**
 * Goes one level deep and keeps the names, so these must already be the names of the module's
 * fields; the cast checks nothing.
 */
function values<T>(document: object, unit = 1): T {
  return Object.fromEntries(Object.entries(document).map(([name, value]) => [name, scaled(value, unit)])) as T;
}

export function readVelocity({ enable, space, velocity }: Given<'velocityOverLifetime'>): VelocityOverLifetime2 {
  return Object.assign(new VelocityOverLifetime2(values(velocity)), { enable, space });
}

export function readColor({ enable, color }: Given<'colorOverLifetime'>): ColorOverLifetime2 {
  return Object.assign(new ColorOverLifetime2(values(color)), { enable });
}

export function readSize({ enable, size }: Given<'sizeOverLifetime'>): SizeOverLifetime {
  // The module calls these two `_type` and `_separateAxes`, so they are taken out before the rest
  // is copied by name.
  const { type, separateAxes, ...rest } = size;
  return Object.assign(new SizeOverLifetime({ ...values<object>(rest), _type: type, _separateAxes: separateAxes }), {
    enable,
  });
}

/** `unit` is that of the file's angles, in radians. */
export function readRotation({ enable, angularVelocity }: Given<'rotationOverLifetime'>, unit: number) {
  const { type, separateAxes, ...rest } = angularVelocity;
  // files never contain two curves for an axis
  const isKnown = !(type === Kind.TwoCurves && separateAxes);
  // With a unit of pi / 180, a constant of 180 becomes pi radians a second. Without a speed the
  // module keeps its `enable`, but its `code` among the packings is OFF.
  const speed = isKnown ? { ...values<object>(rest, unit), _type: type, _separateAxes: separateAxes } : undefined;
  return Object.assign(new RotationOverLifetime(speed), { enable });
}

export function readSheet({ enable, tiles, cycles, frame, startFrame }: Given<'textureSheetAnimation'>) {
  // Used for `frame` and `startFrame` alike. Curves that aren't given stay undefined instead of
  // becoming empty ones, and constants pass unchanged, since numbers of pictures have no unit.
  const read = ({ type, overTime, overTimeMin, overTimeMax, ...rest }: typeof frame): Frame => ({
    ...rest,
    _type: type,
    frameOverTimeData: overTime && new NumberCurve(overTime),
    frameOverTimeDataMin: overTimeMin && new NumberCurve(overTimeMin),
    frameOverTimeDataMax: overTimeMax && new NumberCurve(overTimeMax),
  });
  const sheet = new TextureSheetAnimation(read(frame));
  const [x, y] = tiles;
  return Object.assign(sheet, { enable, cycles, tiles: { x, y }, startFrame: startFrame && read(startFrame) });
}
