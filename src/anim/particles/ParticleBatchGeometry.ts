/*
 * Holds the quads of all particles in a batch in one vertex array, in which each particle has a
 * fixed slot. Writing a particle claims a slot if it has none and fills in its corners and its
 * record; removing it sets its birth time to 0 and frees the slot. Both only change the array and
 * mark it; the upload follows in _prepareRender, before _render draws. Upload and drawing run from
 * slot 0 to the highest one in use, gaps included.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { BufferState } from '#engine/world/drawing/BufferState';
import { device } from '#engine/world/drawing/Device';
import { BufferUsage } from '#engine/world/drawing/GraphicsBuffer';
import { IndexBuffer3D } from '#engine/world/drawing/IndexBuffer3D';
import { VertexBuffer3D } from '#engine/world/drawing/VertexBuffer3D';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { CORNERS, cornersOf, SQUARE } from './corners';
import { ParticleGeometry } from './ParticleGeometry';
import type { ParticleInfo } from './ParticleInfo';
import { ShurikenParticleData2 } from './ShurikenParticleData2';
import { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { VertexShurikenParticleBillboard2 } from './VertexShurikenParticleBillboard2';
import { BIRTH_TIME, RECORD, writeRecord } from './writeRecord';

const DECLARATION = VertexShurikenParticleBillboard2.vertexDeclaration;
const FLOATS = DECLARATION.vertexStride / 4;
const QUAD = FLOATS * CORNERS;
/**
 * Floats of a corner before its record: two for the texture, two for stretching, three for its
 * position.
 */
const RECORD_AT = 7;
const TRIANGLES = [0, 2, 1, 0, 3, 2];
const WHOLE = [1, 1, 0, 0];
const STRETCHED = 1;

/** Flat particles of several systems in one draw. */
export class ParticleBatchGeometry extends ParticleGeometry {
  /**
   * Must stay the first field, as the sizes of the others follow from it. Indices have 16 bits, so
   * count * CORNERS may not exceed 65536, or they would wrap round.
   */
  private readonly count = ParticleBatchGeometry.batchMaxParticles;
  readonly _vertices = new Float32Array(QUAD * this.count);
  /**
   * The bytes are a view of the same memory as _vertices, not a copy, so later writes need no
   * copying before an upload.
   */
  private readonly _vertexBuffer = new VertexBuffer3D(
    DECLARATION,
    new Uint8Array(this._vertices.buffer),
    BufferUsage.Dynamic,
  );
  private readonly _bufferState = new BufferState(
    this._vertexBuffer,
    new IndexBuffer3D(
      Uint16Array.from({ length: this.count * 6 }, (_, i) => Math.floor(i / 6) * CORNERS + TRIANGLES[i % 6]!),
    ),
  );
  /** 1 for each slot that a particle has, alive or not. */
  private readonly useMap = new Uint8Array(this.count);
  /** The highest slot in use. */
  curMaxCount = -1;
  private needUpdate = false;

  /**
   * Read once for each geometry: a later change of the limits doesn't resize existing ones.
   */
  static get batchMaxParticles(): number {
    return NewParticlePackage.maxParticleNum * ShurikenParticleSystem2.maxParticles;
  }

  protected override write(
    system: ShurikenParticleSystem2,
    info: ParticleInfo,
    position: Vector3,
    direction: Vector3,
  ): void {
    // A particle that is written again keeps its slot. A new one gets the lowest free slot, which
    // keeps the drawn range short.
    if (info.place === null) {
      const free = this.useMap.indexOf(0);
      if (free < 0) throw new Error('超出最大个数了');
      this.useMap[free] = 1;
      info.place = free;
    }
    this.curMaxCount = Math.max(this.curMaxCount, info.place);

    const { _vertices: vertices } = this;
    const first = info.place * QUAD;
    this.writeCorners(system, first);
    const record = vertices.subarray(first + RECORD_AT, first + RECORD_AT + RECORD);
    writeRecord(record, system, info, position, direction);
    // The record is the same at all corners, so it is worked out once and copied.
    for (let corner = 1; corner < CORNERS; corner++) vertices.set(record, first + corner * FLOATS + RECORD_AT);
    this.needUpdate = true;
  }

  private writeCorners(system: ShurikenParticleSystem2, first: number): void {
    const { particleRenderer } = system.owner;
    const [width = 1, height = 1, left = 0, top = 0] = ShurikenParticleData2.startUVInfo;
    const [tx, ty, tz, tw] = particleRenderer.particleMaterial.tilingOffset?.toArray() ?? WHOLE;
    const corners = particleRenderer.isMesh ? cornersOf(particleRenderer.mesh!) : SQUARE;
    corners.forEach(([x, y, z, u, v], i) => {
      const at = first + i * FLOATS;
      this._vertices[at] = (left + u * width) * tx! + tz!;
      // Tiling scales from v = 1, not from 0. With the whole image, ty = 0.5 and tw = 0.25, v = 1
      // gives 0.75 and v = 0 gives 0.25.
      this._vertices[at + 1] = (top + v * height - 1) * ty! - tw! + 1;
      if (particleRenderer.renderMode === STRETCHED) {
        this._vertices[at + 2] = particleRenderer.stretchedBillboardLengthScale;
        this._vertices[at + 3] = particleRenderer.stretchedBillboardSpeedScale;
      }
      this._vertices.set([x, y, z], at + 4);
    });
  }

  /**
   * Doesn't lower curMaxCount, which would mean a search for each particle; resetCurMaxCount does
   * it once after a group. A second call for the same particle does nothing.
   */
  override removeParticleByInfo(info: ParticleInfo): void {
    if (info.place === null) return;
    for (let corner = 0; corner < CORNERS; corner++) {
      this._vertices[info.place * QUAD + corner * FLOATS + RECORD_AT + BIRTH_TIME] = 0;
    }
    this.useMap[info.place] = 0;
    info.place = null;
    this.needUpdate = true;
  }
  override resetCurMaxCount(): void {
    // Gives -1 if no slot is in use, which _render takes as nothing to draw.
    this.curMaxCount = this.useMap.lastIndexOf(1);
  }

  override _prepareRender(context: RenderContext): boolean {
    super._prepareRender(context);
    // Bytes up to the highest slot. Freed slots above it are left out, but go along as soon as a
    // later write raises the limit.
    if (this.needUpdate) this._vertexBuffer.upload((this.curMaxCount + 1) * QUAD * 4);
    this.needUpdate = false;
    return true;
  }
  override _render(): void {
    if (this.curMaxCount < 0) return;
    const { gl } = device;
    this._bufferState.bind();
    gl.drawElements(gl.TRIANGLES, (this.curMaxCount + 1) * 6, gl.UNSIGNED_SHORT, 0);
  }

  override destroy(): void {
    super.destroy();
    this._bufferState.destroy();
  }
}
