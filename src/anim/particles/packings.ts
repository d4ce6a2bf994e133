/** How each module of a system is laid out for the particle programs. */
import type { NumberCurve } from './curves';
import type { Entry } from './EntryPool';
import { Kind } from './modules';
import type { ParticleBatchRender } from './ParticleBatchRender';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

interface Packing {
  /** Name of the module's record. */
  record: string;
  /** Which formula the program takes; below 0 the module is off. */
  code(system: ShurikenParticleSystem2): number;
  pack(batch: ParticleBatchRender, system: ShurikenParticleSystem2): Entry[];
}
type Holder = object;

const OFF = -1;
const curve = (batch: ParticleBatchRender, from: Holder, name: string): Entry =>
  batch.gradientMap.take((from as Record<string, NumberCurve>)[name]!._elements);
const axes = (batch: ParticleBatchRender, from: Holder, end = ''): Entry[] =>
  ['X', 'Y', 'Z'].map((axis) => curve(batch, from, `gradient${axis}${end}`));
/** Between two curves for each axis. */
const twoAxes = (batch: ParticleBatchRender, from: Holder, space: number | null): Entry[] =>
  batch.describeTwice(axes(batch, from, 'Min'), [...axes(batch, from, 'Max'), space]);

export const PACKINGS: readonly Packing[] = [
  {
    record: 'velocityLifeIndex',
    code: ({ velocityOverLifetime: module }) => (module?.enable ? module.velocity.type : OFF),
    pack(batch, system) {
      const { velocity, space } = system.velocityOverLifetime!;
      const { type, constant, constantMin, constantMax } = velocity;
      if (type === Kind.Constant) return [batch.describe(...constant!, space)];
      if (type === Kind.Curve) return [batch.describe(...axes(batch, velocity), space)];
      if (type === Kind.TwoCurves) return twoAxes(batch, velocity, space);
      const [low, high] = [constantMin!, constantMax!].map((triple) => batch.constMap.take(triple));
      return [batch.describe(low!, high!, null, space)];
    },
  },
  {
    record: 'colorLifeIndex',
    code({ colorOverLifetime: module }) {
      const type = module?.enable ? module.color.type : OFF;
      return type === Kind.Curve || type === Kind.TwoCurves ? type : OFF;
    },
    pack(batch, system) {
      const { type, gradient, gradientMin, gradientMax } = system.colorOverLifetime!.color;
      const both = (type === Kind.Curve ? [gradient!] : [gradientMin!, gradientMax!]).flatMap((each) => [
        batch.colorMap.take(each._rgbElements),
        batch.gradientMap.take(each._alphaElements),
      ]);
      return [batch.describe(both[0]!, both[1]!, both[2] ?? null, both[3] ?? null)];
    },
  },
  {
    record: 'sizeLifeIndex',
    code({ sizeOverLifetime: module }) {
      if (!module?.enable || module.size._type === 1) return OFF;
      return module.size._type + (module.size._separateAxes ? 1 : 0);
    },
    pack(batch, system) {
      const { size } = system.sizeOverLifetime!;
      const isOne = size._type === 0;
      if (!size._separateAxes) {
        if (isOne) return [curve(batch, size, 'gradient')];
        return [batch.describe(curve(batch, size, 'gradientMin'), curve(batch, size, 'gradientMax'), null, null)];
      }
      return isOne ? [batch.describe(...axes(batch, size), null)] : twoAxes(batch, size, null);
    },
  },
  {
    record: 'rotationLifeIndex',
    code({ rotationOverLifetime: module }) {
      if (!module?.enable || !module.angularVelocity) return OFF;
      return module.angularVelocity._type + (module.angularVelocity._separateAxes ? 4 : 0);
    },
    pack(batch, system) {
      const speed = system.rotationOverLifetime!.angularVelocity!;
      const { constant = 0, constantMin = 0, constantMax = 0 } = speed;
      const isApart = speed._separateAxes;
      if (speed._type === Kind.Constant) {
        return [batch.constMap.take(isApart ? speed.constantSeparate! : [constant, 0, 0])];
      }
      if (speed._type === Kind.TwoConstants) {
        if (!isApart) return [batch.constMap.take([constantMin, constantMax, 0])];
        const [low, high] = [speed.constantMinSeparate!, speed.constantMaxSeparate!];
        return [batch.describe(batch.constMap.take(low), batch.constMap.take(high), null, null)];
      }
      if (speed._type === Kind.Curve) {
        return [isApart ? batch.describe(...axes(batch, speed), null) : curve(batch, speed, 'gradient')];
      }
      if (isApart) return twoAxes(batch, speed, null);
      return [batch.describe(curve(batch, speed, 'gradientMin'), curve(batch, speed, 'gradientMax'), null, null)];
    },
  },
  {
    record: 'textureAnimationFlag',
    code({ textureSheetAnimation: module }) {
      const type = module?.enable ? module.frame._type : OFF;
      return type === Kind.Curve || type === Kind.TwoCurves ? type : OFF;
    },
    pack(batch, system) {
      const { frame, tiles, cycles } = system.textureSheetAnimation!;
      const isOne = frame._type === Kind.Curve;
      const first = curve(batch, frame, isOne ? 'frameOverTimeData' : 'frameOverTimeDataMin');
      const second = isOne ? null : curve(batch, frame, 'frameOverTimeDataMax');
      return [batch.describe(first, second, batch.constMap.take([1 / tiles.x, 1 / tiles.y, cycles]), null)];
    },
  },
];
