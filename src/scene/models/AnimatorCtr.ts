import { LogUtil } from '#core/device/LogUtil';
import { EventDispatcher } from '#engine/stage/EventDispatcher';
import type { Animator } from '#engine/world/animation/Animator';

/** What figures can do. Battle records name the actions by these numbers. */
export enum Action {
  Idle,
  Run,
  Attack,
  Skill01,
  Skill02,
  Die,
  Show,
  Hurt,
  MobileAttack,
  Stand,
  Standby01,
  Standby02,
  Standby03,
  Standby04,
  Standby05,
}
const CLIPS = [
  'idle',
  'run',
  'attack',
  'skill01',
  'skill02',
  'die',
  'show',
  'hurt',
  'mobileAttack',
  'stand',
  'standby01',
  'standby02',
  'standby03',
  'standby04',
  'standby05',
];
/** The share of an attack at which it usually hits. */
const HIT = 0.5;

/** Plays actions on a figure, tells when an attack hits and when an action has ended. */
export class AnimatorCtr extends EventDispatcher {
  curname?: Action;
  private current?: Animator;
  private pace = 1;
  private readonly eventTimes = new Map<Action, number>();
  private hasHit = false;
  private hasBegun = false;

  get animator(): Animator | undefined {
    return this.current;
  }
  /** A figure that loads late joins in the speed, or the pause, that everybody else has by then. */
  set animator(animator: Animator | undefined) {
    this.current = animator;
    if (animator && animator.speed !== this.pace) animator.speed = this.pace;
  }

  play(action: Action, crossTime = 0.1): void {
    if (!this.animator || (action === Action.Run && this.curname === Action.Run)) return;
    this.curname = action;
    this.hasHit = false;
    this.hasBegun = false;
    const clip = this.clipOf(action);
    if (clip) this.animator.crossFade(clip, crossTime, 0, 0);
  }
  /** The clip for an action, or a similar one if the figure doesn't have it. */
  private clipOf(action: Action): string | undefined {
    const has = (name: string): boolean => !!this.animator?.getControllerLayer(0)?.getAnimatorState(name);
    if (has(CLIPS[action]!)) return CLIPS[action];
    LogUtil.debug(`${this.animator?.owner?.name}找不到动作${CLIPS[action]},请检查动作`);
    const near = action >= Action.Standby01 ? ['show', 'idle'] : action === Action.MobileAttack ? ['attack'] : ['idle'];
    return near.find(has);
  }
  getEventPercent(action: Action): number {
    return this.eventTimes.get(action) ?? HIT;
  }
  setEventPercent(action: Action, share: number): void {
    this.eventTimes.set(action, share);
  }
  set speed(speed: number) {
    this.pace = speed;
    if (this.animator) this.animator.speed = speed;
  }

  update(): void {
    const { animator, curname } = this;
    if (!animator || curname === undefined || curname <= Action.Run) return;
    const time = animator.getCurrentAnimatorPlayState(0)?.normalizedTime ?? 0;
    const isAttack = curname === Action.Attack || curname === Action.MobileAttack;
    if (!this.hasHit && isAttack && time >= this.getEventPercent(curname)) {
      this.hasHit = true;
      this.event('Attack');
    }
    if (time < 1) {
      this.hasBegun = true;
      return;
    }
    if (!this.hasBegun) return;
    this.hasBegun = false;
    if (curname !== Action.Die) this.play(curname === Action.MobileAttack ? Action.Run : Action.Idle);
    this.event('ActionFinish', curname);
  }
}
