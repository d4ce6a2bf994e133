/** Texts that the vertex and fragment programs of several materials share. */
import { Shader3D } from '#engine/world/Shader3D';

/**
 * `inverseMat` divides by the determinant, so a matrix that flattens an axis to zero has no usable
 * result. Multiplying a normal from the left by the inverse, as the character programs do, keeps
 * it upright on unevenly scaled bodies. `remapGLPositionZ` works before the division by w: with w
 * = 2, depths 0, 1 and 2 become -2, 0 and 2. It must be applied once per vertex, as a second pass
 * would shift the depth again.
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
`;

/** Where the object stands; many equal ones bring their matrices along with the vertices. */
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
 * The weights are used as they come and have to add up to 1: with 0.5 in total the vertex would
 * get only half of each matrix, its w included. All four bones are looked up even at weight 0, so
 * unused indices must lie within 0 to 23 too. Without BONE the function gives the identity, which
 * lets callers multiply by it in either case.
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

/**
 * Has to run before a program that includes one of these texts is put together. The names must
 * match the `#include` lines letter for letter. The three texts don't use each other, so their
 * order here is free.
 */
export function addIncludes(): void {
  Shader3D.addInclude('Lighting.glsl', LIGHTING);
  Shader3D.addInclude('Place.glsl', PLACE);
  Shader3D.addInclude('Skin.glsl', SKIN);
}
