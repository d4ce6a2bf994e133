/*
 * Cuts a surface out by comparing a mask texture with a threshold, and lights up the strip of mask
 * values just below that threshold. The constructor hands the base class a shader name and a
 * define; the define selects the additive half of the fragment shader, and without it the blended
 * half runs. Each property writes one uniform through the tables at the end, where some uniforms
 * can also be set under the names that material files use.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { defineTextures, defineValues, defineVectors } from '#engine/world/materials/shaderValues';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';
import { EffectMaterial } from './EffectMaterial';

/**
 * Skinning comes before MVP, as the bones move the vertex within the model. The vertex colour is
 * passed on for its alpha, which scales the threshold in the additive half.
 */
const EffectDissolutionVS = /* glsl */ `
attribute vec4 a_Position, a_Color;
attribute vec2 a_Texcoord0;
varying vec2 v_Texcoord0;
varying vec4 v_Color;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  v_Texcoord0 = a_Texcoord0;
  v_Color = a_Color;
  gl_Position = remapGLPositionZ(MVP * skinMatrix() * a_Position);
}`;

/**
 * step(mask, limit) is 1 up to and including the limit. With u_Mask 0.5, u_KD 0.1 and full alpha,
 * a mask value of 0.3 is plain surface, 0.45 lies in the glowing band and counts twice, and 0.6 is
 * gone.
 */
const EffectDissolutionFS = /* glsl */ `
uniform sampler2D u_MainTexture, u_MaskTexture;
uniform vec4 u_Color, u_MaskColor, u_TilingOffsetMain, u_TilingOffsetMask;
uniform float u_Mask, u_QD, u_KD;
varying vec2 v_Texcoord0;
varying vec4 v_Color;
#include "Lighting.glsl"
void main() {
  vec4 main = texture2D(u_MainTexture, transformUV(v_Texcoord0, u_TilingOffsetMain));
  float mask = texture2D(u_MaskTexture, transformUV(v_Texcoord0, u_TilingOffsetMask)).r;
  #ifdef EFFECTDISSOLUTIONADD
    float limit = v_Color.a * u_Mask;
    float inside = step(mask, limit), band = inside - step(mask + u_KD, limit), weight = inside + band;
    vec3 glow = band * u_MaskColor.rgb * u_QD;
    gl_FragColor = u_Color.a * vec4(u_Color.rgb * main.rgb * weight + 2.0 * glow, main.a * weight);
  #else
    float inside = step(mask, u_Color.a * u_Mask), band = inside - step(mask + u_KD, u_Mask);
    vec3 glow = band * u_MaskColor.rgb * u_QD;
    gl_FragColor = vec4(u_Color.rgb * main.rgb + glow, u_Color.a * main.a * (inside + band));
  #endif
}`;

/** A surface that burns away along a mask, with a glowing edge. */
export class EffectDissolutionMaterial extends EffectMaterial {
  declare texture: Texture2D | undefined;
  declare maskTexture: Texture2D | undefined;
  /** Parts whose mask value is below this are visible. */
  declare mask: number;
  /** Strength and width of the glowing edge. */
  declare qd: number;
  /**
   * Measured in mask values, so a soft mask gives a wide edge and a steep one a thin edge. At 0
   * there is no edge.
   */
  declare kd: number;
  /**
   * In the additive half alpha scales the whole output. In the blended half it also lowers the
   * threshold, so fading out eats the surface away as well.
   */
  declare color: Vector4;
  declare maskColor: Vector4;
  declare tilingOffsetMain: Vector4;
  declare tilingOffsetMask: Vector4;

  constructor() {
    super('EffectDissolution', 'EFFECTDISSOLUTIONADD');
    // A scale of 1 and an offset of 0 in both directions; a scale of 0 would stretch one spot of
    // the texture over everything.
    this.tilingOffsetMain = new Vector4(1, 1, 0, 0);
    this.tilingOffsetMask = new Vector4(1, 1, 0, 0);
  }

  static __initDefine__(): void {
    registerShader('EffectDissolution', {
      vertex: EffectDissolutionVS,
      fragment: EffectDissolutionFS,
      states: MAIN_STATES,
    });
  }
}
defineTextures(EffectDissolutionMaterial, { texture: 'u_MainTexture', maskTexture: 'u_MaskTexture' });
// Two names for one uniform share its value, so the last write wins, whichever name it used.
defineValues(EffectDissolutionMaterial, {
  mask: 'u_Mask',
  _Mask: 'u_Mask',
  qd: 'u_QD',
  _N_NX_QD: 'u_QD',
  kd: 'u_KD',
  _N_NX_KD: 'u_KD',
});
const COLOR = { letters: 'RGBA', start: [1, 1, 1, 1] } as const;
const TILING = { letters: 'XYZW', start: [1, 1, 0, 0] } as const;
defineVectors(EffectDissolutionMaterial, {
  color: { value: 'u_Color', file: '_Color', ...COLOR },
  maskColor: { value: 'u_MaskColor', file: '_MaskColor', ...COLOR },
  tilingOffsetMain: { value: 'u_TilingOffsetMain', file: '_Texture_ST', ...TILING },
  tilingOffsetMask: { value: 'u_TilingOffsetMask', file: '_MaskTexture_ST', ...TILING },
});
