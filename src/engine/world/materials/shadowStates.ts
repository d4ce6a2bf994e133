import { RenderState } from '#engine/world/drawing/RenderState';
import type { StencilTest } from '#engine/world/drawing/StateCache';
import type { States } from './StateMaterial';

/** A flat shadow darkens what lies beneath it. */
export const SHADOW: Omit<States, 'cull'> = {
  blend: RenderState.BLEND_ENABLE_ALL,
  blendSrc: RenderState.BLENDPARAM_SRC_ALPHA,
  blendDst: RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
  depthTest: RenderState.DEPTHTEST_LEQUAL,
  depthWrite: false,
};

/** EQUAL 0, then count up: every spot is darkened once, however many limbs are above it. */
export const ONCE: StencilTest = [0x0202, 0, 255, 0x1e00, 0x1e00, 0x1e02];
