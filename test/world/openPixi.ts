import { WebGLRenderer } from 'pixi.js';

/** Opens a canvas on the page; with `webgl1` in the address it uses the older version of WebGL. */
export async function openPixi(width: number, height: number, background: string): Promise<WebGLRenderer> {
  const canvas = document.createElement('canvas');
  const wanted = { alpha: false, antialias: true, depth: true, stencil: true };
  const isOld = location.search.includes('webgl1');
  const context = canvas.getContext(isOld ? 'webgl' : 'webgl2', wanted) as WebGL2RenderingContext;
  const pixi = new WebGLRenderer();
  await pixi.init({ canvas, context, width, height, antialias: true, background });
  document.body.append(canvas);
  return pixi;
}
