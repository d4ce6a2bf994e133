/*
 * Keeps each player's daily points and opened chests, and hands out a chest once its points are
 * reached. Points arrive through the handler registered in brings, land in the day's record and
 * are pushed to the player; claiming a chest reads the same record. The record belongs to the
 * period of one day, so points are not carried over.
 */
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { record } from '#net/records';
import { CMD_DAILY_ACTIVITY_INFO, SDailyActivity } from '#protocol/daily';
import { Deed } from '#rules/missions/Deed';
import { type Family, Refusal, tell } from '../family';
import { claim } from '../goods/activities';
import { facts } from '../people/facts';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';
import { brings } from './mission';

const DAILY_TASK = 2;

/** Points and opened chests of a day. */
const today = period({
  name: 'dailyactivity',
  start: ({ now }) => dayOf(now),
  first: () => ({ points: 0, opened: [] as number[] }),
});
const infoOf = (session: Session): SDailyActivity => {
  const { points, opened } = today(session);
  return record(SDailyActivity, { dailyActivity: points, gotRewards: opened });
};

/** Points for daily tasks, and the chests that they open. */
export const dailytasks: Family<object> = {
  name: 'dailytasks',
  start: () => ({}),
  data: [tell(CMD_DAILY_ACTIVITY_INFO, infoOf)],
  // The new day has its own record, so the player is told its values without asking.
  day: (session) => session.push(CMD_DAILY_ACTIVITY_INFO, infoOf(session)),
  calls: {
    'RPC_DailyActivity_Proxy.async_getActivityRewards': (session, id) => {
      const row = dailyActivityTable.get(id);
      if (!row) throw new Refusal('RowMissing');
      const { points, opened } = today(session);
      // the page shows what was in the chest itself
      claim(session, opened, id, points >= row.points, row.rewards, true);
      session.push(CMD_DAILY_ACTIVITY_INFO, infoOf(session));
    },
  },
};

brings.set(DAILY_TASK, (session, { points }) => {
  today(session).points += points;
  session.push(CMD_DAILY_ACTIVITY_INFO, infoOf(session));
});
facts.set(Deed.DailyPoints, (session) => today(session).points);
