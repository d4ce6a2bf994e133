import { constTable } from '#core/tables/t_const';
import { onlineRewardTable } from '#core/tables/t_online_reward';
import { record } from '#net/records';
import { CMD_ACTIVE_ONLINE_DIAMOND, SOnlineDiamond } from '#protocol/fund';
import { CMD_ONLINE_REWARD_LEVEL, SOnlineRewardMsg } from '#protocol/signin';
import { ActivityType } from '#rules/activities/ActivityType';
import { type Family, Refusal, tell } from '../family';
import { findRun, runOfType } from '../goods/activities';
import { give } from '../goods/bag';
import { sendLeft } from '../goods/letters';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';
import { countTime } from '../time/playTime';

/** Page and server both round to seconds, so that the page may be one second ahead. */
const AHEAD = 1;

function infoOf(session: Session): SOnlineRewardMsg {
  if (session.isOnline) count(session);
  const time = session.player.onlineTotal ?? 0;
  return record(SOnlineRewardMsg, { time, level: session.of(onlinereward).level });
}

const diamonds = (): { seconds: number; reward: string } => {
  const { value = 0, value2 = 0, value3 = 0 } = constTable.get('OnlineDiamond') ?? {};
  return { seconds: value, reward: `${value3}#${value2}` };
};
const today = period({
  name: 'onlinediamond',
  start: (session) => (findRun(session, ActivityType.OnlineDiamonds) ? dayOf(session.now) : 0),
  first: () => ({ isGet: false }),
  over(session, { isGet }) {
    // the time is still that of the player's last day
    if (!isGet && session.player.onlineToday >= diamonds().seconds)
      sendLeft(session, 'ActivityLeft', [diamonds().reward], '在线钻石');
  },
});
/** Counts the time, and settles yesterday's diamonds before that. */
function count(session: Session): void {
  today(session);
  countTime(session);
}
const diamondInfo = (session: Session): SOnlineDiamond => record(SOnlineDiamond, { isGet: today(session).isGet });

/** Rewards for time in the game: some once ever, and diamonds on each day of the first week. */
export const onlinereward: Family<{ level: number }> = {
  name: 'onlinereward',
  start: () => ({ level: 0 }),
  data: [tell(CMD_ONLINE_REWARD_LEVEL, infoOf), tell(CMD_ACTIVE_ONLINE_DIAMOND, diamondInfo)],
  day: (session) => session.push(CMD_ACTIVE_ONLINE_DIAMOND, diamondInfo(session)),
  calls: {
    'RPC_OnlineReward_Proxy.async_getReward': (session, level) => {
      const state = session.of(onlinereward);
      // the page also calls this to tell its time: then nothing is claimed
      if (level > state.level) {
        const row = onlineRewardTable.get(level);
        if (!row || level !== state.level + 1) throw new Refusal('ConditionNotMet');
        if (infoOf(session).time + AHEAD < row.seconds) throw new Refusal('ConditionNotMet');
        give(session, row.rewards);
        state.level = level;
      }
      session.push(CMD_ONLINE_REWARD_LEVEL, infoOf(session));
    },
    'RPC_Active_Proxy.async_getOnlineDiamond': (session) => {
      runOfType(session, ActivityType.OnlineDiamonds);
      count(session);
      const state = today(session);
      const { seconds, reward } = diamonds();
      if (state.isGet) throw new Refusal('RewardTaken');
      if (session.player.onlineToday + AHEAD < seconds) throw new Refusal('ConditionNotMet');
      give(session, reward);
      state.isGet = true;
      session.push(CMD_ACTIVE_ONLINE_DIAMOND, diamondInfo(session));
    },
  },
};
