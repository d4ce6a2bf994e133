/*
 * Replays a battle from the server's actions. play() tells them apart by class: what is already
 * past shows at most its result, while future moves and attacks are queued as AI steps on their
 * fighter, and hits, buffs, revivals and the like go into a time-sorted list that tick() works off
 * each frame. An attack has to be played before its hits, because attack() records its start and
 * skill under its id, and the hits derive their landing time and their spread from that record.
 * The list moves only after start(), and clear() ends that loop along with all plans.
 */
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { skillTable } from '#core/tables/t_skill';
import { skillModelTable } from '#core/tables/t_skill_model';
import { NetEventName } from '#net/NetEventName';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionAttrUpdate,
  SFightActionBuffUpdate,
  SFightActionEnd,
  SFightActionHurt,
  SFightActionMove,
  SFightActionNewHeroFight,
  SFightActionPause,
  SFightActionRevive,
  SFightActionUpdateSkills,
  type SFightBuff,
  type SMapFightEntity,
} from '#protocol/fight';
import { AIType } from '#scene/ai/AIBase';
import { MoveAI } from '#scene/ai/MoveAI';
import { HEALED } from '#scene/effects/FightTextManager';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { FightPreload } from '#scene/preload/FightPreload';
import { ViewManager } from '#ui/ViewManager';
import { besideFoe } from './besideFoe';
import type { FightLogic } from './FightLogic';
import { FightUtil } from './FightUtil';
import { countHurt, impactOf, playEffect, takeHurt } from './HeroEffectCtr';
import { TimedAI } from './TimedAI';
import { WarshipShow } from './WarshipShow';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.CopyFightZhanJianSkillUpdate]: [update: HelperSkill];
    [NetEventName.CopyFightRobotSkillUpdate]: [update: HelperSkill];
  }
}
/** When the ship or a robot of a side acts next, on the battle's clock. */
export interface HelperSkill {
  skillId: number;
  /**
   * A moment on the battle's clock at which the cooldown ends, not a duration.
   */
  cd: number;
  enemy: boolean;
}

interface Deed {
  clock: number;
  run: () => void;
}

/** Turns the server's actions into actions of the fighters, each at its time on the battle's clock. */
export class Playback {
  /**
   * Keyed by attack id. Only attacks still ahead when they are played get an entry; a hit without
   * one keeps its own clock.
   */
  private readonly attacks = new Map<number, { clock: number; skillId: number }>();
  /** Those who had come to a cell before the player looked: their next attack tells where they stand in it. */
  private readonly arrived = new Set<HeadObject>();
  /** Sorted by time. On a slow device many happen in one frame, and must still happen in order. */
  private deeds: Deed[] = [];

  constructor(private readonly logic: FightLogic) {}

  start(): void {
    FightTimer.timer.frameLoop(1, this, this.tick);
  }
  tick(): void {
    const { clock } = this.logic;
    // The list is read afresh on each turn, so a deed that files another or calls clear() takes
    // effect within the same frame.
    while (this.deeds.length && this.deeds[0]!.clock <= clock) this.deeds.shift()!.run();
  }
  clear(): void {
    FightTimer.timer.clearAll(this);
    this.attacks.clear();
    this.arrived.clear();
    this.deeds = [];
  }
  /**
   * Runs at once what is already due and files the rest, searching from the back. Equal times keep
   * their order of arrival: with deeds at 100, 200 and 200, a new one at 200 goes last and one at
   * 150 goes second.
   */
  private at(clock: number, now: number, run: () => void): void {
    if (clock <= now) {
      run();
      return;
    }
    let place = this.deeds.length;
    while (place > 0 && this.deeds[place - 1]!.clock > clock) place--;
    this.deeds.splice(place, 0, { clock, run });
  }
  /** Shows the final life of all fighters when the rest is skipped. */
  showOutcome(actions: readonly SFightAction[]): void {
    // Comes first, since a hit still waiting in the list would otherwise change the life again
    // after the outcome is shown.
    this.clear();
    const last = new Map<string, SFightActionHurt | SFightActionRevive>();
    // A later entry for the same fighter replaces the earlier one, so the order of the list
    // decides, not the clocks.
    for (const action of actions)
      if (action instanceof SFightActionHurt || action instanceof SFightActionRevive) last.set(action.key.sign, action);
    for (const { key, life } of last.values()) {
      const fighter = this.logic.field.fighter(key);
      if (!fighter || fighter.isHide || fighter.hp === life) continue;
      // A dead fighter whose final life differs has to be revived, and stays where he is. For the
      // others a hurt of zero merely carries the new life.
      if (fighter.isDead) fighter.revive(life, fighter.transform.localPosition);
      else fighter.hurt(0, HEALED, life);
    }
  }

