import { ClassUtils } from '#engine/world/ClassUtils';
import { readDocument } from '#engine/world/files/readHierarchy';
import { type Reader, WorldLoader } from '#engine/world/WorldLoader';
import { AnimationClip2 } from './AnimationClip2';
import { Animator2 } from './Animator2';
import { Avatar2, type AvatarData } from './Avatar2';
import { SkinnedMeshSprite3D2 } from './SkinnedMeshSprite3D2';

const readClip: Reader = async (url, loading) => AnimationClip2._parse(await WorldLoader.bytes(url, loading));

/** Without this call plain animators are used instead of cached ones. */
export function startAnimator(): void {
  ClassUtils.regClass('Animator2', Animator2);
  ClassUtils.regClass('SkinnedMeshSprite3D2', SkinnedMeshSprite3D2);
  WorldLoader.register('AVATAR2', async (url, loading) => Avatar2._parse(await readDocument<AvatarData>(url, loading)));
  // a clip may be used by both kinds of animators
  WorldLoader.register('ANIMATIONCLIP', readClip, 'lani');
  WorldLoader.register('ANIMATIONCLIP2', readClip);
}
