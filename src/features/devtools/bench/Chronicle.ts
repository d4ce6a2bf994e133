/*
 * Turns the actions of a running battle into lines of a FightTestLog, each at the time it falls
 * due. The constructor notes where the fighters stand; after that write() takes over the actions
 * added since its last call, queues them by time, and passes the due ones to tell(). Moves and
 * revivals keep the noted cells current, so that a later move can name its start.
 */
import type { FightLogic } from '#battle/FightLogic';
import type { RunningFight } from '#battle/Fights';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionBuffUpdate,
  SFightActionHurt,
  SFightActionMove,
  SFightActionRevive,
  type SFightBuff,
  type SFightSide,
  type SMapFightEntity,
} from '#protocol/fight';
import type { GridPoint } from '#scene/ai/AIUtils';
import type { FightTestLog } from './FightTestLog';

/** Writes a battle down as text, from the actions that the server sent. */
export class Chronicle {
  /**
   * Last known cell of each fighter, by the sign of its key: a Map compares objects by identity,
   * so another key object for the same fighter would miss.
   */
  private readonly cells = new Map<string, GridPoint>();
  /** Actions that have arrived and aren't due yet, the next one first. */
  private coming: { clock: number; action: SFightAction }[] = [];
  /**
   * How many of fight.actions were taken over, right only while that list grows at its end. With 3
   * heard and 5 present, slice(3) yields two and this becomes 5.
   */
  private heard = 0;

  constructor(
    private readonly fight: RunningFight,
    private readonly logic: FightLogic,
    private readonly log: FightTestLog,
    private readonly attacked: (skillId: number) => void,
  ) {
    for (const { entities } of fight.info.sides as SFightSide[])
      for (const { entityKey, pos } of entities as SMapFightEntity[])
        this.cells.set(entityKey.sign, logic.field.getPos(pos));
  }

  /** Writes down all actions up to this time of the battle. */
  write(until: number): void {
    const news = this.fight.actions.slice(this.heard);
    this.heard += news.length;
    if (news.length) {
      // a move is written down when it ends
      const deeds = news.map((action) => ({
        clock: action instanceof SFightActionMove ? action.moveEndTime : action.clock,
        action,
      }));
      // The sort is stable, so actions with equal times stay in order of arrival.
      this.coming = [...this.coming, ...deeds].sort((a, b) => a.clock - b.clock);
    }
    // With an attack at 1000 and a move ending at 1800, write(1500) tells only the attack.
    // Infinity empties the queue when the battle ends.
    while (this.coming.length && this.coming[0]!.clock <= until) {
      const { clock, action } = this.coming.shift()!;
      this.tell(action, clock);
    }
  }
  private tell(action: SFightAction, clock: number): void {
    const { field } = this.logic;
    const { log } = this;
    if (action instanceof SFightActionAttack) {
      const { fromKey, toKeys, skillId } = action;
      const attacker = field.fighter(fromKey);
      const targets = toKeys.map((key) => field.fighter(key)).filter((target) => !!target);
      if (attacker) log.addAtkLog(attacker, skillId, targets, clock);
      this.attacked(skillId);
    } else if (action instanceof SFightActionHurt || action instanceof SFightActionRevive) {
      const target = field.fighter(action.key);
      const isHurt = action instanceof SFightActionHurt;
      const { hurt, hurtType } = isHurt ? action : { hurt: 0, hurtType: 0 };
      if (target) log.addHurtLog(target, hurt, hurtType, clock, action.life, !isHurt);
      // The next move of the revived fighter has to start from here, not from where it fell.
      if (!isHurt) this.cells.set(action.key.sign, field.getPos(action.pos));
    } else if (action instanceof SFightActionMove) {
      const fighter = field.fighter(action.fromKey);
      const to = field.getPos(action.toPos);
      // Without a known start, the target stands in for it.
      if (fighter) log.addMoveLog(fighter, clock, this.cells.get(action.fromKey.sign) ?? to, to);
      this.cells.set(action.fromKey.sign, to);
    } else if (action instanceof SFightActionBuffUpdate) {
      for (const buff of action.upserts as SFightBuff[]) {
        const owner = field.fighter(buff.key);
        if (owner) log.addAddBufferLog(owner, clock, buff);
      }
      for (const { first, second } of action.removes) {
        const owner = field.fighter(first);
        if (owner) log.addRemoveBufferLog(owner, clock, second);
      }
    }
  }
}
