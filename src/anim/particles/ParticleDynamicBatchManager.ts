import { ParticleBatchRenderElement, type RenderType } from './ParticleBatchRenderElement';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** Decides which systems are drawn together. */
export class ParticleDynamicBatchManager {
  static readonly instance = new ParticleDynamicBatchManager();
  private readonly batches = new Set<ParticleBatchRenderElement>();

  setGeometryBatchRenderElement(type: RenderType, system: ShurikenParticleSystem2): ParticleBatchRenderElement {
    let batch = [...this.batches].find((each) => each.render_type === type && each.accepts(system));
    if (!batch) {
      const { scene, particleRenderer } = system.owner;
      batch = new ParticleBatchRenderElement(type, scene!, (empty) => this.removeRenderElement(empty));
      batch.render.sortingFudge = particleRenderer.sortingFudge;
      this.batches.add(batch);
    }
    batch.addGeometry(system);
    return batch;
  }
  private removeRenderElement(batch: ParticleBatchRenderElement): void {
    this.batches.delete(batch);
    batch.destroy();
  }
}
