/*
 * Draws particles that are whole meshes, with one draw call for each living particle. At birth,
 * the values in the shared record of ShurikenParticleData2 are packed into an array that belongs
 * to the particle's entry, and every later draw uploads that array. Removing a particle drops its
 * array, which also keeps it from being drawn.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { device } from '#engine/world/drawing/Device';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { ParticleGeometry } from './ParticleGeometry';
import type { ParticleInfo } from './ParticleInfo';
import { ShurikenParticleData2 } from './ShurikenParticleData2';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { RECORD, writeRecord } from './writeRecord';

const DATA = Shader3D.propertyNameToID('u_particleData');
const TILING = Shader3D.propertyNameToID('u_TilingOffset');
const PICTURE = 4;

/** Particles that are whole meshes: one draw each, with the record of its birth. */
export class ParticleMeshBatchGeometry extends ParticleGeometry {
  private readonly values = new ShaderData();

  protected override write(
    system: ShurikenParticleSystem2,
    info: ParticleInfo,
    position: Vector3,
    direction: Vector3,
  ): void {
    info.particleData ??= new Float32Array(RECORD + PICTURE);
    writeRecord(info.particleData, system, info, position, direction);
    // The shared record has the size before the corner, but the corner goes first here: picture 6
    // of a 4 by 2 sheet arrives as 0.25, 0.5, 0.5, 0.5 and is stored as 0.5, 0.5, 0.25, 0.5.
    const [width, height, left, top] = ShurikenParticleData2.startUVInfo;
    info.particleData.set([left!, top!, width!, height!], RECORD);
  }
  override removeParticleByInfo(info: ParticleInfo): void {
    info.particleData = null;
  }

  override _render(context: RenderContext): void {
    const { gl } = device;
    const { values } = this;
    // meshes without colours are white
    gl.vertexAttrib4f(VertexMesh.MESH_COLOR0, 1, 1, 1, 1);
    for (const system of (context.renderElement as ParticleBatchRenderElement).geometryList) {
      // Passes over gaps in the list as well as systems with nothing alive.
      if (!system?.aliveParticleCount) continue;
      const { mesh, particleMaterial } = system.owner.particleRenderer;
      values.set(TILING, particleMaterial.tilingOffset ?? [1, 1, 0, 0]);
      mesh!._bufferState.bind();
      for (const { alive, particleData } of system._particleInfos) {
        if (!alive || !particleData) continue;
        values.set(DATA, particleData);
        // One ShaderData serves all the draws, so each particle's record must be uploaded before
        // its own draw call.
        context.shader!.upload(Shader3D.PERIOD_CUSTOM, values);
        gl.drawElements(gl.TRIANGLES, mesh!.indexCount, gl.UNSIGNED_SHORT, 0);
      }
    }
  }
}
