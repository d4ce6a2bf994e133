/*
 * Turns the parsed document of a material into an instance of its registered class. Plain
 * properties are assigned first, then textures already held by the loader, vectors and defines, so
 * that setters of the class can pass them on to the shader values. Nothing is loaded here: whoever
 * calls must have the textures ready under the same paths as in the document.
 */
import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { ClassUtils } from '#engine/world/ClassUtils';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { Material } from '#engine/world/materials/Material';
import { type LoadOptions, WorldLoader } from '#engine/world/WorldLoader';

export interface MaterialData {
  version: string;
  props: {
    type: string;
    name?: string;
    textures?: (LoadOptions & { name: string; path?: string })[];
    vectors?: { name: string; value: number[] }[];
    defines?: string[];
    [property: string]: unknown;
  };
}

/** Makes the material that a document describes; its textures must be loaded. */
export function readMaterial({ props }: MaterialData): Material {
  const { type, textures = [], vectors = [], defines = [], ...others } = props;
  const Type = ClassUtils.getRegClass(type) as (new () => Material) | undefined;
  if (!Type) throw new Error(`the material ${type} is unknown`);
  const material = new Type();
  const set = material as unknown as Record<string, unknown>;
  // Assigning runs setters: renderMode, for one, sets the queue that is compared further down.
  for (const name in others) set[name] = others[name];
  let isWhole = true;
  for (const { name, path } of textures) {
    // An entry without a path doesn't count as a missing texture.
    if (!path) continue;
    set[name] = WorldLoader.getRes(path);
    isWhole &&= !!set[name];
  }
  for (const { name, value } of vectors) set[name] = toVector(value);
  for (const name of defines) material._shaderValues.addDefine(Shader3D.getDefineByName(name));
  // without its texture a solid object is shown all the same, but a flame would be a square: it is hidden
  if (!isWhole && material.renderQueue >= Material.RENDERQUEUE_TRANSPARENT) {
    // An additive UnlitMaterial has queue 3000 and loses its passes; a cutout one, at 2450, never
    // gets here.
    for (let pass = 0; pass < material.getPassNum(); pass++) material.setRenderPass(pass, false);
  }
  return material;
}

function toVector(value: number[]): Vector2 | Vector3 | Vector4 {
  if (value.length === 2) return new Vector2().fromArray(value);
  return value.length === 3 ? new Vector3().fromArray(value) : new Vector4().fromArray(value);
}
