import type { Vector4 } from 'three/src/math/Vector4.js';
import { BaseRender } from '#engine/world/BaseRender';
import type { Mesh } from '#engine/world/Mesh';
import type { RenderContext } from '#engine/world/RenderContext';
import { RenderElement } from '#engine/world/RenderElement';
import type { RenderQueue } from '#engine/world/RenderQueue';
import { RenderType } from './ParticleBatchRenderElement';
import { ParticleDynamicBatchManager } from './ParticleDynamicBatchManager';
import type { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

const NOT_DRAWN = -1;
const MESH = 4;
const BOARD_CORNERS = 4;

/** Is never drawn itself: it brings its system into a batch and the batch into the queue. */
export class ParticleRenderElement extends RenderElement {
  override addToOpaqueRenderQueue(context: RenderContext, queue: RenderQueue): boolean | undefined {
    return this.addToTransparentRenderQueue(context, queue);
  }
  override addToTransparentRenderQueue(context: RenderContext, queue: RenderQueue): boolean | undefined {
    const render = this.render as ShurikenParticleRenderer2;
    const system = this.geometry as ShurikenParticleSystem2;
    if (render.renderMode === NOT_DRAWN) return false;
    const type = render.batchType;
    if (!type) return undefined;
    const { instance } = ParticleDynamicBatchManager;
    const batch = system.batchRenderElement ?? instance.setGeometryBatchRenderElement(type, system);
    batch.queue(context, queue);
    return true;
  }
}

/** How the particles of a system look. */
export class ShurikenParticleRenderer2 extends BaseRender {
  /** 0 to the eye, 1 along the way, 2 lying, 3 upright, 4 a mesh, -1 not at all. */
  renderMode = 0;
  stretchedBillboardCameraSpeedScale = 0;
  stretchedBillboardSpeedScale = 0;
  stretchedBillboardLengthScale = 1;
  private shape: Mesh | null = null;

  get mesh(): Mesh | null {
    return this.shape;
  }
  set mesh(mesh: Mesh | null) {
    mesh?._addReference();
    this.shape?._removeReference();
    this.shape = mesh;
  }
  get isMesh(): boolean {
    return this.renderMode === MESH;
  }
  get particleMaterial(): ShurikenParticleMaterial2 | undefined {
    return this.sharedMaterial as ShurikenParticleMaterial2 | undefined;
  }
  get tilingOffset(): Vector4 | undefined {
    return this.particleMaterial?.tilingOffset;
  }

  /** Undefined while the mesh is missing. */
  get batchType(): RenderType | undefined {
    if (this.renderMode > MESH) throw new Error(`暂不支付renderMode:${this.renderMode}`);
    if (!this.isMesh) return RenderType.Flat;
    const corners = this.shape?.vertexCount ?? 0;
    if (corners < BOARD_CORNERS) return undefined;
    return corners === BOARD_CORNERS ? RenderType.Flat : RenderType.Mesh;
  }

  override _refreshElements(): void {
    const [element] = this._renderElements;
    if (element) element.material = this.sharedMaterial ?? null;
  }

  override _cloneTo(copy: ShurikenParticleRenderer2): void {
    const { renderMode, stretchedBillboardSpeedScale, stretchedBillboardLengthScale } = this;
    Object.assign(copy, { renderMode, stretchedBillboardSpeedScale, stretchedBillboardLengthScale });
    copy.mesh = this.shape;
    super._cloneTo(copy);
  }
  override _destroy(): void {
    this.mesh = null;
    super._destroy();
  }
}
