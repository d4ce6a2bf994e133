import { ConstConfig } from '#core/config/ConstConfig';
import {
  type CopyShenjieExploreEventContentRow,
  copyShenjieExploreEventContentTable,
} from '#core/tables/t_copy_shenjie_explore_event_content';
import { ArrayUtil } from '#core/values/ArrayUtil';

/** What a cell of the exploration holds. */
export enum ShenJieEvent {
  Nothing = 1,
  Supplies,
  Quiz,
  Talk,
  Buff,
  Potion,
  Finger,
  Merchant,
  Chest,
}
/** What the player carries on the way. */
export enum ShenJieItem {
  Life = 1,
  Soul,
  Summons,
}
export const ITEMS = [ShenJieItem.Life, ShenJieItem.Soul, ShenJieItem.Summons];
/** Targets that count beaten guards. */
export const KILLS = 1;
/** States of a question; goods that are sold have state 0. */
export enum QuizState {
  Right = 1,
  Wrong,
  Open,
}
export enum FingerOutcome {
  Won = 1,
  Lost,
  Drawn,
}

export const TEAM = 5;
const SIDE = 5;
/** The guard of the gate. It stands in the middle, and can only be fought after all others. */
export const GATE = 13;
export const GUARDS: readonly number[] = [7, 9, GATE, 17, 19];
/** Cells of events; all cells count from 1, row by row. */
export const FIELDS: readonly number[] = ArrayUtil.getNumberList(1, SIDE ** 2).filter((cell) => !GUARDS.includes(cell));
const placeOf = (cell: number): [column: number, row: number] => [(cell - 1) % SIDE, Math.floor((cell - 1) / SIDE)];
/** What a beaten guard uncovers. */
export function around(guard: number): number[] {
  const [column, row] = placeOf(guard);
  return FIELDS.filter((cell) => {
    const [x, y] = placeOf(cell);
    return Math.abs(x - column) <= 1 && Math.abs(y - row) <= 1;
  });
}

interface Progress {
  currentLayerStart: number;
  currentLayer: number;
  /** Life left by cell; a guard whom nobody has hurt isn't there. */
  monsterBloods: Readonly<Record<number, number>>;
}
export const isBeaten = ({ monsterBloods }: Pick<Progress, 'monsterBloods'>, guard: number): boolean =>
  (monsterBloods[guard] ?? 1) <= 0;
/** Guards beaten in the present run. */
export const killsOf = (run: Progress): number =>
  (run.currentLayer - run.currentLayerStart) * GUARDS.length + GUARDS.filter((guard) => isBeaten(run, guard)).length;
/** The guards that must be beaten before the gate. */
export const outerGuards = (run: Pick<Progress, 'monsterBloods'>): number[] =>
  GUARDS.filter((guard) => guard !== GATE && !isBeaten(run, guard));

/** What may lie on a cell: ids are the same for all kinds. */
export const contentRow = (id: number): CopyShenjieExploreEventContentRow | undefined =>
  copyShenjieExploreEventContentTable.all().find((row) => row.id === id);

/** How often an item may be used in one run. */
export const mostUses = (item: ShenJieItem): number => ConstConfig.getMapValue('ShenJieExplore', item);

/** Columns of the buffs and the attributes that they raise; from 1000 on as a share of the hero's own. */
export const BUFFED = [
  ['attackSpeed', 1003],
  ['critDamage', 1004],
  ['damageBonus', 12],
  ['life', 1000],
  ['damageReduction', 11],
  ['attack', 1001],
] as const;
