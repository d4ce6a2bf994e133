/*
 * Runs a figure's actions in two ways: those in the queue one after another, and others beside
 * them. Each queued action gets a completeHandler that calls next(), so the queue drives itself
 * once start() has run. Both ways share the flag isAIStop, which is true at first, cleared by
 * start(), and set again by stop() or by next() when the queue is empty.
 */
import { ObjectBase } from '#scene/models/ObjectBase';
import type { AIBase } from './AIBase';

/** A figure with actions: some are queued, others run at the same time. */
export class AIObject extends ObjectBase {
  aiList: AIBase[] = [];
  curAI?: AIBase;
  isAIStop = true;
  private speed = 1;
  private readonly runtime = new Set<AIBase>();
  private isPaused = false;
  private isNextDue = false;

  addAI(ai: AIBase): void {
    ai.target = this;
    this.aiList.push(ai);
  }
  runtimeAI(ai: AIBase): void {
    ai.target = this;
    ai.completeHandler = () => {
      this.runtime.delete(ai);
      ai.dispose();
    };
    this.runtime.add(ai);
    // these run beside the queue
    if (!this.isAIStop) ai.start();
  }

  start(): void {
    if (!this.isAIStop) return;
    this.isAIStop = false;
    this.next();
    for (const ai of [...this.runtime]) if (ai.isStop) ai.start();
  }
  stop(): void {
    // Set before the disposals, so that a next() called during one of them returns at once.
    this.isAIStop = true;
    for (const ai of [this.curAI, ...this.aiList, ...this.runtime]) ai?.dispose();
    this.curAI = undefined;
    this.aiList = [];
    this.runtime.clear();
  }
  next(): void {
    if (this.isAIStop) return;
    if (this.isPaused) {
      // An action that completes during a pause doesn't bring on the next one; resume() makes up
      // for it.
      this.isNextDue = true;
      return;
    }
    this.curAI?.dispose();
    // The running action leaves the list, so aiList[0] is what follows it. MoveAI relies on this.
    this.curAI = this.aiList.shift();
    if (!this.curAI) this.isAIStop = true;
    else {
      this.curAI.completeHandler = () => this.next();
      this.curAI.start();
    }
  }

  pause(pauseAnimator = true): void {
    if (this.isDispose) return;
    this.isPaused = true;
    if (pauseAnimator) this.animatorCtr.speed = 0;
  }
  resume(): void {
    if (this.isDispose) return;
    this.isPaused = false;
    this.animatorCtr.speed = this.speed;
    if (!this.isNextDue) return;
    this.isNextDue = false;
    this.next();
  }
  get timeSpeed(): number {
    return this.speed;
  }
  set timeSpeed(speed: number) {
    // Zero is ignored here; pause() is what freezes the animator.
    if (!speed || this.isDispose) return;
    this.speed = speed;
    this.animatorCtr.speed = speed;
  }

  override update(): void {
    if (this.isDispose) return;
    if (!this.isAIStop) this.curAI?.update();
    super.update();
  }
  override dispose(): void {
    if (this.isDispose) return;
    this.stop();
    super.dispose();
  }
}
