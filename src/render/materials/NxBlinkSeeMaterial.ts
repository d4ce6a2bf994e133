/*
 * Lays a colour over its mesh and leaves an oval clear around the middle of the texture square.
 * The fragment shader turns the distance from that middle into opacity, fed by the members that
 * are added to the prototype after the class.
 */
import { RenderState } from '#engine/world/drawing/RenderState';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Material } from '#engine/world/materials/Material';
import { GLASS } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

const BlinkSeeVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec2 in_TEXCOORD0;
uniform mat4 u_MvpMatrix;
varying vec2 v_Texcoord;
#include "Lighting.glsl"
void main() {
  v_Texcoord = in_TEXCOORD0;
  gl_Position = remapGLPositionZ(u_MvpMatrix * in_POSITION0);
}`;

/**
 * With _OvalW 0.5, a point at (0.75, 0.5) has away (0.5, 0), squared length 0.25, and with _Powval
 * 2 an opacity of 0.0625.
 */
const BlinkSeeFS = /* glsl */ `
varying vec2 v_Texcoord;
uniform vec4 _Color;
uniform float _OvalW, _OvalH, _Powval;
void main() {
  vec2 away = (v_Texcoord - 0.5) / vec2(_OvalW, _OvalH);
  gl_FragColor = vec4(_Color.rgb, pow(clamp(dot(away, away), 0.0, 1.0), _Powval));
}`;

/** A view that closes like an eyelid: clear inside an oval, coloured around it. */
export class NxBlinkSeeMaterial extends FixedMaterial {
  constructor() {
    super('blinkSee');
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
  }

  static __initDefine__(): void {
    const fixed = { ...GLASS, depthTest: RenderState.DEPTHTEST_LEQUAL };
    registerShader('blinkSee', { vertex: BlinkSeeVS, fragment: BlinkSeeFS, fixed });
  }
}
MatGFun.addMembers(NxBlinkSeeMaterial, {
  vector4: '_Color',
  number: '_OvalW _OvalH _Powval',
});
