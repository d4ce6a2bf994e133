import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Transform3D } from '#engine/world/scene/Transform3D';
import { type KeyframeNode, KeyframeType, type KeyframeValue } from './KeyframeNode';

const turn = new Quaternion();
const mixedTurn = new Quaternion();
const vector = new Vector3();

/** A property of a model that a node of a clip moves. */
export class KeyframeNodeOwner {
  /** The value before any clip has changed it. */
  private readonly defaultValue: KeyframeValue;

  constructor(
    private readonly node: KeyframeNode,
    private readonly propertyOwner: object,
    defaultValue?: KeyframeValue,
  ) {
    this.defaultValue = defaultValue ?? this.copyValue();
  }
  /** The same property of a copy of the model. */
  of(propertyOwner: object): KeyframeNodeOwner {
    return new KeyframeNodeOwner(this.node, propertyOwner, this.defaultValue);
  }

  copyValue(): KeyframeValue {
    const { value } = this;
    return typeof value === 'number' ? value : value.clone();
  }

  /**
   * Applies a value with a weight. The first layer mixes it with the original value, further ones with the result so
   * far.
   */
  apply(aim: KeyframeValue, additive: boolean, weight: number, isFirstLayer: boolean): void {
    if (isFirstLayer && !additive) {
      this.value = aim;
      return;
    }
    const from = isFirstLayer ? this.defaultValue : this.value;
    if (typeof aim === 'number') this.value = (from as number) + weight * (additive ? aim : aim - (from as number));
    else if (aim instanceof Quaternion) {
      const base = from as Quaternion;
      this.value = mixedTurn.copy(base).slerp(additive ? turn.copy(base).multiply(aim) : aim, weight);
    } else {
      vector.copy(from as Vector3);
      this.value = additive ? vector.addScaledVector(aim, weight) : vector.lerp(aim, weight);
    }
  }

  /** a switch instead of names: this runs for every bone of every figure */
  private get value(): KeyframeValue {
    const target = this.propertyOwner as Transform3D;
    switch (this.node.type) {
      case KeyframeType.Position:
        return target.localPosition;
      case KeyframeType.Rotation:
        return target.localRotation;
      case KeyframeType.Scale:
        return target.localScale;
      case KeyframeType.RotationEuler:
        return target.localRotationEuler;
      default:
        return (this.holder?.[this.node._propertys.at(-1)!] as number) ?? 0;
    }
  }
  private set value(value: KeyframeValue) {
    const target = this.propertyOwner as Transform3D;
    const { type, _propertys } = this.node;
    if (type === KeyframeType.Rotation) target.localRotation = value as Quaternion;
    else if (type === KeyframeType.Position) target.localPosition = value as Vector3;
    else if (type === KeyframeType.Scale) target.localScale = value as Vector3;
    else if (type === KeyframeType.RotationEuler) target.localRotationEuler = value as Vector3;
    else if (this.holder) this.holder[_propertys.at(-1)!] = value;
  }

  /** The object that holds the property at the end of the path. */
  private get holder(): Record<string, unknown> | undefined {
    const { _propertys } = this.node;
    let at = this.propertyOwner as Record<string, unknown> | undefined;
    for (let i = 0; i < _propertys.length - 1; i++) at = at?.[_propertys[i]!] as Record<string, unknown> | undefined;
    return at;
  }
}