  /** Plays an action. Before `now` only its result is shown. */
  play(action: SFightAction, now: number): void {
    const { field } = this.logic;
    if (action instanceof SFightActionMove) this.move(action, now);
    else if (action instanceof SFightActionAttack) this.attack(action, now);
    else if (action instanceof SFightActionHurt) this.hurt(action, now);
    else if (action instanceof SFightActionBuffUpdate) this.changeBuffs(action, now);
    else if (action instanceof SFightActionRevive) {
      // The place is worked out now, but the fighter is looked up only when the deed runs.
      const place = field.placeOf(action.pos);
      this.at(this.landing(action), now, () => field.fighter(action.key)?.revive(action.life, place));
    } else if (action instanceof SFightActionAttrUpdate) {
      const attributes = field.fighter(action.key)?.totalAttr;
      this.at(action.clock, now, () => {
        for (const [id, value] of Object.entries(action.diffAttr)) FightUtil.updateAttr(attributes, Number(id), value);
      });
    } else if (action instanceof SFightActionUpdateSkills) this.updateSkills(action, now);
    else if (action instanceof SFightActionNewHeroFight) this.join(action, now);
    else if (action instanceof SFightActionEnd) Dispatcher.event(LocalEventName.StartCheckFps);
    else if (action instanceof SFightActionPause) LogUtil.debug(`战斗暂停动作 ${action.clock} ${now}`);
  }
  /** When a hit lands. Some servers tell that, others only when the attack began. */
  private landing({ attackId, clock }: SFightActionHurt | SFightActionRevive): number {
    // With an attack at 1000, a hurtTime of 400 and a flight of 300, the hit lands at 1700 even if
    // its own clock says 1000; a clock of 1800 would win.
    const attack = this.attacks.get(attackId);
    return attack ? Math.max(clock, attack.clock + impactOf(attack.skillId)) : clock;
  }
  /** When the fighter's last planned action ends. */
  private busyUntil({ aiList, curAI }: HeadObject, now: number): number {
    // With nothing planned this is `now`, the earliest moment at which a new step can begin.
    return Math.max((aiList.at(-1) ?? curAI)?.clock ?? 0, now);
  }

  private move({ fromKey, toPos, clock, moveEndTime }: SFightActionMove, now: number): void {
    const { field } = this.logic;
    const fighter = field.fighter(fromKey);
    if (!fighter) return;
    const place = field.placeOf(toPos);
    const cell = field.getPos(toPos);
    if (moveEndTime <= now) {
      // The walk is already over, so the fighter is simply put there. His exact spot beside a foe
      // is settled by his next attack, through `arrived`.
      fighter.transform.localPosition = place;
      fighter.gridpos = cell;
      this.arrived.add(fighter);
      return;
    }
    const busy = this.busyUntil(fighter, now);
    const move = new MoveAI();
    move.clock = moveEndTime;
    move.gridPos = cell;
    move.startZ = field.startZ;
    // Both spans count from the end of the previous step. For a walk from 1000 to 2000, a fighter
    // busy until 1200 waits 0 and walks 800; one free since 500 waits 500 and walks the full 1000.
    move.delay = Math.max(0, clock - busy);
    move.time = moveEndTime - Math.max(clock, busy);
    move.setPosition(place.x, place.z);
    fighter.lastGridpos = fighter.gridpos;
    // The cell changes at planning time, ahead of the walk, so that a further move planned
    // meanwhile starts from this goal.
    fighter.gridpos = cell;
    fighter.addAI(move);
  }

