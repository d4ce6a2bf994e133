/*
 * Gives surfaces with metallic and smoothness values their properties, defaults and modes, but no
 * shader: a subclass has to set one. The members are only declared in the class; defineTextures
 * and defineValues at the end put accessors on the prototype that read and write _shaderValues.
 * Switches such as emission are defines in the same place, so Material.cloneTo covers them too.
 * Setting renderMode picks an entry of MODES through the base class and then adjusts one define.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import { RenderState } from '#engine/world/drawing/RenderState';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { SCENE_MODES, SceneMaterial } from './SceneMaterial';
import { defineTextures, defineValues } from './shaderValues';

const EMISSION = Shader3D.getDefineByName('EMISSION');
const GLOSS_IN_ALBEDO = Shader3D.getDefineByName('SMOOTHNESSSOURCE_ALBEDOTEXTURE_ALPHA');
const TRANSPARENT_BLEND = Shader3D.getDefineByName('TRANSPARENTBLEND');
const MATT = Shader3D.getDefineByName('MATT');

/**
 * The additive fourth mode is left out; its index, 3, goes to the transparent one below, which
 * blends with a source factor of one instead of the alpha.
 */
const [OPAQUE, CUTOUT, FADE] = SCENE_MODES;
/** Fading makes everything see-through; transparent surfaces, like glass, keep their highlights. */
const MODES = [OPAQUE, CUTOUT, FADE, { ...FADE, blendSrc: RenderState.BLENDPARAM_ONE }];

/** Surfaces told by how metallic and how smooth they are. What draws them comes with the classes below this one. */
export abstract class PBRStandardMaterial extends SceneMaterial {
  static readonly RENDERMODE_FADE = 2;
  /**
   * In the base class this is 2, which means fading here, so the same number in a file reads
   * differently by material type.
   */
  static override readonly RENDERMODE_TRANSPARENT = 3;

  /**
   * These must stay declare: a real class field would be created on each instance and hide the
   * accessor on the prototype.
   */
  declare albedoColor: Vector4;
  declare albedoTexture: Texture2D | undefined;
  declare normalTexture: Texture2D | undefined;
  declare normalTextureScale: number;
  declare parallaxTexture: Texture2D | undefined;
  declare parallaxTextureScale: number;
  declare occlusionTexture: Texture2D | undefined;
  declare occlusionTextureStrength: number;
  declare emissionColor: Vector4;
  declare emissionTexture: Texture2D | undefined;
  declare metallicGlossTexture: Texture2D | undefined;
  declare metallic: number;
  declare smoothness: number;
  declare smoothnessTextureScale: number;
  declare alphaTestValue: number;
  declare tilingOffset: Vector4;

  constructor() {
    super();
    this.albedoColor = new Vector4(1, 1, 1, 1);
    this.emissionColor = new Vector4(0, 0, 0, 0);
    this.metallic = 0;
    this.smoothness = 0.5;
    this.smoothnessTextureScale = 1;
    this.occlusionTextureStrength = 1;
    this.normalTextureScale = 1;
    this.parallaxTextureScale = 0.001;
    this.alphaTestValue = 0.5;
    this.renderMode = PBRStandardMaterial.RENDERMODE_OPAQUE;
  }

  get enableEmission(): boolean {
    return this._shaderValues.hasDefine(EMISSION);
  }
  set enableEmission(on: boolean) {
    this._shaderValues.setDefine(EMISSION, on);
  }

  /** The surroundings are mirrored. */
  get enableReflection(): boolean {
    return !this._shaderValues.hasDefine(MATT);
  }
  set enableReflection(on: boolean) {
    // The define says the opposite of the property: a new material has no MATT and so reflects.
    this._shaderValues.setDefine(MATT, !on);
  }

  /** 0: smoothness has its own picture; 1: it is the opacity of the albedo picture. */
  get smoothnessSource(): number {
    return Number(this._shaderValues.hasDefine(GLOSS_IN_ALBEDO));
  }
  set smoothnessSource(source: number) {
    this._shaderValues.setDefine(GLOSS_IN_ALBEDO, source === 1);
  }

  protected override get modes() {
    return MODES;
  }
  override set renderMode(value: number) {
    // The base setter goes first because it throws on an unknown number, before the define is
    // touched.
    super.renderMode = value;
    this._shaderValues.setDefine(TRANSPARENT_BLEND, value === PBRStandardMaterial.RENDERMODE_TRANSPARENT);
  }
}
defineTextures(PBRStandardMaterial, {
  albedoTexture: ['u_AlbedoTexture', 'ALBEDOTEXTURE'],
  normalTexture: ['u_NormalTexture', 'NORMALTEXTURE'],
  parallaxTexture: ['u_ParallaxTexture', 'PARALLAXTEXTURE'],
  occlusionTexture: ['u_OcclusionTexture', 'OCCLUSIONTEXTURE'],
  emissionTexture: ['u_EmissionTexture', 'EMISSIONTEXTURE'],
  metallicGlossTexture: ['u_MetallicGlossTexture', 'METALLICGLOSSTEXTURE'],
});
// tilingOffset gets no value in the constructor, so TILINGOFFSET stays off until one is set.
defineValues(PBRStandardMaterial, {
  albedoColor: 'u_AlbedoColor',
  emissionColor: 'u_EmissionColor',
  metallic: 'u_Metallic',
  smoothness: 'u_Smoothness',
  smoothnessTextureScale: 'u_SmoothnessScale',
  occlusionTextureStrength: 'u_occlusionStrength',
  normalTextureScale: 'u_NormalScale',
  parallaxTextureScale: 'u_ParallaxScale',
  alphaTestValue: 'u_AlphaTestValue',
  tilingOffset: ['u_TilingOffset', 'TILINGOFFSET'],
});
