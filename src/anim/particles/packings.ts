/** How each module of a system is laid out for the particle programs. */
import type { NumberCurve } from './curves';
import type { Entry } from './EntryPool';
import { Kind } from './modules';
import type { ParticleBatchRender } from './ParticleBatchRender';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/**
 * Ties a module to its fields in the system and to two functions. `code` chooses the formula and
 * `pack` lays out the values for it, so both must tell the same cases apart.
 */
export interface Packing {
  /** The system's fields for the module's entry in the batch, and for "this module was replaced". */
  record: 'velocityLifeIndex' | 'colorLifeIndex' | 'sizeLifeIndex' | 'rotationLifeIndex' | 'textureAnimationFlag';
  flag:
    | '_velocityOverLifetimeChanged'
    | '_colorOverLifetimeChanged'
    | '_sizeOverLifetimeChanged'
    | '_rotationOverLifetimeChanged'
    | '_textureAnimationChanged';
  /** The number of the formula that the programs use. */
  code(system: ShurikenParticleSystem2): number;
  /** Packs the module; the programs find all entries through the first. */
  pack(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[];
}

/**
 * Has to lie outside the formulas' numbers, since 0 is already one of them, for example for a
 * constant velocity.
 */
export const OFF = -1;

/**
 * The curve must exist under this name, as a missing one throws here.
 */
const curve = (batch: ParticleBatchRender, from: object, name: string): Entry =>
  batch.gradientMap.getInfoIndex((from as Record<string, NumberCurve>)[name]!._elements);
/**
 * With the end 'Min' this takes gradientXMin, gradientYMin and gradientZMin, in that order.
 */
const axes = (batch: ParticleBatchRender, from: object, end = ''): Entry[] =>
  ['X', 'Y', 'Z'].map((axis) => curve(batch, from, `gradient${axis}${end}`));
/** Between two curves for each axis. */
const twoAxes = (batch: ParticleBatchRender, from: object, space: number | null): Entry[] =>
  batch.getDoubleDataInfoIndex(axes(batch, from, 'Min'), [...axes(batch, from, 'Max'), space]);
const twoCurves = (batch: ParticleBatchRender, from: object): Entry =>
  batch.getDataInfoIndex(curve(batch, from, 'gradientMin'), curve(batch, from, 'gradientMax'), null, null);

/**
 * In each of the four cases `space` goes last, after the values or entries of the velocity itself.
 */
function velocityOverLifetimeFun(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[] {
  const { velocity, space } = system.velocityOverLifetime!;
  const { type, constant, constantMin, constantMax } = velocity;
  if (type === Kind.Constant) return [batch.getDataInfoIndex(...constant!, space)];
  if (type === Kind.Curve) return [batch.getDataInfoIndex(...axes(batch, velocity), space)];
  if (type === Kind.TwoCurves) return twoAxes(batch, velocity, space);
  // Only Kind.TwoConstants is left here. Two triples don't fit into one entry of four values, so
  // each gets its own in `constMap` and the data entry refers to both.
  const [low, high] = [constantMin!, constantMax!].map((triple) => batch.constMap.getInfoIndex(triple));
  return [batch.getDataInfoIndex(low!, high!, null, space)];
}

/**
 * A gradient takes two entries, colour and strength. One gradient fills the first two places and
 * leaves null in the others; a pair fills all four, the lower one first.
 */
function colorAlphasOverLifeFun(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[] {
  const { type, gradient, gradientMin, gradientMax } = system.colorOverLifetime!.color;
  const both = (type === Kind.Curve ? [gradient!] : [gradientMin!, gradientMax!]).flatMap((each) => [
    batch.colorMap.getInfoIndex(each._rgbElements),
    batch.gradientMap.getInfoIndex(each._alphaElements),
  ]);
  return [batch.getDataInfoIndex(both[0]!, both[1]!, both[2] ?? null, both[3] ?? null)];
}

/**
 * Only types 0 and 2 are laid out here; for type 1 `code` gives OFF.
 */
function sizeOverLifetimeFun(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[] {
  const { size } = system.sizeOverLifetime!;
  const isOne = size._type === 0;
  if (!size._separateAxes) return [isOne ? curve(batch, size, 'gradient') : twoCurves(batch, size)];
  return isOne ? [batch.getDataInfoIndex(...axes(batch, size), null)] : twoAxes(batch, size, null);
}

/**
 * One speed for all axes fits into a single triple, [constant, 0, 0] or [min, max, 0], while
 * separate axes need a whole triple for each limit. The same kind therefore has two layouts, which
 * `code` tells apart by adding 4.
 */
function _rotationOverLifetimeFun(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[] {
  const speed = system.rotationOverLifetime!.angularVelocity!;
  const { constant = 0, constantMin = 0, constantMax = 0, _separateAxes: isApart } = speed;
  switch (speed._type) {
    case Kind.Constant:
      return [batch.constMap.getInfoIndex(isApart ? speed.constantSeparate! : [constant, 0, 0])];
    case Kind.TwoConstants: {
      if (!isApart) return [batch.constMap.getInfoIndex([constantMin, constantMax, 0])];
      const low = batch.constMap.getInfoIndex(speed.constantMinSeparate!);
      return [batch.getDataInfoIndex(low, batch.constMap.getInfoIndex(speed.constantMaxSeparate!), null, null)];
    }
    case Kind.Curve:
      return [isApart ? batch.getDataInfoIndex(...axes(batch, speed), null) : curve(batch, speed, 'gradient')];
    case Kind.TwoCurves:
      return isApart ? twoAxes(batch, speed, null) : [twoCurves(batch, speed)];
  }
}

function _textureAnimationFun(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[] {
  const { frame, tiles, cycles } = system.textureSheetAnimation!;
  const isOne = frame._type === Kind.Curve;
  const first = curve(batch, frame, isOne ? 'frameOverTimeData' : 'frameOverTimeDataMin');
  const second = isOne ? null : curve(batch, frame, 'frameOverTimeDataMax');
  // A sheet of 4 by 2 pictures that comes round once gives [0.25, 0.5, 1]. The first two are the
  // share of the sheet that one picture takes up.
  const sheet = batch.constMap.getInfoIndex([1 / tiles.x, 1 / tiles.y, cycles]);
  return [batch.getDataInfoIndex(first, second, sheet, null)];
}

/** Constant values are written when the particle is created. */
const isCurved = (type: Kind): boolean => type === Kind.Curve || type === Kind.TwoCurves;

/** In the order in which the programs know them. */
export const PACKINGS: readonly Packing[] = [
  {
    record: 'velocityLifeIndex',
    flag: '_velocityOverLifetimeChanged',
    // Unlike colours and sheets, constant velocities have a formula too, so the kind itself is the
    // number.
    code: ({ velocityOverLifetime: module }) => (module?.enable ? module.velocity.type : OFF),
    pack: velocityOverLifetimeFun,
  },
  {
    record: 'colorLifeIndex',
    flag: '_colorOverLifetimeChanged',
    code: ({ colorOverLifetime: module }) => (module?.enable && isCurved(module.color.type) ? module.color.type : OFF),
    pack: colorAlphasOverLifeFun,
  },
  {
    record: 'sizeLifeIndex',
    flag: '_sizeOverLifetimeChanged',
    code({ sizeOverLifetime: module }) {
      if (!module?.enable || module.size._type === 1) return OFF;
      // One curve gives 0, or 1 with separate axes; two curves give 2 or 3. Type 1 must be turned
      // away before this, because its number would be mistaken for one curve an axis.
      return module.size._type + (module.size._separateAxes ? 1 : 0);
    },
    pack: sizeOverLifetimeFun,
  },
  {
    record: 'rotationLifeIndex',
    flag: '_rotationOverLifetimeChanged',
    code({ rotationOverLifetime: module }) {
      // A module can be enabled and still have no speed, as `readRotation` leaves it out for two
      // curves an axis.
      if (!module?.enable || !module.angularVelocity) return OFF;
      // Two constants with separate axes give 2 + 4 = 6.
      return module.angularVelocity._type + (module.angularVelocity._separateAxes ? 4 : 0);
    },
    pack: _rotationOverLifetimeFun,
  },
  {
    record: 'textureAnimationFlag',
    flag: '_textureAnimationChanged',
    code: ({ textureSheetAnimation: module }) =>
      module?.enable && isCurved(module.frame._type) ? module.frame._type : OFF,
    pack: _textureAnimationFun,
  },
];
