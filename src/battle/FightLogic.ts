import type { Vector3 } from 'three/src/math/Vector3.js';
import { ShurikenParticleSystem2 } from '#anim/particles/ShurikenParticleSystem2';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { EntityUtils } from '#core/values/EntityUtils';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Identity, Identity12 } from '#net/Identity';
import { type SFightAction, SFightActionEnd, SFightActionPause } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { FightTextManager } from '#scene/effects/FightTextManager';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import type { GameScene } from '#scene/GameScene';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { Action } from '#scene/models/AnimatorCtr';
import { Pool3D } from '#scene/models/Pool3D';
import { FightPreload } from '#scene/preload/FightPreload';
import { Field } from './Field';
import { Fights, type RunningFight } from './Fights';
import { clearSkills } from './HeroEffectCtr';
import { Playback } from './Playback';
import { CopyFlyTexts } from './views/CopyFlyTexts';

const START_DELAY = 1000;
/** Fights between players begin later, since both are announced first. */
const RIVALS_DELAY = 4000;
const RIVALS = [CopyType.Arena, CopyType.Duel];
const PATIENCE = 5000;
const LOOK_AGAIN = 100;
/** So long a victory is celebrated before its outcome is told. */
const TRIUMPH = 1500;
/** The field is left so long after the end. */
const EXIT_DELAY = 3000;
/** Who looks away for less misses too little to set up the field anew. */
const GLANCE = 1000;

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.EnterCopy]: [copyId: number, copyType: number];
    [LocalEventName.ExitCopy]: [copyId: number, copyType: number];
    /** Also when the end of a battle is known that runs behind the screen. */
    [LocalEventName.FightStart]: [copyType: number];
    [LocalEventName.FightWinEffect]: [];
  }
}

/** How far the battle on the screen has come. Each one begins with these values. */
class Progress {
  /** Everybody stands on the field. */
  protected isThere = false;
  /** The server has told as much as it takes to begin. */
  protected isHeard = false;
  isStart = false;
  isPause = false;
  /** The battle is paused until the server sends more. */
  protected isHeld = false;
  protected isOver = false;
  /** When the field may be left, on the page's clock. */
  exitAt = 0;
  protected speed = 1;
  protected begun = 0;
  /** The battle's time at which the player began to watch. */
  protected from = 0;
  /** What the other side has lost so far. */
  totalDmg = 0;
}

/** Where a battle ends, or waits until the server sends more. */
const haltOf = ({ actions, end }: RunningFight): SFightAction | undefined =>
  end ?? actions.findLast((action) => action instanceof SFightActionPause);

/** Plays back the battle on the screen, which the server has already fought: its clock, speed and end. */
export class FightLogic extends Progress {
  static readonly ins = new FightLogic();
  readonly field = new Field();
  /** The battle on the screen. */
  fight?: RunningFight;
  /** The battle on the screen was seen to its end. */
  finished?: (fight: RunningFight) => void;
  /** Seconds that the battle took whose outcome was told last, seen or not; 0 where nobody knows. */
  copyUseTime = 0;
  isFailed = false;
  private readonly playback = new Playback(this);
  /** Server time at which the page was hidden. */
  private hiddenAt = 0;

  constructor() {
    super();
    stage.on('visibilitychange', this, this.onVisibleChange);
  }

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

  // ---- three ways onto the screen

  /** A battle or a replay begins. On the next floor of a climb the party runs to its places from where it stands. */
  show(fight: RunningFight): void {
    const party = this.field.staying(fight.info.copyType);
    this.stopCurFight();
    this.setUp(fight, 0, party);
    Dispatcher.raise(LocalEventName.EnterCopy, fight.copyId, fight.info.copyType);
  }
  /** The player comes back into a battle: its time has gone on. */
  comeBack(fight: RunningFight): void {
    this.stopCurFight();
    this.setUp(fight, Math.max(0, ClockManager.inst.nowMillisecond - fight.begun));
    Dispatcher.raise(LocalEventName.EnterCopy, fight.copyId, fight.info.copyType);
  }
  /** On a hidden page time goes on, too, unless the battle is paused. Its speed stays, and so does what lies over it. */
  private onVisibleChange(): void {
    const now = ClockManager.inst.nowMillisecond;
    if (!stage.isVisibility) this.hiddenAt = now;
    const { fight, clock, speed } = this;
    const away = now - this.hiddenAt;
    if (away < GLANCE || !fight?.end || fight.video || !this.isStart || this.isPause || this.isOver) return;
    this.leave();
    this.setUp(fight, clock + away * speed);
    this.speed = speed;
  }

  // ---- the story

