import { AnimatorControllerLayer } from '#engine/world/animation/AnimatorControllerLayer';
import { AnimatorPlayState2 } from './AnimatorPlayState2';
import { BoneFrame } from './BoneFrame';

/** States of which one is played at a time, with whole poses to fade between. */
export class AnimatorControllerLayer2 extends AnimatorControllerLayer {
  declare _playStateInfo: AnimatorPlayState2;
  /** What was shown when the fade began, and what is shown during it. */
  readonly _preStateFrame = new BoneFrame();
  readonly _tempFrame = new BoneFrame();

  protected override _createPlayState(): AnimatorPlayState2 {
    return new AnimatorPlayState2();
  }
}
