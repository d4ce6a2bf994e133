import { ParticleBatchRenderElement, type RenderType } from './ParticleBatchRenderElement';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** Decides which systems are drawn together. */
export class ParticleDynamicBatchManager {
  static readonly instance = new ParticleDynamicBatchManager();
  private readonly batches = new Set<ParticleBatchRenderElement>();

  setGeometryBatchRenderElement(type: RenderType, system: ShurikenParticleSystem2): ParticleBatchRenderElement {
    let batch = [...this.batches].find((each) => each.render_type === type && each.accepts(system));
    if (!batch) {
      const created = new ParticleBatchRenderElement(type, system.owner.scene!);
      created.render.sortingFudge = system.owner.particleRenderer.sortingFudge;
      created.onEmpty = () => this.removeRenderElement(created);
      this.batches.add(created);
      batch = created;
    }
    batch.addGeometry(system);
    return batch;
  }
  removeRenderElement(batch: ParticleBatchRenderElement): void {
    this.batches.delete(batch);
    batch.destroy();
  }
}
