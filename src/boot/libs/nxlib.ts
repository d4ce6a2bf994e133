/** What engine and game share: materials, particles, the session with the server. */
import '#render/render';
import '#anim/anim';
import '#net/Network';
import { Paramas } from '#core/run/Paramas';
import { AnimationClipParser04 } from '#engine/world/animation/AnimationClipParser04';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ParseJsonByte } from '#engine/world/files/ParseJsonByte';

// lets developers use these files in the console
if (Paramas.isDebug) {
  Object.assign(globalThis, { ParseJsonByte, AnimationClipParser04 });
  Shader3D.compiled = [];
}
