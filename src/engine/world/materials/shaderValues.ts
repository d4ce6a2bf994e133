import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from '#engine/world/drawing/BaseTexture';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderData, ShaderValue } from '#engine/world/drawing/ShaderData';
import type { Material } from './Material';

type MaterialClass = { readonly prototype: Material };

/** Member to name in the shader; a switch, where one is named too, is on while there is a value. */
type Members = Readonly<Record<string, string | readonly [name: string, define: string]>>;

/** Gives a class members that read and write values of its shader. */
export function defineValues(type: MaterialClass, members: Members): void {
  defineMembers(type, members, (values, id, value) => values.set(id, value));
}
/** The same for pictures. */
export function defineTextures(type: MaterialClass, members: Members): void {
  defineMembers(type, members, (values, id, value) => values.setTexture(id, value as BaseTexture | undefined));
}

function defineMembers(
  type: MaterialClass,
  members: Members,
  write: (values: ShaderData, id: number, value: ShaderValue | undefined) => void,
): void {
  for (const member in members) {
    const [name, switched] = [members[member]!].flat();
    const id = Shader3D.propertyNameToID(name!);
    const define = switched ? Shader3D.getDefineByName(switched) : undefined;
    Object.defineProperty(type.prototype, member, {
      configurable: true,
      get(this: Material) {
        return this._shaderValues.values[id];
      },
      set(this: Material, value: ShaderValue | null | undefined) {
        write(this._shaderValues, id, value ?? undefined);
        if (define) this._shaderValues.setDefine(define, !!value);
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
  /** Setting single numbers changes the vector, unless the file keeps values of its own. */
  isApart?: boolean;
  /** The exporter has some axes mirrored. */
  signs?: readonly number[];
  /** A number that is there already sends nothing. */
  sendsChanges?: boolean;
}

/** Vectors that can be set whole or number by number; each number sends the whole vector. */
export function defineVectors(type: MaterialClass, members: Readonly<Record<string, VectorMember>>): void {
  for (const member in members) {
    const { value: name, file, letters, start, isApart, signs, sendsChanges } = members[member]!;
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
          if (sendsChanges && this[stored].getComponent(i) === value) return;
          this[stored].setComponent(i, value * (signs?.[i] ?? 1));
          this[member] = this[stored];
        },
      });
    });
  }
}
