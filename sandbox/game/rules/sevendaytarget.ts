/*
 * Runs the targets of a player's first week. Finished missions of this type bring points, points
 * open boxes, and gifts are bought for diamonds. Points, purchases and opened boxes are kept per
 * run of the activity, not in the family's own state, which is empty. Each change is followed by
 * sending the whole state anew.
 */
import { sevenDayTargetTable } from '#core/tables/t_seven_day_target';
import { targetRewardTable } from '#core/tables/t_target_reward';
import { record } from '#net/records';
import { CMD_ACTIVE_SEVEND_DAY_TARGET, SSevenDayTarget } from '#protocol/target';
import { ActivityType } from '#rules/activities/ActivityType';
import { BOXES, DAYS } from '#rules/activities/sevenDays';
import { MissionType } from '#rules/missions/MissionType';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from '../family';
import { claim, during, runOfType } from '../goods/activities';
import { give, pay } from '../goods/bag';
import { sendLeft } from '../goods/letters';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { brings, collect } from './mission';

/**
 * The last function settles what a run leaves behind: rewards that were earned but not fetched go
 * out by letter.
 */
const targets = during(
  'sevendaytarget',
  ActivityType.SevenDays,
  () => ({ points: 0, bought: [] as number[], opened: [] as number[] }),
  (session, { points, opened }) => {
    const late = collect(session, ({ type }) => type === MissionType.SevenDays);
    // Each uncollected mission counts as the one point it would have brought. With 18 points and 2
    // such missions a box for 20 is sent too.
    const boxes = targetRewardTable
      .where({ type: BOXES })
      .filter((box) => box.points <= points + late.length && !opened.includes(box.id));
    sendLeft(session, 'SevenDayLeft', [...late.map(({ rewards }) => rewards), ...boxes.map(({ reward }) => reward)]);
  },
);
function tellTargets(session: Session): void {
  const activeId = runOfType(session, ActivityType.SevenDays).config_id;
  const { points, bought, opened } = targets(session);
  const info = record(SSevenDayTarget, { activeId, target: bought, activeTarget: opened, active: points });
  session.push(CMD_ACTIVE_SEVEND_DAY_TARGET, info);
}

/** A new player's first week: targets for each day, with gifts at a discount and boxes for points. */
export const sevendaytarget: Family<object> = {
  name: 'sevendaytarget',
  start: () => ({}),
  came(session) {
    // The day of creation is the first of the DAYS calendar days, whatever its hour.
    if (session.now < dayOf(session.player.created) + DAYS * DAY) tellTargets(session);
  },
  calls: {
    'RPC_Active_Proxy.async_getSevenDayTarget': (session, _activeId, id) => {
      const { openDt } = runOfType(session, ActivityType.SevenDays);
      // Rows without a price are plain targets and can't be bought.
      const gift = sevenDayTargetTable.all().find((row) => row.id === id && row.price);
      const { bought } = targets(session);
      if (!gift) throw new Refusal('RowMissing');
      if (bought.includes(id)) throw new Refusal('RewardTaken');
      const vip = gift.conditionList[0]?.vip ?? 0;
      // A gift of day 1 is on sale from the opening, one of day 3 from 48 hours after it. Without
      // a condition the VIP level needed is 0.
      if (session.now < openDt + (gift.day - 1) * DAY || vipOf(session) < vip) throw new Refusal('ConditionNotMet');
      // Paid before anything is given or noted, so if the payment throws, the gift can still be
      // bought.
      pay(session, [{ id: MoneyId.diamond, count: gift.price }]);
      give(session, gift.rewards);
      bought.push(id);
      tellTargets(session);
    },
    'RPC_Active_Proxy.async_getSevenDayTargetActive': (session, _activeId, id) => {
      runOfType(session, ActivityType.SevenDays);
      const box = targetRewardTable.where({ type: BOXES }).find((row) => row.id === id);
      if (!box) throw new Refusal('RowMissing');
      const { points, opened } = targets(session);
      claim(session, opened, id, points >= box.points, box.reward);
      tellTargets(session);
    },
  },
};

// What a mission of this type brings when it is collected: one point, which the box check reads.
brings.set(MissionType.SevenDays, (session) => {
  runOfType(session, ActivityType.SevenDays);
  targets(session).points++;
  tellTargets(session);
});
