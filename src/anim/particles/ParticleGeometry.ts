import type { Vector3 } from 'three/src/math/Vector3.js';
import { GeometryElement } from '#engine/world/drawing/GeometryElement';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import type { ParticleInfo } from './ParticleInfo';
import { ShurikenParticleData2 } from './ShurikenParticleData2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

/** The particles of all systems in a batch. Each is written once, when it is born. */
export abstract class ParticleGeometry extends GeometryElement {
  /** Writes a new particle, unless it is over before it can be seen. */
  addBatchParticle(
    system: ShurikenParticleSystem2,
    info: ParticleInfo,
    position: Vector3,
    direction: Vector3,
    time: number,
  ): void {
    if (ShurikenParticleData2.bear(system, info, time)) this.write(system, info, position, direction);
  }
  protected abstract write(
    system: ShurikenParticleSystem2,
    info: ParticleInfo,
    position: Vector3,
    direction: Vector3,
  ): void;
  abstract removeParticleByInfo(info: ParticleInfo): void;
  /** Called when a system has left: fewer particles may be drawn. */
  resetCurMaxCount(): void {}

  /** Updates all systems and creates their particles, then sets the time of each for the programs. */
  override _prepareRender(context: RenderContext): boolean {
    const { geometryList, render } = context.renderElement as ParticleBatchRenderElement;
    for (const system of geometryList) {
      if (!system) continue;
      system._prepareRender();
      render.curTimesFun(system);
    }
    return true;
  }
}
