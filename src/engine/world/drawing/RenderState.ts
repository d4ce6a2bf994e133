/** What the graphics card is told beside the program. Values are those of WebGL, so nothing is translated while drawing. */
export class RenderState {
  /**
   * `StateCache.uploadCull` turns these into a side: CULL_BACK becomes `gl.BACK`, or `gl.FRONT`
   * for mirrored models.
   */
  static readonly CULL_NONE = 0;
  static readonly CULL_FRONT = 1;
  static readonly CULL_BACK = 2;

  static readonly BLEND_DISABLE = 0;
  static readonly BLEND_ENABLE_ALL = 1;
  static readonly BLEND_ENABLE_SEPERATE = 2;

  static readonly BLENDPARAM_ZERO = 0;
  static readonly BLENDPARAM_ONE = 1;
  static readonly BLENDPARAM_SRC_ALPHA = 0x0302;
  static readonly BLENDPARAM_ONE_MINUS_SRC_ALPHA = 0x0303;

  static readonly BLENDEQUATION_ADD = 0x8006;

  /**
   * Not a comparison: `StateCache` switches the test off instead of passing 0 to `depthFunc`.
   */
  static readonly DEPTHTEST_OFF = 0;
  static readonly DEPTHTEST_LESS = 0x0201;
  static readonly DEPTHTEST_LEQUAL = 0x0203;

  /**
   * These defaults apply where a material holds no value; its 0 or false still counts as one.
   */
  cull: number = RenderState.CULL_BACK;
  blend: number = RenderState.BLEND_DISABLE;
  srcBlend: number = RenderState.BLENDPARAM_ONE;
  dstBlend: number = RenderState.BLENDPARAM_ZERO;
  /**
   * Read only with BLEND_ENABLE_SEPERATE; under BLEND_ENABLE_ALL `setBlend` picks the opacity
   * factors itself.
   */
  srcBlendAlpha: number = RenderState.BLENDPARAM_ONE;
  dstBlendAlpha: number = RenderState.BLENDPARAM_ZERO;
  blendEquation: number = RenderState.BLENDEQUATION_ADD;
  blendEquationAlpha: number = RenderState.BLENDEQUATION_ADD;
  depthTest: number = RenderState.DEPTHTEST_LEQUAL;
  depthWrite = true;
}
