import type { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from '#engine/world/BaseTexture';
import type { Material } from '#engine/world/Material';
import { Shader3D } from '#engine/world/Shader3D';

interface ExportedNames {
  texture?: string;
  number?: string;
  vector4?: string;
}

/** Members of a material that carry the name of the shader value they set, as material files write them. */
export class MatGFun {
  /** Other types than these define nothing. */
  static addGetterSetter(obj: Material, proName: string, type: 'texture' | 'number' | 'vector4'): void {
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

  /** Gives all materials of a class the members of these names, which are separated by spaces. */
  static addExported(type: { prototype: Material }, names: ExportedNames): void {
    for (const kind of ['texture', 'number', 'vector4'] as const) {
      for (const name of names[kind]?.split(/\s+/) ?? []) MatGFun.addGetterSetter(type.prototype, name, kind);
    }
  }
}

/** Pictures that can only be set: once there was one, its variant of the shader stays. */
export function defineLastingTextures(type: { prototype: Material }, defines: Readonly<Record<string, string>>): void {
  for (const name in defines) {
    const id = Shader3D.propertyNameToID(name);
    const define = Shader3D.getDefineByName(defines[name]!);
    Object.defineProperty(type.prototype, name, {
      configurable: true,
      set(this: Material, texture: BaseTexture | undefined) {
        this._shaderValues.addDefine(define);
        this._shaderValues.setTexture(id, texture);
      },
    });
  }
}
