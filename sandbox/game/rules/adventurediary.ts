/*
 * Keeps a diary for each player while a run of its activity lasts. Points of missions add up in
 * `exp` and payments in `paid`; levels are worked out from the total whenever they are needed, so
 * only the totals and the rewards already claimed are stored. Calls check a claim against these
 * totals, and changes are pushed with `tellDiary`. The last callback given to `during` sends
 * rewards that weren't claimed.
 */
import { activeAdventureDairyLevelTable } from '#core/tables/t_active_adventure_dairy_level';
import { activeRechargeRewardTable } from '#core/tables/t_active_recharge_reward';
import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { CMD_ACTIVE_ADVENTRUE_DAIRY, SActiveAdventureDairy } from '#protocol/festival';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { YUAN } from '#rules/recharge/PayType';
import { type Family, Refusal, tell } from '../family';
import { claim, during, findRun, runOfType } from '../goods/activities';
import { earn, sendLeft } from '../goods/letters';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { brings, collect, forget } from './mission';

interface Diary {
  activeId: number;
  exp: number;
  /** In tenths of a yuan. */
  paid: number;
  /**
   * Ids of rows in the level table, not level numbers; `payments` holds gift ids.
   */
  levels: number[];
  payments: number[];
}
const levelRows = () => activeAdventureDairyLevelTable.all();
/** The level that the experience is worth, and what is left towards the next. */
function levelOf(total: number): { level: number; exp: number } {
  // Needs rows in rising order. With `expMax` 100 and 150, a total of 180 pays for the first row
  // and leaves 80, too little for the second. Beyond the last row the rest simply stays in `exp`.
  let [level, exp] = [0, total];
  for (const row of levelRows()) {
    if (exp < row.expMax) break;
    exp -= row.expMax;
    level = row.level;
  }
  return { level, exp };
}

const diary = during<Diary>(
  'adventurediary',
  ActivityType.Diary,
  (session) => ({
    activeId: findRun(session, ActivityType.Diary)?.config_id ?? 0,
    exp: 0,
    paid: 0,
    levels: [],
    payments: [],
  }),
  (session, state) => {
    // These points count before the level is worked out: with 90 experience and a late mission of
    // 20, levels up to 110 are paid as well.
    const late = collect(session, ({ type }) => type === MissionType.Diary);
    const { level } = levelOf(late.reduce((sum, { points }) => sum + points, state.exp));
    const levels = levelRows().filter((row) => row.level <= level && !state.levels.includes(row.id));
    const payments = activeRechargeRewardTable
      .where({ activeId: state.activeId })
      .filter(({ amount, giftId }) => amount * YUAN <= state.paid && !state.payments.includes(giftId));
    sendLeft(
      session,
      'DiaryLeft',
      [...late, ...levels, ...payments].map(({ rewards }) => rewards),
    );
  },
);
/** Each day of the run has missions of its own. */
function dayNumber(session: Session): number {
  const run = findRun(session, ActivityType.Diary);
  // The day starting at `openDt` is 1, two days later it is 3, and without a run it is 0. Missions
  // are matched by equality, so a fraction of a day would match none.
  return run ? (dayOf(session.now) - run.openDt) / DAY + 1 : 0;
}
function infoOf(session: Session): SActiveAdventureDairy {
  const { exp, paid, levels, payments } = diary(session);
  // The `exp` sent is what is left towards the next level, not the stored total.
  return record(SActiveAdventureDairy, { ...levelOf(exp), recharge: paid, getReLevel: levels, getReRc: payments });
}
const tellDiary = (session: Session): void => session.push(CMD_ACTIVE_ADVENTRUE_DAIRY, infoOf(session));

/** A diary of seven days: its missions bring experience, its levels and payments bring rewards. */
export const adventurediary: Family<object> = {
  name: 'adventurediary',
  start: () => ({}),
  data: [tell(CMD_ACTIVE_ADVENTRUE_DAIRY, infoOf)],
  day(session) {
    const state = diary(session);
    const today = dayNumber(session);
    const isPast = ({ type, extend }: { type: number; extend: number }): boolean =>
      type === MissionType.Diary && extend !== today;
    // Missions of other days are collected before `forget` drops their rows, or their points and
    // rewards would be lost.
    for (const { points, rewards } of collect(session, isPast)) {
      state.exp += points;
      earn(session, 'BagFull', rewards, true);
    }
    forget(session, (row) => !!row && isPast(row));
    tellDiary(session);
  },
  paid(session, price) {
    // Payments outside a run don't count towards any diary.
    if (!findRun(session, ActivityType.Diary)) return;
    diary(session).paid += price;
    tellDiary(session);
  },
  missions: (session) => missionTable.where({ type: MissionType.Diary, extend: dayNumber(session) }),
  calls: {
    'RPC_Active_Proxy.async_getAdventureDairyLevelReward': (session, _activeId, id) => {
      runOfType(session, ActivityType.Diary);
      const row = levelRows().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      const { exp, levels } = diary(session);
      claim(session, levels, id, levelOf(exp).level >= row.level, row.rewards);
      tellDiary(session);
    },
    'RPC_Active_Proxy.async_getAdventureDairyRechargeReward': (session, _activeId, id) => {
      const { config_id: activeId } = runOfType(session, ActivityType.Diary);
      const row = activeRechargeRewardTable.where({ activeId }).find(({ giftId }) => giftId === id);
      if (!row) throw new Refusal('RowMissing');
      const { paid, payments } = diary(session);
      // `amount` is in yuan and `paid` in tenths, hence the factor. The letter for unclaimed
      // rewards uses the same threshold, so both must change together.
      claim(session, payments, id, paid >= row.amount * YUAN, row.rewards);
      tellDiary(session);
    },
  },
};

brings.set(MissionType.Diary, (session, { points }) => {
  runOfType(session, ActivityType.Diary);
  diary(session).exp += points;
  tellDiary(session);
});
