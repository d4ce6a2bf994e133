/*
 * Describes how flat and mesh particles are shaded: texture, tint, tiling and blend state.
 * `initShader` registers two programs that share one uniform table and one fragment source, and
 * the constructor picks the flat one by name. Properties set on a material are tied to the
 * uniforms by the two calls after the class. `looksLike` compares two materials by content, so
 * systems with separate but equal materials can share a draw.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import type { BaseTexture } from '#engine/world/drawing/BaseTexture';
import { RenderState } from '#engine/world/drawing/RenderState';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { SubShader } from '#engine/world/drawing/SubShader';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { Material } from '#engine/world/materials/Material';
import { StateMaterial } from '#engine/world/materials/StateMaterial';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { VertexShurikenParticleBillboard2 } from './VertexShurikenParticleBillboard2';

/**
 * Looked up once when the module loads; the constructor switches it on for a material.
 */
const LARGE_ARRAYS = Shader3D.getDefineByName('ISWEBGL2');
/**
 * Gives every name in a space-separated list the same period, so `owned(p, 'a b')` yields `{ a: p,
 * b: p }`. Names must be parted by single spaces, since a double one would add an empty name.
 */
const owned = (period: number, names: string): Record<string, number> =>
  Object.fromEntries(names.split(' ').map((name) => [name, period]));
const UNIFORMS = {
  ...owned(Shader3D.PERIOD_MATERIAL, 'u_texture u_Tintcolor'),
  ...owned(Shader3D.PERIOD_CAMERA, 'u_View u_Projection u_CameraPos u_CameraDirection u_CameraUp'),
  ...owned(Shader3D.PERIOD_CUSTOM, 'u_particleData u_TilingOffset'),
  ...owned(Shader3D.PERIOD_SPRITE, 'u_CurrentTime u_WorldPosition u_WorldRotation u_PositionScale u_SizeScale'),
  ...owned(Shader3D.PERIOD_SPRITE, 'u_opens u_ColorGradient u_consts u_gradients u_dataInfo'),
};
const MESH_ATTRIBUTES = {
  a_Position: VertexMesh.MESH_POSITION0,
  a_Texcoord0: VertexMesh.MESH_TEXTURECOORDINATE0,
  a_Color: VertexMesh.MESH_COLOR0,
};

/**
 * Compared with `===`. The tint is left out because it is an object: two equal vectors would
 * differ by identity, so `looksLike` compares it by value.
 */
const LOOK = ['texture', 'blendSrc', 'blendDst', 'depthTest', 'depthWrite', 'cull', 'renderQueue'] as const;

/** Light or smoke: particles that are added to what lies behind, or laid over it. */
export class ShurikenParticleMaterial2 extends StateMaterial {
  static readonly RENDERMODE_ALPHABLENDED = 0;
  static readonly RENDERMODE_ADDTIVE = 1;

  private static usual?: ShurikenParticleMaterial2;

  declare texture: BaseTexture | undefined;
  /** The programs double it. */
  declare color: Vector4;
  declare tilingOffset: Vector4 | undefined;

  constructor() {
    super();
    this.setShaderName('NewPARTICLE');
    // Doubled by the programs, 0.5 becomes 1, so this tint leaves the colours as they are.
    this.color = new Vector4(0.5, 0.5, 0.5, 0.5);
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
    this.renderMode = ShurikenParticleMaterial2.RENDERMODE_ALPHABLENDED;
    // Read once per material, so a later change of `maxTypeParticle` doesn't reach materials that
    // already exist.
    if (NewParticlePackage.maxTypeParticle > 1) this._shaderValues.addDefine(LARGE_ARRAYS);
  }

  /** For particles that were given none. */
  static get defaultMaterial(): ShurikenParticleMaterial2 {
    if (!ShurikenParticleMaterial2.usual) {
      ShurikenParticleMaterial2.usual = new ShurikenParticleMaterial2();
      // The class holds a reference of its own, so the count doesn't fall to zero when the last
      // user lets go.
      ShurikenParticleMaterial2.usual._addReference();
    }
    return ShurikenParticleMaterial2.usual;
  }

  /** Whether particles of both may be drawn at once. */
  looksLike(other: ShurikenParticleMaterial2): boolean {
    if (other === this) return true;
    return LOOK.every((name) => this[name] === other[name]) && this.color.equals(other.color);
  }

  /**
   * Write-only. A wrong mode throws before anything is set, so the material keeps its former
   * state.
   */
  set renderMode(mode: number) {
    const isAdded = mode === ShurikenParticleMaterial2.RENDERMODE_ADDTIVE;
    if (!isAdded && mode !== ShurikenParticleMaterial2.RENDERMODE_ALPHABLENDED) {
      throw new Error('ShurikenParticleMaterial : renderMode value error.');
    }
    this.cull = RenderState.CULL_NONE;
    this.blend = RenderState.BLEND_ENABLE_ALL;
    this.blendSrc = RenderState.BLENDPARAM_SRC_ALPHA;
    // With alpha 0.5, a particle of 0.8 before a background of 0.6 gives 0.4 + 0.6 = 1.0 when
    // added, and 0.4 + 0.3 = 0.7 when laid over.
    this.blendDst = isAdded ? RenderState.BLENDPARAM_ONE : RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA;
    this.depthTest = RenderState.DEPTHTEST_LESS;
    // Solid things still hide particles, but particles don't hide one another through the depth
    // buffer.
    this.depthWrite = false;
  }

  static initShader(vertex: string, fragment: string, meshVertex: string): void {
    const billboard = new SubShader(VertexShurikenParticleBillboard2.attributes, UNIFORMS);
    Shader3D.add('NewPARTICLE').addSubShader(billboard);
    billboard.addShaderPass(vertex, fragment, MAIN_STATES);
    const mesh = new SubShader(MESH_ATTRIBUTES, UNIFORMS);
    Shader3D.add('NewPARTICLEMESH').addSubShader(mesh);
    mesh.addShaderPass(meshVertex, fragment, MAIN_STATES);
  }
}
defineValues(ShurikenParticleMaterial2, { color: 'u_Tintcolor', tilingOffset: 'u_TilingOffset' });
defineTextures(ShurikenParticleMaterial2, { texture: 'u_texture' });
