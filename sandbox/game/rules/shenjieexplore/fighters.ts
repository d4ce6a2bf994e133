/*
 * Prepares fights and the use of items in a run. Buffs become attribute bonuses, a role id becomes
 * a hero of the party, and a cell number becomes the foes that wait there. Requests that don't fit
 * are refused by throwing, before the run is changed.
 */
import { copyShenjieExploreTable } from '#core/tables/t_copy_shenjie_explore';
import { copyShenjieExploreAttributeTable } from '#core/tables/t_copy_shenjie_explore_attribute';
import { CopyType } from '#rules/copies/CopyType';
import { BUFFED, GATE, isBeaten, mostUses, outerGuards, type ShenJieItem } from '#rules/copies/shenjie';
import { type Bonus, Refusal } from '../../family';
import { type Foe, foes } from '../../fights/battle';
import { isFighting } from '../../fights/copies';
import { attributesOf, partyOf, type Standing } from '../../people/heroes';
import type { Session } from '../../Session';
import { add, COPY, type Run } from './state';

/** Buffs of a run as attributes: from group 2 on shares of the hero's own values, else percents that add up. */
export const buffsOf = ({ buffs }: Run): Bonus[] =>
  Object.entries(buffs).flatMap(([id, times]) => {
    const row = copyShenjieExploreAttributeTable.get(Number(id));
    return BUFFED.flatMap(([column, code]): Bonus[] => {
      // A buff held 3 times with 20 in a column counts as 60. Columns without a value, or a
      // missing row, give no bonus.
      const value = (row?.[column] ?? 0) * times;
      if (!value) return [];
      // Code 1002 becomes the share [2, 2, value]. Code 1004 is the exception above 1000 and
      // becomes [0, 4, value], the form that codes below 1000 get too.
      const isShare = code >= 1000 && code !== 1004;
      return [isShare ? [2, code - 1000, value] : [0, code % 1000, value]];
    });
  });
export const lifeOf = (hero: Parameters<typeof attributesOf>[0]): number => Math.round(attributesOf(hero).maxLife);
export function heroIn(session: Session, roleId: number): Standing {
  const hero = partyOf(session, CopyType.ShenJie).find((each) => each.roleId === roleId);
  if (!hero) throw new Refusal('HeroNotExist');
  return hero;
}
export function guardAt({ currentLayer: layer }: Pick<Run, 'currentLayer'>, cell: number): Foe {
  const row = copyShenjieExploreTable.where({ layer, cell })[0];
  if (!row) throw new Refusal('BadParameter');
  return foes(row.copyMonsterId);
}
/** A guard who can be fought now. */
export function checkGuard(session: Session, run: Run, cell: number): void {
  if (isFighting(session, COPY)) throw new Refusal('InFight');
  // The guard at the gate has to wait until outerGuards lists nobody.
  if (isBeaten(run, cell) || (cell === GATE && outerGuards(run).length)) throw new Refusal('ConditionNotMet');
}
/** Takes an item that the run has and may still use. */
export function use(run: Run, item: ShenJieItem): void {
  if (!run.itemNums[item]) throw new Refusal('NotEnoughItem');
  // Stock and limit are separate: with a limit of 2 and 2 uses on record, a third is refused
  // however many are left. Both checks come before both counts move, so a refused item isn't
  // spent.
  if ((run.itemUseTimes[item] ?? 0) >= mostUses(item)) throw new Refusal('TimesUsedUp');
  add(run.itemNums, item, -1);
  add(run.itemUseTimes, item);
}
