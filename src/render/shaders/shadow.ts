/** Where the light comes from that throws all shadows. Whatever else lights a figure should agree with it. */
export const TO_SUN = [-0.39, 0.83, -0.56] as const;

/** A flat shadow: every vertex slides along the light down to the plane through the object's foot. */
export const ShadowVS = /* glsl */ `
attribute vec4 a_Position;
uniform mat4 u_WorldMat, u_ViewProjection;
#include "Lighting.glsl"
#include "Skin.glsl"
void main() {
  vec3 foot = u_WorldMat[3].xyz, light = -normalize(vec3(${TO_SUN.join()}));
  vec3 place = (u_WorldMat * skinMatrix() * a_Position).xyz;
  place += light * ((foot.y - place.y) / light.y);
  gl_Position = remapGLPositionZ(u_ViewProjection * vec4(place, 1.0));
}`;

export const ShadowFS = /* glsl */ `
void main() { gl_FragColor = vec4(0.0, 0.0, 0.0, 0.3); }`;
