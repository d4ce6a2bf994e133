/*
 * Lights a textured thing by a direction and colour held in its own material and adds a coloured
 * edge. The vertex shader brings the normal and the view direction into the world, and the
 * fragment shader compares them to find the edge. The calls under the class tie its members to the
 * uniforms that the shaders read.
 */
import type { Vector4 } from 'three/src/math/Vector4.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { SCENE_MODES, SceneMaterial } from '#engine/world/materials/SceneMaterial';
import { defineTextures, defineValues, defineVectors } from '#engine/world/materials/shaderValues';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';

/**
 * A normal written left of the inverse matrix is multiplied by the inverse transpose, which keeps
 * it perpendicular to the surface under uneven scaling.
 */
const RimVS = /* glsl */ `
attribute vec4 a_Position;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord;
uniform vec3 u_CameraPos;
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_ViewDir;
#include "Lighting.glsl"
#include "Place.glsl"
void main() {
  v_Texcoord = a_Texcoord;
  v_Normal = normalize(a_Normal * inverseMat(mat3(WORLD)));
  v_ViewDir = normalize(u_CameraPos - (WORLD * a_Position).xyz);
  gl_Position = remapGLPositionZ(MVP * a_Position);
}`;

/**
 * The picture enters twice, so its own share of the light goes with the square of its colour.
 * u_RimIntensity places the edge and u_RimSmooth is half its width: with 0.5 and 0.1 the rim
 * starts at 0.4 and is full at 0.6. The floor of 0.0001 keeps the limits of smoothstep apart, as
 * equal ones are undefined.
 */
const RimFS = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_ViewDir;
uniform sampler2D u_TextureDiffuse;
uniform vec4 u_MainColor, u_RimColor, u_LightDir, u_LightColor;
uniform float u_DiffuseIntensity, u_RimPower, u_RimIntensity, u_RimSmooth;
void main() {
  vec3 picture = texture2D(u_TextureDiffuse, v_Texcoord).rgb;
  vec3 light = u_LightColor.rgb * u_LightDir.w * max(0.0, dot(v_Normal, normalize(u_LightDir.xyz)));
  light += picture * u_DiffuseIntensity;
  float away = pow(max(1.0 - dot(v_Normal, v_ViewDir), 0.0), u_RimPower), soft = max(u_RimSmooth, 0.0001);
  vec3 rim = u_RimColor.rgb * 0.5 * smoothstep(u_RimIntensity - soft, u_RimIntensity + soft, away);
  gl_FragColor = vec4(light * picture * u_MainColor.rgb + rim, 1.0);
}`;

/**
 * Index 3, the additive mode, falls away, so a renderMode of 3 is refused with an error.
 */
const WITHOUT_ADDING = SCENE_MODES.slice(0, 3);

/** Things with a glowing edge, lit by a light of their own. */
export class NxRimMaterial extends SceneMaterial {
  declare textureDiffuse: Texture2D | undefined;
  declare mainColor: Vector4;
  declare rimColor: Vector4;
  declare diffuseIntensity: number;
  declare rimPower: number;
  declare rimIntensity: number;
  declare rimSmooth: number;
  /** Towards the light; w is its strength. */
  declare lightDir: Vector4;
  declare lightColor: Vector4;

  constructor() {
    super();
    this.setShaderName('Rim');
    this.renderMode = NxRimMaterial.RENDERMODE_CUTOUT;
  }

  /** It is never drawn additively. */
  protected override get modes() {
    // A getter on the prototype answers even while the base constructor runs; a field would not be
    // set yet.
    return WITHOUT_ADDING;
  }

  static __initDefine__(): void {
    registerShader('Rim', { vertex: RimVS, fragment: RimFS, states: MAIN_STATES });
  }
}
defineTextures(NxRimMaterial, { textureDiffuse: 'u_TextureDiffuse' });
defineValues(NxRimMaterial, {
  mainColor: 'u_MainColor',
  rimColor: 'u_RimColor',
  diffuseIntensity: 'u_DiffuseIntensity',
  rimPower: 'u_RimPower',
  rimIntensity: 'u_RimIntensity',
  rimSmooth: 'u_RimSmooth',
});
const START = [0, 0, 0, 0];
// Files set one letter at a time, and signs turns the first axis round: _LightDirX 0.5 and
// _LightDirY 0.5 give (-0.5, 0.5, 0, 0), the rest coming from start.
defineVectors(NxRimMaterial, {
  lightDir: { value: 'u_LightDir', file: '_LightDir', letters: 'XYZW', start: START, signs: [-1, 1, 1, 1] },
  lightColor: { value: 'u_LightColor', file: '_LightColor', letters: 'RGBA', start: START },
});
