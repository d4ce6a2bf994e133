/*
 * Draws characters whose light texture picks a cartoon, realistic or metal look for each spot. The
 * shared vertex builder gets a few expressions of its own, and the fragment shader works in order:
 * shadow, reflection, highlight, then glow. Plain members are added through MatGFun, while the
 * glow and reflection textures also switch on the shader parts that read them.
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

/**
 * These strings are pasted as shader expressions, so the uniforms they use must stand in
 * declarations. A texture place of 0.25 with scale 2 and offset 0.5 becomes 1.0. _UseSpecModelDir
 * makes the highlight direction turn with the model.
 */
const KelpaVS = characterVertex({
  texcoord: 'in_TEXCOORD0 * _MainTex_ST.xy + _MainTex_ST.zw',
  specularDir: '_UseSpecModelDir != 0.0 ? mat3(WORLD) * _SpecularDir.xyz : _SpecularDir.xyz',
  declarations: 'uniform vec4 _MainTex_ST;\nuniform float _UseSpecModelDir;',
});

/**
 * In the realistic style, thresholds 0.2 and 0.6 with light 0.3 give t = 0.25 and a reflection
 * share of 0.625. Equal thresholds can't divide by zero, since the blending branch is then out of
 * reach. Metal replaces the reflection of either style, without that share. Lacking REFLECTTEX,
 * around is plain white, so the reflection terms still add an even tone.
 */
const KelpaFS = /* glsl */ `
varying vec2 v_Texcoord;
varying vec3 v_Mirrored;
varying float v_Light, v_SpecularLight;
uniform sampler2D _MainTex, _LightTex, _MetalTex, _GlowTex;
uniform samplerCube _ReflectTex;
uniform vec4 _Time, _CartoonShadowMultColor, _RealisticShadowMultColor, _GlowColor, _SpecularColor;
uniform float _CartoonTreshHold, _RealisticTreshHold1, _RealisticTreshHold2, _ReflectAmount, _ReflectDecrease,
  _MetalReflectAmount, _MetalReflectDecrease, _GlowTime, _UseSpecular, _Shininess, _SpecMulti, _ShineVal, _ShineRange,
  _ShineEnhance, _UseSpecularDir, _UseShineCap, _ShineCapMulti, _ShineCapDecrease;
${BAND}
void main() {
  vec4 base = texture2D(_MainTex, v_Texcoord);
  vec4 control = texture2D(_LightTex, v_Texcoord); // red: light, blue: style, opacity: metal
  vec2 metal = texture2D(_MetalTex, v_Texcoord).rg;
  vec4 around = vec4(1.0);
  #ifdef REFLECTTEX
    around = textureCube(_ReflectTex, v_Mirrored);
  #endif
  float light = v_Light * control.r;
  vec4 mirrored = vec4(0.0, 0.0, 0.0, 1.0);
  if (control.b < 0.5) {
    if (light < _CartoonTreshHold) base.rgb *= _CartoonShadowMultColor.rgb;
  } else {
    float share = 1.0;
    if (light < _RealisticTreshHold1) {
      base.rgb *= _RealisticShadowMultColor.rgb;
      share = 0.5;
    } else if (light < _RealisticTreshHold2) {
      float t = (light - _RealisticTreshHold1) / (_RealisticTreshHold2 - _RealisticTreshHold1);
      base = mix(base * _RealisticShadowMultColor, base, t);
      share = t * 0.5 + 0.5;
    }
    mirrored = (around - _ReflectDecrease) * _ReflectAmount * share;
  }
  if (control.a > 0.5) mirrored = (around - _MetalReflectDecrease) * _MetalReflectAmount;
  if (_UseSpecular != 0.0) {
    float from = _UseSpecularDir != 0.0 ? v_SpecularLight : v_Light;
    float shine = band(from, _ShineVal, _ShineRange, _Shininess);
    vec4 specular = _SpecularColor * _SpecMulti * metal.r * shine * control.r;
    if (_UseShineCap != 0.0) specular *= (metal.g - _ShineCapDecrease) * _ShineCapMulti;
    base += specular;
    mirrored *= 1.0 + shine * _ShineEnhance;
  }
  base += mirrored;
  #ifdef GLOWTEX
    float glow = texture2D(_GlowTex, v_Texcoord).g;
    base = mix(base, _GlowColor, (cos(_GlowTime * _Time.y) + 1.0) * 0.5 * glow);
  #endif
  gl_FragColor = base;
}`;

/** Characters drawn partly like a cartoon and partly realistically; a picture decides for each spot. */
export class NxKelpaMaterial extends FixedMaterial {
  /**
   * Set up with the class, so both defines exist when defineLastingTextures reads them at the end
   * of the module.
   */
  static readonly GLOWTEX = Shader3D.getDefineByName('GLOWTEX');
  static readonly REFLECTTEX = Shader3D.getDefineByName('REFLECTTEX');

  /**
   * With declare no own field is created, which could hide the member on the prototype.
   */
  declare _MainTex_ST: Vector4;

  constructor() {
    super('kelpaShader');
    // Scale 1 and offset 0 leave texture places as the mesh has them.
    this._MainTex_ST = new Vector4(1, 1, 0, 0);
  }

  static __initDefine__(): void {
    registerShader('kelpaShader', { vertex: KelpaVS, fragment: KelpaFS, fixed: SOLID }, CHARACTER_OUTLINE);
  }
}
MatGFun.addMembers(NxKelpaMaterial, {
  texture: '_MainTex _LightTex _MetalTex',
  vector4: `_WorldSpaceLightPos0 _LightDir _SpecularDir _MainTex_ST _OutlineColor _CartoonShadowMultColor
    _RealisticShadowMultColor _GlowColor _SpecularColor _Time`,
  number: `_UseLightDir _OutlineWidth _UseSpecModelDir _CartoonTreshHold _RealisticTreshHold1
    _RealisticTreshHold2 _ReflectAmount _ReflectDecrease _MetalReflectAmount _MetalReflectDecrease _GlowTime
    _UseSpecular _Shininess _SpecMulti _ShineVal _ShineRange _ShineEnhance _UseSpecularDir _UseShineCap
    _ShineCapMulti _ShineCapDecrease`,
});
// These two properties have a setter alone, so reading them gives undefined.
defineLastingTextures(NxKelpaMaterial, {
  _GlowTex: NxKelpaMaterial.GLOWTEX,
  _ReflectTex: NxKelpaMaterial.REFLECTTEX,
});
