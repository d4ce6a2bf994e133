import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';

export enum KeyframeType {
  Float = 0,
  Position = 1,
  Rotation = 2,
  Scale = 3,
  RotationEuler = 4,
}
export type KeyframeValue = number | Vector3 | Quaternion;

/** Numbers of one key; keys of a single number also carry the slopes before and behind them. */
export const KEY_NUMBERS: Record<KeyframeType, number> = { 0: 3, 1: 3, 2: 4, 3: 3, 4: 3 };

const from = new Quaternion();
const to = new Quaternion();
const from3 = new Vector3();

/** How one property of one object changes during a clip. */
export class KeyframeNode {
  constructor(
    readonly type: KeyframeType,
    /** Names from the animated object down to the owner of the property. */
    readonly ownerPath: readonly string[],
    /** The component that has the property; empty for the object itself. */
    readonly propertyOwner: string,
    readonly _propertys: readonly string[],
    /** Seconds. */
    readonly times: Float32Array,
    readonly values: Float32Array,
  ) {}

  createValue(): KeyframeValue {
    if (this.type === KeyframeType.Float) return 0;
    return this.type === KeyframeType.Rotation ? new Quaternion() : new Vector3();
  }

  /** The value at a moment: vectors are written into `out`. `hint` is the key found last time. */
  evaluate(seconds: number, out: KeyframeValue, hint = 0): { value: KeyframeValue; key: number } {
    const { times, values, type } = this;
    const last = times.length - 1;
    let key = times[hint]! <= seconds ? hint : 0;
    while (key < last && times[key + 1]! <= seconds) key++;
    const next = Math.min(key + 1, last);
    const span = times[next]! - times[key]!;
    const share = span ? Math.min(1, Math.max(0, (seconds - times[key]!) / span)) : 0;
    result.key = key;
    result.value = out;
    if (type === KeyframeType.Float) result.value = curve(values, key, next, span, share);
    else if (type === KeyframeType.Rotation) {
      from.fromArray(values, key * 4);
      (out as Quaternion).copy(from).slerp(to.fromArray(values, next * 4), share);
    } else {
      from3.fromArray(values, key * 3);
      (out as Vector3)
        .fromArray(values, next * 3)
        .sub(from3)
        .multiplyScalar(share)
        .add(from3);
    }
    return result;
  }
}
const result = { value: 0 as KeyframeValue, key: 0 };

/** Interpolates smoothly between two keys with their slopes. */
function curve(values: Float32Array, key: number, next: number, span: number, t: number): number {
  const a = values[key * 3]!;
  const b = values[next * 3]!;
  const out = values[key * 3 + 2]! * span;
  const into = values[next * 3 + 1]! * span;
  if (!Number.isFinite(out) || !Number.isFinite(into)) return a; // a steep step holds its value until the next key
  const t2 = t * t;
  const t3 = t2 * t;
  return a * (2 * t3 - 3 * t2 + 1) + out * (t3 - 2 * t2 + t) + into * (t3 - t2) + b * (3 * t2 - 2 * t3);
}
