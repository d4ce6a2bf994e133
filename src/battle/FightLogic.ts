import { Vector3 } from 'three/src/math/Vector3.js';
import { ShurikenParticleSystem2 } from '#anim/particles/ShurikenParticleSystem2';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import type { Identity, Identity12 } from '#net/Identity';
import type { Point } from '#net/Point';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionBuffUpdate,
  type SFightActionEnd,
  SFightActionHurt,
  SFightActionMove,
  SFightActionRevive,
  type SFightBuff,
  type SFightInfo,
  type SFightSide,
  type SMapFightEntity,
  type SMapFightPlayer,
} from '#protocol/fight';
import { AIUtils } from '#scene/ai/AIUtils';
import { MoveAI } from '#scene/ai/MoveAI';
import { FightTimer } from '#scene/FightTimer';
import { Format } from '#scene/fighters/Format';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { Hero, Monster } from '#scene/fighters/Hero';
import { G } from '#scene/G';
import type { GameScene } from '#scene/GameScene';
import { HandupLogic } from '#scene/HandupLogic';
import { GridMgr } from '#scene/map/GridMgr';
import { Action } from '#scene/models/AnimatorCtr';
import { lookOf } from './FightInfo';
import { Fights, type RunningFight } from './Fights';
import { type Hit, playSkill, takeHurt } from './HeroEffectCtr';
import { TimedAI } from './TimedAI';

const START_DELAY = 1000;
const EXIT_DELAY = 1500;
/** Own fighters stand on the first rows; whoever doesn't is shown from the other end. */
const OWN_ROWS = 2;
const AHEAD = 1000;
const BEHIND = 2;

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.EnterCopy]: [copyId: number, copyType: number];
    [LocalEventName.ExitCopy]: [copyId: number, copyType: number];
  }
}

/** The server fights, and this plays it back: who stands where, what they do, and when it is over. */
export class FightLogic {
  static readonly ins = new FightLogic();
  /** The battle on the screen. */
  fight?: RunningFight;
  isStart = false;
  /** The battle on the screen was seen to its end. */
  finished?: (fight: RunningFight) => void;
  /** Seconds that the last battle took. */
  copyUseTime = 0;
  isFailed = false;
  speed = 1;
  readonly names = { own: '', foe: '' };
  private sides: Format[] = [];
  private readonly fighters = new Map<string, HeadObject>();
  private attacks = new Map<number, Hit[]>();
  private highestRow = 0;
  private begun = 0;
  /** Moment of the battle at which the player began to look. */
  private from = 0;
  private end?: SFightActionEnd;

  private get scene(): GameScene {
    return G.sceneManager.gameScene;
  }

  // ---- both sides

