/*
 * Holds a shader pair and the material class that feeds it. The vertex shader passes on a frame of
 * normal, tangent and binormal, in which the fragment shader tilts the normal by the relief
 * texture. It then adds up diffuse light, reflection, highlight and glow, multiplies the sum by
 * the baked light if LIGHTMAP is defined, and applies fog last. Properties of the class reach the
 * uniforms through the two tables at the end, so a uniform's name must be the same in the shader
 * and there.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import type { TextureCube } from '#engine/world/drawing/TextureCube';
import { SCENE_MODES, SceneMaterial } from '#engine/world/materials/SceneMaterial';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';

/**
 * The sign in a_Tangent0.w turns the binormal round where the texture is mirrored; without it the
 * relief would look pressed in there. v_ViewDir points from the surface to the camera.
 */
const BuildingPBRVS = /* glsl */ `
attribute vec4 a_Position, a_Tangent0;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord0, a_Texcoord1;
uniform vec3 u_CameraPos;
varying vec2 v_Texcoord0, v_LightMapUV;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_ViewDir;
#include "Lighting.glsl"
#include "Place.glsl"
#include "LightmapPlace.glsl"
void main() {
  mat3 turn = mat3(WORLD);
  v_Normal = normalize(turn * a_Normal);
  v_Tangent = normalize(turn * a_Tangent0.xyz);
  v_Binormal = cross(v_Normal, v_Tangent) * a_Tangent0.w;
  v_ViewDir = normalize(u_CameraPos - (WORLD * a_Position).xyz);
  v_Texcoord0 = a_Texcoord0;
  v_LightMapUV = lightmapPlace(a_Texcoord0, a_Texcoord1);
  gl_Position = remapGLPositionZ(MVP * a_Position);
}`;

/**
 * The relief's x is red times alpha, so it may be stored in either channel if the other is 1. Its
 * z is worked out from x and y: red 0.8, green 0.5 and alpha 1 give x 0.6, y 0 and z 0.8. Glow is
 * added before the baked light is multiplied in, so dark places in the light map dim it too.
 */
const BuildingPBRFS = /* glsl */ `
uniform sampler2D u_MainTexture, u_NormalTexture, u_SDMETexture, u_LightMap;
uniform vec3 u_DiffuseColor, u_EmissonColor, u_SpecularColor, u_LightColor, u_LightDirection;
uniform float u_Metallic, u_SpecularPower, u_SpecularIntensity, u_LightIntensity;
varying vec2 v_Texcoord0, v_LightMapUV;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_ViewDir;
#include "Lighting.glsl"
#include "Fog.glsl"
float saturate(float x) { return clamp(x, 0.0, 1.0); }
vec3 unpackNormal(vec4 texel) {
  vec2 n = vec2(texel.x * texel.a, texel.y) * 2.0 - 1.0;
  return vec3(n, sqrt(1.0 - saturate(dot(n, n))));
}
void main() {
  vec4 albedo = texture2D(u_MainTexture, v_Texcoord0);
  vec3 n = unpackNormal(texture2D(u_NormalTexture, v_Texcoord0));
  vec3 normal = normalize(v_Tangent * n.x + v_Binormal * n.y + v_Normal * n.z);
  vec3 toLight = normalize(u_LightDirection), light = u_LightColor * u_LightIntensity;
  // how much of highlight, reflection, metal and glow each spot has
  vec4 shares = texture2D(u_SDMETexture, v_Texcoord0);
  vec3 mirrored = u_DiffuseColor * shares.g;
  float metallic = u_Metallic * shares.b, reflectivity = max(mirrored.r, max(mirrored.g, mirrored.b));

  vec3 away = normalize(reflect(v_ViewDir, normal));
  away.x = -away.x;
  float nl = saturate(dot(normal, toLight)), nv = saturate(dot(normal, v_ViewDir));
  float shine = dot(away, toLight), fresnel = pow(1.0 - nv, 4.0);
  shine = max(shine * shine * shine * shine, 0.0001); // powers of negative numbers and of zero are undefined
  vec3 specular = u_SpecularColor * shares.r * light * nl * pow(shine, u_SpecularPower) * u_SpecularIntensity * metallic;
  vec3 diffuse = 0.5 * albedo.rgb + light * nl * albedo.rgb * (1.0 - reflectivity);
  vec3 indirect = mirrored + fresnel * (saturate(metallic + reflectivity) - mirrored);
  vec3 color = diffuse + indirect + specular + u_EmissonColor * shares.a;
  #ifdef LIGHTMAP
    color *= decodeHDR(texture2D(u_LightMap, v_LightMapUV), 5.0);
  #endif
  gl_FragColor = vec4(withFog(color), albedo.a);
}`;

