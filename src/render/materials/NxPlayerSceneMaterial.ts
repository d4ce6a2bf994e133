/*
 * Draws scene characters in two tones with highlight and rim, plus a flat shadow as a pass of its
 * own. The light texture steers each effect by spot, and the material's members set colours and
 * limits. The constructor fills in every value but the two textures, then sets the render states
 * for both passes. The uniforms are tied to the prototype after the class, before an instance can
 * be made by importers.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { SceneMaterial } from '#engine/world/materials/SceneMaterial';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';
import { ONCE, SHADOW } from '#engine/world/materials/shadowStates';
import { MAIN_STATES, SHADOW_STATES } from '#engine/world/materials/stateMaps';
import { ShadowFS, ShadowVS, TO_SUN } from '../shaders/shadow';

/**
 * The normal is turned by the inverse transpose, so uneven scale doesn't tilt it. Both directions
 * are normalised at the corners only, and the fragment shader uses them as they arrive.
 */
const PlayerSceneVS = /* glsl */ `
attribute vec4 a_Position;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord0;
uniform vec3 u_CameraPos;
varying vec2 v_Texcoord0;
varying vec3 v_Normal, v_ViewDir;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * a_Position;
  v_Texcoord0 = a_Texcoord0;
  v_Normal = normalize(a_Normal * inverseMat(mat3(WORLD * skin)));
  v_ViewDir = normalize(u_CameraPos - (WORLD * place).xyz);
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/**
 * Rim light is multiplied by lit, so it fades out in the shade. The highlight is not, and can show
 * there too.
 */
const PlayerSceneFS = /* glsl */ `
varying vec2 v_Texcoord0;
varying vec3 v_Normal, v_ViewDir;
uniform sampler2D u_MainTex, u_LightTex;
uniform vec3 u_Color, u_ShadowColor, u_SpecularColor, u_RimColor, u_LightColor, u_LightDir;
uniform float u_ShadowThreshold, u_SpecularScale, u_SpecularPower, u_RimThreshold, u_RimPower;
const float SOFT = 0.1;
void main() {
  vec4 picture = texture2D(u_MainTex, v_Texcoord0);
  if (picture.a < 0.5) discard;
  // bias and mask of shade, highlight and rim
  vec3 control = texture2D(u_LightTex, v_Texcoord0).rgb;
  vec3 toLight = normalize(u_LightDir), between = normalize(toLight + v_ViewDir);
  vec4 light = vec4(0.5 * u_LightColor + 0.5, 1.0), highlight = vec4(0.0), rim = vec4(0.0);
  if (control.g > 0.0) {
    float shine = max(0.0, dot(v_Normal, between) + 2.0 * (control.g - 0.5));
    highlight = vec4(u_SpecularColor, 1.0) * u_SpecularScale * pow(shine, u_SpecularPower);
  }
  float lit = 1.0;
  if (control.r < 1.0) {
    float toward = dot(v_Normal, toLight) + 4.0 * (control.r - 0.5);
    lit = smoothstep(u_ShadowThreshold - SOFT, u_ShadowThreshold + SOFT, toward);
  }
  vec4 diffuse = light * picture * (lit + (1.0 - lit) * vec4(u_ShadowColor, 1.0)) * vec4(u_Color, 1.0);
  if (control.b > 0.0) {
    float away = pow(max(1.0 - dot(v_Normal, v_ViewDir) + 2.0 * (control.b - 0.5), 0.0), u_RimPower);
    float edge = smoothstep(u_RimThreshold - SOFT, u_RimThreshold + SOFT, away);
    rim = light * edge * 0.5 * lit * vec4(u_RimColor, 1.0);
  }
  gl_FragColor = diffuse + rim + highlight;
}`;

/** Characters who stand in a scene: two soft tones, a highlight, a rim, and a flat shadow. */
export class NxPlayerSceneMaterial extends SceneMaterial {
  /**
   * Spots with opacity below 0.5 are cut out; the others keep their colour.
   */
  declare mainTexture: Texture2D | undefined;
  /**
   * Red 1 means fully lit, green 0 no highlight and blue 0 no rim. Otherwise 0.5 is neutral: red
   * 0.25 lowers the light term by 1, red 0.75 raises it by 1.
   */
  declare lightTexture: Texture2D | undefined;
  declare color: Vector3;
  declare shadowColor: Vector3;
  declare specularColor: Vector3;
  declare rimColor: Vector3;
  /**
   * Mapped from 0..1 to 0.5..1 in the shader, so even a black light leaves half the brightness.
   */
  declare lightColor: Vector3;
  /** Towards the light. */
  declare lightDir: Vector3;
  declare shadowThreshold: number;
  declare specularScale: number;
  declare specularPower: number;
  declare rimThreshold: number;
  declare rimPower: number;

  constructor() {
    super();
    this.setShaderName('PlayerScene');
    this.color = new Vector3(1, 1, 1);
    this.shadowColor = new Vector3(0.6, 0.55, 0.7);
    this.specularColor = new Vector3(1, 1, 1);
    this.rimColor = new Vector3(1, 1, 1);
    this.lightColor = new Vector3(1, 1, 1);
    // Spreading TO_SUN gives each material a vector of its own, so changing one leaves the shared
    // constant alone.
    this.lightDir = new Vector3(...TO_SUN);
    // With the shader's softness of 0.1, the shade blends out between 0 and 0.2; a light term of
    // 0.1 gives lit = 0.5.
    this.shadowThreshold = 0.1;
    this.specularScale = 0.2;
    // A shine of 0.9 gives 0.9 to the power of 20, about 0.12, and times specularScale about
    // 0.024.
    this.specularPower = 20;
    // The rim starts at 0.6 and is full at 0.8, measured after rimPower is applied.
    this.rimThreshold = 0.7;
    this.rimPower = 2;
    this.renderMode = NxPlayerSceneMaterial.RENDERMODE_OPAQUE;
    this.setSecondStates(SHADOW);
    this.setStencilTest(ONCE);
  }

  static __initDefine__(): void {
    registerShader(
      'PlayerScene',
      { vertex: ShadowVS, fragment: ShadowFS, states: SHADOW_STATES },
      { vertex: PlayerSceneVS, fragment: PlayerSceneFS, states: MAIN_STATES },
    );
  }
}
defineTextures(NxPlayerSceneMaterial, { mainTexture: 'u_MainTex', lightTexture: 'u_LightTex' });
defineValues(NxPlayerSceneMaterial, {
  color: 'u_Color',
  shadowColor: 'u_ShadowColor',
  specularColor: 'u_SpecularColor',
  rimColor: 'u_RimColor',
  lightColor: 'u_LightColor',
  lightDir: 'u_LightDir',
  shadowThreshold: 'u_ShadowThreshold',
  specularScale: 'u_SpecularScale',
  specularPower: 'u_SpecularPower',
  rimThreshold: 'u_RimThreshold',
  rimPower: 'u_RimPower',
});