  private setUp(fight: RunningFight, passed: number, party?: ReadonlyMap<number, Vector3>): void {
    Fights.ins.show(fight);
    this.fight = fight;
    // nobody misses what the server hasn't told yet
    const from = Math.min(passed, haltOf(fight)?.clock ?? 0);
    this.from = from;
    fight.begun = ClockManager.inst.nowMillisecond + this.getDelayStartTime() - from;
    this.field.createPlayers(fight.info, !!fight.video, party);
    // the camera turns before the first blow; whoever comes back has no time for that, since a close-up would end it
    this.scene.poses.fightCameraAngle(!from, this.field.seenBeside);
    this.hear(fight.actions);
    this.gather(PATIENCE);
  }
  /** The loading screen goes when everybody stands on the field, or after a while without the last. */
  private gather(patience: number): void {
    if (this.field.isThere || patience <= 0) {
      // both sides are seen for a moment before they fight
      timer.once(Math.max(1, LoadingMgr.hide()), this, () => {
        this.isThere = true;
        this.prepare();
      });
    } else timer.once(LOOK_AGAIN, this, this.gather, [patience - LOOK_AGAIN]);
  }
  /** Who comes back, or looks at a replay, waits for nothing. */
  private getDelayStartTime(): number {
    const { fight } = this;
    if (this.from || fight?.video) return 1;
    return RIVALS.includes(fight!.info.copyType) ? RIVALS_DELAY : START_DELAY;
  }
  /** Plays actions. The battle begins when a pause or its end has arrived; later parts continue from there. */
  hear(actions: readonly SFightAction[]): void {
    const isHalt = (action: SFightAction): boolean =>
      action instanceof SFightActionEnd || action instanceof SFightActionPause;
    if (!this.isHeard) {
      const all = this.fight!.actions;
      if (!all.some(isHalt)) return;
      this.isHeard = true;
      Dispatcher.event(LocalEventName.CopyTimeUpdate);
      for (const action of all) this.playback.play(action, this.from);
      this.prepare();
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
  /** Shows both sides for a moment when they are there, with all that they need. */
  private prepare(): void {
    if (!this.isThere || !this.isHeard) return;
    const { ins } = FightPreload;
    const key = this.fight!.info.cellId.sign;
    ins.key = key;
    ins.finishHandler = () => {
      if (this.fight?.info.cellId.sign === key) timer.once(this.getDelayStartTime(), this, this.start);
    };
    ins.startLoad();
  }
  private start(): void {
    this.isStart = true;
    this.begun = FightTimer.timer.now - this.from;
    this.timeSpeed = this.speed;
    for (const side of this.field.sides) side.start();
    this.playback.start();
    this.waitForHalt();
    Dispatcher.raise(LocalEventName.FightStart, this.fight!.info.copyType);
  }
  private waitForHalt(): void {
    const halt = haltOf(this.fight!);
    const stop = halt === this.fight!.end ? this.copyEnd : this.hold;
    FightTimer.timer.clearAll(this);
    if (halt) FightTimer.timer.once(Math.max(1, halt.clock - this.clock), this, stop);
  }
  private hold(): void {
    this.isHeld = true;
    this.pause();
  }

  // ---- clock and speed

  /** Milliseconds of the battle so far, -1 before its first. */
  get clock(): number {
    return this.isStart ? FightTimer.timer.now - this.begun : this.from || -1;
  }
  get timeSpeed(): number {
    return this.speed;
  }
  set timeSpeed(speed: number) {
    this.speed = speed;
    // during a pause the speed only changes when it is over
    if (!this.isPause) FightTimer.scale = speed;
    ShurikenParticleSystem2.nxParticleSpeed = speed;
    if (!this.isPause) for (const side of this.field.sides) side.timeSpeed = speed;
  }
  /** Everybody pauses except the one who acts. */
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
    return EntityUtils.isSameEntity(deadEntityId, this.field.ownId);
  }
  skipCurFight(): void {
    if (!this.isHeard || !this.fight?.end) return;
    // hits that are skipped leave no effects behind
    this.scene.clearAllEffect();
    this.copyEnd();
    this.exitAt = 0;
  }
  private copyEnd(): void {
    const { fight } = this;
    const end = fight?.end;
    if (!fight || !end || this.isOver) return;
    const { video } = fight;
    this.isOver = true;
    this.exitAt = timer.now + EXIT_DELAY;
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    this.resume();
    clearSkills();
    this.playback.showOutcome(fight.actions);
    this.isFailed = this.isFail(end);
    LogUtil.debug(`战斗结束 ${this.isFailed ? '失败' : '胜利'}`);
    for (const side of this.field.sides) side.stop();
    if (!this.isFailed) {
      // winners turn towards the player
      const viewer = this.scene.poses.eye;
      for (const hero of this.membersOf(true)) {
        if (hero.isDead) continue;
        hero.lookAt(viewer);
        hero.play(Action.Show);
      }
      // a replay is nobody's victory
      if (!video) Dispatcher.raise(LocalEventName.FightWinEffect);
    }
    if (video) timer.once(EXIT_DELAY, this, video);
    else timer.once(this.isFailed ? 0 : TRIUMPH, this, () => this.finished?.(fight));
  }
  /** Takes the battle off the screen. It continues in the background, or ends without an outcome. */
  stopCurFight(cancel = false): void {
    const { fight, clock, isOver } = this;
    this.leave();
    if (!fight || Fights.ins.of(fight.info.copyType) !== fight) return;
    if (cancel) Fights.ins.drop(fight.info.copyType);
    else if (isOver) this.finished?.(fight);
    else {
      // keeps the time that was won by a higher speed
      if (clock > 0) fight.begun = ClockManager.inst.nowMillisecond - clock;
      Fights.ins.runBehind(fight);
    }
  }
  /** Clears the field. */
  private leave(): void {
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    clearSkills();
    FightTextManager.clear();
    CopyFlyTexts.clear();
    this.playback.clear();
    this.field.clear();
    Pool3D.clear();
    if (this.fight && !this.isThere) LoadingMgr.hide();
    this.fight = undefined;
    Object.assign(this, new Progress());
    FightTimer.scale = ShurikenParticleSystem2.nxParticleSpeed = 1;
  }
}
