import { readHierarchy } from '#engine/world/files/readHierarchy';
import { Scene3DUtils } from '#engine/world/files/Scene3DUtils';
import { StaticBatchManager } from '#engine/world/scene/StaticBatchManager';
import type { Reader } from '#engine/world/WorldLoader';

/** Scene files whose still meshes are merged while they are read. */
export const readBatchedScene: Reader = async (url, loading) => {
  const { data } = await readHierarchy(url, loading);
  const scene = Scene3DUtils._createNodeByJson(data);
  StaticBatchManager.combine(scene);
  return scene;
};
