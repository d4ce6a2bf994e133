/*
 * Draws a mesh in two passes, front faces and then back faces, with one shared fragment function
 * that differs only in the direction of the normal. That function bends, turns and scrolls the
 * main picture over time, tints it, and adds a rim that grows where the surface turns away from
 * the camera. Textures switch on their part of the shader by defines. Most properties go straight
 * to uniforms through the tables at the end, but the scroll speed passes through its own accessors
 * because its y is negated on the way.
 */
import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { RenderState } from '#engine/world/drawing/RenderState';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import type { States } from '#engine/world/materials/StateMaterial';
import { defineTextures, defineValues, defineVectors } from '#engine/world/materials/shaderValues';
import { MAIN_STATES, SECOND_STATES } from '#engine/world/materials/stateMaps';
import { EffectMaterial } from './EffectMaterial';

/**
 * Multiplying the normal from the left of the inverse matrix equals using the inverse's transpose.
 * This keeps normals upright on unevenly scaled meshes, where the plain matrix would tilt them and
 * shift the rim.
 */
const EffectMaskVS = /* glsl */ `
attribute vec4 a_Position, a_Color;
attribute vec2 a_Texcoord0;
attribute vec3 a_Normal;
uniform vec3 u_CameraPos;
varying vec2 v_Texcoord0;
varying vec3 v_NormalDir, v_ViewDir;
varying vec4 v_Color;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
void main() {
  mat4 skin = skinMatrix();
  vec4 place = skin * a_Position;
  v_Texcoord0 = a_Texcoord0;
  v_NormalDir = normalize(a_Normal * inverseMat(mat3(WORLD * skin)));
  v_ViewDir = normalize(u_CameraPos - (WORLD * place).xyz);
  v_Color = a_Color;
  gl_Position = remapGLPositionZ(MVP * place);
}`;

/** A picture that scrolls and turns, bent by a second one and cut out by a third. */
const EFFECT_MASK = /* glsl */ `
uniform sampler2D u_MainTexture, u_NiuQuTex, u_MaskTex;
uniform vec2 u_UV, u_NiuQuUV, u_MaskUV;
uniform float u_MainRotateUV, u_MaskRotateUV, u_NiuQuMax, u_Value, u_EdgeWidth, u_Time;
uniform vec4 u_Color, u_EdgeColor, u_TilingOffsetMain, u_TilingOffsetNiuQu, u_TilingOffsetMask;
varying vec2 v_Texcoord0;
varying vec3 v_NormalDir, v_ViewDir;
varying vec4 v_Color;
vec2 turned(vec2 uv, float angle) {
  vec2 d = uv - 0.5;
  float c = cos(angle), s = sin(angle);
  return vec2(d.x * c - d.y * s, d.x * s + d.y * c) + 0.5;
}
vec4 EffectMask(float backFace) {
  vec3 normal = backFace > 0.0 ? -v_NormalDir : v_NormalDir;
  vec4 bend = vec4(1.0), main = vec4(1.0), mask = vec4(1.0);
  #ifdef EFFECTMASKNIUQU
    bend = texture2D(u_NiuQuTex, transformUV(v_Texcoord0 + u_Time * u_NiuQuUV, u_TilingOffsetNiuQu));
  #endif
  #ifdef EFFECTMASKMAINTEXTURE
    vec2 uv = turned(v_Texcoord0, u_MainRotateUV) + u_Time * u_UV + bend.rg * u_NiuQuMax;
    main = texture2D(u_MainTexture, transformUV(uv, u_TilingOffsetMain));
  #endif
  #ifdef EFFECTMASKMASK
    vec2 maskUV = turned(v_Texcoord0, u_MaskRotateUV) + u_MaskUV * u_Time;
    mask = texture2D(u_MaskTex, transformUV(maskUV, u_TilingOffsetMask));
  #endif
  // meshes without vertex colours have black ones
  bool isPainted = v_Color.r + v_Color.g + v_Color.b > 0.0;
  vec3 tint = isPainted ? v_Color.rgb * v_Color.a : vec3(1.0);
  float away = max(1.0 - max(0.0, dot(normal, v_ViewDir)), 0.0001);
  vec3 rim = u_EdgeColor.rgb * pow(away, u_EdgeWidth);
  #ifdef EFFECTMASKADD
    return vec4(u_Color.rgb * main.rgb * u_Value * tint * mask.rgb + rim, 1.0);
  #else
    return vec4(u_Color.rgb * main.rgb * u_Value * tint + rim, main.a * u_Value * main.a * (isPainted ? v_Color.a : 1.0));
  #endif
}`;
/**
 * Builds the fragment shader of one pass. A face value above 0 turns the normal round, so that
 * back faces get their rim from the side that the camera sees.
 */
const shown = (face: string): string =>
  `#include "Lighting.glsl"\n#include "EffectMaskFs.glsl"\nvoid main() { gl_FragColor = EffectMask(${face}); }`;

