import type { RenderContext } from '#engine/world/scene/RenderContext';
import { RenderElement } from '#engine/world/scene/RenderElement';
import type { RenderQueue } from '#engine/world/scene/RenderQueue';
import { ParticleDynamicBatchManager } from './ParticleDynamicBatchManager';
import type { ShurikenParticleRenderer2 } from './ShurikenParticleRenderer2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

const NOT_DRAWN = -1;

/** Isn't drawn itself: puts its system into a batch, and the batch into the queue. */
export class ParticleRenderElement extends RenderElement {
  override addToRenderQueue(context: RenderContext, queue: RenderQueue): void {
    const { renderMode, batchType } = this.render as ShurikenParticleRenderer2;
    const system = this.geometry as ShurikenParticleSystem2;
    if (renderMode === NOT_DRAWN || !batchType) return;
    // its look may have changed since it joined the batch
    if (system.batchRenderElement?.suits(batchType, system) === false) system.batchRenderElement.removeGeometry(system);
    const { instance } = ParticleDynamicBatchManager;
    const batch = system.batchRenderElement ?? instance.setGeometryBatchRenderElement(batchType, system);
    if (batch._renderCount === context.updateMark) return;
    // each member may queue the batch, but only once for each drawing of a camera
    batch._renderCount = context.updateMark;
    queue.elements.push(batch);
  }
}
