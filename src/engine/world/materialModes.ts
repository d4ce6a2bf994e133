import { Material } from './Material';
import { RenderState } from './RenderState';
import type { StencilTest } from './StateCache';
import type { States } from './StateMaterial';

export type SceneMode = States & { renderQueue: number; alphaTest: boolean };

const solid: SceneMode = {
  renderQueue: Material.RENDERQUEUE_OPAQUE,
  alphaTest: false,
  cull: RenderState.CULL_BACK,
  blend: RenderState.BLEND_DISABLE,
  blendSrc: RenderState.BLENDPARAM_ONE,
  blendDst: RenderState.BLENDPARAM_ZERO,
  depthTest: RenderState.DEPTHTEST_LESS,
  depthWrite: true,
};
const seeThrough: SceneMode = {
  ...solid,
  renderQueue: Material.RENDERQUEUE_TRANSPARENT,
  blend: RenderState.BLEND_ENABLE_ALL,
  blendSrc: RenderState.BLENDPARAM_SRC_ALPHA,
  blendDst: RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
  depthWrite: false,
};

/** Solid, with holes, see-through, and light that only adds. */
export const SCENE_MODES: readonly SceneMode[] = [
  solid,
  { ...solid, renderQueue: Material.RENDERQUEUE_ALPHATEST, alphaTest: true },
  seeThrough,
  { ...seeThrough, blendDst: RenderState.BLENDPARAM_ONE },
];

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
