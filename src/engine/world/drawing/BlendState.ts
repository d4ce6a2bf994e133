/*
 * Remembers the blending last sent to the card and skips calls that would repeat it. The card is
 * never asked, so the record holds only while nobody else changes blending between the start of 3D
 * drawing and `end`.
 */
import { RenderState } from './RenderState';

const ADD = RenderState.BLENDEQUATION_ADD;
const ONE = RenderState.BLENDPARAM_ONE;
const REST = RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA;

/** How colours are blended. The graphics card is told only about changes. */
export class BlendState {
  /**
   * These first values must match what `Device.begin` sets through PixiJS' normal blend mode;
   * otherwise a needed call would be skipped.
   */
  private isOn = true;
  private equation = ADD;
  private equationAlpha = ADD;
  private source: number = ONE;
  private target: number = REST;
  private sourceAlpha: number = ONE;
  private targetAlpha: number = REST;

  constructor(readonly gl: WebGLRenderingContext) {}

  turn(on: boolean): void {
    // Equations and factors keep their values while blending is off.
    if (on === this.isOn) return;
    this.isOn = on;
    if (on) this.gl.enable(this.gl.BLEND);
    else this.gl.disable(this.gl.BLEND);
  }

  setEquations(equation: number, equationAlpha: number): void {
    if (equation === this.equation && equationAlpha === this.equationAlpha) return;
    this.equation = equation;
    this.equationAlpha = equationAlpha;
    this.gl.blendEquationSeparate(equation, equationAlpha);
  }

  setFactors(source: number, target: number, sourceAlpha: number, targetAlpha: number): void {
    const isSame = source === this.source && target === this.target;
    if (isSame && sourceAlpha === this.sourceAlpha && targetAlpha === this.targetAlpha) return;
    this.source = source;
    this.target = target;
    this.sourceAlpha = sourceAlpha;
    this.targetAlpha = targetAlpha;
    this.gl.blendFuncSeparate(source, target, sourceAlpha, targetAlpha);
  }

  /** Back to what PixiJS uses for flat pictures. */
  end(): void {
    this.turn(true);
    this.setEquations(ADD, ADD);
    // For colours already multiplied by their opacity: half opaque red (0.5, 0, 0, 0.5) over white
    // gives (1, 0.5, 0.5, 1).
    this.setFactors(ONE, REST, ONE, REST);
  }
}
