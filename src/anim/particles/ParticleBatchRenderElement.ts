import type { RenderContext } from '#engine/world/RenderContext';
import { RenderElement } from '#engine/world/RenderElement';
import type { RenderQueue } from '#engine/world/RenderQueue';
import type { Scene3D } from '#engine/world/Scene3D';
import { Shader3D } from '#engine/world/Shader3D';
import { limits } from './limits';
import { ParticleBatchGeometry } from './ParticleBatchGeometry';
import { ParticleBatchRender } from './ParticleBatchRender';
import { ParticleMeshBatchGeometry } from './ParticleMeshBatchGeometry';
import type { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

export enum RenderType {
  Flat = 1,
  Mesh = 4,
}

/** Draws a few particle systems that look alike in one go. */
export class ParticleBatchRenderElement extends RenderElement {
  declare geometry: ParticleBatchGeometry | ParticleMeshBatchGeometry;
  declare material: ShurikenParticleMaterial2 | null;
  override render = new ParticleBatchRender();
  readonly members: ShurikenParticleSystem2[] = [];
  private mark = -1;

  constructor(
    readonly render_type: RenderType,
    private readonly scene: Scene3D,
    private readonly onEmpty: (batch: ParticleBatchRenderElement) => void,
  ) {
    super();
    this.geometry = render_type === RenderType.Mesh ? new ParticleMeshBatchGeometry() : new ParticleBatchGeometry();
    this.renderSubShader = Shader3D.find(render_type === RenderType.Mesh ? 'NewPARTICLEMESH' : 'NewPARTICLE')!
      .subShaders[0]!;
  }

  accepts(system: ShurikenParticleSystem2): boolean {
    const { members, material: own, render } = this;
    const types = new Set(members.map(({ Type }) => Type)).add(system.Type);
    const { particleRenderer, scene } = system.owner;
    const material = particleRenderer.particleMaterial;
    if (members.length >= limits.systems || types.size > limits.types || scene !== this.scene) return false;
    if (render.sortingFudge !== particleRenderer.sortingFudge || !own || !material) return false;
    const names = ['texture', 'blendSrc', 'blendDst', 'renderQueue'] as const;
    return names.every((name) => own[name] === material[name]);
  }

  addGeometry(system: ShurikenParticleSystem2): void {
    if (system.batchRenderElement) throw new Error('请先调用removeGeometry，再执行addGeometry');
    // the lowest slot that nobody has
    const taken = this.members.map(({ index }) => index);
    system.index = 0;
    while (taken.includes(system.index)) system.index++;
    this.members.push(system);
    system.batchRenderElement = this;
    this.material ??= system.owner.particleRenderer.particleMaterial ?? null;
  }

  removeGeometry(system: ShurikenParticleSystem2): void {
    const at = this.members.indexOf(system);
    if (at < 0) return;
    for (const record in system.records) ParticleBatchRender.release(system, record);
    this.removeParticleInfos(system);
    this.members.splice(at, 1);
    this.geometry.resetCurMaxCount();
    system.index = -1;
    system.batchRenderElement = null;
    const [first] = this.members;
    if (first) this.material = first.owner.particleRenderer.particleMaterial ?? null;
    else this.onEmpty(this);
  }

  removeParticleInfos(system: ShurikenParticleSystem2): void {
    for (const info of system._particleInfos) this.geometry.removeParticleByInfo(info);
    system._particleInfos = [];
  }

  /** Any member may ask; one drawing of a camera takes the batch once. */
  queue({ updateMark }: RenderContext, queue: RenderQueue): void {
    if (this.mark === updateMark) return;
    this.mark = updateMark;
    queue.elements.push(this);
    queue.lastTransparentBatched = false;
  }

  override getInvertFront(): boolean {
    return false;
  }
  override destroy(): void {
    this.geometry.destroy();
    this.render._destroy();
    super.destroy();
  }
}
