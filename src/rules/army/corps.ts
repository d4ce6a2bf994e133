import { type ArmyCorpsRow, armyCorpsTable } from '#core/tables/t_army_corps';
import { type ArmyGroupRow, armyGroupTable } from '#core/tables/t_army_group';
import { MAX_ENERGY } from '../copies/voyages';

/** Stages by group and corps; locked ones are missing. */
export type Corps = Record<number, Record<number, number>>;
export const GROUPS = [1, 2, 3, 4, 5];
/** How many corps of a generation make a suit. */
export const SUITS = [3, 6] as const;
const ENERGY = { group: 2, corps: 12, usual: MAX_ENERGY };

export const getArmyCorpsCfgBySubType = (corps: number): readonly ArmyCorpsRow[] => armyCorpsTable.where({ corps });
/** The first row of each corps of a group. */
export const corpsOf = (group: number): ArmyCorpsRow[] =>
  armyCorpsTable.where({ group }).filter(({ stage }) => stage === 1);
export const getCorpsStageByType = (all: Corps, group: number, corps: number): number =>
  Math.min(getArmyCorpsCfgBySubType(corps).length, Math.max(0, all[group]?.[corps] ?? 0));
/** The row of a corps at its present stage, and the next one. */
export function getCorpsCfgByType(
  all: Corps,
  group: number,
  corps: number,
): { now?: ArmyCorpsRow; next?: ArmyCorpsRow } {
  const stages = getArmyCorpsCfgBySubType(corps);
  const stage = getCorpsStageByType(all, group, corps);
  return { now: stages[stage - 1], next: stages[stage] };
}
export const getArmyGroupCfgByTypeAndLevelAndSuitLevel = (
  group: number,
  generation: number,
  need: number,
): ArmyGroupRow | undefined => armyGroupTable.where({ group, generation }).find((row) => row.need === need);
/** The highest generation that enough corps have reached; 0 for none. */
export const getGroupSuitActiveLevel = (all: Corps, group: number, need: number): number =>
  Object.values(all[group] ?? {}).sort((a, b) => b - a)[need - 1] ?? 0;
export const getCorpsNumByLevel = (all: Corps, group: number, generation: number): number =>
  Object.values(all[group] ?? {}).filter((stage) => stage >= generation).length;

/** What all corps and suits together give every hero. */
export function corpsAttributes(all: Corps): [number, number, number][] {
  return GROUPS.flatMap((group) => [
    ...Object.keys(all[group] ?? {})
      .filter((corps) => Number(corps) !== ENERGY.corps)
      .flatMap((corps) => getCorpsCfgByType(all, group, Number(corps)).now?.effectValues ?? []),
    ...SUITS.flatMap((need) => {
      const generation = getGroupSuitActiveLevel(all, group, need);
      return (generation && getArmyGroupCfgByTypeAndLevelAndSuitLevel(group, generation, need)?.effectValues) || [];
    }),
  ]);
}
/** How much energy the voyage's ships can hold: one corps carries more of it. */
export function energyCap(all: Corps): number {
  const share = getCorpsCfgByType(all, ENERGY.group, ENERGY.corps).now?.effectValues[0]?.[2] ?? 0;
  return Math.round(ENERGY.usual * (1 + share / 10_000));
}
