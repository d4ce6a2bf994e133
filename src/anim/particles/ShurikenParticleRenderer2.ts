/*
 * Keeps the render mode and mesh of a particle system and stands between the system and the batch
 * that draws it. `_needRender` decides whether the system is drawn, and `_renderUpdate` then
 * writes its switches and place into the batch's store. Mode and mesh changes pass through
 * `formChanged`, which takes the system out of a batch that no longer suits it.
 */
import type { Frustum } from 'three/src/math/Frustum.js';
import type { Sphere } from 'three/src/math/Sphere.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Mesh } from '#engine/world/drawing/Mesh';
import { BaseRender } from '#engine/world/scene/BaseRender';
import { RenderType } from './ParticleBatchRenderElement';
import type { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';

const MESH = 4;
const BOARD_CORNERS = 4;
/**
 * Shared by all renderers, so its values must stay as they are.
 */
const ONE = new Vector3(1, 1, 1);

/** How the particles of a system look. */
export class ShurikenParticleRenderer2 extends BaseRender {
  declare owner: ShuriKenParticle3D2 | null;
  /** Kept for the files' sake: the programs don't ask how fast the camera moves. */
  stretchedBillboardCameraSpeedScale = 0;
  stretchedBillboardSpeedScale = 0;
  stretchedBillboardLengthScale = 1;
  private mode = 0;
  private shape: Mesh | null = null;

  /** 0 to the eye, 1 along the way, 2 lying, 3 upright, 4 a mesh, -1 not at all. */
  get renderMode(): number {
    return this.mode;
  }
  set renderMode(mode: number) {
    this.mode = mode;
    this.formChanged();
  }
  get mesh(): Mesh | null {
    return this.shape;
  }
  /**
   * The new mesh is referenced before the old one is released, so setting the same mesh again
   * can't bring its count to zero in between.
   */
  set mesh(mesh: Mesh | null) {
    mesh?._addReference();
    this.shape?._removeReference();
    this.shape = mesh;
    this.formChanged();
  }
  /** Batches draw either flat particles or meshes. */
  private formChanged(): void {
    // Without an owner or a batch the setters just store their value.
    const system = this.owner?.particleSystem;
    system?._boundsChanged();
    const batch = system?.batchRenderElement;
    // Going from mode 0 to 1 stays flat and keeps the slot. Mode 4 without a mesh has type
    // undefined, which differs from the batch's type, so the system leaves.
    if (system && batch && batch.render_type !== this.batchType) batch.removeGeometry(system);
  }
  get isMesh(): boolean {
    return this.renderMode === MESH;
  }
  get particleMaterial(): ShurikenParticleMaterial2 {
    return (this.sharedMaterial as ShurikenParticleMaterial2) ?? ShurikenParticleMaterial2.defaultMaterial;
  }

  /** Undefined while its mesh is missing. */
  get batchType(): RenderType | undefined {
    // Mode -1 passes this check and counts as flat.
    if (this.renderMode > MESH) throw new Error(`暂不支付renderMode:${this.renderMode}`);
    if (!this.isMesh) return RenderType.Flat;
    const corners = this.shape?.vertexCount ?? 0;
    // No mesh counts as 0 corners. Three corners give undefined, four are drawn as a flat
    // particle, five or more as a mesh.
    if (corners < BOARD_CORNERS) return undefined;
    return corners === BOARD_CORNERS ? RenderType.Flat : RenderType.Mesh;
  }

  /** Updates look and place before the particles move on. */
  override _renderUpdate(): void {
    // Needs both an owner and a batch; without them this throws.
    const { particleSystem: system, transform } = this.owner!;
    const store = system.batchRenderElement!.render;
    // Comes before the version check, because modules can be switched while the emitter stands
    // still.
    store.updateOpens(system);
    // `play` sets the version to -1, which forces the place to be written again.
    if (system._placeVersion === transform.worldVersion) return;
    system._placeVersion = transform.worldVersion;
    store.worldPositionRotationFun(system, transform.position, transform.rotation);
    // With a local scale of 3 under a parent of 2, mode 1 gives 3 for positions and sizes, mode 2
    // gives 6 and 1, other modes give 6 and 6.
    const scale = system.scaleMode === 1 ? transform.localScale : transform.getWorldLossyScale();
    store.positionscaleSizescaleFun(system, scale, system.scaleMode === 2 ? ONE : scale);
  }

  override get bounds(): Sphere {
    return this.owner!.particleSystem.bounds._boundingSphere;
  }
  /** Whether the system must be drawn: it has particles, and the camera can see them. */
  override _needRender(frustum: Frustum): boolean {
    const { particleSystem: system } = this.owner!;
    // A system that has no batch yet goes on to the frustum test even when it is not alive.
    if (!system.isAlive && system.batchRenderElement) return false;
    const isSeen = frustum.intersectsBox(system.bounds._boundingBox);
    // The time is saved up, and the system catches up when it is next updated.
    if (!isSeen) system._passUnseen();
    return isSeen;
  }

  override _refreshElements(): void {
    const [element] = this._renderElements;
    if (element) element.material = this.particleMaterial;
  }

  override _cloneTo(copy: ShurikenParticleRenderer2): void {
    copy.renderMode = this.renderMode;
    copy.stretchedBillboardCameraSpeedScale = this.stretchedBillboardCameraSpeedScale;
    copy.stretchedBillboardSpeedScale = this.stretchedBillboardSpeedScale;
    copy.stretchedBillboardLengthScale = this.stretchedBillboardLengthScale;
    // Goes through the setter, so the copy takes a reference of its own.
    copy.mesh = this.shape;
    super._cloneTo(copy);
  }
  override _destroy(): void {
    // The setter gives back the mesh's reference; in mesh mode it also takes the system out of its
    // batch.
    this.mesh = null;
    super._destroy();
  }
}
