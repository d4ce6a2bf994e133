import { Tween } from '#engine/stage/Tween';
import { Effect3DBase } from './Effect3DBase';

/** An effect that flies to a point: a shot. */
export class MoveEffect extends Effect3DBase {
  moveTo(x: number, y: number, z: number, time: number, delay = 0): void {
    this.time = time;
    Tween.clearAll(this.transform);
    const end = { localPositionX: x, localPositionY: y, localPositionZ: z };
    const fly = (): void => {
      // at double speed it must arrive before its time is over
      Tween.to(this.transform, end, time).timeScale = this.timer.scale || 1;
      this.play();
    };
    // a close-up may hold the battle meanwhile: the shot isn't to arrive before it is seen
    if (delay) this.timer.once(delay, this, fly);
    else fly();
  }
  override dispose(): void {
    Tween.clearAll(this.transform);
    super.dispose();
  }
}
