import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { skillTable } from '#core/tables/t_skill';
import { NetEventName } from '#net/NetEventName';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionAttrUpdate,
  SFightActionBuffUpdate,
  SFightActionHurt,
  SFightActionMove,
  SFightActionNewHeroFight,
  SFightActionRevive,
  SFightActionUpdateSkills,
  type SFightBuff,
  type SMapFightEntity,
} from '#protocol/fight';
import { AIType } from '#scene/ai/AIBase';
import { MoveAI } from '#scene/ai/MoveAI';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { ViewManager } from '#ui/ViewManager';
import type { FightLogic } from './FightLogic';
import { playSkill, type Strike, takeHurt } from './HeroEffectCtr';
import { TimedAI } from './TimedAI';
import { updateAttr } from './updateAttr';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.CopyFightZhanJianSkillUpdate]: [update: HelperSkill];
    [NetEventName.CopyFightRobotSkillUpdate]: [update: HelperSkill];
  }
}
/** When the ship or a robot of a side acts next, on the battle's clock. */
export interface HelperSkill {
  skillId: number;
  cd: number;
  enemy: boolean;
}

/** Turns what the server tells into deeds of the fighters, each at its time on the battle's clock. */
export class Playback {
  private readonly strikes = new Map<number, Strike>();

  constructor(private readonly logic: FightLogic) {}

  clear(): void {
    this.strikes.clear();
  }

  /** What lies before `now` shows only its result. */
  play(action: SFightAction, now: number): void {
    const { field } = this.logic;
    if (action instanceof SFightActionMove) this.move(action, now);
    else if (action instanceof SFightActionAttack) this.attack(action, now);
    else if (action instanceof SFightActionHurt) this.hurt(action, now);
    else if (action instanceof SFightActionBuffUpdate) this.changeBuffs(action, now);
    else if (action instanceof SFightActionRevive) {
      const target = field.fighter(action.key);
      const place = field.placeOf(action.pos);
      const strike = this.strikes.get(action.attackId);
      if (!target) return;
      const rise = (): void => target.revive(action.life, place);
      if (strike) strike.rises.push({ rise, clock: action.clock });
      else this.at(target, action.clock, now, rise);
    } else if (action instanceof SFightActionAttrUpdate) {
      const target = field.fighter(action.key);
      const change = (): void => {
        for (const [id, value] of Object.entries(action.diffAttr)) updateAttr(target?.totalAttr, Number(id), value);
      };
      if (target) this.at(target, action.clock, now, change);
    } else if (action instanceof SFightActionUpdateSkills) this.updateSkills(action, now);
    else if (action instanceof SFightActionNewHeroFight) this.join(action, now);
  }
  /** Beside whatever the fighter does. */
  private at(fighter: HeadObject, clock: number, now: number, act: () => void): void {
    if (clock <= now) act();
    else fighter.runtimeAI(new TimedAI(clock - now, act, clock));
  }
  /** When the fighter's last queued deed ends. */
  private busyUntil({ aiList, curAI }: HeadObject, now: number): number {
    return Math.max((aiList.at(-1) ?? curAI)?.clock ?? 0, now);
  }

  private move({ fromKey, toPos, clock, moveEndTime }: SFightActionMove, now: number): void {
    const { field } = this.logic;
    const fighter = field.fighter(fromKey);
    if (!fighter) return;
    const place = field.placeOf(toPos);
    const cell = field.cellOf(toPos);
    if (moveEndTime <= now) {
      fighter.transform.localPosition = place;
      fighter.gridpos = cell;
      return;
    }
    const busy = this.busyUntil(fighter, now);
    const move = new MoveAI();
    move.clock = moveEndTime;
    move.gridPos = cell;
    move.delay = Math.max(0, clock - busy);
    move.time = moveEndTime - Math.max(clock, busy);
    move.setPosition(place.x, place.z);
    fighter.lastGridpos = fighter.gridpos;
    fighter.gridpos = cell;
    fighter.addAI(move);
  }

  private attack(action: SFightActionAttack, now: number): void {
    const { logic } = this;
    const { clock, skillId, endCdTime } = action;
    const caster = logic.field.fighter(action.fromKey);
    if (!caster) return;
    if (clock <= now) {
      if (endCdTime > now) this.charge(caster, skillId, clock, endCdTime);
      return;
    }
    const busy = this.busyUntil(caster, now);
    const last = caster.aiList.at(-1) ?? caster.curAI;
    // further blows of one skill are no deeds of their own
    if (clock <= busy && last?.aiType === AIType.Attack) return;
    const targets = action.toKeys.map((key) => logic.field.fighter(key)).filter((target) => !!target);
    const strike: Strike = { skillId, caster, target: targets[0], hits: [], rises: [] };
    this.strikes.set(action.attackId, strike);
    const act = (): void => {
      this.charge(caster, skillId, logic.clock, endCdTime);
      playSkill(strike, logic);
    };
    caster.addAI(new TimedAI(Math.max(0, clock - busy), act, clock, AIType.Attack));
  }
  /** Only the skill with a close-up has a bar. */
  private charge(caster: HeadObject, skillId: number, from: number, until: number): void {
    if (until === -1 || !caster.self || skillId !== caster.zidanSkillId) return;
    caster.skillCDStartClock = from;
    caster.skillTime = until - from;
  }
  private updateSkills({ key, skills, clock }: SFightActionUpdateSkills, now: number): void {
    const fighter = this.logic.field.fighter(key);
    if (!fighter) return;
    for (const { first: skillId, second: cd } of skills) {
      if (cd <= now) continue;
      const isHelper = fighter.isZhanjian || fighter.isRobot;
      const event = fighter.isZhanjian
        ? NetEventName.CopyFightZhanJianSkillUpdate
        : NetEventName.CopyFightRobotSkillUpdate;
      this.at(fighter, clock, now, () => {
        if (isHelper) Dispatcher.raise(event, { skillId, cd, enemy: !fighter.self });
        else if (!skillTable.get(skillId)?.basicAttack) this.charge(fighter, skillId, clock, cd);
      });
    }
  }

  private hurt(action: SFightActionHurt, now: number): void {
    const target = this.logic.field.fighter(action.key);
    const strike = this.strikes.get(action.attackId);
    if (!target) return;
    if (action.clock <= now) target.hurt(0, action.hurtType, action.life);
    else if (strike) strike.hits.push({ target, hurt: action });
    else this.at(target, action.clock, now, () => takeHurt(target, action, this.logic));
  }
  private changeBuffs({ clock, upserts, removes }: SFightActionBuffUpdate, now: number): void {
    const { field } = this.logic;
    for (const buff of upserts as SFightBuff[]) {
      const owner = field.fighter(buff.key);
      if (owner) this.at(owner, clock, now, () => owner.buffers.add(buff));
    }
    for (const { first, second } of removes) {
      const owner = field.fighter(first);
      if (owner) this.at(owner, clock, now, () => owner.buffers.remove(second));
    }
  }

  /** The battle waits until the player has met whoever joins. */
  private join({ entity, clock }: SFightActionNewHeroFight, now: number): void {
    const { logic } = this;
    const fighter = logic.field.join(entity as SMapFightEntity);
    if (!fighter || clock <= now) return;
    fighter.objVisible = false;
    fighter.isHide = true;
    this.at(fighter, clock, now, () => {
      fighter.objVisible = true;
      fighter.isHide = false;
      if (!fighter.self || logic.fight?.video) return;
      logic.pause();
      ViewManager.showView(ModuleType.Copy, PanelType.CopyHeroOpenView, fighter.attr);
    });
  }
}