/**
 * Taken by position, so this relies on the order of SCENE_MODES.
 */
const [OPAQUE, CUTOUT, FADE] = SCENE_MODES;
/** Fading and transparent surfaces are blended alike. */
const MODES = [OPAQUE, CUTOUT, FADE, FADE];

/** Buildings under baked light, with relief and shine. */
export class BuildingPBRMaterial extends SceneMaterial {
  /**
   * This and the next number are the positions of the two FADE entries in MODES; keep them in step
   * with that list.
   */
  static readonly RENDERMODE_FADE = 2;
  static override readonly RENDERMODE_TRANSPARENT = 3;

  /**
   * These properties are only declared, because a real field would be created on each instance and
   * hide an accessor of the same name on the prototype.
   */
  declare mainTexture: Texture2D | undefined;
  declare normalTexture: Texture2D | undefined;
  /** Shares of specular, diffuse reflection, metal and emission. */
  declare SDMETexture: Texture2D | undefined;
  declare cubeTexture: TextureCube | undefined;
  /**
   * Tints the reflection, not the main texture. Its largest part, after the texture's green share,
   * is taken from the direct diffuse light: 0.5 there halves it.
   */
  declare diffuseColor: Vector3;
  declare emissionColor: Vector3;
  declare specularColor: Vector3;
  declare lightColor: Vector3;
  /**
   * Points towards the light. The shader normalizes it, so its length doesn't matter, but it must
   * not be zero.
   */
  declare lightDirection: Vector3;
  /**
   * Scales the highlight, which vanishes at 0, and raises the reflection at flat viewing angles.
   */
  declare metallic: number;
  /**
   * Applied to a cosine already raised to the fourth power, so 2 acts as an exponent of 8: a
   * cosine of 0.9 leaves about 0.43.
   */
  declare specularPower: number;
  declare specularIntensity: number;
  /**
   * At 0 half of the main texture's colour, the reflection and the glow still remain.
   */
  declare lightIntensity: number;

  constructor() {
    super();
    this.setShaderName('BuildingPBR');
    this.renderMode = BuildingPBRMaterial.RENDERMODE_OPAQUE;
  }

  /**
   * A getter on the prototype, so it already answers while the base constructor runs; a field
   * would not be set by then.
   */
  protected override get modes() {
    return MODES;
  }

  static __initDefine__(): void {
    // The name has to equal the one given to setShaderName in the constructor.
    registerShader('BuildingPBR', { vertex: BuildingPBRVS, fragment: BuildingPBRFS, states: MAIN_STATES });
  }
}
defineTextures(BuildingPBRMaterial, {
  mainTexture: 'u_MainTexture',
  normalTexture: 'u_NormalTexture',
  SDMETexture: 'u_SDMETexture',
  cubeTexture: 'u_CubeTexture',
});
// The shader spells u_EmissonColor this way, and the table has to follow it.
defineValues(BuildingPBRMaterial, {
  diffuseColor: 'u_DiffuseColor',
  emissionColor: 'u_EmissonColor',
  specularColor: 'u_SpecularColor',
  lightColor: 'u_LightColor',
  lightDirection: 'u_LightDirection',
  metallic: 'u_Metallic',
  specularPower: 'u_SpecularPower',
  specularIntensity: 'u_SpecularIntensity',
  lightIntensity: 'u_LightIntensity',
});
