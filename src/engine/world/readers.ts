/** Teaches the loader the files of 3D scenes. */
import { AnimationClip } from './AnimationClip';
import { Animator } from './Animator';
import type { BaseTexture, FilterMode, WrapMode } from './BaseTexture';
import { Camera } from './Camera';
import { ClassUtils } from './ClassUtils';
import { hierarchyUrls, type InnerUrl, innerUrl } from './hierarchyUrls';
import { MeshSprite3D } from './MeshSprite3D';
import { ParseJsonByte } from './ParseJsonByte';
import { type MaterialData, readMaterial } from './readMaterial';
import { readMesh } from './readMesh';
import { Scene3D } from './Scene3D';
import { type NodeData, Scene3DUtils } from './Scene3DUtils';
import { SkinnedMeshSprite3D } from './SkinnedMeshSprite3D';
import { Sprite3D } from './Sprite3D';
import { Texture2D } from './Texture2D';
import { TextureCube } from './TextureCube';
import { type LoadOptions, type Progress, type Reader, WorldLoader } from './WorldLoader';

for (const type of [Sprite3D, MeshSprite3D, SkinnedMeshSprite3D, Camera, Scene3D, Animator]) {
  ClassUtils.regClass(type.name, type);
}

const bytes = async (url: string): Promise<ArrayBuffer> => (await WorldLoader.fetch(url)).arrayBuffer();
const json = async <T>(url: string): Promise<T> => (await WorldLoader.fetch(url)).json() as Promise<T>;
/**
 * Same shape as json, so either can be handed over as a Read.
 */
const binary = async <T>(url: string): Promise<T> => ParseJsonByte.parse(await bytes(url)) as T;

/** The document itself is the first third of the work. */
async function loadInner(files: readonly InnerUrl[], onProgress?: Progress): Promise<void> {
  // Runs from 1/3 to 1: with 4 files, 1 done gives 1/3 + 1/6 = 0.5 and 4 done give 1. Math.max
  // keeps an empty list from dividing by 0; it reports 1/3 and nothing more.
  const tell = (done: number): void => onProgress?.(1 / 3 + ((done / Math.max(1, files.length)) * 2) / 3);
  let done = 0;
  tell(0);
  // Files load side by side and done counts them as they finish, in whatever order; the first
  // failure rejects the whole load.
  await Promise.all(files.map((file) => WorldLoader.load(file.url, file).then(() => tell(++done))));
}

interface HierarchyDocument {
  version: string;
  data: NodeData;
}
/**
 * The way to decode a document, chosen when a reader is registered, so text and binary files share
 * all later steps.
 */
type Read = <T>(url: string) => Promise<T>;

const hierarchy =
  (read: Read): Reader =>
  async (url, { onProgress }) => {
    const { data } = await read<HierarchyDocument>(url);
    // Awaited so that what the nodes name is loaded before they are built.
    await loadInner(hierarchyUrls(data, url), onProgress);
    return Scene3DUtils._createNodeByJson(data);
  };

const material =
  (read: Read): Reader =>
  async (url, { onProgress }) => {
    const document = await read<MaterialData>(url);
    const textures = (document.props.textures ?? []).filter((texture) => texture.path);
    // Changes the document's own entries: readMaterial looks the textures up by these full
    // addresses, so they have to match what loadInner loads.
    for (const texture of textures) texture.path = innerUrl(url, texture.path!);
    await loadInner(
      textures.map((texture) => ({ ...texture, url: texture.path! })),
      onProgress,
    );
    return readMaterial(document);
  };

interface TextureParams {
  wrapModeU?: WrapMode;
  filterMode?: FilterMode;
}
function applyParams<T extends BaseTexture>(texture: T, { propertyParams }: LoadOptions): T {
  const { wrapModeU, filterMode } = (propertyParams ?? {}) as TextureParams;
  // Compared with undefined, so that 0 still counts as a setting.
  if (wrapModeU !== undefined) texture.wrapMode = wrapModeU;
  if (filterMode !== undefined) texture.filterMode = filterMode;
  return texture;
}

// Hierarchies and materials come in two forms, text and binary; the ending picks the way to
// decode.
WorldLoader.register('HIERARCHY', hierarchy(json), 'lh', 'ls');
WorldLoader.register('HIERARCHY_DATA', hierarchy(binary), 'lhdata', 'lsdata');
WorldLoader.register('MATERIAL', material(json), 'lmat');
WorldLoader.register('LMAT_DATA', material(binary), 'lmatdata');
WorldLoader.register('MESH', async (url) => readMesh(await bytes(url)), 'lm');
WorldLoader.register('ANIMATIONCLIP', async (url) => AnimationClip._parse(await bytes(url)), 'lani');
WorldLoader.register(
  'TEXTURE2D',
  async (url, options) => applyParams(await Texture2D.load(await (await WorldLoader.fetch(url)).blob()), options),
  'png',
  'jpg',
  'webp',
);
WorldLoader.register(
  'TEXTURECUBE',
  async (url) => {
    const sides = await json<string[]>(url);
    // The sides are fetched at once; Promise.all puts the blobs back in the order of the list,
    // which tells the sides apart.
    const blobs = sides.map(async (side) => (await WorldLoader.fetch(innerUrl(url, side))).blob());
    return TextureCube.load(await Promise.all(blobs));
  },
  'ltc',
);

// files of the game name the cached animator, which takes these places when its library is there
ClassUtils.regClass('Animator2', Animator);
ClassUtils.regClass('SkinnedMeshSprite3D2', SkinnedMeshSprite3D);
// Registered without an ending, since 'lani' belongs to ANIMATIONCLIP.
WorldLoader.register('ANIMATIONCLIP2', async (url) => AnimationClip._parse(await bytes(url)));
