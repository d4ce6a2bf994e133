/*
 * Draws surfaces in a colour, optionally times a picture and vertex colours, with no light taken
 * into account. Loading the module builds the shader text, registers it as 'Unlit' and puts the
 * accessors on the class. After that a material just sets values and defines, and the defines
 * decide which #if parts of the shader take effect.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import '#engine/world/drawing/includes';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { SceneMaterial } from './SceneMaterial';
import { defineTextures, defineValues } from './shaderValues';
import { MAIN_STATES } from './stateMaps';

const VERTEX_COLOR = Shader3D.getDefineByName('ENABLEVERTEXCOLOR');

/**
 * Vertex colours need both defines, COLOR and ENABLEVERTEXCOLOR; the fragment part repeats the
 * same condition, since the varying has to be declared on both sides.
 */
export const UNLIT_VERTEX = /* glsl */ `
attribute vec4 a_Position;
attribute vec2 a_Texcoord0;
uniform vec4 u_TilingOffset;
varying vec2 v_Texcoord0;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
#if defined(COLOR) && defined(ENABLEVERTEXCOLOR)
attribute vec4 a_Color;
varying vec4 v_Color;
#endif
void main() {
  gl_Position = remapGLPositionZ(MVP * skinMatrix() * a_Position);
  v_Texcoord0 = a_Texcoord0;
  #ifdef TILINGOFFSET
    v_Texcoord0 = transformUV(a_Texcoord0, u_TilingOffset);
  #endif
  #if defined(COLOR) && defined(ENABLEVERTEXCOLOR)
    v_Color = a_Color;
  #endif
}`;

/**
 * air goes before main for what finish needs, and finish is the expression for the final colour.
 * The alpha test comes after all factors: a colour alpha of 0.8 times a picture alpha of 0.5 gives
 * 0.4 and is discarded at the default 0.5.
 */
const fragment = (air: string, finish: string): string => /* glsl */ `
varying vec2 v_Texcoord0;
uniform vec4 u_AlbedoColor;
uniform sampler2D u_AlbedoTexture;
uniform float u_AlphaTestValue;
${air}
#if defined(COLOR) && defined(ENABLEVERTEXCOLOR)
varying vec4 v_Color;
#endif
void main() {
  vec4 color = u_AlbedoColor;
  #ifdef ALBEDOTEXTURE
    color *= texture2D(u_AlbedoTexture, v_Texcoord0);
  #endif
  #if defined(COLOR) && defined(ENABLEVERTEXCOLOR)
    color *= v_Color;
  #endif
  #ifdef ALPHATEST
    if (color.a < u_AlphaTestValue) discard;
  #endif
  gl_FragColor = ${finish};
}`;
/** The plain surface without fog. */
export const UNLIT_NO_FOG_FRAGMENT = fragment('', 'color');

// This has to run before the first constructor, whose setShaderName throws for an unknown name.
registerShader('Unlit', {
  vertex: UNLIT_VERTEX,
  fragment: fragment('#include "Fog.glsl"', 'vec4(withFog(color.rgb), color.a)'),
  states: MAIN_STATES,
});

/** A picture in a colour, without any light. */
export class UnlitMaterial extends SceneMaterial {
  declare albedoColor: Vector4;
  declare albedoTexture: Texture2D | undefined;
  declare alphaTestValue: number;
  declare tilingOffset: Vector4;

  constructor() {
    super();
    this.setShaderName('Unlit');
    this.albedoColor = new Vector4(1, 1, 1, 1);
    this.alphaTestValue = 0.5;
    this.renderMode = UnlitMaterial.RENDERMODE_OPAQUE;
  }

  get enableVertexColor(): boolean {
    return this._shaderValues.hasDefine(VERTEX_COLOR);
  }
  set enableVertexColor(on: boolean) {
    this._shaderValues.setDefine(VERTEX_COLOR, on);
  }
}
defineTextures(UnlitMaterial, { albedoTexture: ['u_AlbedoTexture', 'ALBEDOTEXTURE'] });
defineValues(UnlitMaterial, {
  albedoColor: 'u_AlbedoColor',
  alphaTestValue: 'u_AlphaTestValue',
  tilingOffset: ['u_TilingOffset', 'TILINGOFFSET'],
});
