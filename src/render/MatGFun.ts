/*
 * Defines accessors on a material so that assigning a property by its shader name writes into that
 * material's own shader values, and reading it fetches the value from there. The type picks which
 * pair of typed calls is used.
 */
import type { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from '#engine/world/BaseTexture';
import type { Material } from '#engine/world/Material';
import { Shader3D } from '#engine/world/Shader3D';

/** Members of a material that carry the name of the shader value they set, as material files write them. */
export class MatGFun {
  /** Other types than these define nothing. */
  static addGetterSetter(obj: Material, proName: string, type: 'texture' | 'number' | 'vector4'): void {
    // Looked up once per definition and kept by both accessors. They are plain functions, not
    // arrows, so `this` is the material being read or written, even when obj is a prototype shared
    // by several.
    const id = Shader3D.propertyNameToID(proName);
    const define = (get: (this: Material) => unknown, set: (this: Material, value: never) => void): void => {
      Object.defineProperty(obj, proName, { configurable: true, get, set });
    };
    if (type === 'texture') {
      define(
        function () {
          return this._shaderValues.getTexture(id);
        },
        function (value: BaseTexture) {
          this._shaderValues.setTexture(id, value);
        },
      );
    } else if (type === 'number') {
      define(
        function () {
          return this._shaderValues.getNumber(id);
        },
        function (value: number) {
          this._shaderValues.setNumber(id, value);
        },
      );
    } else if (type === 'vector4') {
      define(
        function () {
          return this._shaderValues.getVector(id);
        },
        function (value: Vector4) {
          this._shaderValues.setVector(id, value);
        },
      );
    }
  }
}
