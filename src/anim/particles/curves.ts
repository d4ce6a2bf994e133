import type { ColourCurve, Curve } from '#engine/world/effects/ParticleProps';

const KEYS = 4;

/** The programs can't read beyond the last key, so its value is repeated at the end. */
function upToEnd<T>(keys: readonly { key: number; value: T }[]): readonly { key: number; value: T }[] {
  const used = keys.slice(0, KEYS);
  const last = used.at(-1);
  return last && last.key < 1 && used.length < KEYS ? [...used, { key: 1, value: last.value }] : used;
}

/** A value over time from 0 to 1, with its keys as the particle programs read them. */
export class NumberCurve {
  readonly _elements = new Float32Array(KEYS * 2);
  /** The keys' lowest and highest values. */
  readonly min: number;
  readonly max: number;
  private readonly count: number;

  constructor(keys: readonly Curve[] = []) {
    const used = upToEnd(keys);
    this.count = used.length;
    used.forEach(({ key, value }, i) => void this._elements.set([key, value], i * 2));
    const values = used.length ? used.map(({ value }) => value) : [0];
    this.min = Math.min(...values);
    this.max = Math.max(...values);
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
    upToEnd(rgbs).forEach(({ key, value }, i) => void this._rgbElements.set([key, ...value], i * 4));
    upToEnd(alphas).forEach(({ key, value }, i) => void this._alphaElements.set([key, value], i * 2));
  }
}
