/*
 * Keeps render states among the shader values of a material, where a pass finds them by name. The
 * plain properties write names like s_Cull; setSecondStates writes the same states under names
 * ending in 1. Either set works only for a pass whose state map lists those names.
 */
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { StencilTest } from '#engine/world/drawing/StateCache';
import { Material } from './Material';
import { defineValues } from './shaderValues';

/** Render states as properties of a material. */
export interface States {
  cull: number;
  blend: number;
  blendSrc: number;
  blendDst: number;
  depthTest: number;
  depthWrite: boolean;
}

/**
 * The Record type demands an entry for each state, so a new one in States can't be forgotten here.
 */
const SECOND: Record<keyof States, number> = {
  cull: Shader3D.propertyNameToID('s_Cull1'),
  blend: Shader3D.propertyNameToID('s_Blend1'),
  blendSrc: Shader3D.propertyNameToID('s_BlendSrc1'),
  blendDst: Shader3D.propertyNameToID('s_BlendDst1'),
  depthTest: Shader3D.propertyNameToID('s_DepthTest1'),
  depthWrite: Shader3D.propertyNameToID('s_DepthWrite1'),
};
const STENCIL = Shader3D.propertyNameToID('s_StencilTest');

/** A material that decides about render states itself, and may hold a second set for another pass. */
export abstract class StateMaterial extends Material implements States {
  declare cull: number;
  declare blend: number;
  declare blendSrc: number;
  declare blendDst: number;
  declare depthTest: number;
  declare depthWrite: boolean;

  protected setSecondStates(states: Partial<States>): void {
    // Only the states given are written; the others keep their earlier values.
    for (const name in states) {
      this._shaderValues.set(SECOND[name as keyof States], states[name as keyof States]);
    }
  }
  protected setStencilTest(test: StencilTest): void {
    this._shaderValues.set(STENCIL, test);
  }
}
defineValues(StateMaterial, {
  cull: 's_Cull',
  blend: 's_Blend',
  blendSrc: 's_BlendSrc',
  blendDst: 's_BlendDst',
  depthTest: 's_DepthTest',
  depthWrite: 's_DepthWrite',
});
