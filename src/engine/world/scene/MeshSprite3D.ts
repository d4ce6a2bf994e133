import type { Mesh } from '#engine/world/drawing/Mesh';
import { WorldLoader } from '#engine/world/WorldLoader';
import { MeshRenderer } from './MeshRenderer';
import { type RenderableProps, RenderableSprite3D } from './RenderableSprite3D';

export interface MeshProps extends RenderableProps {
  meshPath?: string;
}

/** A mesh at its place in a scene. */
export class MeshSprite3D extends RenderableSprite3D<MeshRenderer> {
  /** Only static objects with the same id are merged, so that far ones can still be skipped. */
  _posId_: unknown = -1;

  constructor(mesh: Mesh | null = null, name = '') {
    super(name);
    if (mesh) this._render.sharedMesh = mesh;
  }

  override _parse(props: MeshProps): void {
    if (props.meshPath) this._render.sharedMesh = WorldLoader.getRes<Mesh>(props.meshPath) ?? null;
    super._parse(props);
  }
  protected override _createRender(): MeshRenderer {
    return new MeshRenderer(this);
  }
}
