/*
 * Draws a figure in three passes held in one material: the body in flat bands, an enlarged dark
 * copy as outline, and a flat shadow. The look comes from uniforms set through the members, while
 * painted and hazy are shader defines kept with those values. The material's own render states
 * serve the shadow; the body's blending can change too, but through a shader value of its own.
 * Pass numbers, order of registration and render states therefore hang together.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { RenderState } from '#engine/world/drawing/RenderState';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { Material } from '#engine/world/materials/Material';
import { SceneMaterial } from '#engine/world/materials/SceneMaterial';
import { defineTextures, defineValues } from '#engine/world/materials/shaderValues';
import { ONCE, SHADOW } from '#engine/world/materials/shadowStates';
import { MAIN_STATES_WITH_STENCIL } from '#engine/world/materials/stateMaps';
import { SOLID } from '../shaders/fixedStates';
import { withPainted, withPaintedOutline } from '../shaders/painted';
import { ShadowFS, ShadowVS, TO_SUN } from '../shaders/shadow';

const PAINTED = Shader3D.getDefineByName('PAINTED');
const HAZY = Shader3D.getDefineByName('HAZY');
/**
 * The body's states are fixed save for blending, which is read from this value. Its name differs
 * from the material's own blend state, so that hazy leaves the shadow alone.
 */
const BODY_BLEND = 's_BodyBlend';
/** A body hides what lies behind it, unless its material is hazy. */
const BODY: Partial<RenderState> = {
  ...SOLID,
  srcBlend: RenderState.BLENDPARAM_SRC_ALPHA,
  dstBlend: RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
};

/** Three flat bands of light, chosen by how far a surface turns to the light and by a control picture. */
const ToonVS = /* glsl */ `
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
 * v_Light runs from 0.0025 turned away to 0.9975 facing the light. A control green below 0.09 is
 * in shade at any light. Above that, both formulas give a bias of 0.5 at green 0.5, so they meet
 * without a jump; with u_LightArea 0.51 this shades where v_Light is below 0.52. Green 1 gives a
 * bias of 1.1 and no shade at that setting. A highlight is all or nothing: with blue 0.5 it needs
 * a shine of 0.1 to reach 0.6.
 */
const ToonFS = /* glsl */ `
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
const OutlineVS = /* glsl */ `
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
 * Half the picture's colour makes the line a darker tone of the surface it surrounds.
 */
const OutlineFS = /* glsl */ `
varying vec2 v_Texcoord;
uniform sampler2D u_MainTex;
void main() { gl_FragColor = vec4(texture2D(u_MainTex, v_Texcoord).rgb * 0.5, 1.0); }`;

/** Figures in flat bands of light, with an outline and a flat shadow. */
export class NxToonMaterial extends SceneMaterial {
  /**
   * Pass numbers are places in the registerShader call below; moving a pass there means changing
   * these.
   */
  static readonly BODY_PASS = 0;
  static readonly OUTLINE_PASS = 1;
  static readonly SHADOW_PASS = 2;

  declare mainTexture: Texture2D | undefined;
  /** Strength of highlights, bias of the shade, threshold of highlights. */
  declare lightMapTexture: Texture2D | undefined;
  declare secondShadow: number;
  declare firstShadowMultColor: Vector3;
  declare secondShadowMultColor: Vector3;
  declare lightArea: number;
  declare shininess: number;
  declare lightSpecColor: Vector3;
  declare specMulti: number;
  declare bloomFactor: number;
  declare color: Vector3;
  declare outlineWidth: number;
  /** Towards the light. */
  declare lightDir: Vector3;

  constructor() {
    super();
    this.setShaderName('Toon');
    // These assignments go through the accessors tied on below the class, so they land in the
    // shader values.
    this.secondShadow = 0.3;
    // Each material makes vectors of its own, so changing one in place leaves other figures alone.
    this.firstShadowMultColor = new Vector3(0.78, 0.72, 0.85);
    this.secondShadowMultColor = new Vector3(0.6, 0.54, 0.72);
    this.lightArea = 0.51;
    this.shininess = 10;
    this.lightSpecColor = new Vector3(1, 1, 1);
    this.specMulti = 0.2;
    this.bloomFactor = 1;
    this.color = new Vector3(1, 1, 1);
    this.outlineWidth = 0.0042;
    this.lightDir = new Vector3(...TO_SUN);
    // only the shadow's states can be set; body and outline have fixed ones
    Object.assign(this, SHADOW, { cull: RenderState.CULL_BACK });
    // The shadow is the pass registered with stencil states, so this is meant for it and not for
    // body or outline.
    this.setStencilTest(ONCE);
  }

  static __initDefine__(): void {
    registerShader(
      'Toon',
      { ...withPainted(ToonVS, ToonFS), fixed: BODY, states: { [BODY_BLEND]: Shader3D.RENDER_STATE_BLEND } },
      { ...withPaintedOutline(OutlineVS, OutlineFS), fixed: { cull: RenderState.CULL_FRONT } },
      { vertex: ShadowVS, fragment: ShadowFS, states: MAIN_STATES_WITH_STENCIL },
    );
  }

  /** The mesh carries its colours and kinds of surface itself. */
  get painted(): boolean {
    // The define itself is the memory, so there is no second flag to keep in step with the shader.
    return this._shaderValues.hasDefine(PAINTED);
  }
  set painted(on: boolean) {
    this._shaderValues.setDefine(PAINTED, on);
  }
  /** Comes out of the sky bit by bit: what is taller than the ground would stand before it in the colour of the fog. */
  get hazy(): boolean {
    return this._shaderValues.hasDefine(HAZY);
  }
  /**
   * Define, blending and queue have to change together: blended before the background is drawn,
   * the body would mix with the wrong colour.
   */
  set hazy(on: boolean) {
    this._shaderValues.setDefine(HAZY, on);
    const blend = on ? RenderState.BLEND_ENABLE_ALL : RenderState.BLEND_DISABLE;
    this._shaderValues.set(Shader3D.propertyNameToID(BODY_BLEND), blend);
    this.renderQueue = on ? Material.RENDERQUEUE_TRANSPARENT : Material.RENDERQUEUE_OPAQUE;
  }

  /**
   * Takes only the queue and the alpha test from a mode, since its other states would land on the
   * shadow pass, which uses the material's own. It overwrites the queue chosen by hazy, so hazy
   * has to be switched after the mode is applied.
   */
  protected override applyMode({ renderQueue, alphaTest }: { renderQueue: number; alphaTest: boolean }): void {
    Object.assign(this, { renderQueue, alphaTest });
  }
}
defineTextures(NxToonMaterial, { mainTexture: 'u_MainTex', lightMapTexture: 'u_LightMapTex' });
defineValues(NxToonMaterial, {
  secondShadow: 'u_SecondShadow',
  firstShadowMultColor: 'u_FirstShadowMultColor',
  secondShadowMultColor: 'u_SecondShadowMultColor',
  lightArea: 'u_LightArea',
  shininess: 'u_Shininess',
  lightSpecColor: 'u_LightSpecColor',
  specMulti: 'u_SpecMulti',
  bloomFactor: 'u_BloomFactor',
  color: 'u_Color',
  outlineWidth: 'u_OutlineWidth',
  lightDir: 'u_LightDir',
});
