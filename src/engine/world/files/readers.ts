/** Teaches the loader the files of 3D scenes. */
import { AnimationClip } from '#engine/world/animation/AnimationClip';
import { Animator } from '#engine/world/animation/Animator';
import { ClassUtils } from '#engine/world/ClassUtils';
import type { BaseTexture, FilterMode, WrapMode } from '#engine/world/drawing/BaseTexture';
import { CompressedTexture, isCompressed } from '#engine/world/drawing/CompressedTexture';
import { readCompressed } from '#engine/world/drawing/readCompressed';
import { Texture2D } from '#engine/world/drawing/Texture2D';
import { TextureCube } from '#engine/world/drawing/TextureCube';
import { TrailSprite3D } from '#engine/world/effects/TrailSprite3D';
import { Camera } from '#engine/world/scene/Camera';
import { DirectionLight, PointLight, SpotLight } from '#engine/world/scene/LightSprite';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { type LoadOptions, type Reader, WorldLoader } from '#engine/world/WorldLoader';
import { innerUrl } from './hierarchyUrls';
import { loadInner, readDocument, readHierarchy } from './readHierarchy';
import { type MaterialData, readMaterial } from './readMaterial';
import { readMesh } from './readMesh';
import { Scene3DUtils } from './Scene3DUtils';

// The names come from the classes at run time, so a build that shortens class names would break
// the match with the type names in files.
for (const type of [
  Sprite3D,
  MeshSprite3D,
  SkinnedMeshSprite3D,
  Camera,
  Scene3D,
  Animator,
  DirectionLight,
  PointLight,
  SpotLight,
  TrailSprite3D,
]) {
  ClassUtils.regClass(type.name, type);
}

const hierarchy: Reader = async (url, loading) => {
  const { data } = await readHierarchy(url, loading);
  return Scene3DUtils._createNodeByJson(data);
};

const material: Reader = async (url, loading) => {
  const document = await readDocument<MaterialData>(url, loading);
  // Only the end of the string is tied, so a prefix before MATERIAL:01 or MATERIAL:02 is accepted.
  // Checking here means a refused document costs no request for its pictures.
  if (!/MATERIAL:0[12]$/.test(document.version)) throw new Error(`unknown material version ${document.version}`);
  const textures = (document.props.textures ?? []).filter((texture) => texture.path);
  // The filtered list holds the document's own objects, so this changes the document too.
  // readMaterial later asks the loader for these same paths; with the relative ones it would look
  // under other names than those loaded.
  for (const texture of textures) texture.path = innerUrl(url, texture.path!);
  const files = textures.map((texture) => ({ ...texture, url: texture.path! }));
  // readMaterial takes its textures without waiting, so they have to be loaded first.
  await loadInner(url, files, loading, 1);
  return readMaterial(document);
};

/** Size and format are read from the file instead. */
type ConstructParams = [width?: number, height?: number, format?: number, mipmap?: boolean];
interface TextureParams {
  wrapModeU?: WrapMode;
  wrapModeV?: WrapMode;
  filterMode?: FilterMode;
}
function applyParams<T extends BaseTexture>(texture: T, { propertyParams }: LoadOptions): T {
  // Without a wrapModeV the value for U counts for both: { wrapModeU: 1 } sets U and V to 1. The
  // checks against undefined let a 0 through as a real setting.
  const { wrapModeU, wrapModeV = wrapModeU, filterMode } = (propertyParams ?? {}) as TextureParams;
  if (wrapModeU !== undefined) texture.wrapModeU = wrapModeU;
  if (wrapModeV !== undefined) texture.wrapModeV = wrapModeV;
  if (filterMode !== undefined) texture.filterMode = filterMode;
  return texture;
}

const readClip: Reader = async (url, loading) => AnimationClip._parse(await WorldLoader.bytes(url, loading));

WorldLoader.register('HIERARCHY', hierarchy, 'lh', 'ls');
WorldLoader.register('HIERARCHY_DATA', hierarchy, 'lhdata', 'lsdata');
WorldLoader.register('MATERIAL', material, 'lmat');
WorldLoader.register('LMAT_DATA', material, 'lmatdata');
WorldLoader.register('MESH', async (url, loading) => readMesh(await WorldLoader.bytes(url, loading)), 'lm');
WorldLoader.register('ANIMATIONCLIP', readClip, 'lani');
WorldLoader.register(
  'TEXTURE2D',
  async (url, loading) => {
    const bytes = await WorldLoader.bytes(url, loading);
    // Compressed files skip the constructParams altogether; just wrap and filter settings reach
    // them.
    if (isCompressed(url)) return applyParams(new CompressedTexture(readCompressed(bytes)), loading);
    // Only the fourth entry is used: [256, 256, 1, false] gives false, and a missing list gives
    // undefined.
    const [, , , mipmap] = (loading.constructParams ?? []) as ConstructParams;
    return applyParams(await Texture2D.load(new Blob([bytes]), mipmap), loading);
  },
  'ktx',
  'pvr',
  'png',
  'jpg',
  'webp',
);
WorldLoader.register(
  'TEXTURECUBE',
  async (url, loading) => {
    const sides = (await readDocument<string[]>(url, loading)).map((side) => innerUrl(url, side));
    // Noted before the pictures are requested, so the list stands even if one of them fails.
    loading.parts = sides;
    const { priority } = loading;
    // Promise.all keeps the order of the list, whichever picture arrives first, so each stays on
    // its side; one failure rejects the whole cube.
    const pictures = await Promise.all(sides.map((side) => WorldLoader.bytes(side, { priority })));
    return applyParams(await TextureCube.load(pictures.map((picture) => new Blob([picture]))), loading);
  },
  'ltc',
);

// model files name the cached animator, which registers itself later: until then the usual one is used
ClassUtils.regClass('Animator2', Animator);
ClassUtils.regClass('SkinnedMeshSprite3D2', SkinnedMeshSprite3D);
// No ending is given: 'lani' is already registered for ANIMATIONCLIP, with the same reader.
WorldLoader.register('ANIMATIONCLIP2', readClip);
