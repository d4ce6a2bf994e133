import { GGraph } from '#engine/interface/GGraph';
import { FightTimer } from '#scene/FightTimer';
import type { GComponent } from '#ui/parts/GComponent';
import { FightLogic } from '../FightLogic';

const TOP = -90;
const WHOLE = 360;
const SECOND = 1000;

/** A dark disc over something that waits for a moment of the battle: it shrinks clockwise until then. */
export class CDProgressBar {
  /** How long the whole wait is. */
  totalTime = 0;
  private end = 0;
  private readonly mask = new GGraph();

  /** `tick` is called every second with the time left, at last with 0. */
  constructor(
    parent: GComponent,
    radius: number,
    private readonly tick: (left: number) => void,
  ) {
    this.mask.color = '#000000';
    this.mask.alpha = 0.8;
    this.mask.touchable = false;
    this.mask.setSize(2 * radius, 2 * radius);
    parent.addChild(this.mask);
  }
  /** Begins the wait; `totalTime` must be set before. */
  set endTime(clock: number) {
    this.end = clock;
    FightTimer.timerBack.loop(SECOND, this, this.timeLoop);
    this.timeLoop();
  }
  private timeLoop(): void {
    const left = Math.max(0, this.end - FightLogic.ins.clock);
    this.mask.visible = left > 0;
    if (left) this.mask.pie = [TOP + WHOLE * (1 - left / this.totalTime), TOP + WHOLE];
    else this.clearTime();
    this.tick(left);
  }
  clearTime(): void {
    FightTimer.timerBack.clearAll(this);
  }
}
