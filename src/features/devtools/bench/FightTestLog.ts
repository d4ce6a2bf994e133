/*
 * Formats what happens in a battle as lines of text and keeps them in memory. Attacks, damage and
 * revivals go into a list per fighter, found by the sign of its entity id, while moves and buffs
 * go into the common list alone. Nothing is sorted here: the order of the lines is the order of
 * the calls, which Chronicle makes by time.
 */
import { skillTable } from '#core/tables/t_skill';
import { DateUtil } from '#core/time/DateUtil';
import type { SFightBuff } from '#protocol/fight';
import type { GridPoint } from '#scene/ai/AIUtils';
import type { HeadObject } from '#scene/fighters/HeadObject';

type Known = Pick<HeadObject, 'entityId' | 'thero' | 'attr'>;
/**
 * Clocks are in milliseconds: 65000 is passed on as 65.
 */
const timeOf = (clock: number): string => `${DateUtil.formatTime(clock / 1000)}：`;
const nameOf = ({ thero }: Known): string => thero?.name ?? '';

/** A test battle as text: for each fighter, and all actions in their order. */
export class FightTestLog {
  allLogs: string[] = [];
  private readonly attacks = new Map<string, string[]>();
  private readonly hurts = new Map<string, string[]>();

  clearAtkLog(): void {
    // A new array, not an emptied one: whoever was handed the old list keeps its lines.
    this.allLogs = [];
    this.attacks.clear();
    this.hurts.clear();
  }
  getAtkLog({ sign }: { readonly sign: string }): string[] | undefined {
    return this.attacks.get(sign);
  }
  getHurtLogById({ sign }: { readonly sign: string }): string[] | undefined {
    return this.hurts.get(sign);
  }
  private static add(lines: Map<string, string[]>, { entityId: { sign } }: Known, line: string): void {
    const own = lines.get(sign);
    if (own) own.push(line);
    else lines.set(sign, [line]);
  }

  addAtkLog(attacker: Known, skillId: number, targets: readonly Known[], clock: number): void {
    const skill = skillTable.get(skillId);
    const whom = targets
      .filter(({ thero }) => thero)
      .map((to) => `${nameOf(to)}(英雄id:${to.attr.heroId}、英雄entityId:${to.entityId.sign})`);
    // A skill without a table row still shows its id, after an empty name.
    const what = `${skill?.name ?? ''}${skill?.basicAttack ? '(普攻)' : ''}(id:${skillId})`;
    const line = `${timeOf(clock)}${nameOf(attacker)}->使用技能 ${what}攻击了->${whom.join('')}`;
    FightTestLog.add(this.attacks, attacker, line);
    this.allLogs.push(line);
  }
  addHurtLog(target: Known, damage: number, type: number, clock: number, life: number, revive = false): void {
    const time = timeOf(clock);
    const what = revive ? `复活，当前生命：${life}` : `受到 ${damage} 伤害，伤害类型：${type}`;
    // For 120 damage with 380 life left, the fighter's own line ends with the 380 and the common
    // one leaves it out. A revival has the life in both, as it is already part of the text.
    FightTestLog.add(this.hurts, target, time + what + (revive ? '' : `，当前生命：${life}`));
    // ships and robots have no name
    if (target.thero) this.allLogs.push(`${time}${nameOf(target)}->${what}`);
  }
  addMoveLog(fighter: Known, clock: number, from: GridPoint, to: GridPoint): void {
    this.allLogs.push(`${timeOf(clock)}${nameOf(fighter)}->从坐标(${from.x},${from.y})移动到(${to.x},${to.y})`);
  }
  addAddBufferLog(fighter: Known, clock: number, { buffId, code, endTime, overlay }: SFightBuff): void {
    const buff = `bufferId=${buffId},code=${code},结束时间：${endTime},叠加次数：${overlay}`;
    this.allLogs.push(`${timeOf(clock)}${nameOf(fighter)}->添加buff（${buff}`);
  }
  addRemoveBufferLog(fighter: Known, clock: number, code: number): void {
    this.allLogs.push(`${timeOf(clock)}${fighter.entityId.sign}->移除buff（bufferCode=${code}`);
  }
}
