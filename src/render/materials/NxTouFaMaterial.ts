/*
 * Shades skinned hair in steps that each work on the colour left by the last: darker towards the
 * edge, tinted in shade, then brightened by a hard highlight and a rim. The vertex shader picks
 * the light direction and measures the light at each corner, and the fragment shader scales that
 * by a mask. HAIR_OUTLINE is registered with it as a second pass.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import { SOLID } from '../shaders/fixedStates';
import { HAIR_OUTLINE } from '../shaders/hairOutline';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

/**
 * Any _UseLightDir other than 0 takes _LightDir in place of _WorldSpaceLightPos0.
 */
const TouFaVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
attribute vec2 in_TEXCOORD0;
uniform vec4 _WorldSpaceLightPos0, _LightDir;
uniform float _UseLightDir;
varying vec2 v_Texcoord;
varying vec3 v_World, v_Normal, v_ToLight;
varying float v_Light;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * in_POSITION0;
  v_Normal = normalize(mat3(WORLD * skin) * in_NORMAL0);
  v_ToLight = normalize(_UseLightDir != 0.0 ? _LightDir.xyz : _WorldSpaceLightPos0.xyz);
  v_Light = clamp(dot(v_Normal, v_ToLight), 0.0, 1.0);
  v_World = (WORLD * place).xyz;
  v_Texcoord = in_TEXCOORD0;
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/**
 * _TreshHold2 is the width of the fade below _TreshHold1, not a second limit: with 0.5 and 0.2, a
 * light of 0.4 is half shaded and 0.3 fully. Squaring the base darkens it, as picture channels lie
 * between 0 and 1. Away from the light the edge value is half of what it is in full light, which
 * weakens the rim there. The max calls keep equal limits from dividing by zero.
 */
const TouFaFS = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_World, v_Normal, v_ToLight;
varying float v_Light;
uniform vec3 u_CameraPos;
uniform sampler2D _MainTex, _SpecAndAOTex;
uniform vec4 _Color, _ShadowMultColor, _SpecularColor, _rimColor;
uniform float _TreshHold1, _TreshHold2, _Shininess, _SpecMulti, _SpecDis, _fall1, _fall2, _rim1, _rim2;
void main() {
  vec4 base = texture2D(_MainTex, v_Texcoord);
  vec4 mask = texture2D(_SpecAndAOTex, v_Texcoord); // green: light, blue: highlight
  vec3 view = normalize(u_CameraPos - v_World);
  float falloff = clamp(1.0 - abs(dot(v_Normal, view)), 0.02, 0.98);
  base = mix(base, base * base, clamp((falloff - _fall1) / max(0.001, _fall2 - _fall1), 0.0, 1.0));
  base *= _Color;
  float lit = v_Light * mask.g;
  if (lit < _TreshHold1) {
    float depth = clamp(abs(lit - _TreshHold1) / max(0.0001, _TreshHold2), 0.0, 1.0);
    base = mix(base, base * _ShadowMultColor, depth);
  }
  float shine = pow(clamp(dot(v_Normal, normalize(v_ToLight + view)), 0.0, 1.0), _Shininess) * _SpecMulti * mask.b;
  if (shine > _SpecDis) base += _SpecularColor;
  float edge = clamp(clamp(0.5 * (v_Light + 1.0), 0.0, 1.0) * falloff, 0.0, 1.0);
  base += edge * clamp((edge - _rim1) / max(0.001, _rim2 - _rim1), 0.0, 1.0) * _rimColor;
  gl_FragColor = vec4(base.rgb, 1.0);
}`;

/** Hair that darkens towards its edge, with a hard highlight and a rim of light. */
export class NxTouFaMaterial extends FixedMaterial {
  constructor() {
    super('wren5toufa');
  }

  static __initDefine__(): void {
    registerShader('wren5toufa', { vertex: TouFaVS, fragment: TouFaFS, fixed: SOLID }, HAIR_OUTLINE);
  }
}
// Names have to match the uniforms letter for letter. White space parts them, so a list may run
// over several lines.
MatGFun.addMembers(NxTouFaMaterial, {
  texture: '_MainTex _SpecAndAOTex',
  vector4: '_WorldSpaceLightPos0 _LightDir _OutlineColor _Color _ShadowMultColor _SpecularColor _rimColor',
  number: `_UseLightDir _OutlineWidth _outLineCut _TreshHold1 _TreshHold2 _Shininess _SpecMulti _SpecDis _fall1
    _fall2 _rim1 _rim2`,
});
