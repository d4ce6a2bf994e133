/*
 * Ties a trail to a node of the scene. The node creates a renderer, which owns the TrailFilter
 * that gathers and draws the points; the node itself passes settings to that filter from files and
 * to clones, and empties it when it becomes active.
 */
import { BaseRender } from '#engine/world/scene/BaseRender';
import { type RenderableProps, RenderableSprite3D } from '#engine/world/scene/RenderableSprite3D';
import type { CloneMap, Sprite3D } from '#engine/world/scene/Sprite3D';
import { Transform3D } from '#engine/world/scene/Transform3D';
import { TrailFilter } from './TrailFilter';

interface TrailProps extends RenderableProps {
  time?: number;
  minVertexDistance?: number;
  widthMultiplier?: number;
}

/** The pieces of a trail stay in the world: they don't move with their object. */
const WORLD = new Transform3D();

class TrailRenderer extends BaseRender {
  /**
   * Field values are set after the base constructor has run, so owner must be set there.
   */
  readonly filter = new TrailFilter(this.owner!);

  override _refreshElements(): void {
    this._setElement(0, this.filter, this.sharedMaterial);
    // The vertices already hold world positions; the owner's own transform would move them a
    // second time.
    this._renderElements[0]!.transform = WORLD;
  }
  override _destroy(): void {
    this.filter.destroy();
    super._destroy();
  }
}

/** Something that leaves a band of light behind. */
export class TrailSprite3D extends RenderableSprite3D<TrailRenderer> {
  get trailFilter(): TrailFilter {
    return this._render.filter;
  }

  clear(): void {
    this.trailFilter.clear();
  }

  override _parse(props: TrailProps): void {
    super._parse(props);
    // The filter's present values come first, so props replace only what they name: { time: 1 } on
    // a new trail leaves 0.1 and 0.3 for the other two.
    const { time, minVertexDistance, widthMultiplier } = { ...this.trailFilter, ...props };
    Object.assign(this.trailFilter, { time, minVertexDistance, widthMultiplier });
  }
  protected override _createRender(): TrailRenderer {
    return new TrailRenderer(this);
  }

  /** When it is shown again, the trail starts at its present place. */
  protected override _onActive(): void {
    this.clear();
    super._onActive();
    // Without this, a long move while hidden would count as a jump, and the first update would add
    // no point.
    this.trailFilter._lastPosition.copy(this.transform.position);
  }

  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    const { time, minVertexDistance, widthMultiplier } = this.trailFilter;
    // Only the settings are copied; the points stay with the original.
    Object.assign((copy as TrailSprite3D).trailFilter, { time, minVertexDistance, widthMultiplier });
    super._cloneTo(copy, clones);
  }
}
