/*
 * Lays a flipped picture over a floor, faded by fog and a mask: the vertex shader passes plain
 * coordinates for the mask and flipped ones for the reflection, and the fragment shader joins the
 * two.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import type { Texture2D } from '#engine/world/drawing/Texture2D';
import { Material } from '#engine/world/materials/Material';
import { GLASS } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

const ReflectionVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec2 in_TEXCOORD0;
uniform mat4 u_MvpMatrix;
varying vec2 v_Texcoord, v_Mirrored;
#include "Lighting.glsl"
void main() {
  v_Texcoord = in_TEXCOORD0;
  v_Mirrored = transformUV(in_TEXCOORD0, vec4(-1.0, 1.0, 0.0, 0.0));
  gl_Position = remapGLPositionZ(u_MvpMatrix * in_POSITION0);
}`;

/**
 * The third argument of texture2D is a bias of the mipmap level: a mask red of 0.5 reads 3.5
 * levels coarser, so the reflection needs mipmaps for the blur to show.
 */
const ReflectionFS = /* glsl */ `
varying vec2 v_Texcoord, v_Mirrored;
uniform sampler2D _MainTex, _RefTexture;
uniform vec4 _Color;
#include "Fog.glsl"
void main() {
  vec4 mask = texture2D(_MainTex, v_Texcoord) * _Color; // red blurs, opacity shows
  gl_FragColor = vec4(withFog(texture2D(_RefTexture, v_Mirrored, 7.0 * mask.r).rgb), mask.a);
}`;

/** A floor that mirrors what stands on it; a second camera draws what it shows. */
export class NxReflectionMaterial extends FixedMaterial {
  /**
   * Only declared, because a real field would hide the accessor that addMembers makes below.
   */
  declare _RefTexture: Texture2D | undefined;
  declare _MainTex: Texture2D | undefined;

  constructor() {
    super('reflection');
    // The mask's alpha lets the background through, so what lies behind has to be drawn first.
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
  }

  static __initDefine__(): void {
    registerShader('reflection', { vertex: ReflectionVS, fragment: ReflectionFS, fixed: GLASS });
  }
}
MatGFun.addMembers(NxReflectionMaterial, {
  texture: '_MainTex _RefTexture',
  vector4: '_Color',
});
