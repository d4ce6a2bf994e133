/*
 * Shades a character by a control picture: red chooses between cartoon, realistic and metal at
 * each pixel, green scales the light and blue the highlight. The vertex shader comes from a
 * builder fed with this material's names, and hands over light values and a mirrored direction.
 * The realistic and metal ways mix the colour with its shade and work out how much of the cube map
 * to add. The highlight comes after them and strengthens the reflection too. The outline is a
 * second registered pass.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { BAND } from '../shaders/band';
import { CHARACTER_OUTLINE } from '../shaders/characterOutline';
import { characterVertex } from '../shaders/characterVertex';
import { SOLID } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';
import { defineLastingTextures, MatGFun } from './MatGFun';

const Wren5mainVS = characterVertex({
  texcoord: 'in_TEXCOORD0',
  specularDir: '_SpecularDir.xyz',
  declarations: '',
});

/**
 * In shade(), limits of 0.3 and 0.7 at a light of 0.5 give a t of 0.5, an even mix and a mirror
 * share of 0.75. Equal limits do not reach the division, because the two early returns then cover
 * every light. The cartoon way leaves mirrored black, so no reflection shows there; its first
 * limit has to lie below the second, or the second colour never appears. With a positive amount,
 * surroundings darker than the decrease value come out negative and darken the surface.
 */
const Wren5mainFS = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_Mirrored;
varying float v_Light, v_SpecularLight;
uniform sampler2D _MainTex, _SpecAndAOTex;
uniform samplerCube _ReflectTex;
uniform vec4 _Color, _CShadow1_MultColor, _CShadow2_MultColor, _RealisticShadowMultColor, _MetalShadowMultColor,
  _SpecularColor;
uniform float _CShadow1_TreshHold, _CShadow2_TreshHold, _RealisticTreshHold1, _RealisticTreshHold2,
  _RealisticReflectAmount, _RealisticReflectDecrease, _MetalTreshHold1, _MetalTreshHold2, _MetalReflectAmount,
  _MetalReflectDecrease, _UseSpecular, _Shininess, _SpecMulti, _ShineVal, _ShineRange, _ShineEnhance, _UseSpecularDir;
${BAND}

/** Shades softly between two limits and answers how much of the surroundings is mirrored. */
float shade(inout vec4 base, float light, float dark, float bright, vec4 shadow) {
  if (light < dark) {
    base.rgb *= shadow.rgb;
    return 0.5;
  }
  if (light >= bright) return 1.0;
  float t = (light - dark) / (bright - dark);
  base = mix(base * shadow, base, t);
  return t * 0.5 + 0.5;
}
void main() {
  vec4 base = texture2D(_MainTex, v_Texcoord) * _Color;
  vec4 control = texture2D(_SpecAndAOTex, v_Texcoord); // style, light, highlight
  vec4 around = textureCube(_ReflectTex, v_Mirrored), mirrored = vec4(0.0, 0.0, 0.0, 1.0);
  float light = v_Light * control.g;
  if (control.r < 0.3) {
    if (light < _CShadow1_TreshHold) base.rgb *= _CShadow1_MultColor.rgb;
    else if (light < _CShadow2_TreshHold) base.rgb *= _CShadow2_MultColor.rgb;
  } else if (control.r < 0.7) {
    float share = shade(base, light, _RealisticTreshHold1, _RealisticTreshHold2, _RealisticShadowMultColor);
    mirrored = (around - _RealisticReflectDecrease) * _RealisticReflectAmount * share;
  } else {
    float share = shade(base, light, _MetalTreshHold1, _MetalTreshHold2, _MetalShadowMultColor);
    mirrored = (around - _MetalReflectDecrease) * _MetalReflectAmount * share;
  }
  if (_UseSpecular != 0.0) {
    float from = _UseSpecularDir != 0.0 ? v_SpecularLight : v_Light;
    float shine = band(from, _ShineVal, _ShineRange, _Shininess);
    base += _SpecularColor * _SpecMulti * shine * control.b;
    mirrored *= 1.0 + shine * _ShineEnhance;
  }
  gl_FragColor = vec4((base + mirrored).rgb, 1.0);
}`;

/** Characters with three ways of shading: cartoon, real, and metal. */
export class NxWren5MainMaterial extends FixedMaterial {
  static readonly REFLECTTEX = Shader3D.getDefineByName('REFLECTTEX');
  static readonly SPECANDAOTEX = Shader3D.getDefineByName('SPECANDAOTEX');

  declare _MainTex_ST: Vector4;

  constructor() {
    super('wren5main');
    // Tiling 1 and offset 0 leave the picture as it is mapped until something else is set.
    this._MainTex_ST = new Vector4(1, 1, 0, 0);
  }

  static __initDefine__(): void {
    registerShader('wren5main', { vertex: Wren5mainVS, fragment: Wren5mainFS, fixed: SOLID }, CHARACTER_OUTLINE);
  }
}
MatGFun.addMembers(NxWren5MainMaterial, {
  texture: '_MainTex',
  vector4: `_WorldSpaceLightPos0 _LightDir _SpecularDir _MainTex_ST _OutlineColor _Color _CShadow1_MultColor
    _CShadow2_MultColor _RealisticShadowMultColor _MetalShadowMultColor _SpecularColor`,
  number: `_UseLightDir _OutlineWidth _CShadow1_TreshHold _CShadow2_TreshHold _RealisticTreshHold1
    _RealisticTreshHold2 _RealisticReflectAmount _RealisticReflectDecrease _MetalTreshHold1 _MetalTreshHold2
    _MetalReflectAmount _MetalReflectDecrease _UseSpecular _Shininess _SpecMulti _ShineVal _ShineRange
    _ShineEnhance _UseSpecularDir`,
});
// These two stand apart from _MainTex because each is tied to a define as well as to its name.
defineLastingTextures(NxWren5MainMaterial, {
  _ReflectTex: NxWren5MainMaterial.REFLECTTEX,
  _SpecAndAOTex: NxWren5MainMaterial.SPECANDAOTEX,
});
