/*
 * Draws a skinned model twice: first a flat shadow, then the model in its picture times a tint.
 * Each pass is registered with its own group of states, so the model's render mode and the
 * shadow's look are set apart from each other. The constructor gives both groups their first
 * values.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { SceneMaterial } from '#engine/world/materials/SceneMaterial';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';
import { ONCE, SHADOW } from '#engine/world/materials/shadowStates';
import { MAIN_STATES, SHADOW_STATES } from '#engine/world/materials/stateMaps';
import { ShadowFS, ShadowVS } from '../shaders/shadow';

const UnlitVS = /* glsl */ `
attribute vec4 a_Position;
attribute vec2 a_Texcoord;
varying vec2 v_Texcoord;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  v_Texcoord = a_Texcoord;
  gl_Position = remapGLPositionZ(MVP * skinMatrix() * a_Position);
}`;

/**
 * The tint counts for the cut too: a picture alpha of 0.8 with a tint alpha of 0.5 gives 0.4 and
 * is dropped.
 */
const UnlitFS = /* glsl */ `
varying vec2 v_Texcoord;
uniform sampler2D u_MainTex;
uniform vec4 u_AlbedoColor;
void main() {
  vec4 color = texture2D(u_MainTex, v_Texcoord) * u_AlbedoColor;
  if (color.a < 0.5) discard;
  gl_FragColor = color;
}`;

/** A model in its plain colours above its flat shadow. */
export class ShadowMaterial extends SceneMaterial {
  declare mainTexture: Texture2D | undefined;
  declare albedoColor: Vector4;

  constructor() {
    super();
    this.setShaderName('Shadow');
    // White leaves the picture's colours unchanged.
    this.albedoColor = new Vector4(1, 1, 1, 1);
    this.renderMode = ShadowMaterial.RENDERMODE_OPAQUE;
    this.setSecondStates(SHADOW);
    this.setStencilTest(ONCE);
  }

  static __initDefine__(): void {
    // The order gives the pass numbers: the shadow is pass 0 here and the model pass 1.
    registerShader(
      'Shadow',
      { vertex: ShadowVS, fragment: ShadowFS, states: SHADOW_STATES },
      { vertex: UnlitVS, fragment: UnlitFS, states: MAIN_STATES },
    );
  }
}
defineTextures(ShadowMaterial, { mainTexture: 'u_MainTex' });
defineValues(ShadowMaterial, { albedoColor: 'u_AlbedoColor' });
