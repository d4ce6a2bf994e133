/*
 * Ties a renderer to a node of the scene tree. The subclass supplies the renderer, and the node
 * registers it with its scene while shown and takes it out when hidden. Parsing, cloning and
 * destroying are passed on to the renderer as well.
 */
import type { Material } from '#engine/world/materials/Material';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { BaseRender } from './BaseRender';
import { type CloneMap, type NodeProps, Sprite3D } from './Sprite3D';

export interface RenderableProps extends NodeProps {
  materials?: { path: string }[];
  lightmapIndex?: number;
  lightmapScaleOffset?: number[];
}

/** A 3D object that can be seen. */
export abstract class RenderableSprite3D<R extends BaseRender = BaseRender> extends Sprite3D {
  /**
   * Created while this base class is being constructed, so an implementation of `_createRender`
   * can't rely on fields that the subclass initialises itself.
   */
  readonly _render: R = this._createRender();

  protected abstract _createRender(): R;

  protected override _onActive(): void {
    this._render._applyLightmap();
    this.scene!._renders.add(this._render);
  }
  protected override _onInActive(): void {
    // `_spreadActive` calls this before it replaces `scene`, so the renderer leaves the set it was
    // added to.
    this.scene?._renders.delete(this._render);
    this._render.isRender = false;
  }

  override _parse(props: RenderableProps): void {
    super._parse(props);
    const { materials, lightmapIndex, lightmapScaleOffset } = props;
    if (materials) this._render.sharedMaterials = materials.map(({ path }) => WorldLoader.getRes<Material>(path)!);
    if (lightmapScaleOffset) this._render.lightmapScaleOffset.fromArray(lightmapScaleOffset);
    // Compared with undefined because 0 is a valid index.
    if (lightmapIndex !== undefined) this._render.lightmapIndex = lightmapIndex;
  }

  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    this._render._cloneTo((copy as RenderableSprite3D)._render);
    super._cloneTo(copy, clones);
  }

  protected override _disposed(): void {
    this._render._destroy();
  }
}
