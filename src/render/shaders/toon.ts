/*
 * Builds the GLSL texts for a lit figure and for its dark outline, each as a vertex and a fragment
 * stage. The vertex stages move a vertex by the skin matrix first and by the object's own matrix
 * after that. For the figure they hand on normal, light direction and world position, from which
 * the fragment stage picks a shade. Both pairs pass through a wrapper before they are exported.
 */
import { withPainted, withPaintedOutline } from './painted';

/** Three flat bands of light, chosen by how far a surface turns to the light and by a control picture. */
const VERTEX = /* glsl */ `
attribute vec4 a_Position;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord;
uniform vec3 u_LightDir;
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_LightDir, v_World;
varying float v_Light;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * a_Position;
  v_Normal = normalize(a_Normal * inverseMat(mat3(WORLD * skin)));
  v_LightDir = normalize(u_LightDir);
  v_Light = 0.4975 * dot(v_Normal, v_LightDir) + 0.5;
  v_World = (WORLD * place).xyz;
  v_Texcoord = a_Texcoord;
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/**
 * The green control value shifts the border of the shade. The two lines for the bias meet at 0.5,
 * where both give 0.5, so the border doesn't jump there. Blue lowers the bar for highlights: at
 * 0.6 or more they show even with no shine. Alpha carries the bloom factor, not opacity.
 */
const FRAGMENT = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_LightDir, v_World;
varying float v_Light;
uniform sampler2D u_MainTex, u_LightMapTex;
uniform vec3 u_CameraPos, u_FirstShadowMultColor, u_SecondShadowMultColor, u_LightSpecColor, u_Color;
uniform float u_SecondShadow, u_LightArea, u_Shininess, u_SpecMulti, u_BloomFactor;
void main() {
  vec3 c = texture2D(u_MainTex, v_Texcoord).rgb;
  vec3 control = texture2D(u_LightMapTex, v_Texcoord).rgb; // strength of highlights, bias of the shade, their threshold
  if (control.g < 0.09) {
    c *= (v_Light + control.g) * 0.5 < u_SecondShadow ? u_SecondShadowMultColor : u_FirstShadowMultColor;
  } else {
    float bias = control.g >= 0.5 ? 1.2 * control.g - 0.1 : 1.25 * control.g - 0.125;
    if ((v_Light + bias) * 0.5 < u_LightArea) c *= u_FirstShadowMultColor;
  }
  vec3 between = normalize(v_LightDir + normalize(u_CameraPos - v_World));
  float shine = pow(max(dot(v_Normal, between), 0.0), u_Shininess);
  if (shine + control.b >= 0.6) c += u_LightSpecColor * u_SpecMulti * control.r;
  gl_FragColor = vec4(c * u_Color, u_BloomFactor);
}`;

/** The inside of a slightly larger copy, which only shows around the figure. */
const OUTLINE_VERTEX = /* glsl */ `
attribute vec4 a_Position;
attribute vec3 a_Normal;
attribute vec2 a_Texcoord;
uniform float u_OutlineWidth;
varying vec2 v_Texcoord;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  v_Texcoord = a_Texcoord;
  vec4 place = skinMatrix() * a_Position;
  gl_Position = remapGLPositionZ(MVP * vec4(place.xyz + a_Normal * u_OutlineWidth, 1.0));
}`;

/**
 * No light enters here: a texel of 0.8 gives an outline of 0.4.
 */
const OUTLINE_FRAGMENT = /* glsl */ `
varying vec2 v_Texcoord;
uniform sampler2D u_MainTex;
void main() { gl_FragColor = vec4(texture2D(u_MainTex, v_Texcoord).rgb * 0.5, 1.0); }`;

/**
 * The pair comes back as vertex, then fragment; varyings must agree in both.
 */
export const [ToonVS, ToonFS] = withPainted(VERTEX, FRAGMENT);
export const [OutlineVS, OutlineFS] = withPaintedOutline(OUTLINE_VERTEX, OUTLINE_FRAGMENT);
