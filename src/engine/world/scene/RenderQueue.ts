/*
 * Collects the elements a camera has to draw, sorts them and issues their draw calls. A
 * transparent queue sorts from far to near and lets each element draw itself. An opaque queue
 * sorts to save state changes, prepares the elements, then draws pass by pass: solid passes of the
 * whole queue first, blended ones after. For a plain camera it draws a single solid pass per
 * element. Elements stay in the list until `clear` is called.
 */
import type { ShaderPass } from '#engine/world/drawing/ShaderPass';
import type { RenderContext } from './RenderContext';
import type { RenderElement } from './RenderElement';

/** What a camera is about to draw, in order. */
export class RenderQueue {
  readonly elements: RenderElement[] = [];

  constructor(private readonly isTransparent: boolean) {}

  clear(): void {
    this.elements.length = 0;
  }

  _render(context: RenderContext): void {
    const { elements } = this;
    if (!elements.length) return;
    if (this.isTransparent) {
      elements.sort(farFirst);
      for (const element of elements) element._render(context);
      return;
    }
    elements.sort(nearFirst);
    // Each element is prepared once, before any pass is drawn; those that return false are left
    // out of all passes.
    const ready = elements.filter((element) => element._prepare(context));
    const isSolid = (pass: ShaderPass, { material }: RenderElement): boolean =>
      !pass.isBlended(material!._shaderValues);
    if (context.camera.isPlain) {
      // some materials draw the shadow before the body
      for (const element of ready) {
        // An element whose passes are all blended has no body and is not drawn here.
        const body = element.renderSubShader._passes.find((pass) => isSolid(pass, element));
        if (body) element._renderPass(context, body);
      }
      return;
    }
    // transparent parts such as flat shadows need all solid surfaces beneath them
    this.renderPasses(context, ready, isSolid);
    this.renderPasses(context, ready, (pass, element) => !isSolid(pass, element));
  }

  /** First all bodies, then all outlines: fewer changes of program, and hidden outlines are skipped early. */
  private renderPasses(
    context: RenderContext,
    elements: RenderElement[],
    wanted: (pass: ShaderPass, element: RenderElement) => boolean,
  ): void {
    // Works on runs of equal renderQueue, which the sorting has made adjacent: queues 2000, 2000,
    // 2450 give the runs 0 to 2 and 2 to 3. A later run starts only when all passes of the earlier
    // one are done.
    for (let start = 0, end = 0; start < elements.length; start = end) {
      const queue = elements[start]!.material!.renderQueue;
      let passes = 0;
      for (; end < elements.length && elements[end]!.material!.renderQueue === queue; end++) {
        passes = Math.max(passes, elements[end]!.renderSubShader._passes.length);
      }
      for (let index = 0; index < passes; index++) {
        for (let i = start; i < end; i++) {
          const element = elements[i]!;
          // Elements in a run may have fewer passes than the longest one, so this can be
          // undefined.
          const pass = element.renderSubShader._passes[index];
          if (pass && wanted(pass, element)) element._renderPass(context, pass);
        }
      }
    }
  }
}

/**
 * The sub-shader id comes before distance, so that elements sharing a program stay together; near
 * before far only decides within such a group.
 */
const nearFirst = (a: RenderElement, b: RenderElement): number =>
  a.material!.renderQueue - b.material!.renderQueue ||
  a.renderSubShader.id - b.renderSubShader.id ||
  a.render._distanceForSort - b.render._distanceForSort;

/**
 * A larger sum of distance and sortingFudge is drawn earlier: with a at 1 and b at 9 the result is
 * 8, which puts b first.
 */
const farFirst = (a: RenderElement, b: RenderElement): number =>
  a.material!.renderQueue - b.material!.renderQueue ||
  b.render._distanceForSort + b.render.sortingFudge - a.render._distanceForSort - a.render.sortingFudge;
