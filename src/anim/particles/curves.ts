import type { ColourCurve, Curve } from '#engine/world/ParticleProps';

const KEYS = 4;

/** A value over time from 0 to 1, with its keys as the particle programs read them. */
export class NumberCurve {
  readonly _elements = new Float32Array(KEYS * 2);
  readonly max: number;
  private readonly count: number;

  constructor(keys: readonly Curve[] = []) {
    this.count = Math.min(KEYS, keys.length);
    keys.slice(0, KEYS).forEach(({ key, value }, i) => void this._elements.set([key, value], i * 2));
    this.max = Math.max(0, ...keys.map(({ value }) => value));
  }

  at(time: number): number {
    const { _elements: e, count } = this;
    if (!count) return 0;
    for (let i = 0; i < count; i++) {
      const [key, value] = [e[i * 2]!, e[i * 2 + 1]!];
      if (key < time) continue;
      if (!i) return value;
      const [before, from] = [e[i * 2 - 2]!, e[i * 2 - 1]!];
      return from + ((value - from) * (time - before)) / (key - before || 1);
    }
    return e[count * 2 - 1]!;
  }
}

/** Colour and its strength over time. */
export class ColourGradient {
  readonly _rgbElements = new Float32Array(KEYS * 4);
  readonly _alphaElements = new Float32Array(KEYS * 2);

  constructor({ rgbs, alphas }: ColourCurve) {
    rgbs.slice(0, KEYS).forEach(({ key, value }, i) => void this._rgbElements.set([key, ...value], i * 4));
    alphas.slice(0, KEYS).forEach(({ key, value }, i) => void this._alphaElements.set([key, value], i * 2));
  }
}
