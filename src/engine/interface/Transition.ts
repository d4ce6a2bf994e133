import type { EaseName } from '../stage/Ease';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import type { GObject } from './GObject';

/** One movement of a transition; ends of `x` and `y` count from the object's place in the panel. */
export interface TransitionStep {
  target: string;
  prop: string;
  from: number;
  to: number;
  ms: number;
  delay?: number;
  ease?: EaseName;
}

/** An animation that a panel's author laid out. */
export class Transition {
  playing = false;
  private speed = 1;
  private tweens: Tween[] = [];
  private readonly homes = new Map<GObject, { x: number; y: number }>();

  constructor(
    readonly name: string,
    private readonly steps: TransitionStep[],
    private readonly find: (name: string) => GObject | null,
  ) {}

  get timeScale(): number {
    return this.speed;
  }
  set timeScale(value: number) {
    this.speed = value;
    for (const tween of this.tweens) tween.timeScale = value;
  }

  play(done?: () => void): void {
    this.stop();
    this.playing = true;
    let left = this.steps.length;
    const end = (): void => {
      if (--left > 0) return;
      this.playing = false;
      done?.();
    };
    for (const step of this.steps) {
      const object = this.find(step.target);
      if (object) this.start(object, step, end);
      else left--;
    }
    // without any of its objects it still reports its end
    if (left <= 0) {
      left = 1;
      timer.callLater(this, end);
    }
  }

  stop(): void {
    for (const tween of this.tweens.splice(0)) tween.stop();
    this.playing = false;
  }

  /** Plays whenever its component is on the stage, once or in a loop. */
  accompany(owner: GObject, again: boolean): void {
    const run = (): void => this.play(again ? run : undefined);
    owner.on('enterStage', this, run);
    owner.on('leaveStage', this, this.stop);
  }

  private start(object: GObject, step: TransitionStep, end: () => void): void {
    if (!this.homes.has(object)) this.homes.set(object, { x: object.x, y: object.y });
    const home = this.homes.get(object)!;
    const base = step.prop === 'x' || step.prop === 'y' ? home[step.prop] : 0;
    const target = object as unknown as Record<string, number>;
    // later steps go on from where the one before has left it
    const first = this.steps.find((each) => each.target === step.target && each.prop === step.prop);
    if (step === first) target[step.prop] = base + step.from;
    const tween = Tween.to(target, { [step.prop]: base + step.to }, step.ms, step.ease, end, step.delay);
    tween.timeScale = this.speed;
    this.tweens.push(tween);
  }
}
