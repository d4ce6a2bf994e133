/*
 * Gives see-through effect materials one switch, matType, that chooses between adding light and
 * alpha blending. The constructor names the shader, joins the transparent queue and starts
 * additive. From then on the setter keeps the shader define and the blend states in step, and
 * hands the states to applyType, which a subclass may override.
 */
import { RenderState } from '#engine/world/drawing/RenderState';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderDefine } from '#engine/world/drawing/ShaderDefine';
import { Material } from '#engine/world/materials/Material';
import { StateMaterial, type States } from '#engine/world/materials/StateMaterial';

/** Light and magic: see-through, and either added to what lies behind or laid over it. */
export abstract class EffectMaterial extends StateMaterial {
  static readonly RENDERMODE_ADDTIVE = 0;
  static readonly RENDERMODE_ALPHABLENDED = 1;
  private readonly additive: ShaderDefine;

  constructor(shader: string, additiveDefine: string) {
    super();
    this.additive = Shader3D.getDefineByName(additiveDefine);
    this.setShaderName(shader);
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
    // This already runs applyType inside super() of a subclass, so an override can't count on
    // fields that the subclass sets later.
    this.matType = EffectMaterial.RENDERMODE_ADDTIVE;
  }

  set matType(type: number) {
    const isAdditive = type === EffectMaterial.RENDERMODE_ADDTIVE;
    // The check comes before the first change, so a wrong number leaves define and states
    // untouched.
    if (!isAdditive && type !== EffectMaterial.RENDERMODE_ALPHABLENDED) {
      throw new Error(`${this.constructor.name} : renderMode value error.`);
    }
    this._shaderValues.setDefine(this.additive, isAdditive);
    this.alphaTest = false;
    this.applyType({
      cull: RenderState.CULL_NONE,
      blend: RenderState.BLEND_ENABLE_ALL,
      blendSrc: RenderState.BLENDPARAM_SRC_ALPHA,
      blendDst: isAdditive ? RenderState.BLENDPARAM_ONE : RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
      depthTest: RenderState.DEPTHTEST_LESS,
      depthWrite: false,
    });
  }

  /** Ignored: effect files set it without need. */
  set renderMode(_value: number) {}

  protected applyType(states: States): void {
    Object.assign(this, states);
  }
}
