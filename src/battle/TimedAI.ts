/*
 * Runs a callback as a step of a fighter's AI, at once or after a delay on the battle's timer, and
 * then stops itself.
 */
import { AIBase, type AIType } from '#scene/ai/AIBase';
import { FightTimer } from '#scene/FightTimer';

/** Something that happens at its time on the battle's clock. */
export class TimedAI extends AIBase {
  constructor(
    private readonly delay: number,
    private readonly act: () => void,
    clock = 0,
    override readonly aiType?: AIType,
  ) {
    super();
    this.clock = clock;
  }
  override start(): void {
    super.start();
    if (this.delay > 0) FightTimer.timer.once(this.delay, this, this.fire);
    else this.fire();
  }
  private fire(): void {
    this.act();
    this.stop();
  }
  override dispose(): void {
    // Otherwise a wait still running would fire for a disposed step.
    FightTimer.timer.clearAll(this);
    super.dispose();
  }
}