  private attack(action: SFightActionAttack, now: number): void {
    const { logic } = this;
    const { clock, skillId, endCdTime } = action;
    const caster = logic.field.fighter(action.fromKey);
    if (!caster) return;
    const targets = action.toKeys.map((key) => logic.field.fighter(key)).filter((target) => !!target);
    const [foe] = targets;
    // Only a foe of the other side shifts the attacker off his cell; for a skill on his own side,
    // or without a target, he keeps it.
    const stand = (cell: Vector3): Vector3 =>
      foe && foe.self !== caster.self ? besideFoe(caster, foe, logic.field.everybody, cell) : cell;
    const { transform } = caster;
    // delete() is true only once per arrival, so later attacks don't shift the fighter again.
    if (this.arrived.delete(caster)) transform.localPosition = stand(transform.localPosition);
    if (clock <= now) {
      // A past attack isn't shown again, but its cooldown may still be running and the bar has to
      // reflect that.
      if (endCdTime > now) this.charge(caster, skillId, clock, endCdTime);
      return;
    }
    const busy = this.busyUntil(caster, now);
    const last = caster.aiList.at(-1) ?? caster.curAI;
    // further hits of a skill aren't attacks of their own
    if (clock <= busy && last?.aiType === AIType.Attack) {
      LogUtil.debug(`过滤同一个技能组的技能 ${skillId}`);
      return;
    }
    // The move was planned before its foe was known, so it receives the function now instead of a
    // finished place.
    if (last instanceof MoveAI) last.stand = stand;
    // Hits filtered out above never get here. Damage under their ids therefore lands at its own
    // clock, as one blow.
    this.attacks.set(action.attackId, { clock, skillId });
    FightPreload.ins.addSkillRes(skillId);
    const look = skillModelTable.get(skillTable.get(skillId)?.modelId ?? 0);
    if (caster.isZhanjian && look) WarshipShow.fetch(look, caster.self && logic.field.isPlayers);
    const act = (): void => {
      // Uses the clock at the moment the step runs, which can be later than planned, so the bar
      // fills over the time that is really left.
      this.charge(caster, skillId, logic.clock, endCdTime);
      playEffect(skillId, caster, targets[0], logic);
    };
    // The delay counts from the end of the previous step: busy until 1200 and due at 1500 makes
    // 300.
    caster.addAI(new TimedAI(Math.max(0, clock - busy), act, clock, AIType.Attack));
  }
  /** Only the skill with a close-up has a charge bar. */
  private charge(caster: HeadObject, skillId: number, from: number, until: number): void {
    // An end of -1 leaves the bar as it is.
    if (until === -1 || !caster.self || skillId !== caster.zidanSkillId) return;
    caster.skillCDStartClock = from;
    caster.skillTime = until - from;
  }
  private updateSkills({ key, skills, clock }: SFightActionUpdateSkills, now: number): void {
    const fighter = this.logic.field.fighter(key);
    if (!fighter) return;
    // For ships and robots each skill is told when the cooldown of the one before it ends. With
    // clock and now at 0 and cooldowns ending at 3000 and 8000, the first is told at 1 and the
    // second at 3000. Skills already ready are skipped and don't move this time.
    let told = clock;
    for (const { first: skillId, second: cd } of skills) {
      if (cd <= now) continue;
      const isHelper = fighter.isZhanjian || fighter.isRobot;
      if (!isHelper && skillId === fighter.zidanSkillId) LogUtil.debug(`添加技能更新 ${skillId}`);
      const event = fighter.isZhanjian
        ? NetEventName.CopyFightZhanJianSkillUpdate
        : NetEventName.CopyFightRobotSkillUpdate;
      // the view that shows them opens with the battle's first moment, and tells one skill at a time
      this.at(isHelper ? Math.max(told, now + 1) : clock, now, () => {
        if (isHelper) Dispatcher.raise(event, { skillId, cd, enemy: !fighter.self });
        else if (!skillTable.get(skillId)?.basicAttack) this.charge(fighter, skillId, clock, cd);
      });
      told = cd;
    }
  }

