import { ShurikenParticleSystem2 } from '#anim/particles/ShurikenParticleSystem2';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import type { Identity, Identity12 } from '#net/Identity';
import { type SFightAction, SFightActionEnd, SFightActionPause } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { FlyText } from '#scene/effects/FlyText';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import type { GameScene } from '#scene/GameScene';
import { Action } from '#scene/models/AnimatorCtr';
import { FightPreload } from '#scene/preload/FightPreload';
import { Field } from './Field';
import { Fights, type RunningFight } from './Fights';
import { clearSkills } from './HeroEffectCtr';
import { Playback } from './Playback';

const START_DELAY = 1000;
/** Between players both are announced first. A replay has nobody to announce. */
const RIVALS_DELAY = 4000;
const RIVALS = [CopyType.Arena, CopyType.Duel];
const PATIENCE = 5000;
const LOOK_AGAIN = 100;
const EXIT_DELAY = 1500;
const VIDEO_EXIT = 3000;

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.EnterCopy]: [copyId: number, copyType: number];
    [LocalEventName.ExitCopy]: [copyId: number, copyType: number];
    [LocalEventName.FightStart]: [copyType: number];
    [LocalEventName.FightWinEffect]: [];
  }
}

/** The server fights, and this plays it back: one battle on the screen, its clock, its speed and its end. */
export class FightLogic {
  static readonly ins = new FightLogic();
  readonly field = new Field();
  /** The battle on the screen. */
  fight?: RunningFight;
  isStart = false;
  isPause = false;
  /** The battle on the screen was seen to its end. */
  finished?: (fight: RunningFight) => void;
  /** Seconds that the player's last battle took, seen or not. */
  copyUseTime = 0;
  isFailed = false;
  /** What the other side has lost so far. */
  totalDmg = 0;
  private readonly playback = new Playback(this);
  private speed = 1;
  private begun = 0;
  /** Moment of the battle at which the player began to look. */
  private from = 0;
  private isHeard = false;
  /** The story stops here until the server tells more. */
  private isHeld = false;

  private get scene(): GameScene {
    return G.sceneManager.gameScene;
  }
  get names(): Field['names'] {
    return this.field.names;
  }
  /** Those on the screen, for its bars. */
  membersOf(isOwn: boolean): HeadObject[] {
    return this.field.membersOf(isOwn);
  }

  // ---- the story

  /** Shows a battle from where it stands by now: from its first moment, or in the middle when the player comes back. */
  show(fight: RunningFight): void {
    const stayed = this.field.staying(fight.info.copyType);
    // another one that was on the screen goes on behind it
    if (this.fight === fight) this.leave();
    else this.stopCurFight();
    Fights.ins.show(fight);
    this.fight = fight;
    const { copyType } = fight.info;
    const now = ClockManager.inst.nowMillisecond;
    const passed = fight.video ? 0 : now - fight.begun;
    this.from = passed < START_DELAY ? 0 : passed;
    if (!this.from) fight.begun = now + this.startDelay;
    this.field.build(fight.info, !!fight.video, stayed);
    // by the first blow both sides are seen from above
    this.scene.fightCameraAngle(true, this.field.hasBoss);
    this.hear(fight.actions);
    Dispatcher.raise(LocalEventName.EnterCopy, fight.copyId, copyType);
  }
  private get startDelay(): number {
    const { fight } = this;
    return fight && !fight.video && RIVALS.includes(fight.info.copyType) ? RIVALS_DELAY : START_DELAY;
  }
  /** Begins once the story reaches a pause or the end; later parts go on from there. */
  hear(actions: readonly SFightAction[]): void {
    const isHalt = (action: SFightAction): boolean =>
      action instanceof SFightActionEnd || action instanceof SFightActionPause;
    if (!this.isHeard) {
      const all = this.fight!.actions;
      if (!all.some(isHalt)) return;
      this.isHeard = true;
      for (const action of all) this.playback.play(action, this.from);
      this.preload();
      return;
    }
    const now = this.isStart ? this.clock : this.from;
    for (const action of actions) this.playback.play(action, now);
    if (!this.isStart || !actions.some(isHalt)) return;
    for (const side of this.field.sides) side.start();
    if (this.isHeld) this.resume();
    this.isHeld = false;
    this.waitForHalt();
  }
  /** Once all that was collected on the way is there, both sides are looked at for a moment. */
  private preload(): void {
    const { ins } = FightPreload;
    const key = this.fight!.info.cellId.sign;
    ins.key = key;
    ins.finishHandler = () => {
      if (this.fight?.info.cellId.sign === key)
        timer.once(this.from ? 1 : this.startDelay, this, this.start, [PATIENCE]);
    };
    ins.startLoad();
  }
  /** Nobody fights before the whole party stands there, unless that takes too long. */
  private start(patience: number): void {
    if (!this.field.isThere && patience > 0) {
      timer.once(LOOK_AGAIN, this, this.start, [patience - LOOK_AGAIN]);
      return;
    }
    this.isStart = true;
    this.begun = FightTimer.timer.now - this.from;
    this.timeSpeed = this.speed;
    for (const side of this.field.sides) side.start();
    // levels and races were read by now
    for (const fighter of [...this.membersOf(true), ...this.membersOf(false)]) {
      if (!fighter.isBoss) fighter.isShowName = false;
      fighter.headHp.phyleVisible = false;
    }
    this.playback.start();
    this.waitForHalt();
    Dispatcher.raise(LocalEventName.FightStart, this.fight!.info.copyType);
    Dispatcher.event(LocalEventName.StartCheckFps);
  }
  private waitForHalt(): void {
    const { actions, end } = this.fight!;
    const halt = end ?? actions.findLast((action) => action instanceof SFightActionPause);
    FightTimer.timer.clearAll(this);
    if (halt) FightTimer.timer.once(Math.max(1, halt.clock - this.clock), this, end ? this.finish : this.hold);
  }
  private hold(): void {
    this.isHeld = true;
    this.pause();
  }

