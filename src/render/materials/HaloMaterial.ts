import { RenderState } from '#engine/world/drawing/RenderState';
import { registerShader } from '#engine/world/drawing/registerShader';
import { Material } from '#engine/world/materials/Material';
import { GLASS } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';

/** Every square lies before the surface that it shines around, and looks at the eye. */
const vertex = /* glsl */ `
attribute vec4 a_Position, a_Color;
attribute vec2 a_Texcoord;
uniform mat4 u_View, u_Projection;
varying vec2 v_Corner;
varying vec4 v_Color;
#include "Lighting.glsl"
#include "Place.glsl"
#include "Skin.glsl"
const float RADIUS = 0.15;
void main() {
  v_Corner = a_Texcoord * 2.0 - 1.0;
  v_Color = a_Color;
  vec4 seen = u_View * WORLD * skinMatrix() * a_Position;
  float radius = RADIUS * length(WORLD[1].xyz);
  seen.xyz += vec3(v_Corner, 0.3) * radius;
  gl_Position = remapGLPositionZ(u_Projection * seen);
}`;

const fragment = /* glsl */ `
varying vec2 v_Corner;
varying vec4 v_Color;
void main() {
  float near = max(0.0, 1.0 - dot(v_Corner, v_Corner));
  gl_FragColor = vec4(v_Color.rgb, v_Color.a * near * near * 0.2);
}`;

registerShader('Halo', { vertex, fragment, fixed: { ...GLASS, dstBlend: RenderState.BLENDPARAM_ONE } });

/** Light that spills over from shining parts of a figure. */
export class HaloMaterial extends FixedMaterial {
  constructor() {
    super('Halo');
    this.renderQueue = Material.RENDERQUEUE_TRANSPARENT;
  }
}
