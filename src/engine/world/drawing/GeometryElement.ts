import type { RenderContext } from '#engine/world/scene/RenderContext';

/** Triangles that can be drawn: a part of a mesh, or particles that are filled anew each frame. */
export abstract class GeometryElement {
  destroyed = false;

  /** The same shape with few triangles, for shadows and mirrors. */
  get _rough(): GeometryElement | undefined {
    return undefined;
  }

  /** Updates the vertices; false when there is nothing to draw. */
  _prepareRender(_context: RenderContext): boolean {
    return true;
  }
  /** Draws once; called for every pass. */
  abstract _render(context: RenderContext): void;

  destroy(): void {
    this.destroyed = true;
  }
}
