import type { Material } from '#engine/world/materials/Material';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { G } from '#scene/G';

/** Finds things on the game's scene by name, for scripts. */
export const EditorUtil = {
  /** Finds an object by name; parents are searched before their children. */
  findSceneObj(name: string): Sprite3D[] {
    const found: Sprite3D[] = [];
    const look = (sprite: Sprite3D): void => {
      if (sprite.name === name) found.push(sprite);
      for (let i = 0; i < sprite.numChildren; i++) look(sprite.getChildAt(i)!);
    };
    const { scene3D } = G.sceneManager.gameScene;
    if (scene3D) look(scene3D);
    return found;
  },
  findSceneObjMat(name: string, shaderName?: string): Material[] {
    return EditorUtil.findSceneObj(name).flatMap((sprite) => {
      const isMesh = sprite instanceof MeshSprite3D || sprite instanceof SkinnedMeshSprite3D;
      const material = isMesh ? sprite._render.sharedMaterial : undefined;
      if (!material) console.log('没有带材质', sprite);
      return material && (!shaderName || material._shader?.name === shaderName) ? [material] : [];
    });
  },
  /** Sets a property on all materials with this name and shader, by the property's name in the code. */
  setMat(name: string, shaderName: string, key: string, value: unknown): void {
    for (const material of EditorUtil.findSceneObjMat(name, shaderName)) Object.assign(material, { [key]: value });
  },
};
