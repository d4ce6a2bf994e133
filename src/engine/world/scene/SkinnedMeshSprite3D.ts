/*
 * Connects a skinned mesh with the nodes that serve as its bones. Parsing sets the mesh and
 * remembers the root bone's name, but bones are looked up only once the whole tree is built, since
 * they may be nodes that are read later. The renderer then takes its matrices from the nodes
 * found. Cloning redirects these references to the copied nodes.
 */
import type { Mesh } from '#engine/world/drawing/Mesh';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { MeshProps } from './MeshSprite3D';
import { RenderableSprite3D } from './RenderableSprite3D';
import { SkinnedMeshRenderer } from './SkinnedMeshRenderer';
import type { CloneMap, Sprite3D } from './Sprite3D';

interface SkinnedMeshProps extends MeshProps {
  rootBone?: string;
}

/** A mesh that is moved by the bones of a model. */
export class SkinnedMeshSprite3D extends RenderableSprite3D<SkinnedMeshRenderer> {
  private rootBone?: string;

  constructor(mesh: Mesh | null = null, name = '') {
    super(name);
    if (mesh) this._render.sharedMesh = mesh;
  }

  override _parse(props: SkinnedMeshProps): void {
    if (props.meshPath) this._render.sharedMesh = WorldLoader.getRes<Mesh>(props.meshPath) ?? null;
    this.rootBone = props.rootBone;
    super._parse(props);
  }

  override _onTreeBuilt(root: Sprite3D): void {
    this._findBones(root);
  }
  /** Finds the bones by the names in the mesh. */
  _findBones(root: Sprite3D): void {
    // Without a mesh the list is empty: nothing is reported missing, and the renderer gets no
    // bones.
    const names = this._render.sharedMesh?.boneNames ?? [];
    // The order of the names must be kept, because the renderer pairs bone i with inverse bind
    // pose i of the mesh.
    const bones = names.map((name) => root._findByName(name));
    const missing = names.filter((_, i) => !bones[i]);
    if (missing.length) throw new Error(`${root.name} lacks the bones ${missing.join(', ')}`);
    this._render._bones = bones as Sprite3D[];
    // Falls back to the first bone if no root bone is named or the named one isn't found, and to
    // null if there are no bones.
    this._render._cacheRootBone = (this.rootBone ? root._findByName(this.rootBone) : undefined) ?? bones[0] ?? null;
  }
  protected override _createRender(): SkinnedMeshRenderer {
    return new SkinnedMeshRenderer(this);
  }

  /** Bones that weren't cloned are shared with the original. */
  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    super._cloneTo(copy, clones);
    const render = (copy as SkinnedMeshSprite3D)._render;
    // The map is already complete here, because `clone` copies the whole tree before it calls any
    // `_cloneTo`.
    render._bones = this._render._bones.map((bone) => clones.get(bone) ?? bone);
    const root = this._render._cacheRootBone;
    render._cacheRootBone = root && (clones.get(root) ?? root);
  }
}
