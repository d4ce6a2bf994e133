import { DOMAdapter, getMaxFragmentPrecision } from 'pixi.js';

/**
 * PixiJS opens a second graphics context only to ask how exactly shaders calculate, which takes as long as opening the
 * first. It asks once and remembers the answer, so here it gets it from the context that is there.
 */
export function tellPrecision(context: WebGLRenderingContext): void {
  const browser = DOMAdapter.get();
  const answers = {
    FRAGMENT_SHADER: context.FRAGMENT_SHADER,
    HIGH_FLOAT: context.HIGH_FLOAT,
    getShaderPrecisionFormat: (shader: number, kind: number) => context.getShaderPrecisionFormat(shader, kind),
    // anything else gets a context of its own
    isContextLost: () => true,
  };
  const canvas = { getContext: () => answers } as unknown as HTMLCanvasElement;
  DOMAdapter.set({ ...browser, createCanvas: () => canvas });
  getMaxFragmentPrecision();
  DOMAdapter.set(browser);
}
