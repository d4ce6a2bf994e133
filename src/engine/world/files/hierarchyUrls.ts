/*
 * Finds the files that a tree of nodes refers to. The walk goes through the node's props by its
 * type, then its animator components, then its children, and adds to one shared list. Each path
 * found is resolved against the document's address and written back in place, so the document can
 * afterwards be used with the full addresses.
 */
import type { LoadOptions } from '#engine/world/WorldLoader';
import type { NodeData } from './Scene3DUtils';

/** A file that a document names. */
export interface InnerUrl extends LoadOptions {
  url: string;
}
interface Path extends LoadOptions {
  path: string;
}
type Props = Record<string, unknown>;

/** An address in a document counts from the document's own folder and keeps its version. */
export function innerUrl(documentUrl: string, path: string): string {
  const [file, version] = documentUrl.split('?');
  // A path with a leading slash or a scheme doesn't start from the document's folder, but it still
  // receives the version below.
  const parts = path.startsWith('/') || path.includes('://') ? [] : file!.split('/').slice(0, -1);
  for (const part of path.split('/')) {
    // Steps up that go beyond the known folders are kept: ../../x.lm in m/a.lh first drops m, then
    // keeps one "..", giving ../x.lm.
    if (part === '..' && parts.length && parts.at(-1) !== '..') parts.pop();
    else if (part !== '.') parts.push(part);
  }
  return parts.join('/') + (version ? `?${version}` : '');
}

/** Collects all files that a node and those below it need, and puts their full addresses into the document. */
export function hierarchyUrls(node: NodeData, documentUrl: string, found: InnerUrl[] = []): InnerUrl[] {
  const add = (holder: Props | undefined, key: string, type?: string): void => {
    // Missing and empty paths are passed over, so callers needn't check them.
    if (!holder?.[key]) return;
    const path = holder[key] as string;
    const { constructParams, propertyParams } = holder as unknown as Path;
    const url = innerUrl(documentUrl, path);
    // This changes the document, so a tree must be walked only once: a second walk would turn
    // m/a.lm into m/m/a.lm.
    holder[key] = url;
    // the ending tells binary materials, whatever type the document says
    found.push({ url, type: path.endsWith('.lmatdata') ? 'LMAT_DATA' : type, constructParams, propertyParams });
  };
  const { props } = node;
  const each = (list: unknown): Props[] => (list as Props[] | undefined) ?? [];

  switch (node.type) {
    case 'Scene3D':
      for (const lightmap of each(props.lightmaps)) add(lightmap, 'path', 'TEXTURE2D');
      add(props, 'reflectionTexture', 'TEXTURECUBE');
      add(props, 'reflection', 'TEXTURECUBE');
      break;
    case 'TrailSprite3D':
    case 'MeshSprite3D':
    case 'SkinnedMeshSprite3D':
    case 'SkinnedMeshSprite3D2':
      add(props, 'meshPath', 'MESH');
      for (const material of each(props.materials)) add(material, 'path', 'MATERIAL');
      break;
    case 'ShuriKenParticle3D':
      // Particles come in two forms: with main, the files are named under renderer.resources,
      // otherwise directly in the props.
      if (props.main) {
        const resources = (props.renderer as Props | undefined)?.resources as Props | undefined;
        add(resources, 'mesh', 'MESH');
        add(resources, 'material', 'MATERIAL');
      } else {
        add(props, 'meshPath', 'MESH');
        add(props.material as Props, 'path', 'MATERIAL');
      }
      break;
  }
  for (const component of node.components ?? []) {
    if (component.type !== 'Animator' && component.type !== 'Animator2') continue;
    const version = component.type === 'Animator2' ? '2' : '';
    add(component.avatar as Props | undefined, 'path', `AVATAR${version}`);
    const clipPaths = component.clipPaths as string[] | undefined;
    if (clipPaths) {
      // for...in yields the indices as keys, which lets add write each address back into the list.
      for (const i in clipPaths) add(clipPaths as unknown as Props, i, `ANIMATIONCLIP${version}`);
      // A component with a list of clips doesn't have its layers searched.
      continue;
    }
    for (const layer of each(component.layers)) {
      for (const state of each(layer.states)) add(state, 'clipPath', `ANIMATIONCLIP${version}`);
    }
  }
  // Files named several times stay in the list several times; loadInner loads each address once.
  for (const child of node.child ?? []) hierarchyUrls(child, documentUrl, found);
  return found;
}
