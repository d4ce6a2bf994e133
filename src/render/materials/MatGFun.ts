import type { BaseTexture } from '#engine/world/drawing/BaseTexture';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Material } from '#engine/world/materials/Material';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';

type MaterialClass = { readonly prototype: Material };

/** Members of materials that carry the name of the shader value they set, as material files write them. */
export class MatGFun {
  /** Names are separated by spaces. */
  static addGetterSetter(type: MaterialClass, { textures, values }: { textures?: string; values: string }): void {
    if (textures) defineTextures(type, sameNames(textures));
    defineValues(type, sameNames(values));
  }
}

const sameNames = (names: string): Record<string, string> =>
  Object.fromEntries(names.split(/\s+/).map((name) => [name, name]));

/** Textures that can only be set: their shader variant stays on even when they are removed. */
export function defineLastingTextures(type: MaterialClass, defines: Readonly<Record<string, string>>): void {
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
