import { BlendState } from './BlendState';
import { RenderState } from './RenderState';
import { Shader3D } from './Shader3D';
import type { ShaderData } from './ShaderData';
import type { ShaderPass } from './ShaderPass';

/** PixiJS counts open masks in the lower stencil bits; the top bit is ours. */
const OWN_STENCIL_BIT = 128;
/** Comparison, reference value, read mask, and what happens when stencil or depth fail and when both pass. */
export type StencilTest = readonly [number, number, number, number, number, number];

/**
 * Sets the states of a pass and remembers them, so that equal ones are not set again. It starts from what PixiJS uses
 * for all its flat pictures (blended, no depth, both sides) and goes back to that.
 */
export class StateCache {
  private gl!: WebGLRenderingContext;
  /** Open 2D masks around the scene. */
  private masks = 0;
  private invertY = false;
  private isMarked = false;
  private cull = 0;
  private culledSide = 0;
  private depthTest = 0;
  private depthFunc = 0;
  private depthWrite = false;
  private blend!: BlendState;
  private stencil: StencilTest | null | undefined;
  private program: WebGLProgram | null = null;
  private vertexArray: WebGLVertexArrayObject | null = null;

  begin(gl: WebGLRenderingContext, masks: number, invertY: boolean): void {
    this.gl = gl;
    this.masks = masks;
    this.program = this.vertexArray = null;
    this.isMarked = this.depthWrite = false;
    this.cull = 0;
    this.culledSide = gl.BACK;
    this.depthTest = RenderState.DEPTHTEST_OFF;
    this.depthFunc = gl.LESS;
    if (gl !== this.blend?.gl) this.blend = new BlendState(gl);
    this.stencil = masks ? undefined : null;
    this.invertY = invertY;
    if (invertY) gl.frontFace(gl.CW);
  }

  end(): void {
    const { gl } = this;
    this.clearMarks();
    if (this.isMarked || this.masks) {
      gl.stencilMask(255);
      gl.disable(gl.STENCIL_TEST);
    }
    if (this.cull) gl.disable(gl.CULL_FACE);
    if (this.culledSide !== gl.BACK) gl.cullFace(gl.BACK);
    if (this.depthTest !== RenderState.DEPTHTEST_OFF) gl.disable(gl.DEPTH_TEST);
    if (this.depthFunc !== gl.LESS) gl.depthFunc(gl.LESS);
    if (this.depthWrite) gl.depthMask(false);
    this.blend.end();
    if (this.invertY) gl.frontFace(gl.CCW);
  }

  useProgram(program: WebGLProgram): void {
    if (program !== this.program) this.gl.useProgram((this.program = program));
  }
  /** Binds vertices; false when they are bound already. */
  takeVertexArray(vertexArray: WebGLVertexArrayObject): boolean {
    if (vertexArray === this.vertexArray) return false;
    this.vertexArray = vertexArray;
    return true;
  }

  /** A camera that clears its ground begins without the marks of the one before. */
  clearMarks(): void {
    if (!this.isMarked) return;
    this.gl.stencilMask(OWN_STENCIL_BIT);
    this.gl.clear(this.gl.STENCIL_BUFFER_BIT);
  }
  allowDepthWrite(): void {
    if (!this.depthWrite) this.gl.depthMask((this.depthWrite = true));
  }

  /** The material's values come first, then the pass's own; the stencil test has no default. */
  uploadRenderStateBlendDepth(pass: ShaderPass, { values }: ShaderData): void {
    const { gl } = this;
    const { renderState: own, stateIds } = pass;
    const depthWrite = read(values, stateIds[Shader3D.RENDER_STATE_DEPTH_WRITE], own.depthWrite);
    if (depthWrite !== this.depthWrite) gl.depthMask((this.depthWrite = depthWrite));

    const depthTest = read(values, stateIds[Shader3D.RENDER_STATE_DEPTH_TEST], own.depthTest);
    if (depthTest !== this.depthTest) {
      if (depthTest === RenderState.DEPTHTEST_OFF) gl.disable(gl.DEPTH_TEST);
      else {
        if (this.depthTest === RenderState.DEPTHTEST_OFF) gl.enable(gl.DEPTH_TEST);
        if (depthTest !== this.depthFunc) gl.depthFunc((this.depthFunc = depthTest));
      }
      this.depthTest = depthTest;
    }
    this.setStencil(read<StencilTest | null>(values, stateIds[Shader3D.RENDER_STATE_STENCIL_TEST], null));
    this.setBlend(pass, values);
  }

  /** Mirrored models have their triangles the other way round, so the other side is left out. */
  uploadCull({ renderState: own, stateIds }: ShaderPass, { values }: ShaderData, invertFront: boolean): void {
    const { gl } = this;
    const cull = read(values, stateIds[Shader3D.RENDER_STATE_CULL], own.cull);
    const side =
      cull === RenderState.CULL_NONE ? 0 : (cull === RenderState.CULL_FRONT) === invertFront ? gl.BACK : gl.FRONT;
    if (side === this.cull) return;
    if (!side) gl.disable(gl.CULL_FACE);
    else {
      if (!this.cull) gl.enable(gl.CULL_FACE);
      if (side !== this.culledSide) gl.cullFace((this.culledSide = side));
    }
    this.cull = side;
  }

  private setBlend({ renderState: own, stateIds }: ShaderPass, values: ShaderData['values']): void {
    const { blend } = this;
    const mode = read(values, stateIds[Shader3D.RENDER_STATE_BLEND], own.blend);
    blend.turn(mode !== RenderState.BLEND_DISABLE);
    if (mode === RenderState.BLEND_ENABLE_ALL) {
      const source = read(values, stateIds[Shader3D.RENDER_STATE_BLEND_SRC], own.srcBlend);
      const target = read(values, stateIds[Shader3D.RENDER_STATE_BLEND_DST], own.dstBlend);
      const equation = read(values, stateIds[Shader3D.RENDER_STATE_BLEND_EQUATION], own.blendEquation);
      blend.setEquations(equation, equation);
      // the interface around the scene is blended by opacity: light that is only added has none, so its opacity is left
      // alone
      if (target === RenderState.BLENDPARAM_ONE) blend.setFactors(source, target, RenderState.BLENDPARAM_ZERO, target);
      else blend.setFactors(source, target, RenderState.BLENDPARAM_ONE, RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA);
    } else if (mode === RenderState.BLEND_ENABLE_SEPERATE) {
      blend.setEquations(
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_EQUATION_RGB], own.blendEquation),
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_EQUATION_ALPHA], own.blendEquationAlpha),
      );
      blend.setFactors(
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_SRC_RGB], own.srcBlend),
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_DST_RGB], own.dstBlend),
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_SRC_ALPHA], own.srcBlendAlpha),
        read(values, stateIds[Shader3D.RENDER_STATE_BLEND_DST_ALPHA], own.dstBlendAlpha),
      );
    }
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
    this.isMarked = true;
  }
}

function read<T>(values: ShaderData['values'], id: number | undefined, fallback: T): T {
  return id === undefined ? fallback : ((values[id] as T | undefined) ?? fallback);
}
