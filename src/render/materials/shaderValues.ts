import type { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from '#engine/world/BaseTexture';
import type { Material } from '#engine/world/Material';
import { Shader3D } from '#engine/world/Shader3D';
import type { ShaderValue } from '#engine/world/ShaderData';

type MaterialClass = { readonly prototype: Material };

/** Gives a class members that read and write values of its shader: member to name in the shader. */
export function defineValues(type: MaterialClass, members: Readonly<Record<string, string>>): void {
  for (const member in members) {
    const id = Shader3D.propertyNameToID(members[member]!);
    Object.defineProperty(type.prototype, member, {
      configurable: true,
      get(this: Material) {
        return this._shaderValues.values[id];
      },
      set(this: Material, value: ShaderValue) {
        this._shaderValues.set(id, value);
      },
    });
  }
}

/** The same for pictures; a switch, where one is named, is on while there is a picture. */
export function defineTextures(
  type: MaterialClass,
  members: Readonly<Record<string, readonly [name: string, define?: string]>>,
): void {
  for (const member in members) {
    const [name, define] = members[member]!;
    const id = Shader3D.propertyNameToID(name);
    const onWithPicture = define ? Shader3D.getDefineByName(define) : undefined;
    Object.defineProperty(type.prototype, member, {
      configurable: true,
      get(this: Material) {
        return this._shaderValues.getTexture(id);
      },
      set(this: Material, texture: BaseTexture | undefined) {
        this._shaderValues.setTexture(id, texture ?? undefined);
        if (!onWithPicture) return;
        if (texture) this._shaderValues.addDefine(onWithPicture);
        else this._shaderValues.removeDefine(onWithPicture);
      },
    });
  }
}

/**
 * Material files carry vectors number by number: `_ColorR`, `_ColorG` ... Each is put into the stored vector, which
 * then goes to the shader whole.
 */
export function defineComponents(
  type: MaterialClass,
  file: string,
  letters: string,
  member: string,
  stored = `_${member}`,
): void {
  [...letters].forEach((letter, i) => {
    Object.defineProperty(type.prototype, file + letter, {
      configurable: true,
      set(this: Material & Record<string, Vector4>, value: number) {
        this[stored]!.setComponent(i, value);
        this[member] = this[stored]!;
      },
    });
  });
}