  private hurt(action: SFightActionHurt, now: number): void {
    const { logic } = this;
    const target = logic.field.fighter(action.key);
    if (!target) return;
    const clock = this.landing(action);
    const { hurt, hurtType, life } = action;
    if (clock <= now) {
      // The lost life still counts towards the total, but the fighter just takes on his new life,
      // without a number.
      countHurt(target, action, logic);
      target.hurt(0, hurtType, life);
      return;
    }
    const later = this.laterBlows(action);
    // The server's life is the one after all blows, so the first blow adds back what is still to
    // come. With hurt 900, life 100 and three blows, each part is 300 and the life goes 700, 400,
    // 100.
    const part = hurt / (later.length + 1);
    // a healing skill is seen by its light and the bars; only what heals by itself has a number
    const isTold = hurtType !== HEALED || !this.attacks.has(action.attackId);
    this.at(clock, now, () => takeHurt(target, { hurt: part, hurtType, life: life + hurt - part }, logic, isTold));
    // Later blows subtract from the current life, so a heal or another hit in between isn't
    // overwritten. None of them comes before the first.
    for (const time of later)
      this.at(Math.max(clock, time), now, () => {
        if (target.isDead) LogUtil.debug('多段伤害目标不存在');
        else takeHurt(target, { hurt: part, hurtType, life: target.hp - part }, logic);
      });
  }
  /** Damage may be spread over the hits of a skill: the times of all but the first. */
  private laterBlows({ attackId, displaceNum }: SFightActionHurt): number[] {
    const attack = this.attacks.get(attackId);
    const look = skillModelTable.get(skillTable.get(attack?.skillId ?? 0)?.modelId ?? 0);
    if (displaceNum <= 1 || !attack || !look) return [];
    const times = look.hitTimesList;
    // The times count from the start of the attack: one at 1000 with times 600 and 900 and a
    // displaceNum of 3 gives blows at 1600 and 1900. If the numbers don't match, the whole damage
    // comes as one blow.
    if (times.length === displaceNum - 1) return times.map((time) => attack.clock + time);
    Framework.logError(`t_skill和t_skillModel的多段伤害对不上！skillId=${look.id}`);
    return [];
  }
  private changeBuffs({ clock, upserts, removes }: SFightActionBuffUpdate, now: number): void {
    const { field } = this.logic;
    // whoever comes back sees those that change from now on
    if (clock < now) return;
    for (const buff of upserts as SFightBuff[]) {
      const owner = field.fighter(buff.key);
      FightPreload.ins.addBuffRes(buff.buffId);
      // A buff due exactly now passes the check above and is added at once.
      if (owner) this.at(clock, now, () => owner.buffers.addBuffer(buff));
    }
    for (const { first, second } of removes) {
      const owner = field.fighter(first);
      if (owner) this.at(clock, now, () => owner.buffers.removeBufferByCode(second));
    }
  }

  /** A hero joins; the battle waits until the player has seen the introduction. */
  private join({ entity, clock }: SFightActionNewHeroFight, now: number): void {
    const { logic } = this;
    // The hero enters the field right away, so that actions played after this one find him even
    // before he is seen.
    const fighter = logic.field.join(entity as SMapFightEntity);
    if (!fighter || clock <= now) return;
    fighter.objVisible = false;
    // While this is set, showOutcome() passes him over.
    fighter.isHide = true;
    this.at(clock, now, () => {
      fighter.objVisible = true;
      fighter.isHide = false;
      // Foes and replays bring no introduction, so the battle runs on for them.
      if (!fighter.self || logic.fight?.video) return;
      logic.pause();
      ViewManager.showView(ModuleType.Copy, PanelType.CopyHeroOpenView, fighter.attr);
    });
  }
}