  /** Shows a battle from where it stands by now: from its first moment, or in the middle when the player comes back. */
  show(fight: RunningFight): void {
    this.leave();
    Fights.ins.show(fight);
    this.fight = fight;
    this.from = Math.max(0, ClockManager.inst.nowMillisecond - fight.begun - START_DELAY);
    if (this.from < START_DELAY) this.from = 0;
    this.build(fight.info);
    this.tell(fight.actions);
    Dispatcher.raise(LocalEventName.EnterCopy, fight.copyId, fight.info.copyType);
  }
  private build({ sides, copyType }: SFightInfo): void {
    const { scene } = this;
    HandupLogic.ins.stop();
    scene.clear();
    scene.moveCameraAngle(false);
    GridMgr.clear();
    const own = Cache.role.entityId;
    const entitiesOf = (side: SFightSide): SMapFightEntity[] => side.entities as SMapFightEntity[];
    const all = (sides as SFightSide[]).flatMap(entitiesOf);
    const mine = (sides as SFightSide[]).find((side) => (side.player as SMapFightPlayer).entityId.sign === own?.sign);
    const isTurned = !!mine && entitiesOf(mine).some(({ pos }) => pos.y > OWN_ROWS);
    this.highestRow = isTurned ? Math.max(...all.map(({ pos }) => pos.y)) : 0;

    for (const side of sides as SFightSide[]) {
      const { entityId, name } = side.player as SMapFightPlayer;
      const isOwn = side === mine;
      this.names[isOwn ? 'own' : 'foe'] = name;
      const format = new Format(entityId, scene.objBox!, isOwn);
      format.copyType = copyType;
      format.isFight = true;
      scene.addEntity(entityId, format);
      for (const entity of entitiesOf(side)) this.addFighter(format, entity);
      format.play(Action.Idle);
      this.sides.push(format);
    }
    // both sides belong into the middle of the screen
    Dispatcher.event(LocalEventName.SetFollowZ, BEHIND);
  }
  private cellOf({ x, y }: Point): { x: number; y: number } {
    return { x, y: this.highestRow ? this.highestRow - y : y };
  }
  private addFighter(format: Format, entity: SMapFightEntity): void {
    const look = lookOf(entity);
    const fighter = format.self ? new Hero() : new Monster();
    fighter.entityId = entity.entityKey;
    fighter.posIndex = entity.posIndex;
    fighter.gridpos = this.cellOf(entity.pos);
    fighter.lastGridpos = fighter.gridpos;
    fighter.thero = look.hero;
    fighter.self = format.self;
    fighter.isBoss = look.isBoss;
    fighter.headHeight = look.headHeight;
    fighter.grow(look.scale);
    fighter.headHp.heroName = `Lv${entity.level}`;
    fighter.headHp.phyle = look.hero?.phyle ?? 0;
    fighter.objVisible = true;
    fighter.initHp(entity.curLife, entity.maxLife);
    format.addMember(fighter);
    const { x, z } = fighter.transform.position;
    fighter.lookAtPoint(new Vector3(x, 0, z + (format.self ? AHEAD : -AHEAD)));
    fighter.load(URLManager.getHeroUrl(look.model));
    this.fighters.set(entity.entityKey.sign, fighter);
  }
  private fighter(key: Identity12): HeadObject | undefined {
    return this.fighters.get(key.sign);
  }
  /** Those on the screen, for its bars. */
  membersOf(isOwn: boolean): HeadObject[] {
    return this.sides.filter((side) => side.self === isOwn).flatMap((side) => [...side.members.values()]);
  }

  // ---- what they do

  private tell(actions: readonly SFightAction[]): void {
    this.end = this.fight!.end;
    if (!this.end) return;
    this.isStart = true;
    for (const action of actions) if (action.clock <= this.from) this.catchUp(action);
    for (const action of actions) if (action.clock > this.from) this.queue(action);
    timer.once(this.from ? 1 : START_DELAY, this, this.start);
  }
  /** What happened before the player looked: only its result is seen. */
  private catchUp(action: SFightAction): void {
    if (action instanceof SFightActionMove) {
      const fighter = this.fighter(action.fromKey);
      const { x, z } = AIUtils.sgposToCpos(this.cellOf(action.toPos));
      fighter?.transform.localPosition.set(x, 0, z);
    } else if (action instanceof SFightActionHurt) this.fighter(action.key)?.hurt(0, action.hurtType, action.life);
    else if (action instanceof SFightActionRevive)
      this.fighter(action.key)?.revive(action.life, AIUtils.sgposToCpos(this.cellOf(action.pos)));
    else if (action instanceof SFightActionBuffUpdate) {
      for (const buff of action.upserts as SFightBuff[]) this.fighter(buff.key)?.buffers.add(buff);
      for (const { first, second } of action.removes) this.fighter(first)?.buffers.remove(second);
    }
  }
  private start(): void {
    this.begun = FightTimer.timer.now - this.from;
    this.timeSpeed = this.speed;
    for (const side of this.sides) side.start();
    this.scene.fightCameraAngle();
    FightTimer.timer.once(Math.max(1, this.end!.clock - this.from), this, this.finish);
    Dispatcher.event(LocalEventName.FightStart, this.fight!.info.copyType);
    Dispatcher.event(LocalEventName.StartCheckFps);
  }
  /** When the fighter's last queued deed ends. */
  private busyUntil({ aiList, curAI }: HeadObject): number {
    return (aiList.at(-1) ?? curAI)?.clock || this.from;
  }
  private queue(action: SFightAction): void {
    if (action instanceof SFightActionMove) this.queueMove(action);
    else if (action instanceof SFightActionAttack) this.queueAttack(action);
    else if (action instanceof SFightActionHurt) {
      const target = this.fighter(action.key);
      const attack = this.attacks.get(action.attackId);
      if (!target) return;
      if (attack) attack.push({ target, hurt: action });
      else target.runtimeAI(new TimedAI(action.clock - this.from, () => takeHurt(target, action)));
    } else if (action instanceof SFightActionBuffUpdate) this.queueBuffs(action);
    else if (action instanceof SFightActionRevive) {
      const target = this.fighter(action.key);
      const place = AIUtils.sgposToCpos(this.cellOf(action.pos));
      target?.runtimeAI(new TimedAI(action.clock - this.from, () => target.revive(action.life, place)));
    }
  }
  private queueBuffs({ clock, upserts, removes }: SFightActionBuffUpdate): void {
    const later = (key: Identity12, change: (fighter: HeadObject) => void): void => {
      const fighter = this.fighter(key);
      fighter?.runtimeAI(new TimedAI(clock - this.from, () => change(fighter)));
    };
    for (const buff of upserts as SFightBuff[]) later(buff.key, ({ buffers }) => buffers.add(buff));
    for (const { first, second } of removes) later(first, ({ buffers }) => buffers.remove(second));
  }
  private queueMove({ fromKey, toPos, clock, moveEndTime }: SFightActionMove): void {
    const fighter = this.fighter(fromKey);
    if (!fighter) return;
    const busy = this.busyUntil(fighter);
    const cell = this.cellOf(toPos);
    const move = new MoveAI();
    move.clock = moveEndTime;
    move.gridPos = cell;
    move.delay = Math.max(0, clock - busy);
    move.time = moveEndTime - Math.max(clock, busy);
    const place = AIUtils.sgposToCpos(cell);
    move.setPosition(place.x, place.z);
    fighter.addAI(move);
  }
  private queueAttack({ fromKey, toKeys, attackId, skillId, clock }: SFightActionAttack): void {
    const caster = this.fighter(fromKey);
    if (!caster) return;
    const hits: Hit[] = [];
    this.attacks.set(attackId, hits);
    const [target] = toKeys.map((key) => this.fighter(key)).filter((each) => !!each);
    const strike = (): void => {
      const { x, z } = caster.transform.position;
      const isFoe = target && target.self !== caster.self;
      caster.lookAtPoint(
        isFoe ? target.transform.position.clone() : new Vector3(x, 0, z + (caster.self ? AHEAD : -AHEAD)),
      );
      playSkill(skillId, caster, target, hits);
    };
    caster.addAI(new TimedAI(Math.max(0, clock - this.busyUntil(caster)), strike, clock));
  }

