/*
 * Extends the standard physically based material with a light of its own and a scale for baked
 * light. The vertex shader brings place, normal and tangents into the world; the fragment shader
 * gathers them with the textures into a Surface, which lightOn and surroundingsOn use for direct
 * and surrounding light. Defines decide which textures and lights take part. __init__ registers
 * the shader that the constructor names, and may switch the whole scene side to cheaper formulas.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { device } from '#engine/world/drawing/Device';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { PBRStandardMaterial } from '#engine/world/materials/PBRStandardMaterial';
import { defineValues } from '#engine/world/materials/shaderValues';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';
import { Scene3D } from '#engine/world/scene/Scene3D';

/**
 * Switches on the fragment shader block that adds the material's own light.
 */
const OWN_LIGHT = Shader3D.getDefineByName('NXPBRSTANDER');
/**
 * Picks the shorter branches in lightOn and surroundingsOn, for instance a fourth power in place
 * of a fifth for the gain at grazing angles.
 */
const CHEAP = Shader3D.getDefineByName('PBR_LOW');

/**
 * Multiplying by the inverse from the left applies the inverse transpose: if the model is
 * stretched to twice its width, the normal's x is halved before normalize, and it stays upright on
 * the surface. The tangent's w gives the binormal its sign, which mirrored texture places need.
 * v_EyeVec stays unnormalised here, since blending between corners would change its length anyway;
 * the fragment shader normalises it.
 */
const PBRStanderVS = /* glsl */ `
attribute vec4 a_Position, a_Tangent0;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord0, a_Texcoord1;
uniform vec3 u_CameraPos;
uniform vec4 u_TilingOffset;
varying vec2 v_Texcoord0, v_LightMapUV;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_EyeVec, v_World;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
#include "LightmapPlace.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * a_Position;
  mat3 back = inverseMat(mat3(WORLD * skin));
  v_World = (WORLD * place).xyz;
  v_EyeVec = u_CameraPos - v_World;
  v_Normal = normalize(a_Normal * back);
  #ifdef NORMALTEXTURE
    v_Tangent = normalize(a_Tangent0.xyz * back);
    v_Binormal = cross(v_Normal, v_Tangent) * a_Tangent0.w;
  #endif
  v_Texcoord0 = a_Texcoord0;
  #ifdef TILINGOFFSET
    v_Texcoord0 = transformUV(a_Texcoord0, u_TilingOffset);
  #endif
  v_LightMapUV = lightmapPlace(a_Texcoord0, a_Texcoord1);
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/** What a surface sends to the eye: exact, and in a cheap form for weak phones. */
const BRDF = /* glsl */ `
struct Surface { vec3 diffuse, specular, normal, toEye; float rest, smoothness, rough, roughness, nv; };
vec3 lightOn(Surface s, vec3 color, vec3 toLight) {
  vec3 between = toLight + s.toEye;
  between *= inversesqrt(max(0.001, dot(between, between)));
  float nl = clamp(dot(s.normal, toLight), 0.0, 1.0), nh = clamp(dot(s.normal, between), 0.0, 1.0);
  float lh = clamp(dot(toLight, between), 0.0, 1.0);
  #ifdef PBR_LOW
    float d = nh * nh * (s.roughness * s.roughness - 1.0) + 1.00001;
    float term = clamp(s.roughness / (max(0.32, lh) * (1.5 + s.roughness) * d) - 1e-4, 0.0, 100.0);
    return (s.diffuse + term * s.specular) * color * nl;
  #else
    float f90 = 0.5 + 2.0 * lh * lh * s.rough;
    float fall = (1.0 + (f90 - 1.0) * pow(1.0 - nl, 5.0)) * (1.0 + (f90 - 1.0) * pow(1.0 - s.nv, 5.0)) * nl;
    float a = max(s.roughness, 0.002);
    float visible = 0.5 / (nl * (s.nv * (1.0 - a) + a) + s.nv * (nl * (1.0 - a) + a) + 1e-5);
    float d = (nh * a * a - nh) * nh + 1.0;
    float term = max(0.0, sqrt(max(1e-4, visible * a * a / (d * d + 1e-7))) * nl);
    vec3 fresnel = s.specular + (1.0 - s.specular) * pow(1.0 - lh, 5.0);
    return s.diffuse * color * fall + term * color * fresnel;
  #endif
}
vec3 surroundingsOn(Surface s, vec3 diffuse, vec3 specular) {
  float grazing = clamp(s.smoothness + 1.0 - s.rest, 0.0, 1.0);
  #ifdef PBR_LOW
    float away = pow(1.0 - s.nv, 4.0);
  #else
    float away = pow(1.0 - s.nv, 5.0);
  #endif
  float loss = 1.0 - 0.28 * s.roughness * s.rough;
  return s.diffuse * diffuse + loss * specular * mix(s.specular, vec3(grazing), away);
}`;

/**
 * With a metal and gloss texture, u_Metallic and u_Smoothness are replaced, not scaled. If
 * smoothness comes from the picture's opacity, that opacity no longer counts for alpha. For
 * TRANSPARENTBLEND, diffuse is multiplied by alpha first, and alpha is then raised so that
 * reflections stay visible: metallic 0 and alpha 0.5 give about 0.61. lightOn wants the way
 * towards the light, hence the minus signs on directions. A point light at half its range has
 * share 0.25 and strength 0.75 / 7.25, about 0.10, and it reaches zero at the full range.
 */
const PBRStanderFS = /* glsl */ `
varying vec2 v_Texcoord0, v_LightMapUV;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_EyeVec, v_World;
uniform sampler2D u_AlbedoTexture, u_NormalTexture, u_EmissionTexture, u_MetallicGlossTexture;
uniform vec4 u_AlbedoColor, u_EmissionColor;
uniform float u_AlphaTestValue, u_Smoothness, u_SmoothnessScale, u_occlusionStrength, u_NormalScale, u_Metallic,
  u_LightMapScale, u_LightIntensity, u_LightPower;