  // ---- clock and speed

  /** Milliseconds of the battle so far, -1 before its first. */
  get clock(): number {
    return this.isStart ? FightTimer.timer.now - this.begun : -1;
  }
  get timeSpeed(): number {
    return this.speed;
  }
  set timeSpeed(speed: number) {
    this.speed = speed;
    // whoever speeds up a pause sees it afterwards
    if (!this.isPause) FightTimer.scale = speed;
    ShurikenParticleSystem2.nxParticleSpeed = speed;
    if (!this.isPause) for (const side of this.field.sides) side.timeSpeed = speed;
  }
  /** All stand still but the one who acts. */
  pause(owner?: Identity12): void {
    if (this.isPause || !this.fight) return;
    this.isPause = true;
    for (const side of this.field.sides) side.puase(owner);
    FightTimer.scale = 0;
  }
  resume(): void {
    if (!this.isPause || !this.fight) return;
    this.isPause = false;
    this.timeSpeed = this.speed;
    for (const side of this.field.sides) side.resume();
  }

  // ---- the end

  isFail({ deadEntityId }: { deadEntityId: Identity }): boolean {
    return deadEntityId.sign === this.field.ownId?.sign;
  }
  skipCurFight(): void {
    if (!this.isHeard || !this.fight?.end) return;
    // blows that nobody has seen land leave no lights behind
    this.scene.clearAllEffect();
    this.finish();
  }
  private finish(): void {
    const { fight } = this;
    const end = fight?.end;
    if (!fight || !end || this.isOver) return;
    this.isOver = true;
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    this.resume();
    clearSkills();
    this.playback.showOutcome(fight.actions);
    this.isFailed = this.isFail(end);
    LogUtil.debug(`战斗结束 ${this.isFailed ? '失败' : '胜利'}`);
    for (const side of this.field.sides) side.stop();
    if (!this.isFailed) {
      // they have won before somebody's eyes
      const viewer = this.scene.eye;
      for (const hero of this.membersOf(true)) {
        if (hero.isDead) continue;
        hero.lookAtPoint(viewer);
        hero.play(Action.Show);
      }
      Dispatcher.raise(LocalEventName.FightWinEffect);
    }
    const { video } = fight;
    if (video) timer.once(VIDEO_EXIT, this, video);
    else timer.once(this.isFailed ? 0 : EXIT_DELAY, this, () => this.finished?.(fight));
  }
  private isOver = false;
  /** Off the screen: goes on behind it, or ends without an outcome. */
  stopCurFight(cancel = false): void {
    const { fight, clock, isOver } = this;
    this.leave();
    if (!fight || Fights.ins.of(fight.info.copyType) !== fight) return;
    if (cancel) Fights.ins.remove(fight);
    else if (isOver) this.finished?.(fight);
    else {
      // whoever sped it up keeps what was gained
      if (clock > 0) fight.begun = ClockManager.inst.nowMillisecond - clock;
      Fights.ins.runBehind(fight);
    }
  }
  /** Clears the field. */
  private leave(): void {
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    clearSkills();
    FlyText.clear();
    this.playback.clear();
    this.field.clear();
    this.fight = undefined;
    Object.assign(this, { isStart: false, isHeard: false, isHeld: false, isPause: false, isOver: false });
    this.totalDmg = 0;
    this.speed = 1;
    FightTimer.scale = ShurikenParticleSystem2.nxParticleSpeed = 1;
  }
}
