/*
 * Draws a skinned surface with a normal map in one of three ways, chosen by the red of _SagTex:
 * with a band of light placed along an axis of the model, or with a metallic sheen seen either
 * from a fixed direction or from the real eye. Pixels under the alpha limit are dropped before any
 * of this. The rim is added at the end in each case, from the real eye direction.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import { BAND } from '../shaders/band';
import { SOLID } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

/**
 * v_Place is taken after skinning but before the world matrix, so the band stays put on the model
 * when that is moved or turned. The tangent's w carries a sign that turns the binormal round where
 * the picture is mapped mirrored.
 */
const wren5autoSpecularVS = /* glsl */ `
attribute vec4 in_POSITION0, in_TANGENT0;
attribute vec3 in_NORMAL0;
attribute vec2 in_TEXCOORD0;
uniform vec3 u_CameraPos;
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_FromEye, v_Place;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * in_POSITION0;
  mat3 back = inverseMat(mat3(WORLD * skin));
  v_Normal = normalize(in_NORMAL0 * back);
  v_Tangent = normalize(in_TANGENT0.xyz * back);
  v_Binormal = cross(v_Normal, v_Tangent) * in_TANGENT0.w;
  v_FromEye = -normalize(u_CameraPos - (WORLD * place).xyz);
  v_Place = place.xyz;
  v_Texcoord = in_TEXCOORD0;
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/**
 * Red above 0.9 takes the band, above 0.3 the fixed view, the rest the eye. The second highlight
 * is joined by max, so where both overlap the brighter counts and they do not add up. The boost
 * begins at facing 0.9: facing 0.95 with metal 0.5 gives 0.05 * 30 * 0.5 = 0.75 before the factor
 * 2.5. Because of abs, v_FromEye may point away from the eye. The floor of 0.0001 keeps pow off a
 * base of 0, which is undefined for exponents of 0 or less.
 */
const wren5autoSpecularFS = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_Normal, v_Tangent, v_Binormal, v_FromEye, v_Place;
uniform sampler2D _MainTex, _SagTex, _NormalTex;
uniform vec4 _SecularXYZ, _SpecularColor, _Shine2Dir, _NegViewDir, _MainLightColor, _RimColor;
uniform float _Shininess, _SpecMulti, _ShineVal, _ShineRange, _UseShine2, _Shine2Shininess, _Shine2Multi, _Shine2Val,
  _Shine2Range, _AlphaClip, _RimShininess, _RimMulti;
#include "Lighting.glsl"
float saturate(float x) { return clamp(x, 0.0, 1.0); }
${BAND}
void main() {
  vec4 base = texture2D(_MainTex, v_Texcoord), control = texture2D(_SagTex, v_Texcoord);
  if (base.a < _AlphaClip) discard;
  vec3 texel = texture2D(_NormalTex, v_Texcoord).rgb;
  vec3 normal = normalize(NormalSampleToWorldSpace(texel, v_Normal, v_Tangent, v_Binormal));
  if (control.r > 0.9) {
    float along = dot(v_Place, _SecularXYZ.xyz);
    vec4 specular = _SpecularColor * _SpecMulti * band(along, _ShineVal, _ShineRange, _Shininess);
    if (_UseShine2 != 0.0) {
      float toward = saturate(dot(normal, normalize(_Shine2Dir.xyz)));
      float second = band(toward, _Shine2Val, _Shine2Range, _Shine2Shininess);
      specular = max(_SpecularColor * _Shine2Multi * second * control.b, specular);
    }
    base += specular;
  } else {
    vec3 view = control.r > 0.3 ? normalize(_NegViewDir.xyz) : v_FromEye;
    float metal = control.g, other = 1.0 - metal, facing = min(abs(dot(normal, view)), 1.0);
    vec3 shining = base.rgb * metal;
    vec3 boost = clamp(shining * saturate((facing - 0.9) * 30.0 * metal) * 2.5, 0.0, 1.0) * _MainLightColor.rgb;
    base.rgb = base.rgb * other + mix(shining, vec3(other * other * 0.5), pow(1.0 - facing, 5.0)) + boost;
  }
  float away = max(1.0 - saturate(dot(normal, normalize(-v_FromEye))), 0.0001);
  gl_FragColor = base + _RimColor * pow(away, _RimShininess) * _RimMulti;
}`;

/** Surfaces with relief and a band of light that is fixed to the model. */
export class NxWrn5AutoSpecularMaterial extends FixedMaterial {
  constructor() {
    super('wren5autoSpecular');
  }

  static __initDefine__(): void {
    registerShader('wren5autoSpecular', { vertex: wren5autoSpecularVS, fragment: wren5autoSpecularFS, fixed: SOLID });
  }
}
MatGFun.addMembers(NxWrn5AutoSpecularMaterial, {
  texture: '_MainTex _SagTex _NormalTex',
  vector4: '_SecularXYZ _SpecularColor _Shine2Dir _NegViewDir _MainLightColor _RimColor',
  number: `_Shininess _SpecMulti _ShineVal _ShineRange _UseShine2 _Shine2Shininess _Shine2Multi _Shine2Val
    _Shine2Range _AlphaClip _RimShininess _RimMulti`,
});
