import type { AIObject } from './AIObject';

export enum AIType {
  Move,
  Forward,
  Attack,
}

/** One timed action of a fighter. It is over when it is stopped. */
export class AIBase<Target = AIObject> {
  isStop = true;
  target?: Target;
  completeHandler?: () => void;
  readonly aiType?: AIType;
  /** When it is due, in milliseconds of the battle. */
  clock = 0;

  start(): void {
    this.isStop = false;
  }
  stop(): void {
    this.isStop = true;
    const { completeHandler } = this;
    this.completeHandler = undefined;
    completeHandler?.();
  }
  update(): void {}
  dispose(): void {
    this.isStop = true;
    this.target = undefined;
    this.completeHandler = undefined;
  }
}
