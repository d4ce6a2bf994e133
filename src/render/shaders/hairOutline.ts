import type { PassText } from '#engine/world/drawing/registerShader';
import { HULL } from './fixedStates';

/** A line around the hair, pushed out across the screen; its depth is that of a point nearer to the eye. */
const vertex = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
uniform mat4 u_View, u_Projection;
uniform float _OutlineWidth, _outLineCut;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 place = WORLD * skinMatrix();
  vec4 seen = u_View * place * in_POSITION0;
  vec3 normal = mat3(u_View) * normalize(mat3(place) * in_NORMAL0);
  float flatness = length(normal.xy);
  if (flatness > 0.0001) seen.xy += normal.xy / flatness * _OutlineWidth;
  vec4 at = u_Projection * vec4(seen.xyz, 1.0);
  vec4 nearer = u_Projection * vec4(seen.xy, seen.z + _outLineCut * _OutlineWidth, 1.0);
  at.z = at.w * nearer.z / nearer.w;
  gl_Position = remapGLPositionZ(at);
}`;

const fragment = /* glsl */ `
uniform vec4 _OutlineColor;
void main() { gl_FragColor = _OutlineColor; }`;

export const HAIR_OUTLINE: PassText = { vertex, fragment, fixed: HULL };
