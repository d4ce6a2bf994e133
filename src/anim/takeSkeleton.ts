import { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { type BoneLink, SharedSkeleton } from './SharedSkeleton';
import type { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';

/** Children of a node with this name stay with the figure and follow the bone above. */
const ATTACHED = 'linkBox';

/**
 * Takes the bones out of a model, so that its copies have none. Null where no mesh follows any.
 * @param roots what goes: everything but meshes and attachments, the last first, unless an avatar lent the bones
 */
export function takeSkeleton(
  model: Sprite3D,
  renders: readonly SkinnedMeshRenderer2[],
  roots = childrenOf(model)
    .reverse()
    .filter((child) => !(child instanceof SkinnedMeshSprite3D) && child.name !== ATTACHED),
  links: readonly BoneLink[] = [],
): SharedSkeleton | null {
  const bones = renders.flatMap((render) => render._bones);
  if (!bones.length) return null;
  for (const root of roots) model.removeChild(root);
  const attached = roots.flatMap(attachments).map((sprite) => {
    sprite.name = `${ATTACHED}_${sprite.id}`;
    const link = { bone: sprite.parent!.name, sprite: sprite.name };
    model.addChild(sprite);
    return link;
  });
  const skeleton = new SharedSkeleton(roots, [...links, ...attached]);
  for (const bone of bones) skeleton.add(bone);
  return skeleton;
}

function attachments(sprite: Sprite3D): Sprite3D[] {
  return sprite.name === ATTACHED ? [sprite] : childrenOf(sprite).flatMap(attachments);
}
const childrenOf = (sprite: Sprite3D): Sprite3D[] =>
  Array.from({ length: sprite.numChildren }, (_, i) => sprite.getChildAt(i)!);
