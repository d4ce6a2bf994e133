/*
 * Starts a run, fills its layers with random events and settles it when its period is over. Beaten
 * guards open the cells around them, and uncovering those cells can change the buffs and items of
 * the run. Cells are replaced with each layer, while the list of contents already seen goes on
 * through the whole run. What a run gives the player is also booked in its gains.
 */
import {
  type CopyShenjieExploreEventContentRow,
  copyShenjieExploreEventContentTable,
} from '#core/tables/t_copy_shenjie_explore_event_content';
import { copyShenjieExploreTargetTable } from '#core/tables/t_copy_shenjie_explore_target';
import { CopyType } from '#rules/copies/CopyType';
import {
  around,
  FIELDS,
  GUARDS,
  ITEMS,
  isBeaten,
  KILLS,
  killsOf,
  QuizState,
  ShenJieEvent,
} from '#rules/copies/shenjie';
import { readRewards } from '#rules/items/rewardText';
import { Refusal } from '../../family';
import { pick } from '../../goods/draws';
import { earn, sendLeft } from '../../goods/letters';
import { clearLineUp } from '../../people/lineUps';
import type { Session } from '../../Session';
import { period } from '../../time/periods';
import { add, BUFFS, beganAt, type Cell, constOf, listOf, type Run, state } from './state';

/** A run begins anew at every second midnight, with other heroes. */
export const runOf = period<Run>({
  name: 'shenjie',
  start: beganAt,
  first(session) {
    // Starts some layers below lastLayer, but not below 1: with a constant of 5, a lastLayer of 12
    // starts at 7 and one of 3 starts at 1.
    const layer = Math.max(1, session.of(state).lastLayer - constOf('ShenJieStart'));
    const run: Run = {
      currentLayerStart: layer,
      currentLayer: layer,
      lastFightRoleId: 0,
      roleBloods: {},
      monsterBloods: {},
      monsterMaxBloods: {},
      itemNums: {},
      itemUseTimes: {},
      buffs: {},
      cells: {},
      seen: [],
      claimed: [],
      unsoldItems: {},
      soldItems: {},
      gains: {},
    };
    drawLayer(session, run);
    return run;
  },
  over(session, run) {
    // Counts the layers passed, not the layer reached: a run from 7 to 10 leaves 3, and one that
    // stayed on its first layer leaves 0.
    session.of(state).lastPassLayerNum = run.currentLayer - run.currentLayerStart;
    // Claims are kept in the run and end with it, so targets reached but not claimed are paid out
    // here.
    const left = targetsOf(run).filter(({ id }) => !run.claimed.includes(id));
    sendLeft(
      session,
      'ShenJieLeft',
      left.map(({ rewards }) => rewards),
      String(killsOf(run)),
    );
    clearLineUp(session, CopyType.ShenJie);
  },
});
/** Targets that the run has reached. */
export const targetsOf = (run: Run) =>
  copyShenjieExploreTargetTable.where({ type: KILLS }).filter((row) => killsOf(run) >= row.kills);

const contentsOf = (type: ShenJieEvent): readonly CopyShenjieExploreEventContentRow[] =>
  copyShenjieExploreEventContentTable.where({ type });
export function contentOf(id: number, type: ShenJieEvent): CopyShenjieExploreEventContentRow {
  // The search stays within one kind, so an id that belongs to another event is refused although
  // the table has it.
  const row = contentsOf(type).find((each) => each.id === id);
  if (!row) throw new Refusal('BadParameter');
  return row;
}
/** Some contents of a kind, none twice before all have come up. */
export function drawContents(session: Session, run: Run, type: ShenJieEvent, count: number): number[] {
  const all = contentsOf(type).map(({ id }) => id);
  return Array.from({ length: count }, () => {
    // Only ids of this kind are forgotten, other kinds keep theirs. With 1, 2 and 3 all seen, the
    // next draw may take any of the three again.
    if (all.every((id) => run.seen.includes(id))) run.seen = run.seen.filter((id) => !all.includes(id));
    const fresh = all.filter((id) => !run.seen.includes(id));
    const id = pick(session, fresh, () => 1);
    run.seen.push(id);
    return id;
  });
}
function drawCell(session: Session, run: Run, event: ShenJieEvent): Cell {
  const counts: Partial<Record<ShenJieEvent, number>> = {
    [ShenJieEvent.Quiz]: constOf('ShenJieQuiz'),
    [ShenJieEvent.Talk]: 1,
    [ShenJieEvent.Finger]: contentsOf(event).length,
    [ShenJieEvent.Merchant]: 3,
    [ShenJieEvent.Chest]: 1,
  };
  // For a merchant the 1 means that the thing is still for sale.
  const state = event === ShenJieEvent.Quiz ? QuizState.Open : 1;
  const ids = drawContents(session, run, event, counts[event] ?? 0);
  return { event, used: false, content: Object.fromEntries(ids.map((id) => [id, state])) };
}
export function drawLayer(session: Session, run: Run): void {
  const { currentLayer: layer } = run;
  // Copied, so that the pushes below don't reach the array that listOf returned.
  const events = [...listOf('ShenJieCells')];
  // With a constant of 3, layers 3, 6 and 9 get a potion.
  if (layer % constOf('ShenJiePotion') === 0) events.push(ShenJieEvent.Potion);
  if (layer % constOf('ShenJieMerchant') === 0) events.push(ShenJieEvent.Merchant);
  const free = [...FIELDS];
  run.cells = {};
  for (const event of events) {
    const cell = pick(session, free, () => 1);
    // A taken cell leaves the free ones, so no two events share a cell. There must not be more
    // events than fields.
    free.splice(free.indexOf(cell), 1);
    run.cells[cell] = drawCell(session, run, event);
  }
  // The rest get a record as well, because openCells gives bare numbers and uncover reads their
  // cells without a check.
  for (const cell of free) run.cells[cell] = { event: ShenJieEvent.Nothing, used: false, content: {} };
}
export const openCells = (run: Run): number[] => [
  ...new Set(GUARDS.filter((guard) => isBeaten(run, guard)).flatMap((guard) => around(guard))),
];
/** One of six buffs, of the weak ones or of the strong ones. */
export const addBuff = (session: Session, run: Run, first: number): void => add(run.buffs, first + session.roll(BUFFS));
/** Reveals a cell. Winds and finds take effect at once. */
export function uncover(session: Session, run: Run, cells: readonly number[]): void {
  // The used flag isn't looked at here, so cells must be passed only when they are newly opened. A
  // second time would give the buff or potion again.
  for (const cell of cells.map((each) => run.cells[each]!)) {
    if (cell.event === ShenJieEvent.Buff) addBuff(session, run, listOf('ShenJieTalk')[0]!);
    if (cell.event === ShenJieEvent.Potion) {
      // Potions lie on multiples of the constant, so the division is even. With a constant of 3,
      // layer 3 gives turn 0 and the first item, layer 6 the second, and after the last the items
      // start over.
      const turn = run.currentLayer / constOf('ShenJiePotion') - 1;
      add(run.itemNums, ITEMS[turn % ITEMS.length]!);
    }
    cell.used ||= [ShenJieEvent.Nothing, ShenJieEvent.Buff, ShenJieEvent.Potion].includes(cell.event);
  }
}
export function gain(session: Session, run: Run, text: string, isSilent = true): void {
  const rewards = readRewards(text);
  for (const { id, count } of rewards) add(run.gains, id, count);
  earn(session, 'BagFull', rewards, isSilent);
}
