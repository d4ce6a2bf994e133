import type { BaseTexture } from '#engine/world/drawing/BaseTexture';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderDefine } from '#engine/world/drawing/ShaderDefine';
import type { Material } from '#engine/world/materials/Material';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';

type MaterialClass = { readonly prototype: Material };

type Kind = 'texture' | 'number' | 'vector4';

/** Members of materials that carry the name of the shader value they set, as material files write them. */
export class MatGFun {
  /** Through a prototype, all materials of the class get the member. */
  static addGetterSetter(obj: Material, proName: string, type: Kind): void {
    const define = { texture: defineTextures, number: defineValues, vector4: defineValues }[type];
    define?.({ prototype: obj }, { [proName]: proName });
  }

  /** Names are separated by spaces. */
  static addMembers({ prototype }: MaterialClass, members: Partial<Record<Kind, string>>): void {
    for (const [type, names] of Object.entries(members)) {
      for (const name of names.split(/\s+/)) MatGFun.addGetterSetter(prototype, name, type as Kind);
    }
  }
}

/** Textures that can only be set: their shader variant stays on even when they are removed. */
export function defineLastingTextures(type: MaterialClass, defines: Readonly<Record<string, ShaderDefine>>): void {
  for (const name in defines) {
    const id = Shader3D.propertyNameToID(name);
    const define = defines[name]!;
    Object.defineProperty(type.prototype, name, {
      configurable: true,
      set(this: Material, texture: BaseTexture | null | undefined) {
        this._shaderValues.addDefine(define);
        this._shaderValues.setTexture(id, texture ?? undefined);
      },
    });
  }
}
