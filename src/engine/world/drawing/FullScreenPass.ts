/*
 * Draws one oversized triangle with a given fragment text and the values handed in. The
 * constructor registers the program under a name and keeps its first pass. `drawInto` opens a
 * texture as the target, lets `draw` fill it and closes it again, while `draw` alone uses whatever
 * area the device has open.
 */
import { device } from './Device';
import { Mesh } from './Mesh';
import { RenderState } from './RenderState';
import type { RenderTexture } from './RenderTexture';
import { registerShader } from './registerShader';
import { Shader3D } from './Shader3D';
import type { ShaderData } from './ShaderData';
import type { ShaderPass } from './ShaderPass';
import { VertexDeclaration } from './VertexDeclaration';
import { VertexMesh } from './VertexMesh';

/**
 * The corner (3, -1) gets the texture place (2, 0), but clipping keeps only -1 to 1, so visible
 * places run from 0 to 1.
 */
const VERTEX = /* glsl */ `
attribute vec2 a_Position;
varying vec2 v_Texcoord;
uniform float u_Flip;
void main() {
  v_Texcoord = a_Position * 0.5 + 0.5;
  if (u_Flip > 0.5) v_Texcoord.y = 1.0 - v_Texcoord.y; // textures begin with their top row, the screen with its lowest
  gl_Position = vec4(a_Position, 0.0, 1.0);
}`;
const FLIP = Shader3D.propertyNameToID('u_Flip');

/** One triangle that reaches over the whole surface. */
const triangle = new Mesh(
  new VertexDeclaration([[VertexMesh.MESH_POSITION0, 2]]),
  new Uint8Array(Float32Array.of(-1, -1, 3, -1, -1, 3).buffer),
  Uint16Array.of(0, 1, 2),
);

/** A program that works on a whole picture, for effects after the camera. */
export class FullScreenPass {
  private readonly pass: ShaderPass;

  constructor(name: string, fragment: string) {
    registerShader(name, {
      vertex: VERTEX,
      fragment: `varying vec2 v_Texcoord;\n${fragment}`,
      fixed: { cull: RenderState.CULL_NONE, depthTest: RenderState.DEPTHTEST_OFF, depthWrite: false },
    });
    this.pass = Shader3D.find(name)!.subShaders[0]!._passes[0]!;
  }

  drawInto(target: Pick<RenderTexture, 'target' | 'width' | 'height'>, values: ShaderData): void {
    device.openTarget(target.target, false);
    device.enter({ x: 0, y: 0, width: target.width, height: target.height });
    this.draw(values);
    device.closeTarget();
  }

  /** Draws into the area that the device has open. */
  draw(values: ShaderData): void {
    const { pass } = this;
    // Must come before the upload: `set` raises the version, and uniforms are sent again only when
    // version or owner differ.
    values.set(FLIP, device.invertY ? 0 : 1);
    const shader = pass.withCompile(values.defines);
    // A refused program draws nothing, and `drawInto` still closes its target.
    if (!shader.bind()) return;
    shader.upload(Shader3D.PERIOD_MATERIAL, values);
    device.state.uploadRenderStateBlendDepth(pass, values);
    device.state.uploadCull(pass, values, false);
    triangle.getSubMesh(0)!._render();
  }
}
