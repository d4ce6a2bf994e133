/** The direction towards the light that throws all shadows. Other lights on a figure should agree with it. */
export const TO_SUN = [-0.39, 0.83, -0.56] as const;

/** A flat shadow: every vertex slides along the light down to the plane through the object's foot. */
export const ShadowVS = /* glsl */ `
attribute vec4 a_Position;
uniform mat4 u_WorldMat, u_ViewProjection;
varying float v_Aside;
#include "Lighting.glsl"
#include "Skin.glsl"
void main() {
  vec3 foot = u_WorldMat[3].xyz, light = -normalize(vec3(${TO_SUN.join()}));
  vec3 place = (u_WorldMat * skinMatrix() * a_Position).xyz;
  place += light * ((foot.y - place.y) / light.y);
  v_Aside = distance(place, foot) / length(u_WorldMat[1].xyz);
  gl_Position = remapGLPositionZ(u_ViewProjection * vec4(place, 1.0));
}`;

export const ShadowFS = /* glsl */ `
varying float v_Aside;
uniform vec4 u_FigureState; // its second value: crumbled away
void main() {
  float seen = 1.0;
  #ifndef FOG // not on a map but on one of the interface's small platforms: it ends before their edge
    seen -= smoothstep(0.68, 0.8, v_Aside);
  #endif
  gl_FragColor = vec4(0.0, 0.0, 0.0, 0.3 * seen * (1.0 - u_FigureState.y));
}`;
