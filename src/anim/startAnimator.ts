import { AnimatorState } from '#engine/world/AnimatorState';
import { AnimatorStateScript } from '#engine/world/AnimatorStateScript';
import { ClassUtils } from '#engine/world/ClassUtils';
import { KeyframeNodeList } from '#engine/world/KeyframeNodeList';
import { KeyframeNodeOwner } from '#engine/world/KeyframeNodeOwner';
import { readDocument } from '#engine/world/readHierarchy';
import { Sprite3D } from '#engine/world/Sprite3D';
import { Transform3D } from '#engine/world/Transform3D';
import { type Reader, WorldLoader } from '#engine/world/WorldLoader';
import { AnimationClip2 } from './AnimationClip2';
import { Animator2 } from './Animator2';
import { AnimatorBone } from './AnimatorBone';
import { AnimatorControllerLayer2 } from './AnimatorControllerLayer2';
import { AnimatorPlayState2 } from './AnimatorPlayState2';
import { Avatar2, type AvatarData } from './Avatar2';
import { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';
import { SkinnedMeshSprite3D2 } from './SkinnedMeshSprite3D2';

/** Names by which files and tools know the parts of the cached animator; some are no others than the plain ones. */
const CLASSES = {
  Animator2,
  AnimationClip2,
  SkinnedMeshSprite3D2,
  SkinnedMeshRenderer2,
  AnimatorPlayState2,
  AnimatorControllerLayer2,
  KeyframeNodeOwner2: KeyframeNodeOwner,
  KeyframeNodeList2: KeyframeNodeList,
  AnimatorStateScript2: AnimatorStateScript,
  AnimatorState2: AnimatorState,
  Avatar2,
  AnimationNode2: Sprite3D,
  AnimationTransform3D2: Transform3D,
  AnimatorBone,
};

const readClip: Reader = async (url, loading) => AnimationClip2._parse(await WorldLoader.bytes(url, loading));

/** Without it, plain animators take the places of cached ones. */
export function startAnimator(): void {
  for (const [name, type] of Object.entries(CLASSES)) ClassUtils.regClass(name, type);
  WorldLoader.register('AVATAR2', async (url, loading) => Avatar2._parse(await readDocument<AvatarData>(url, loading)));
  // one clip may serve animators of both kinds
  WorldLoader.register('ANIMATIONCLIP', readClip, 'lani');
  WorldLoader.register('ANIMATIONCLIP2', readClip);
}
