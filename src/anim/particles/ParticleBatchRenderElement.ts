/*
 * Gathers particle systems into numbered slots and owns the geometry and the shader arrays that
 * they share. A caller is expected to ask suits and hasRoomFor before addGeometry, which checks
 * neither. The slot number, kept in system.index, is where the system's values lie in the arrays
 * of render, so it stays the same for as long as the system is a member. Leaving gives back
 * modules, particles and slot, and the last one to leave triggers onEmpty.
 */
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { RenderElement } from '#engine/world/scene/RenderElement';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { ParticleBatchGeometry } from './ParticleBatchGeometry';
import { ParticleBatchRender } from './ParticleBatchRender';
import type { ParticleGeometry } from './ParticleGeometry';
import { ParticleMeshBatchGeometry } from './ParticleMeshBatchGeometry';
import type { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

export enum RenderType {
  Flat = 1,
  Mesh = 4,
}

/** Draws a few particle systems that look alike in one go. */
export class ParticleBatchRenderElement extends RenderElement {
  /**
   * Declared only, so that no field of this class hides or resets the value of the base class.
   */
  declare geometry: ParticleGeometry;
  /** A member's material: in all members the values for the whole batch are the same. */
  declare material: ShurikenParticleMaterial2 | null;
  override render = new ParticleBatchRender();
  /** Members by their slots; a free slot is empty. */
  readonly geometryList: (ShurikenParticleSystem2 | undefined)[] = [];
  /** How many members there are of each template. */
  readonly typeObject = new Map<number, number>();
  totalNum = 0;
  /** The camera's drawing for which the batch was already queued. */
  _renderCount = -1;

  constructor(
    readonly render_type: RenderType,
    private readonly scene: Scene3D | null,
    private readonly onEmpty: (batch: ParticleBatchRenderElement) => void,
  ) {
    super();
    this.geometry = render_type === RenderType.Mesh ? new ParticleMeshBatchGeometry() : new ParticleBatchGeometry();
    this.renderSubShader = Shader3D.find(render_type === RenderType.Mesh ? 'NewPARTICLEMESH' : 'NewPARTICLE')!
      .subShaders[0]!;
  }

  get typeNum(): number {
    return this.typeObject.size;
  }

  hasRoomFor({ Type }: ShurikenParticleSystem2): boolean {
    const { maxTypeParticle, maxParticleNum } = NewParticlePackage;
    // With room for 2 templates and both taken, a system of a known template still gets in, but
    // one of a third doesn't.
    return this.totalNum < maxParticleNum && (this.typeNum < maxTypeParticle || this.typeObject.has(Type));
  }

  /** Whether the system may be drawn together with the members. */
  suits(type: RenderType, system: ShurikenParticleSystem2): boolean {
    const { particleRenderer, scene } = system.owner;
    if (type !== this.render_type || scene !== this.scene) return false;
    // Until a first member has brought a material, this is false for every system.
    return (
      particleRenderer.sortingFudge === this.render.sortingFudge &&
      !!this.material?.looksLike(particleRenderer.particleMaterial)
    );
  }

  addGeometry(system: ShurikenParticleSystem2): void {
    if (system.batchRenderElement) throw new Error('请先调用removeGeometry，再执行addGeometry');
    const { geometryList, typeObject } = this;
    // Slots are reused rather than closed up, since moving a member would change its index.
    const free = geometryList.indexOf(undefined);
    system.index = free < 0 ? geometryList.length : free;
    geometryList[system.index] = system;
    typeObject.set(system.Type, (typeObject.get(system.Type) ?? 0) + 1);
    this.totalNum++;
    system.batchRenderElement = this;
    this.material ??= system.owner.particleRenderer.particleMaterial;
  }

  removeGeometry(system: ShurikenParticleSystem2): void {
    const { geometryList, typeObject } = this;
    const slot = geometryList.indexOf(system);
    // Not a member here: only the system's own fields are reset, and the counts of the batch stay
    // right.
    if (slot < 0) {
      system.index = -1;
      system.batchRenderElement = null;
      return;
    }
    if (slot !== system.index) throw new Error('removeGeometry error !!!');
    // Has to come before index is set to -1, because the places in the arrays are computed from
    // it.
    this.render.releaseAll(system);
    this.removeParticleInfos(system);
    geometryList[system.index] = undefined;
    this.totalNum--;
    // Type must be the same as when the system was added, or the wrong template is counted down.
    const others = typeObject.get(system.Type)! - 1;
    if (others) typeObject.set(system.Type, others);
    else typeObject.delete(system.Type);
    // Only now that the particles have given up their slots can the drawn range shrink.
    this.geometry.resetCurMaxCount();
    system.index = system._placeVersion = -1;
    system.batchRenderElement = null;
    // The shared material may have been that of the system that left, so a remaining member
    // provides it from now on.
    const first = geometryList.find((member) => member);
    if (first) this.material = first.owner.particleRenderer.particleMaterial;
    else this.onEmpty(this);
  }

  removeParticleInfos(system: ShurikenParticleSystem2): void {
    for (const info of system._particleInfos) this.geometry.removeParticleByInfo(info);
    // A new array, so whoever still holds the old one keeps its entries, though their slots are
    // gone.
    system._particleInfos = [];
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
