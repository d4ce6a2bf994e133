/** The direction towards the light that throws all shadows. Other lights on a figure should agree with it. */
export const TO_SUN = [-0.39, 0.83, -0.56] as const;

/** A flat shadow: every vertex slides along the light down to the plane through the object's foot. */
export const ShadowVS = /* glsl */ `
attribute vec4 a_Position;
uniform mat4 u_WorldMat, u_ViewProjection;
varying float v_Far, v_Aside;
#include "Lighting.glsl"
#include "Skin.glsl"
void main() {
  vec3 foot = u_WorldMat[3].xyz, light = -normalize(vec3(${TO_SUN.join()}));
  vec3 place = (u_WorldMat * skinMatrix() * a_Position).xyz;
  place += light * ((foot.y - place.y) / light.y);
  v_Aside = distance(place, foot) / length(u_WorldMat[1].xyz);
  gl_Position = remapGLPositionZ(u_ViewProjection * vec4(place, 1.0));
  v_Far = gl_Position.w;
}`;

export const ShadowFS = /* glsl */ `
varying float v_Far, v_Aside;
uniform float u_FogStart, u_FogRange;
uniform vec4 u_FigureState; // its second value: crumbled away
void main() {
  #ifdef FOG
    float seen = 1.0 - clamp((v_Far - u_FogStart) / u_FogRange, 0.0, 1.0);
  #else // not on a map but on one of the interface's small platforms: it ends before their edge
    float seen = 1.0 - smoothstep(0.68, 0.8, v_Aside);
  #endif
  gl_FragColor = vec4(0.0, 0.0, 0.0, 0.3 * seen * (1.0 - u_FigureState.y));
}`;
