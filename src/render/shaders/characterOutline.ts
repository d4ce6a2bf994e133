import type { PassText } from '#engine/world/drawing/registerShader';
import { HULL } from './fixedStates';

/** A line around characters in views: wider on the screen, but as deep as the body beneath. */
const PlayerUIOutLineVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
uniform float _OutlineWidth;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 place = MVP * skinMatrix();
  vec4 body = place * in_POSITION0;
  vec4 line = place * vec4(in_POSITION0.xyz + normalize(in_NORMAL0) * _OutlineWidth, 1.0);
  gl_Position = remapGLPositionZ(vec4(line.xy, body.zw));
}`;

const PlayerUIOutLineFS = /* glsl */ `
uniform vec4 _OutlineColor;
void main() { gl_FragColor = _OutlineColor; }`;

export const CHARACTER_OUTLINE: PassText = { vertex: PlayerUIOutLineVS, fragment: PlayerUIOutLineFS, fixed: HULL };