uniform vec3 u_LightDir, u_LightColor;
uniform vec3 u_DirectionLightDirection, u_DirectionLightColor, u_PointLightPosition, u_PointLightColor,
  u_SpotLightPosition, u_SpotLightDirection, u_SpotLightColor;
uniform float u_PointLightRange, u_SpotLightRange, u_SpotLightSpot;
#include "Lighting.glsl"
#include "GlobalIllumination.glsl"
#include "Fog.glsl"
${BRDF}
float fading(vec3 way, float range) {
  float share = dot(way, way) / (range * range);
  return share < 1.0 ? (1.0 - share) / (1.0 + 25.0 * share) : 0.0;
}
void main() {
  vec4 channels = vec4(1.0), picture = vec4(1.0); // channels: roughness, metal, occlusion
  #ifdef METALLICGLOSSTEXTURE
    channels = texture2D(u_MetallicGlossTexture, v_Texcoord0);
  #endif
  #ifdef ALBEDOTEXTURE
    picture = texture2D(u_AlbedoTexture, v_Texcoord0);
  #endif
  vec3 albedo = u_AlbedoColor.rgb * picture.rgb;
  float alpha = u_AlbedoColor.a, metallic = u_Metallic, smoothness = u_Smoothness, occlusion = 1.0;
  #ifdef METALLICGLOSSTEXTURE
    metallic = channels.g;
    smoothness = (1.0 - channels.r) * u_SmoothnessScale;
  #endif
  #ifdef SMOOTHNESSSOURCE_ALBEDOTEXTURE_ALPHA
    smoothness = picture.a * u_SmoothnessScale;
  #else
    alpha *= picture.a;
  #endif
  #ifdef ALPHATEST
    if (alpha < u_AlphaTestValue) discard;
  #endif
  #ifdef OCCLUSIONTEXTURE
    occlusion = 1.0 - u_occlusionStrength + channels.b * u_occlusionStrength;
  #endif

  Surface s;
  s.normal = normalize(v_Normal);
  #ifdef NORMALTEXTURE
    vec3 n = texture2D(u_NormalTexture, v_Texcoord0).rgb * 2.0 - 1.0;
    n.y = -n.y;
    n.xy *= u_NormalScale;
    s.normal = normalize(v_Tangent * n.x + v_Binormal * n.y + v_Normal * n.z);
  #endif
  s.toEye = normalize(v_EyeVec);
  s.nv = min(abs(dot(s.normal, s.toEye)), 1.0);
  s.specular = mix(vec3(0.220916301), albedo, metallic);
  s.rest = 0.779083699 * (1.0 - metallic);
  s.diffuse = albedo * s.rest;
  s.smoothness = smoothness;
  s.rough = 1.0 - smoothness;
  s.roughness = s.rough * s.rough;
  #ifdef TRANSPARENTBLEND
    s.diffuse *= alpha;
    alpha = 1.0 - s.rest + alpha * s.rest;
  #endif

  vec3 around = giDiffuse(v_LightMapUV, occlusion, s.normal) * u_LightMapScale;
  vec3 color = surroundingsOn(s, around, giSpecular(reflect(-s.toEye, s.normal), s.rough, occlusion));
  #ifdef DIRECTIONLIGHT
    color += lightOn(s, u_DirectionLightColor, -u_DirectionLightDirection);
  #endif
  #ifdef POINTLIGHT
    vec3 toPoint = u_PointLightPosition - v_World;
    color += lightOn(s, u_PointLightColor * fading(toPoint, u_PointLightRange), normalize(toPoint));
  #endif
  #ifdef SPOTLIGHT
    vec3 toSpot = u_SpotLightPosition - v_World;
    float edge = cos(u_SpotLightSpot * 0.5), cone = dot(-normalize(toSpot), u_SpotLightDirection);
    float inside = smoothstep(edge, mix(edge, 1.0, 0.2), cone);
    color += lightOn(s, u_SpotLightColor * fading(toSpot, u_SpotLightRange) * inside, normalize(toSpot));
  #endif
  #ifdef NXPBRSTANDER
    float share = u_LightPower == 0.0 ? 1.0 : channels.g > 0.0 ? pow(channels.g, u_LightPower) : 0.0;
    vec3 own = u_LightColor * u_LightIntensity * share;
    if (dot(u_LightDir, u_LightDir) > 0.0) color += lightOn(s, own, -normalize(u_LightDir));
  #endif
  #ifdef EMISSION
    vec3 glow = u_EmissionColor.rgb;
    #ifdef EMISSIONTEXTURE
      glow *= texture2D(u_EmissionTexture, v_Texcoord0).rgb;
    #endif
    color += glow;
  #endif
  gl_FragColor = vec4(withFog(color), alpha);
}`;

/** Metal, stone and cloth as they reflect light, with one more light that belongs to the material. */
export class NxPBRStanderMaterial extends PBRStandardMaterial {
  /** How much of the baked light arrives. */
  declare lightMapScale: number;
  /** Way of the material's own light. */
  declare lightDir: Vector3;
  /**
   * Multiplied by lightIntensity and the metal share before lightOn gets it, so a zero in either
   * puts the light out. A lightDir of zero length skips the light as well, which keeps normalize
   * from dividing by zero.
   */
  declare lightColor: Vector3;
  /**
   * With intensity 2, lightPower 2 and a metal channel of 0.5, the colour is multiplied by 2 *
   * 0.25 = 0.5. A lightPower of 0 gives the full share everywhere, and without a metal and gloss
   * texture the channel is 1, so lightPower has no effect.
   */
  declare lightIntensity: number;
  /** The higher the value, the more the light is limited to metal. */
  declare lightPower: number;

  constructor() {
    super();
    this.setShaderName('PBRStander');
    // Set for each instance, so the extra light stays out of other materials that share the base
    // class.
    this._shaderValues.addDefine(OWN_LIGHT);
  }

  /**
   * The cheap define goes into the shared scene defaults, not into this material, so it can reach
   * other shaders that test PBR_LOW. The device is asked once, at this call, so its WebGL version
   * must be known by then.
   */
  static __init__(): void {
    // phones with WebGL 1 only are slow
    if (!device.isWebGL2) Scene3D.defaults.addDefine(CHEAP);
    registerShader('PBRStander', { vertex: PBRStanderVS, fragment: PBRStanderFS, states: MAIN_STATES });
  }
}
// Ties the declared members to their uniforms. u_LightMapScale acts on the result of giDiffuse
// alone; reflections from giSpecular keep their strength.
defineValues(NxPBRStanderMaterial, {
  lightMapScale: 'u_LightMapScale',
  lightDir: 'u_LightDir',
  lightColor: 'u_LightColor',
  lightIntensity: 'u_LightIntensity',
  lightPower: 'u_LightPower',
});
