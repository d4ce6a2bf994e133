/** Which property of a material sets which render state of a pass. */
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { StateMap } from '#engine/world/drawing/SubShader';

export const MAIN_STATES: StateMap = {
  s_Cull: Shader3D.RENDER_STATE_CULL,
  s_Blend: Shader3D.RENDER_STATE_BLEND,
  s_BlendSrc: Shader3D.RENDER_STATE_BLEND_SRC,
  s_BlendDst: Shader3D.RENDER_STATE_BLEND_DST,
  s_DepthTest: Shader3D.RENDER_STATE_DEPTH_TEST,
  s_DepthWrite: Shader3D.RENDER_STATE_DEPTH_WRITE,
};

export const MAIN_STATES_WITH_STENCIL: StateMap = {
  ...MAIN_STATES,
  s_StencilTest: Shader3D.RENDER_STATE_STENCIL_TEST,
};

/** A second pass with settings of its own. */
export const SECOND_STATES: StateMap = {
  s_Cull1: Shader3D.RENDER_STATE_CULL,
  s_Blend1: Shader3D.RENDER_STATE_BLEND,
  s_BlendSrc1: Shader3D.RENDER_STATE_BLEND_SRC,
  s_BlendDst1: Shader3D.RENDER_STATE_BLEND_DST,
  s_DepthTest1: Shader3D.RENDER_STATE_DEPTH_TEST,
  s_DepthWrite1: Shader3D.RENDER_STATE_DEPTH_WRITE,
};

const { s_Cull1: _ownSide, ...SECOND_WITHOUT_SIDE } = SECOND_STATES;
/** Materials that draw a body and its shadow: both use the same side. */
export const SHADOW_STATES: StateMap = {
  ...SECOND_WITHOUT_SIDE,
  s_Cull: Shader3D.RENDER_STATE_CULL,
  s_StencilTest: Shader3D.RENDER_STATE_STENCIL_TEST,
};
