import { DisposeSprite } from '#core/pool/DisposeSprite';
import { ObjectPool } from '#core/pool/ObjectPool';

/** What lies over the 3D scene and under the interface, from bottom to top. */
export const sceneLayers = {
  hpLayer: ObjectPool.getObject(DisposeSprite),
  uiLayer: ObjectPool.getObject(DisposeSprite),
  textLayer: ObjectPool.getObject(DisposeSprite),
  flyTextLayer: ObjectPool.getObject(DisposeSprite),
};
