import { type DigitalBrainRow, digitalBrainTable } from '#core/tables/t_digital_brain';
import { SHARE } from './AttrInfo';

/** How far the brain of a race has come. */
export interface Brain {
  level: number;
  exp: number;
  advance: number;
}
/** A brain before its first step. */
export const FRESH: Brain = { level: 0, exp: 0, advance: 0 };
export const BRAINS = [1, 2, 3, 4, 5];
/** What a paid step adds. */
export const BRAIN_STEP = 10;
const STAGES = 1000;

export const getZhiNaoCfg = (race: number, level: number): DigitalBrainRow | undefined =>
  digitalBrainTable.where({ type: race, level })[0];
export const brainStages = (race: number): readonly DigitalBrainRow[] =>
  digitalBrainTable.where({ type: STAGES + race });
export const brainStage = (race: number, level: number): DigitalBrainRow | undefined =>
  digitalBrainTable.where({ type: STAGES + race, level })[0];

/** Attributes of a level, plus the part of the next step that the experience so far is worth. */
export function levelAttributes(race: number, { level, exp }: Brain): [number, number, number][] {
  const row = getZhiNaoCfg(race, level);
  if (!row) return [];
  const before = getZhiNaoCfg(race, level - 1)?.attributes;
  const need = (getZhiNaoCfg(race, level + 1) ?? row).need;
  return row.attributes.map(([group, code, value], i) => {
    const step = before ? Math.max(0, value - (before[i]?.[2] ?? value)) : 0;
    return [group, code, value + Math.floor((exp / need) * step)];
  });
}
/** All that a brain gives the heroes of its race: shares of its stages raise what its levels give. */
export function brainAttributes(race: number, brain: Brain): [number, number, number][] {
  const sums = new Map(levelAttributes(race, brain).map((triple) => [triple[1], triple]));
  for (const [group, code, value] of brainStage(race, brain.advance)?.attributes ?? []) {
    const known = sums.get(code);
    if (!known) sums.set(code, [group, code, value]);
    else known[2] = group < SHARE ? known[2] + value : Math.floor(known[2] * (1 + value / 10_000));
  }
  return [...sums.values()].sort((a, b) => a[1] - b[1]);
}