/** Magic in motion: a moving picture with a glowing rim, drawn from both sides. */
export class EffectMaskMaterial extends EffectMaterial {
  declare texture: Texture2D | undefined;
  declare niuQuTexture: Texture2D | undefined;
  declare maskTexture: Texture2D | undefined;
  /**
   * A fixed angle in radians about the picture's centre: a quarter turn takes (1, 0.5) to (0.5,
   * 1). Turning happens before scrolling is added, so it doesn't change the direction of the
   * scroll.
   */
  declare mainRotateUV: number;
  /**
   * Largest shift by the bending texture, whose red and green push along u and v. Without that
   * texture the bend counts as 1, and the picture moves as a whole by this amount.
   */
  declare niuQuMax: number;
  declare maskRotateUV: number;
  declare value: number;
  /**
   * An exponent, so larger values make the rim thinner: where the cosine to the camera is 0.5, 1
   * leaves 0.5 of the rim colour and 3 leaves 0.125. At 0 it covers the whole surface.
   */
  declare edgeWidth: number;
  declare color: Vector4;
  declare edgeColor: Vector4;
  declare niuQuUV: Vector2;
  declare maskUV: Vector2;
  declare tilingOffsetMain: Vector4;
  declare tilingOffsetNiuQu: Vector4;
  declare tilingOffsetMask: Vector4;
  /**
   * The speed as it was given, before y is negated. The setters for single parts work on this
   * copy, or each of them would flip y again.
   */
  private speed = new Vector2();

  constructor() {
    super('EffectMask', 'EFFECTMASKADD');
    this.tilingOffsetMain = new Vector4(1, 1, 0, 0);
    this.tilingOffsetNiuQu = new Vector4(1, 1, 0, 0);
    this.tilingOffsetMask = new Vector4(1, 1, 0, 0);
  }

  static __initDefine__(): void {
    // Registered first, since both fragment shaders below include it by this name.
    Shader3D.addInclude('EffectMaskFs.glsl', EFFECT_MASK);
    // The order of the passes has to match applyType: the first culls back faces and takes the
    // normal as it is, the second culls front faces and turns it round.
    registerShader(
      'EffectMask',
      { vertex: EffectMaskVS, fragment: shown('0.0'), states: MAIN_STATES },
      { vertex: EffectMaskVS, fragment: shown('1.0'), states: SECOND_STATES },
    );
  }

  /** Speed of the picture; files count upwards, pictures downwards. */
  get uv(): Vector2 {
    // This is the shader's vector, with y already negated: after (0.1, 0.2) was assigned, it reads
    // (0.1, -0.2).
    return this._shaderValues.getVector2(UV);
  }
  set uv(value: Vector2) {
    // The caller's vector itself is kept, so a later _U or _V changes it too.
    this.speed = value;
    this._shaderValues.set(UV, new Vector2(value.x, -value.y));
  }
  set _U(value: number) {
    // setX changes the kept speed and returns it, and the assignment then sends both parts.
    // Setting _U to 0.1 and then _V to 0.2 ends with (0.1, -0.2) in the shader.
    this.uv = this.speed.setX(value);
  }
  set _V(value: number) {
    this.uv = this.speed.setY(value);
  }

  /** Draws the back faces after the front faces, in the same way. */
  protected override applyType(states: States): void {
    // The cull value stands after the spread so that it replaces the one in the given states.
    super.applyType({ ...states, cull: RenderState.CULL_BACK });
    this.setSecondStates({ ...states, cull: RenderState.CULL_FRONT });
  }

  /** Ignored: vertex colours are always used when the mesh has some. */
  set vertexColor(_value: unknown) {}
}
/**
 * May stand below the class, because only the accessors read it, and they run later.
 */
const UV = Shader3D.propertyNameToID('u_UV');

// The second name is the define for the branch that samples the texture. Without it the shader
// uses 1 in all channels.
defineTextures(EffectMaskMaterial, {
  texture: ['u_MainTexture', 'EFFECTMASKMAINTEXTURE'],
  niuQuTexture: ['u_NiuQuTex', 'EFFECTMASKNIUQU'],
  maskTexture: ['u_MaskTex', 'EFFECTMASKMASK'],
});
defineValues(EffectMaskMaterial, {
  mainRotateUV: 'u_MainRotateUV',
  _Tex_Rotate_UV: 'u_MainRotateUV',
  niuQuMax: 'u_NiuQuMax',
  _NiuQuMax: 'u_NiuQuMax',
  maskRotateUV: 'u_MaskRotateUV',
  _Mask_Rotate_UV: 'u_MaskRotateUV',
  value: 'u_Value',
  _Value: 'u_Value',
  edgeWidth: 'u_EdgeWidth',
  _Edge_Width: 'u_EdgeWidth',
});

const TILING = { letters: 'XYZW', start: [1, 1, 0, 0], sendsChanges: true } as const;
const COLOR = { letters: 'RGBA', start: [1, 1, 1, 1] } as const;
/**
 * Starts at rest: the shader multiplies these speeds by the time.
 */
const SPEED = { letters: 'UV', start: [0, 0] } as const;
defineVectors(EffectMaskMaterial, {
  color: { value: 'u_Color', file: '_Color', ...COLOR, isApart: true },
  edgeColor: { value: 'u_EdgeColor', file: '_Edge_Color', ...COLOR },
  niuQuUV: { value: 'u_NiuQuUV', file: '_NiuQu_', ...SPEED },
  maskUV: { value: 'u_MaskUV', file: '_Mask_', ...SPEED },
  tilingOffsetMain: { value: 'u_TilingOffsetMain', file: '_Texture_ST', ...TILING },
  tilingOffsetNiuQu: { value: 'u_TilingOffsetNiuQu', file: '_NiuQu_ST', ...TILING },
  tilingOffsetMask: { value: 'u_TilingOffsetMask', file: '_Mask_ST', ...TILING },
});
