import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from './BaseTexture';
import type { Material } from './Material';
import { Shader3D } from './Shader3D';
import type { ShaderValue } from './ShaderData';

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

interface VectorMember {
  /** Name in the shader. */
  value: string;
  /** Material files carry the vector number by number under this name and a letter: `_ColorR`, `_ColorG` ... */
  file: string;
  letters: 'RGBA' | 'XYZW' | 'UV';
  start: readonly number[];
  /** Numbers from files go on from the latest vector, unless they keep one of their own. */
  isApart?: boolean;
  /** The exporter counts some axes the other way. */
  signs?: readonly number[];
}

/** Vectors that can be set whole or number by number; each number sends the whole vector. */
export function defineVectors(type: MaterialClass, members: Readonly<Record<string, VectorMember>>): void {
  for (const member in members) {
    const { value: name, file, letters, start, isApart, signs } = members[member]!;
    const id = Shader3D.propertyNameToID(name);
    const stored = `_${member}`;
    type Holder = Material & Record<string, Vector2 | Vector4>;
    Object.defineProperty(type.prototype, member, {
      configurable: true,
      get(this: Material) {
        return this._shaderValues.values[id];
      },
      set(this: Holder, value: Vector2 | Vector4) {
        if (!isApart) this[stored] = value;
        this._shaderValues.set(id, value);
      },
    });
    [...letters].forEach((letter, i) => {
      Object.defineProperty(type.prototype, file + letter, {
        configurable: true,
        set(this: Holder, value: number) {
          this[stored] ??= start.length === 2 ? new Vector2().fromArray(start) : new Vector4().fromArray(start);
          this[stored].setComponent(i, value * (signs?.[i] ?? 1));
          this[member] = this[stored];
        },
      });
    });
  }
}
