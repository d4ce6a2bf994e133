import { SkinnedMeshSprite3D } from '#engine/world/SkinnedMeshSprite3D';
import type { Sprite3D } from '#engine/world/Sprite3D';
import { type BoneLink, Skeleton } from './Skeleton';
import type { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';

/** What artists put into a node of this name stays with the figure and follows the bone above. */
const ATTACHED = 'linkBox';

/** Takes the bones out of a model, so that its copies have none. Null where no mesh follows any. */
export function takeSkeleton(model: Sprite3D, renders: readonly SkinnedMeshRenderer2[]): Skeleton | null {
  const bones = renders.flatMap((render) => render._bones);
  if (!bones.length) return null;
  const roots: Sprite3D[] = [];
  for (let i = model.numChildren - 1; i >= 0; i--) {
    const child = model.getChildAt(i)!;
    if (!(child instanceof SkinnedMeshSprite3D) && child.name !== ATTACHED) roots.push(model.removeChild(child));
  }
  const links: BoneLink[] = [];
  for (const sprite of roots.flatMap(attachments)) {
    sprite.name = `${ATTACHED}_${sprite.id}`;
    links.push({ bone: sprite.parent!.name, sprite: sprite.name });
    model.addChild(sprite);
  }
  const skeleton = new Skeleton(roots, links);
  for (const bone of bones) skeleton.add(bone);
  return skeleton;
}

function attachments(sprite: Sprite3D): Sprite3D[] {
  if (sprite.name === ATTACHED) return [sprite];
  return Array.from({ length: sprite.numChildren }, (_, i) => attachments(sprite.getChildAt(i)!)).flat();
}
