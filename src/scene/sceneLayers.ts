import { Container } from 'pixi.js';

/** What lies over the 3D scene and under the interface, from bottom to top. */
export const sceneLayers = {
  hpLayer: new Container(),
  uiLayer: new Container(),
  textLayer: new Container(),
  flyTextLayer: new Container(),
};
