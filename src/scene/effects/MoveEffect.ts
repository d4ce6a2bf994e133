import { Tween } from '#engine/stage/Tween';
import { Effect3DBase } from './Effect3DBase';

/** An effect that flies to a point: a shot. */
export class MoveEffect extends Effect3DBase {
  moveTo(x: number, y: number, z: number, time: number, delay = 0): void {
    this.time = time;
    Tween.clearAll(this.transform);
    const end = { localPositionX: x, localPositionY: y, localPositionZ: z };
    // at double speed it must arrive before its time is over
    Tween.to(this.transform, end, time, 'linear', undefined, delay).timeScale = this.timer.scale || 1;
    if (delay) this.delay = delay;
    else this.play();
  }
  override dispose(): void {
    Tween.clearAll(this.transform);
    super.dispose();
  }
}
