interface Differences {
  /** The mesh's picture may be scaled and moved. */
  texcoord: string;
  /** Where the light of highlights comes from. */
  specularDir: string;
  declarations: string;
}

/** Light is worked out for each vertex: towards the lamp, towards the highlight's own light, and what is mirrored. */
export const characterVertex = ({ texcoord, specularDir, declarations }: Differences): string => /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
attribute vec2 in_TEXCOORD0;
uniform vec3 u_CameraPos;
uniform vec4 _WorldSpaceLightPos0, _LightDir, _SpecularDir;
uniform float _UseLightDir;
${declarations}
varying vec2 v_Texcoord;
varying vec3 v_Mirrored;
varying float v_Light, v_SpecularLight;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
const float HALF = 0.497500002;
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * in_POSITION0;
  vec3 normal = normalize(in_NORMAL0 * inverseMat(mat3(WORLD * skin)));
  vec3 toLight = _UseLightDir != 0.0 ? normalize(_LightDir.xyz) : _WorldSpaceLightPos0.xyz;
  v_SpecularLight = clamp(dot(normal, normalize(${specularDir})) * HALF, 0.0, 1.0);
  v_Light = clamp(dot(normal, toLight) * HALF, 0.0, 1.0);
  v_Mirrored = reflect(-normalize(u_CameraPos - (WORLD * place).xyz), normal);
  v_Texcoord = ${texcoord};
  gl_Position = remapGLPositionZ(MVP * place);
}`;
