/*
 * Runs the daily side copies: it decides whether a floor may be entered, and whether that means a
 * fight or an immediate sweep. A floor not yet won goes to `enter`, and the handler registered
 * with `settle` records and pays it once the fight is over. A floor already won is paid at once
 * and counted against the day's sweeps. Won floors stay in the session's family data, whereas the
 * sweep counts start anew each day; `extras` puts both into the copy data that the player is sent.
 */
import { copyTable } from '#core/tables/t_copy';
import { type CopyDailyRow, copyDailyTable } from '#core/tables/t_copy_daily';
import { record } from '#net/records';
import { CMD_COMPLETE_DAILYCOPY, SCompleteDailyCopyCopy, SDailyCopyLayer } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { type DailyRecords, isDailyOpen, sweepsADay } from '#rules/copies/dailyCopies';
import { type Family, Refusal } from '../family';
import { foes } from '../fights/battle';
import { copyData, countEntry, enter, extras, settle, tellCopyData } from '../fights/copies';
import { dropOf } from '../goods/draws';
import { earn } from '../goods/letters';
import { heroes } from '../people/heroes';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { dayOf, weekdayOf } from '../time/calendar';
import { period } from '../time/periods';

type Floors = Record<number, number>;
/** How long a floor takes. */
const USUAL = 60_000;

/**
 * Sweeps made today, by copy group and not by floor: one sweep of floor 1 and one of floor 2 use
 * up two of the same allowance.
 */
const swept = period({
  name: 'dailycopies',
  start: ({ now }) => dayOf(now),
  first: (): Record<number, number> => ({}),
});
/**
 * Creates the group's record on first use and stores it, so callers can write into the result and
 * the change is kept.
 */
const passedIn = (session: Session, group: number): Floors => (session.of(copyhall).passed[group] ??= {});

/**
 * For group 201 and floor 3 this gives 201003.
 */
const dropIdOf = ({ copyGroup, floor }: CopyDailyRow): number => copyGroup * 1000 + floor;
/**
 * Draws once, and uses that one draw both for the bag and for the message, so the player is shown
 * exactly what was given.
 */
function reward(session: Session, row: CopyDailyRow): Record<number, number> {
  const gains = dropOf(session, dropIdOf(row));
  earn(session, 'BagFull', gains, true);
  return Object.fromEntries(gains.map(({ id, count }) => [id, count]));
}

/** Five side copies with floors of their own: a floor is won once, and swept from then on. */
export const copyhall: Family<{ passed: Record<number, Floors> }> = {
  name: 'dailycopies',
  start: () => ({ passed: {} }),
  grown(session, power) {
    for (const { code, group, openLevel } of copyTable.where({ type: CopyType.Daily })) {
      // Floors count as won up to the given power. A copy whose level has not been reached is
      // passed over altogether.
      const rows = copyDailyTable.where({ copyGroup: code }).filter(({ redCombat }) => redCombat <= power);
      if (session.player.level < openLevel) continue;
      for (const { floor } of rows) passedIn(session, group)[floor] = USUAL;
      // players are told of the copies that they have counts of
      copyData(session, group);
    }
  },
  calls: {
    'RPC_Copy_Proxy.async_getDailyCopyCombatLimit': (session, copyCode) => {
      // A preview: the drops are listed for the page, but nothing is given.
      const layers = copyDailyTable.where({ copyGroup: copyCode }).map((row): [number, SDailyCopyLayer] => {
        const rewards = Object.fromEntries(dropOf(session, dropIdOf(row)).map(({ id, count }) => [id, count]));
        return [row.floor, record(SDailyCopyLayer, { combat: row.redCombat, rewards })];
      });
      return [copyCode, Object.fromEntries(layers)];
    },
    'RPC_Copy_Proxy.async_enterDailyCopy': (session, copyCode, floor) => {
      const copy = copyTable.where({ type: CopyType.Daily }).find(({ code }) => code === copyCode);
      const row = copyDailyTable.where({ copyGroup: copyCode, floor })[0];
      if (!copy || !row) throw new Refusal('BadParameter');
      const { group } = copy;
      const passed = passedIn(session, group);
      if (session.player.level < copy.openLevel) throw new Refusal('LevelTooLow', String(copy.openLevel));
      if (!isDailyOpen(copy, session.player.level, weekdayOf(session.now))) throw new Refusal('CopyClosed', copy.name);
      // Floors open in order; the first one has none before it.
      if (floor > 1 && !passed[floor - 1]) throw new Refusal('CopyLocked', String(floor - 1));
      // The power is asked for on a sweep, too, not just on the first fight.
      if (heroes.power(session) < row.redCombat) throw new Refusal('CombatTooLow', String(row.redCombat));

      const today = swept(session);
      const used = today[group] ?? 0;
      // Only a floor already won is held to the day's limit, so a new floor can be fought even
      // when the sweeps are used up.
      if (passed[floor] && used >= sweepsADay(copy, vipOf(session))) throw new Refusal('TimesUsedUp');
      if (!passed[floor]) {
        // `goal` carries the floor through the fight and comes back to the handler below as
        // `layer`.
        enter(session, copy.id, { foe: foes(row.copyMonsterId), goal: floor, isUnlimited: true });
        return;
      }
      // Reached by sweeps alone, after every check has passed, so a refused request uses up
      // nothing.
      today[group] = used + 1;
      countEntry(session, copy);
      const rewards = reward(session, row);
      const { id: copyId } = copy;
      session.push(CMD_COMPLETE_DAILYCOPY, record(SCompleteDailyCopyCopy, { copyCode: copyId, layer: floor, rewards }));
    },
  },
};

settle<SCompleteDailyCopyCopy, number>(
  CopyType.Daily,
  CMD_COMPLETE_DAILYCOPY,
  (session, { copyId, won, goal: layer, actions }) => {
    const { group } = CopyConfig.getCfg(copyId)!;
    const row = copyDailyTable.where({ copyGroup: group, floor: layer })[0]!;
    // The clock of the last action, rounded up to whole seconds: 61200 gives 62. A fight without
    // actions gives 0.
    const time = Math.ceil((actions.at(-1)?.clock ?? 0) / 1000);
    const rewards = won ? reward(session, row) : {};
    // Has to come before the copy data are told, or the page would not yet see the floor as won. A
    // lost fight leaves the record as it was.
    if (won) passedIn(session, group)[layer] = time;
    tellCopyData(session, group);
    return record(SCompleteDailyCopyCopy, { layer, time, level: session.player.level, rewards });
  },
);

// `extend` holds the won floors, and the second place of `extendEx` the sweeps made today.
extras.set(
  CopyType.Daily,
  (session, group): DailyRecords => ({ extend: passedIn(session, group), extendEx: [0, swept(session)[group] ?? 0] }),
);
