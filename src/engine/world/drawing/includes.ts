/** Texts that the vertex and fragment programs of several materials share. */
import { Shader3D } from './Shader3D';

/**
 * `inverseMat` gets the inverse from cross products of the columns, divided by the determinant, so
 * the matrix must not be flat. `remapGLPositionZ` turns a depth of 0 into -w and leaves a depth of
 * w as it is. In `decodeHDR` alpha scales the colour: with range 5, an alpha of 0.5 multiplies it
 * by 2.5.
 */
const LIGHTING = /* glsl */ `
mat3 inverseMat(mat3 m) {
  vec3 a = cross(m[1], m[2]), b = cross(m[2], m[0]), c = cross(m[0], m[1]);
  float d = 1.0 / dot(m[0], a);
  return mat3(vec3(a.x, b.x, c.x) * d, vec3(a.y, b.y, c.y) * d, vec3(a.z, b.z, c.z) * d);
}
/** Cameras count depth from 0 to 1, the graphics card from -1 to 1. */
vec4 remapGLPositionZ(vec4 position) {
  position.z = position.z * 2.0 - position.w;
  return position;
}
vec3 decodeHDR(vec4 texel, float range) { return texel.rgb * texel.a * range; }
vec2 transformUV(vec2 texcoord, vec4 tilingOffset) { return texcoord * tilingOffset.xy + tilingOffset.zw; }
vec3 NormalSampleToWorldSpace(vec3 texel, vec3 normal, vec3 tangent, vec3 binormal) {
  vec3 n = texel * 2.0 - 1.0;
  n.y = -n.y;
  return tangent * n.x + binormal * n.y + normal * n.z;
}
`;

/** The object's place. Instanced objects bring their matrices with the vertices. */
const PLACE = /* glsl */ `
#ifdef GPU_INSTANCE
attribute mat4 a_WorldMat, a_MvpMatrix;
#define WORLD a_WorldMat
#define MVP a_MvpMatrix
#else
uniform mat4 u_WorldMat, u_MvpMatrix;
#define WORLD u_WorldMat
#define MVP u_MvpMatrix
#endif
`;

/**
 * Mixes four bone matrices by weight. The weights are not normalised here, so they must add up to
 * 1, and indices must stay below 24, the length of `u_Bones`. Without BONE the result is the
 * identity, so a text can multiply by it in either case.
 */
const SKIN = /* glsl */ `
#ifdef BONE
attribute vec4 a_BoneIndices, a_BoneWeights;
uniform mat4 u_Bones[24];
mat4 skinMatrix() {
  return u_Bones[int(a_BoneIndices.x)] * a_BoneWeights.x + u_Bones[int(a_BoneIndices.y)] * a_BoneWeights.y
    + u_Bones[int(a_BoneIndices.z)] * a_BoneWeights.z + u_Bones[int(a_BoneIndices.w)] * a_BoneWeights.w;
}
#else
mat4 skinMatrix() { return mat4(1.0); }
#endif
`;

/** Fog: distant things take its colour. */
const FOG = /* glsl */ `
#ifdef FOG
uniform float u_FogStart, u_FogRange;
uniform vec3 u_FogColor;
vec3 withFog(vec3 color) {
  return mix(color, u_FogColor, clamp((1.0 / gl_FragCoord.w - u_FogStart) / u_FogRange, 0.0, 1.0));
}
#else
vec3 withFog(vec3 color) { return color; }
#endif
`;

/** The vertex's place in the picture of baked light. */
const LIGHTMAP_PLACE = /* glsl */ `
uniform vec4 u_LightmapScaleOffset;
vec2 lightmapPlace(vec2 first, vec2 second) {
  #ifdef UV1
    vec2 uv = second;
  #else
    vec2 uv = first;
  #endif
  return vec2(uv.x * u_LightmapScaleOffset.x + u_LightmapScaleOffset.z,
    1.0 - ((1.0 - uv.y) * u_LightmapScaleOffset.y + u_LightmapScaleOffset.w));
}
`;

/** Light from all around: from a baked picture or the scene's own, and reflections of the surroundings. */
const GLOBAL_ILLUMINATION = /* glsl */ `
uniform vec3 u_AmbientColor;
uniform samplerCube u_ReflectTexture;
uniform float u_ReflectIntensity;
#ifdef LIGHTMAP
uniform sampler2D u_LightMap;
vec3 giDiffuse(vec2 lightmapUV, float occlusion, vec3 normal) {
  return decodeHDR(texture2D(u_LightMap, lightmapUV), 5.0) * occlusion;
}
#else
vec3 giDiffuse(vec2 lightmapUV, float occlusion, vec3 normal) { return u_AmbientColor * occlusion; }
#endif
vec3 giSpecular(vec3 direction, float roughness, float occlusion) {
  #ifdef MATT
    return vec3(0.0);
  #else
    float level = roughness * (1.7 - 0.7 * roughness) * 6.0;
    return textureCubeLodEXT(u_ReflectTexture, direction, level).rgb * u_ReflectIntensity * occlusion;
  #endif
}
`;

Shader3D.addInclude('Lighting.glsl', LIGHTING);
Shader3D.addInclude('Place.glsl', PLACE);
Shader3D.addInclude('Skin.glsl', SKIN);
// With a start of 10 and a range of 40, a fragment at depth 30 is half fog. The range must not be
// 0, because it is a divisor.
Shader3D.addInclude('Fog.glsl', FOG);
// The second coordinate is flipped before scaling and flipped back after: 0.25 with scale 0.5 and
// offset 0.1 becomes 1 - (0.75 * 0.5 + 0.1) = 0.525.
Shader3D.addInclude('LightmapPlace.glsl', LIGHTMAP_PLACE);
// With LIGHTMAP this text calls `decodeHDR`, so Lighting.glsl has to come before it. Roughness
// picks the reflection's mipmap level along a curve: 0.5 gives 4.05 and 1 gives 6.
Shader3D.addInclude('GlobalIllumination.glsl', GLOBAL_ILLUMINATION);
