/** The 3D library: materials, figures, particles. Nothing before the sign-in button needs it. */
import '#render/render';
import '#anim/anim';
import { Paramas } from '#core/run/Paramas';
import { AnimationClipParser04 } from '#engine/world/animation/AnimationClipParser04';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ParseJsonByte } from '#engine/world/files/ParseJsonByte';
import { UI3DEffect } from '#scene/effects/UI3DEffect';
import { host3d } from '#ui/hooks/host3d';

host3d.create = (owner, isSeen) => new UI3DEffect(owner, isSeen);

// lets developers use these files in the console
if (Paramas.isDebug) {
  Object.assign(globalThis, { ParseJsonByte, AnimationClipParser04 });
  Shader3D.compiled = [];
}
