/*
 * Pays out login rewards by the number of calendar days since the player was created. The list of
 * claimed days is the only state; it decides which day is next and is sent again after each claim.
 */
import { sevenDayLoginTable } from '#core/tables/t_seven_day_login';
import { record } from '#net/records';
import { CMD_PLAYER_SEVENDAYLOGIN, SPlayerSevenDayLogin } from '#protocol/signin';
import { type Family, Refusal, tell } from '../family';
import { claim } from '../goods/activities';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';

const infoOf = (session: Session): SPlayerSevenDayLogin =>
  record(SPlayerSevenDayLogin, { rewardState: session.of(sevendaylogin).claimed });

/** Rewards for the first days, claimed in order. They don't lapse. */
export const sevendaylogin: Family<{ claimed: number[] }> = {
  name: 'sevendaylogin',
  start: () => ({ claimed: [] }),
  data: [tell(CMD_PLAYER_SEVENDAYLOGIN, infoOf)],
  calls: {
    'RPC_SevenDayLogin_Proxy.async_getSevenDayLoginReward': (session, day) => {
      const row = sevenDayLoginTable.get(day);
      if (!row) throw new Refusal('RowMissing');
      const { claimed } = session.of(sevendaylogin);
      // The day of creation is 1 at any hour: a player created at 23:00 is on day 2 after
      // midnight.
      const today = (dayOf(session.now) - dayOf(session.player.created)) / DAY + 1;
      // With days 1 and 2 claimed only day 3 passes, from the third day on.
      claim(session, claimed, day, day <= today && day === claimed.length + 1, row.rewards);
      session.push(CMD_PLAYER_SEVENDAYLOGIN, infoOf(session));
    },
  },
};
