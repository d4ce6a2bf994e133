import { readHierarchy } from '#engine/world/readHierarchy';
import { Scene3DUtils } from '#engine/world/Scene3DUtils';
import type { Sprite3D } from '#engine/world/Sprite3D';
import { StaticBatchManager } from '#engine/world/StaticBatchManager';
import type { Reader } from '#engine/world/WorldLoader';

/** Scene files whose still meshes are merged while they are read. */
export const readBatchedScene: Reader = async (url, loading) => {
  const { data, version } = await readHierarchy(url, loading);
  const still: Sprite3D[] = [];
  const scene = version.endsWith(':02')
    ? Scene3DUtils._createSprite3DInstance(data, {}, still)
    : Scene3DUtils._createNodeByJson(data, still);
  StaticBatchManager.instance.combine(scene, still);
  return scene;
};
