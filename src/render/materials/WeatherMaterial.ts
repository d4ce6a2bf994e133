import { registerShader } from '#engine/world/drawing/registerShader';
import { Material } from '#engine/world/materials/Material';
import { defineValues } from '#engine/world/materials/shaderValues';
import { GLASS } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';

/** Flakes stay in place while the party moves: those that leave the box come in again on its other side. */
const vertex = /* glsl */ `
attribute vec4 a_Position;
attribute vec2 a_Texcoord;
uniform vec3 u_CameraPos, u_CameraDirection, u_CameraUp;
uniform vec4 u_Drift, u_Flake;
uniform float u_Time;
varying vec2 v_Corner;
varying float v_Seen, v_Tone;
#include "Lighting.glsl"
#include "Place.glsl"
uniform mat4 u_ViewProjection;
const vec3 BOX = vec3(14.0, 8.0, 20.0);
void main() {
  v_Corner = a_Texcoord * 2.0 - 1.0;
  v_Tone = a_Position.x;
  vec3 seed = a_Position.xyz;
  vec3 from = WORLD[3].xyz - vec3(0.5, 0.0, 0.3) * BOX;
  vec3 at = seed * BOX + u_Drift.xyz * (0.7 + 0.6 * seed.z) * u_Time;
  at += u_Drift.w * sin(u_Time * vec3(0.9, 0.6, 1.1) + seed.zxy * 40.0);
  vec3 share = fract((at - from) / BOX);
  at = from + share * BOX;
  vec3 edge = smoothstep(0.0, 0.12, share) * smoothstep(1.0, 0.88, share);
  v_Seen = edge.x * edge.y * edge.z * smoothstep(2.5, 5.0, distance(at, u_CameraPos));
  vec3 right = normalize(cross(u_CameraDirection, u_CameraUp));
  vec3 up = u_CameraUp;
  float size = 0.5 + seed.y;
  if (u_Flake.y > u_Flake.x * 4.0) { // drawn out along its way, as rain is
    up = normalize(u_Drift.xyz);
    right = normalize(cross(u_CameraDirection, up));
  } else {
    float turn = u_Flake.z * u_Time * (0.5 + seed.x) + seed.z * 20.0;
    vec3 across = right * cos(turn) + up * sin(turn);
    up = up * cos(turn) - right * sin(turn);
    right = across * (u_Flake.z > 0.0 ? 0.35 + 0.65 * abs(cos(turn * 1.7)) : 1.0);
  }
  at += (right * v_Corner.x * u_Flake.x + up * v_Corner.y * u_Flake.y) * size;
  gl_Position = remapGLPositionZ(u_ViewProjection * vec4(at, 1.0));
}`;

const fragment = /* glsl */ `
varying vec2 v_Corner;
varying float v_Seen, v_Tone;
uniform vec4 u_Tint, u_Flake;
void main() {
  float r = dot(v_Corner, v_Corner);
  float soft = mix(max(0.0, 1.0 - r), smoothstep(1.0, 0.8, r), u_Flake.w);
  gl_FragColor = vec4(u_Tint.rgb * (0.8 + 0.4 * v_Tone), u_Tint.a * soft * v_Seen);
}`;

registerShader('Weather', { vertex, fragment, fixed: GLASS });

/** Snow, rain, petals or sparks in the air around the party. */
export class WeatherMaterial extends FixedMaterial {
  constructor() {
    super('Weather');
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
  }
}
defineValues(WeatherMaterial, {
  /** Metres a second, and how far it sways. */
  drift: 'u_Drift',
  /** Half width, half height, turns, and how sharp its edge is. */
  flake: 'u_Flake',
  tint: 'u_Tint',
});
