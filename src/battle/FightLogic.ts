import { Vector3 } from 'three/src/math/Vector3.js';
import { ShurikenParticleSystem2 } from '#anim/particles/ShurikenParticleSystem2';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { timer } from '#engine/stage/Timer';
import type { Identity, Identity12 } from '#net/Identity';
import type { Point } from '#net/Point';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionBuffUpdate,
  SFightActionEnd,
  SFightActionHurt,
  type SFightActionList,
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
import { type Hit, playSkill, takeHurt } from './HeroEffectCtr';
import { TimedAI } from './TimedAI';

const START_DELAY = 1000;
const EXIT_DELAY = 1500;
/** Own fighters stand on the first rows; whoever doesn't is shown from the other end. */
const OWN_ROWS = 2;
const AHEAD = 1000;
const BEHIND = 2;

/** The server fights, and this plays it back: who stands where, what they do, and when it is over. */
export class FightLogic {
  static readonly ins = new FightLogic();
  info?: SFightInfo;
  isStart = false;
  /** Row of the copy that is fought. */
  copyCode = 0;
  /** Asks the server for the outcome. */
  finished?: () => void;
  /** Seconds that the last battle took. */
  copyUseTime = 0;
  isFailed = false;
  speed = 1;
  readonly names = { own: '', foe: '' };
  private sides: Format[] = [];
  private readonly fighters = new Map<string, HeadObject>();
  private attacks = new Map<number, Hit[]>();
  private actions: SFightAction[] = [];
  private highestRow = 0;
  private begun = 0;
  private end?: SFightActionEnd;

  private get scene(): GameScene {
    return G.sceneManager.gameScene;
  }

  // ---- both sides

  addInfo(info: SFightInfo): void {
    this.leave();
    this.info = info;
    this.build(info);
    Dispatcher.event(LocalEventName.EnterCopy, [info.copyType]);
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

  addActions({ actions }: SFightActionList): void {
    if (!this.info) return;
    this.actions.push(...(actions as SFightAction[]));
    const end = this.actions.findLast((action) => action instanceof SFightActionEnd);
    // the whole story is known: it can begin
    if (!end || this.isStart) return;
    this.isStart = true;
    this.end = end as SFightActionEnd;
    for (const action of this.actions) this.queue(action);
    timer.once(START_DELAY, this, this.start);
  }
  private start(): void {
    this.begun = FightTimer.timer.now;
    this.timeSpeed = this.speed;
    for (const side of this.sides) side.start();
    this.scene.fightCameraAngle();
    FightTimer.timer.once(this.end!.clock, this, this.finish);
    Dispatcher.event(LocalEventName.FightStart, this.info!.copyType);
    Dispatcher.event(LocalEventName.StartCheckFps);
  }
  /** When the fighter's last queued deed ends. */
  private busyUntil({ aiList, curAI }: HeadObject): number {
    return (aiList.at(-1) ?? curAI)?.clock ?? 0;
  }
  private queue(action: SFightAction): void {
    if (action instanceof SFightActionMove) this.queueMove(action);
    else if (action instanceof SFightActionAttack) this.queueAttack(action);
    else if (action instanceof SFightActionHurt) {
      const target = this.fighter(action.key);
      const attack = this.attacks.get(action.attackId);
      if (!target) return;
      if (attack) attack.push({ target, hurt: action });
      else target.runtimeAI(new TimedAI(action.clock, () => takeHurt(target, action)));
    } else if (action instanceof SFightActionBuffUpdate) this.queueBuffs(action);
    else if (action instanceof SFightActionRevive) {
      const target = this.fighter(action.key);
      const place = AIUtils.sgposToCpos(this.cellOf(action.pos));
      target?.runtimeAI(new TimedAI(action.clock, () => target.revive(action.life, place)));
    }
  }
  private queueBuffs({ clock, upserts, removes }: SFightActionBuffUpdate): void {
    const later = (key: Identity12, change: (fighter: HeadObject) => void): void => {
      const fighter = this.fighter(key);
      fighter?.runtimeAI(new TimedAI(clock, () => change(fighter)));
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
    const { end, info } = this;
    if (!end || !info) return;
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
    timer.once(this.isFailed ? 0 : EXIT_DELAY, this, () => this.finished?.());
  }
  /** Clears the field. */
  leave(): void {
    timer.clearAll(this);
    FightTimer.timer.clearAll(this);
    for (const side of this.sides) this.scene.removeEntity(side.entityId);
    this.sides = [];
    this.fighters.clear();
    this.attacks = new Map();
    this.actions = [];
    this.end = undefined;
    this.info = undefined;
    this.isStart = false;
    this.begun = 0;
    FightTimer.scale = ShurikenParticleSystem2.nxParticleSpeed = 1;
  }
}
