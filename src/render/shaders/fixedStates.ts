import { RenderState } from '#engine/world/drawing/RenderState';

/** Passes that no material changes: a solid surface, and the inside of the hull that shows as its outline. */
export const SOLID: Partial<RenderState> = { cull: RenderState.CULL_BACK, depthTest: RenderState.DEPTHTEST_LESS };
export const HULL: Partial<RenderState> = { cull: RenderState.CULL_FRONT, depthTest: RenderState.DEPTHTEST_LESS };
/** Seen from both sides, and what lies behind shows through. */
export const GLASS: Partial<RenderState> = {
  cull: RenderState.CULL_NONE,
  depthTest: RenderState.DEPTHTEST_LESS,
  depthWrite: false,
  blend: RenderState.BLEND_ENABLE_ALL,
  srcBlend: RenderState.BLENDPARAM_SRC_ALPHA,
  dstBlend: RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
};