  // ---- speed and end

  set timeSpeed(speed: number) {
    this.speed = speed;
    FightTimer.scale = speed;
    ShurikenParticleSystem2.nxParticleSpeed = speed;
    for (const side of this.sides) side.timeSpeed = speed;
  }
  /** Milliseconds of the battle so far. */
  get clock(): number {
    return this.begun ? FightTimer.timer.now - this.begun : 0;
  }

  isFail({ deadEntityId }: { deadEntityId: Identity }): boolean {
    return deadEntityId.sign === Cache.role.entityId?.sign;
  }
  skipCurFight(): void {
    if (this.isStart) this.finish();
  }
  private finish(): void {
    const { end, fight } = this;
    if (!end || !fight) return;
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    this.end = undefined;
    this.copyUseTime = end.clock / 1000;
    this.isFailed = this.isFail(end);
    LogUtil.debug(`战斗结束 ${this.isFailed ? '失败' : '胜利'}`);
    for (const side of this.sides) side.stop();
    if (!this.isFailed) {
      for (const hero of this.membersOf(true)) if (!hero.isDead) hero.play(Action.Show);
      Dispatcher.event(LocalEventName.FightWinEffect);
    }
    timer.once(this.isFailed ? 0 : EXIT_DELAY, this, () => this.finished?.(fight));
  }
  /** Off the screen: goes on behind it, or ends without an outcome. */
  stopCurFight(cancel = false): void {
    const { fight, isStart, clock } = this;
    const isOver = isStart && !this.end;
    this.leave();
    if (!fight || Fights.ins.of(fight.info.copyType) !== fight) return;
    if (cancel) Fights.ins.remove(fight);
    else if (isOver) this.finished?.(fight);
    else {
      // whoever sped it up keeps what was gained
      if (clock) fight.begun = ClockManager.inst.nowMillisecond - clock;
      Fights.ins.runBehind(fight);
    }
  }
  /** Clears the field. */
  private leave(): void {
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    for (const side of this.sides) this.scene.removeEntity(side.entityId);
    this.sides = [];
    this.fighters.clear();
    this.attacks = new Map();
    this.end = undefined;
    this.fight = undefined;
    this.isStart = false;
    this.begun = 0;
    FightTimer.scale = ShurikenParticleSystem2.nxParticleSpeed = 1;
  }
}
