/*
 * Draws opaque hair with a hard-edged shadow, two highlights and a reflection looked up by the
 * direction of the normal. The vertex shader prepares light amounts and the lookup place; the
 * fragment shader darkens the picture first and then adds shine and reflection to it. The
 * constructor asks for the shader by the name under which __initDefine__ registers it, so both
 * strings must stay equal.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import { BAND } from '../shaders/band';
import { SOLID } from '../shaders/fixedStates';
import { HAIR_OUTLINE } from '../shaders/hairOutline';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

/**
 * A normal times the inverse matrix from the left equals the inverse transpose, which keeps it
 * upright on the surface under uneven scale. v_Place is taken before WORLD, so moving or turning
 * the whole figure doesn't shift the first highlight. The light directions need a length above
 * zero, because normalize divides by it.
 */
const HairVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
attribute vec2 in_TEXCOORD0;
uniform mat4 u_View;
uniform vec4 _WorldSpaceLightPos0, _LightDir, _Shine2Dir;
uniform float _UseLightDir;
varying vec2 v_Texcoord, v_Sphere;
varying vec3 v_Place;
varying float v_Light, v_Shine2;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * in_POSITION0;
  vec3 normal = normalize(in_NORMAL0 * inverseMat(mat3(WORLD * skin)));
  vec3 toLight = normalize(_UseLightDir != 0.0 ? _LightDir.xyz : _WorldSpaceLightPos0.xyz);
  v_Light = clamp(0.4975 * dot(normal, toLight), 0.0, 1.0);
  v_Shine2 = clamp(0.4975 * dot(normal, normalize(_Shine2Dir.xyz)), 0.0, 1.0);
  vec3 seen = normalize(in_NORMAL0 * inverseMat(mat3(u_View * WORLD * skin)));
  v_Sphere = vec2(0.5 * seen.x + 0.5, 0.5 - 0.5 * seen.y);
  v_Texcoord = in_TEXCOORD0;
  v_Place = place.xyz;
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/**
 * v_Light ends at 0.4975, so a _ShadowTreshHold above that puts all hair in shadow. The larger of
 * the two highlights counts, not their sum. Where channel.g is below _ShineCapDecrease, a positive
 * _ShineCapMulti makes cap negative and the highlight darkens.
 */
const HairFS = /* glsl */ `
varying vec2 v_Texcoord, v_Sphere;
varying vec3 v_Place;
varying float v_Light, v_Shine2;
uniform sampler2D _MainTex, _ChannelTex, _ReflectTex;
uniform vec4 _ShadowMultColor, _SecularXYZ, _SpecularColor, _HairDarkenColor;
uniform float _ShadowTreshHold, _ReflectAmount, _ReflectDecrease, _Shininess, _SpecMulti, _ShineVal, _ShineRange,
  _Shine2Shininess, _Shine2Multi, _Shine2Val, _Shine2Range, _ShineCapMulti, _ShineCapDecrease, _ShineCapShadow, _HairDarken;
${BAND}
void main() {
  vec4 base = texture2D(_MainTex, v_Texcoord);
  vec4 channel = texture2D(_ChannelTex, v_Texcoord); // light, highlight, second highlight
  base = mix(base, _HairDarkenColor, _HairDarken * (1.0 - channel.g));
  float inLight = 1.0;
  if (v_Light * channel.r < _ShadowTreshHold) {
    base.rgb *= _ShadowMultColor.rgb;
    inLight = _ShineCapShadow;
  }
  float along = dot(v_Place, _SecularXYZ.xyz), cap = (channel.g - _ShineCapDecrease) * _ShineCapMulti;
  vec4 first = _SpecularColor * _SpecMulti * band(along, _ShineVal, _ShineRange, _Shininess);
  vec4 second = _SpecularColor * _Shine2Multi * band(v_Shine2, _Shine2Val, _Shine2Range, _Shine2Shininess) * channel.b;
  base += max(first, second) * cap * inLight;
  base += (texture2D(_ReflectTex, v_Sphere) - _ReflectDecrease) * _ReflectAmount;
  gl_FragColor = vec4(base.rgb, 1.0);
}`;

/** Hair with two bands of light, one fixed to the head and one that follows a second light. */
export class NxHairMaterial extends FixedMaterial {
  constructor() {
    super('wren5hair');
  }

  static __initDefine__(): void {
    registerShader('wren5hair', { vertex: HairVS, fragment: HairFS, fixed: SOLID }, HAIR_OUTLINE);
  }
}
// Each name must match its uniform letter for letter, odd spellings included. The lists may run
// over several lines because addMembers splits at any white space.
MatGFun.addMembers(NxHairMaterial, {
  texture: '_MainTex _ChannelTex _ReflectTex',
  vector4: `_WorldSpaceLightPos0 _LightDir _Shine2Dir _OutlineColor _ShadowMultColor _SecularXYZ _SpecularColor
    _HairDarkenColor`,
  number: `_UseLightDir _OutlineWidth _outLineCut _ShadowTreshHold _ReflectAmount _ReflectDecrease _Shininess
    _SpecMulti _ShineVal _ShineRange _Shine2Shininess _Shine2Multi _Shine2Val _Shine2Range _ShineCapMulti
    _ShineCapDecrease _ShineCapShadow _HairDarken`,
});
