/*
 * Brings the values of lamps to the shaders. A lamp joins the scene's set of lights when it
 * becomes active and leaves it when it no longer is. _upload writes its values into shader data
 * under names that depend on its kind and switches that kind on, so lamps of one kind share the
 * same slots and a later upload replaces an earlier one.
 */
import { Color } from 'three/src/math/Color.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderData } from '#engine/world/drawing/ShaderData';
import { type NodeProps, Sprite3D } from './Sprite3D';

interface LightProps extends NodeProps {
  color?: number[];
  intensity?: number;
  range?: number;
  spotAngle?: number;
}

type Kind = 'Direction' | 'Point' | 'Spot';

/** Where the shaders look for the lamp of a kind. */
function slotsOf(kind: Kind) {
  // For the kind Spot, 'Range' becomes u_SpotLightRange, and the define above it SPOTLIGHT.
  const id = (name: string): number => Shader3D.propertyNameToID(`u_${kind}Light${name}`);
  return {
    define: Shader3D.getDefineByName(`${kind.toUpperCase()}LIGHT`),
    color: id('Color'),
    direction: id('Direction'),
    position: id('Position'),
    range: id('Range'),
    spot: id('Spot'),
  };
}
const SLOTS = { Direction: slotsOf('Direction'), Point: slotsOf('Point'), Spot: slotsOf('Spot') };

/** A lamp. Of each kind, the first that is on lights the scene. */
export abstract class LightSprite extends Sprite3D {
  color = new Color(1, 1, 1);
  intensity = 1;
  /** Metres that the light reaches. */
  range = 6;
  /** Degrees of the cone. */
  spotAngle = 30;

  abstract readonly kind: Kind;

  _upload(values: ShaderData): void {
    const { transform } = this;
    // All values are written for each kind, so a direction light also sends a range and a cone.
    const { define, color, direction, position, range, spot } = SLOTS[this.kind];
    values.addDefine(define);
    // Intensity is folded into the colour: 1, 0.5, 0 at intensity 2 is sent as 2, 1, 0. The clone
    // keeps the lamp's own colour unchanged.
    values.set(color, this.color.clone().multiplyScalar(this.intensity).toArray());
    values.set(direction, transform.getForward(new Vector3()).normalize());
    values.set(position, transform.position.clone());
    values.set(range, this.range);
    // The shaders get radians: 30 degrees are sent as about 0.524.
    values.set(spot, (this.spotAngle * Math.PI) / 180);
  }

  override _parse(props: LightProps): void {
    super._parse(props);
    if (props.color) this.color.fromArray(props.color);
    // An intensity of 0 in the file counts; a missing one keeps the present value.
    this.intensity = props.intensity ?? this.intensity;
    this.range = props.range ?? this.range;
    this.spotAngle = props.spotAngle ?? this.spotAngle;
  }

  protected override _onActive(): void {
    this.scene!._lights.add(this);
  }
  protected override _onInActive(): void {
    this.scene?._lights.delete(this);
    // Switches the whole kind off. Another lamp of the same kind switches it on again with its own
    // _upload.
    this.scene?._shaderValues.removeDefine(SLOTS[this.kind].define);
  }

  protected override _cloneTo(copy: Sprite3D, clones: Map<Sprite3D, Sprite3D>): void {
    const { color, intensity, range, spotAngle } = this;
    // The colour is an object, so the copy needs its own; the numbers are copied by value.
    Object.assign(copy, { color: color.clone(), intensity, range, spotAngle });
    super._cloneTo(copy, clones);
  }
}

export class DirectionLight extends LightSprite {
  override readonly kind = 'Direction';
}
export class PointLight extends LightSprite {
  override readonly kind = 'Point';
}
export class SpotLight extends LightSprite {
  override readonly kind = 'Spot';
}
