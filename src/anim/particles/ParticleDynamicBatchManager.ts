/*
 * Sorts particle systems into shared batches, with one list for meshes and one for all other
 * render types. A system joins the first batch of its list that has room and suits it, or else
 * gets a new one. Each new batch receives a callback through which it can be taken out of its list
 * and destroyed.
 */
import { ParticleBatchRenderElement, RenderType } from './ParticleBatchRenderElement';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** Decides which systems are drawn together. */
export class ParticleDynamicBatchManager {
  static readonly instance = new ParticleDynamicBatchManager();
  /** Flat particles. */
  readonly batchRenderList1: ParticleBatchRenderElement[] = [];
  /** Particles that are meshes. */
  readonly batchRenderList4: ParticleBatchRenderElement[] = [];

  setGeometryBatchRenderElement(type: RenderType, system: ShurikenParticleSystem2): ParticleBatchRenderElement {
    const list = this.listOf(type);
    let batch = list.find((each) => each.hasRoomFor(system) && each.suits(type, system));
    if (!batch) {
      batch = new ParticleBatchRenderElement(type, system.owner.scene, (empty) => this.removeRenderElement(empty));
      // Taken from the system the batch is made for; systems that join later don't change it here.
      batch.render.sortingFudge = system.owner.particleRenderer.sortingFudge;
      list.push(batch);
    }
    batch.addGeometry(system);
    return batch;
  }

  removeRenderElement(batch: ParticleBatchRenderElement): void {
    const list = this.listOf(batch.render_type);
    const at = list.indexOf(batch);
    if (at >= 0) list.splice(at, 1);
    batch.destroy();
  }

  private listOf(type: RenderType): ParticleBatchRenderElement[] {
    return type === RenderType.Mesh ? this.batchRenderList4 : this.batchRenderList1;
  }
}
