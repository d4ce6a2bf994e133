import { RenderState } from './RenderState';
import { Shader3D } from './Shader3D';
import type { ShaderData } from './ShaderData';
import type { ShaderPass } from './ShaderPass';

/** PixiJS counts open masks in the lower stencil bits; the top bit is ours. */
export const OWN_STENCIL_BIT = 128;
/** Comparison, reference value, read mask, and what happens when stencil or depth fail and when both pass. */
export type StencilTest = readonly [number, number, number, number, number, number];

/** Sets the states of a pass and remembers them, so that equal ones are not set again. */
export class StateCache {
  /** Marks were left in our stencil bit. */
  marked = false;
  private gl!: WebGLRenderingContext;
  /** Open 2D masks around the scene. */
  private masks = 0;
  private cull = -1;
  private depthTest = -1;
  private depthWrite: boolean | undefined;
  private blend = '';
  private stencil: StencilTest | null | undefined;

  /** To be called whenever somebody else has touched the context. */
  begin(gl: WebGLRenderingContext, masks: number, invertY: boolean): void {
    this.gl = gl;
    this.masks = masks;
    this.marked = false;
    this.cull = this.depthTest = -1;
    this.depthWrite = undefined;
    this.blend = '';
    this.stencil = undefined;
    gl.frontFace(invertY ? gl.CW : gl.CCW);
  }

  allowDepthWrite(): void {
    if (this.depthWrite !== true) this.gl.depthMask((this.depthWrite = true));
  }

  /** The material decides where the pass asks it to, else the pass itself; only the stencil test has no fallback. */
  apply(pass: ShaderPass, material: ShaderData, invertFront: boolean): void {
    const { gl } = this;
    const own = pass.renderState;
    const read = <T>(state: number, fallback: T): T => {
      const id = pass.stateIds[state];
      return id === undefined ? fallback : ((material.values[id] as T | undefined) ?? fallback);
    };
    const depthWrite = read(Shader3D.RENDER_STATE_DEPTH_WRITE, own.depthWrite);
    if (depthWrite !== this.depthWrite) gl.depthMask((this.depthWrite = depthWrite));

    const depthTest = read(Shader3D.RENDER_STATE_DEPTH_TEST, own.depthTest);
    if (depthTest !== this.depthTest) {
      if (depthTest === RenderState.DEPTHTEST_OFF) gl.disable(gl.DEPTH_TEST);
      else {
        gl.enable(gl.DEPTH_TEST);
        gl.depthFunc(depthTest);
      }
      this.depthTest = depthTest;
    }
    this.setStencil(read<StencilTest | null>(Shader3D.RENDER_STATE_STENCIL_TEST, null));
    this.setBlend(read(Shader3D.RENDER_STATE_BLEND, own.blend), read, own);
    this.setCull(read(Shader3D.RENDER_STATE_CULL, own.cull), invertFront);
  }

  /** Mirrored models show their triangles the other way round: then the other side is left out. */
  private setCull(cull: number, invertFront: boolean): void {
    const { gl } = this;
    const side = cull === RenderState.CULL_NONE ? 0 : (cull === RenderState.CULL_FRONT) === invertFront ? 2 : 1;
    if (side === this.cull) return;
    this.cull = side;
    if (side === 0) gl.disable(gl.CULL_FACE);
    else {
      gl.enable(gl.CULL_FACE);
      gl.cullFace(side === 1 ? gl.FRONT : gl.BACK);
    }
  }

  private setBlend(blend: number, read: <T>(state: number, fallback: T) => T, own: RenderState): void {
    const { gl } = this;
    if (blend === RenderState.BLEND_DISABLE) {
      if (this.blend !== 'off') gl.disable(gl.BLEND);
      this.blend = 'off';
      return;
    }
    let source = read(Shader3D.RENDER_STATE_BLEND_SRC, own.srcBlend);
    let target = read(Shader3D.RENDER_STATE_BLEND_DST, own.dstBlend);
    // interface pictures around the scene are laid over each other by opacity: light that only adds has none
    let sourceAlpha: number = target === RenderState.BLENDPARAM_ONE ? gl.ZERO : gl.ONE;
    let targetAlpha: number = target === RenderState.BLENDPARAM_ONE ? gl.ONE : gl.ONE_MINUS_SRC_ALPHA;
    if (blend === RenderState.BLEND_ENABLE_SEPERATE) {
      source = read(Shader3D.RENDER_STATE_BLEND_SRC_RGB, own.srcBlend);
      target = read(Shader3D.RENDER_STATE_BLEND_DST_RGB, own.dstBlend);
      sourceAlpha = read(Shader3D.RENDER_STATE_BLEND_SRC_ALPHA, own.srcBlendAlpha);
      targetAlpha = read(Shader3D.RENDER_STATE_BLEND_DST_ALPHA, own.dstBlendAlpha);
    }
    const key = `${source},${target},${sourceAlpha},${targetAlpha}`;
    if (key === this.blend) return;
    this.blend = key;
    gl.enable(gl.BLEND);
    gl.blendEquationSeparate(own.blendEquation, own.blendEquationAlpha);
    gl.blendFuncSeparate(source, target, sourceAlpha, targetAlpha);
  }

  /**
   * The interface keeps its masks in the stencil buffer too. So a material's stencil numbers speak of a single mark:
   * 0 is unset and anything else is set. An open mask goes on clipping the scene.
   */
  private setStencil(test: StencilTest | null): void {
    if (test === this.stencil) return;
    const { gl, masks } = this;
    this.stencil = test;
    if (!test && !masks) {
      gl.disable(gl.STENCIL_TEST);
      return;
    }
    gl.enable(gl.STENCIL_TEST);
    gl.stencilMask(OWN_STENCIL_BIT);
    if (!test) {
      gl.stencilFunc(gl.EQUAL, masks, 255 - OWN_STENCIL_BIT);
      gl.stencilOp(gl.KEEP, gl.KEEP, gl.KEEP);
      return;
    }
    const [compare, reference, mask, fail, depthFail, pass] = test;
    const maskBits = masks ? 255 - OWN_STENCIL_BIT : 0;
    gl.stencilFunc(compare, masks | (reference ? OWN_STENCIL_BIT : 0), maskBits | (mask ? OWN_STENCIL_BIT : 0));
    const mark = (operation: number): number =>
      operation === gl.INCR || operation === gl.DECR ? gl.INVERT : operation;
    gl.stencilOp(mark(fail), mark(depthFail), mark(pass));
    this.marked = true;
  }
}
