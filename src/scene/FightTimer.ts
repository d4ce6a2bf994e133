import { timer as pageTimer, Timer } from '#engine/stage/Timer';

/** Two clocks for battles: the main one follows the battle's speed and stops during a pause, the other one goes on. */
export class FightTimer {
  static readonly timer = new Timer();
  static readonly timerBack = new Timer();

  static init(): void {
    pageTimer.frameLoop(1, FightTimer, () => {
      FightTimer.timer.advance(pageTimer.delta);
      FightTimer.timerBack.advance(pageTimer.delta);
    });
  }
  static set scale(scale: number) {
    FightTimer.timer.scale = scale;
    if (scale) FightTimer.timerBack.scale = scale;
  }
  static get isPaused(): boolean {
    return FightTimer.timer.scale === 0;
  }
}
