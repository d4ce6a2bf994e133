import type { Matrix4 } from 'three/src/math/Matrix4.js';
import type { Vector2 } from 'three/src/math/Vector2.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import type { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from './BaseTexture';
import { DefineDatas } from './DefineDatas';
import type { ShaderDefine } from './ShaderDefine';

type Vector = Vector2 | Vector3 | Vector4;
export type ShaderValue = number | boolean | Vector | Matrix4 | BaseTexture | Float32Array | readonly number[];

/** The values and switches that one owner (scene, camera, material or single sprite) hands to the shaders. */
export class ShaderData {
  /** Values by property id; an empty one is sent as 0. */
  readonly values: (ShaderValue | undefined)[] = [];
  readonly defines = new DefineDatas();
  /** Goes up with every change, so that programs know whether they have the latest values. */
  version = 0;

  set(id: number, value: ShaderValue | undefined): void {
    this.values[id] = value;
    this.version++;
  }

  getNumber(id: number): number {
    return (this.values[id] as number) ?? 0;
  }
  getVector2(id: number): Vector2 {
    return this.values[id] as Vector2;
  }
  getTexture(id: number): BaseTexture | undefined {
    return this.values[id] as BaseTexture | undefined;
  }
  /** The data holds its textures: each counts as used once. */
  setTexture(id: number, value: BaseTexture | undefined): void {
    value?._addReference();
    this.getTexture(id)?._removeReference();
    this.set(id, value);
  }

  addDefine(define: ShaderDefine): void {
    this.defines.add(define);
  }
  removeDefine(define: ShaderDefine): void {
    this.defines.remove(define);
  }
  setDefine(define: ShaderDefine, on: boolean): void {
    if (on) this.defines.add(define);
    else this.defines.remove(define);
  }
  hasDefine(define: ShaderDefine): boolean {
    return this.defines.has(define);
  }

  cloneTo(other: ShaderData): void {
    this.values.forEach((value, id) => {
      if (isTexture(value)) other.setTexture(id, value);
      else other.set(id, copy(value));
    });
    this.defines.cloneTo(other.defines);
  }

  /** Releases all textures. */
  destroy(): void {
    for (const value of this.values) if (isTexture(value)) value._removeReference();
    this.values.length = 0;
    this.version++;
  }
}

const isTexture = (value: ShaderValue | undefined): value is BaseTexture =>
  typeof value === 'object' && 'textureSource' in value;

/** Vectors and arrays are changed in place by their owners, so a clone needs its own. */
function copy(value: ShaderValue | undefined): ShaderValue | undefined {
  if (typeof value !== 'object') return value;
  if (value instanceof Float32Array || Array.isArray(value)) return value.slice();
  return 'clone' in value ? (value as Vector3).clone() : value;
}
