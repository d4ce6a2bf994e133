/*
 * Turns lamps into shader values. A lamp joins the scene's `_lights` when it becomes active and
 * leaves them when it stops; `_upload` writes its settings under names built from `kind`, with a
 * define for that kind. The subclasses supply just `kind` and a new lamp of their own class.
 */
import { Color } from 'three/src/math/Color.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Shader3D } from './Shader3D';
import type { ShaderData } from './ShaderData';
import { type NodeProps, Sprite3D } from './Sprite3D';

interface LightProps extends NodeProps {
  color?: number[];
  intensity?: number;
  range?: number;
  spotAngle?: number;
}

/** A lamp. Of each kind, the first that is on lights the scene. */
export abstract class LightSprite extends Sprite3D {
  color = new Color(1, 1, 1);
  intensity = 1;
  /** Metres that the light reaches. */
  range = 6;
  /** Degrees of the cone. */
  spotAngle = 30;

  /** Name of the kind in the shaders. */
  abstract readonly kind: 'Direction' | 'Point' | 'Spot';

  _upload(values: ShaderData): void {
    // A `Point` lamp writes `u_PointLightColor` and the like and adds `POINTLIGHT`, so renaming a
    // kind means renaming these in the shaders.
    const id = (name: string): number => Shader3D.propertyNameToID(`u_${this.kind}Light${name}`);
    const { transform } = this;
    values.addDefine(Shader3D.getDefineByName(`${this.kind.toUpperCase()}LIGHT`));
    // Intensity has no value of its own: colour 1, 0.5, 0 at intensity 2 goes up as 2, 1, 0. The
    // clone keeps `color` itself unscaled.
    values.set(id('Color'), this.color.clone().multiplyScalar(this.intensity).toArray());
    values.setVector3(id('Direction'), transform.getForward(new Vector3()).normalize());
    values.setVector3(id('Position'), transform.position.clone());
    values.setNumber(id('Range'), this.range);
    values.setNumber(id('Spot'), (this.spotAngle * Math.PI) / 180);
  }

  override _parse(props: LightProps): void {
    super._parse(props);
    if (props.color) this.color.fromArray(props.color);
    // Only a missing value keeps the present one, so an intensity of 0 from a file counts.
    this.intensity = props.intensity ?? this.intensity;
    this.range = props.range ?? this.range;
    this.spotAngle = props.spotAngle ?? this.spotAngle;
  }

  protected override _onActive(): void {
    this.scene!._lights.add(this);
  }
  protected override _onInActive(): void {
    this.scene?._lights.delete(this);
    // `_upload` only ever adds the define, so it is taken away here.
    this.scene?._shaderValues.removeDefine(Shader3D.getDefineByName(`${this.kind.toUpperCase()}LIGHT`));
  }

  protected override _cloneTo(copy: Sprite3D, clones: Map<Sprite3D, Sprite3D>): void {
    const { color, intensity, range, spotAngle } = this;
    // `color` is cloned, since with a shared one a change to one lamp would tint the other.
    Object.assign(copy, { color: color.clone(), intensity, range, spotAngle });
    super._cloneTo(copy, clones);
  }
}

export class DirectionLight extends LightSprite {
  override readonly kind = 'Direction';
  override _create(): Sprite3D {
    return new DirectionLight();
  }
}
export class PointLight extends LightSprite {
  override readonly kind = 'Point';
  override _create(): Sprite3D {
    return new PointLight();
  }
}
export class SpotLight extends LightSprite {
  override readonly kind = 'Spot';
  override _create(): Sprite3D {
    return new SpotLight();
  }
}
