/*
 * Counts logins, payments and mission deeds while festival activities run, hands out the rewards
 * for them and offers two kinds of packs. Progress lives in `during` states tied to an activity
 * type, so the family's own state stays empty. The daily step and the payment hook raise the
 * counters first and then send the matching page. The two calls test a row against the same
 * counters, claim it and send the page again. Rewards that were reached but not claimed go out by
 * letter from the closing callback of the state.
 */
import { activeAssumLoginRewardTable } from '#core/tables/t_active_assum_login_reward';
import { activeRechargeRewardTable } from '#core/tables/t_active_recharge_reward';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import {
  CMD_ACTIVE_ACCUM_RECHARGE_GIFT,
  CMD_ACTIVE_ASSUM_LOGIN,
  SActiveAccumLogin,
  SActiveAccumRechargeGift,
} from '#protocol/festival';
import { CMD_ACTIVE_LUCKY_PACK, CMD_ACTIVE_PARTY_GIFT } from '#protocol/giftpack';
import { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal } from '../../family';
import { claim, during, findRun, page, runOfType } from '../../goods/activities';
import { sendLeft } from '../../goods/letters';
import { sellPacks } from '../../goods/packs';
import { type Counters, runs } from '../../people/facts';
import type { Session } from '../../Session';
import { endMissions } from '../mission';

const loginRows = () => activeAssumLoginRewardTable.all();
const paymentRows = () =>
  activeRechargeRewardTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.FestivalRecharge) });

const logins = during<{ days: number; got: number[] }>(
  'festival.logins',
  ActivityType.FestivalLogins,
  () => ({ days: 0, got: [] }),
  (session, { days, got }) => {
    // A row is left over when its day was reached and its id isn't in `got`. With days 3 and got
    // [1], rows 1, 2 and 3 for days 1, 2 and 3 leave rows 2 and 3 for the letter.
    const left = loginRows().filter((row) => row.days <= days && !got.includes(row.id));
    sendLeft(
      session,
      'ActivityLeft',
      left.map(({ rewards }) => rewards),
      '签到豪礼',
    );
  },
);
const loginPage = page(ActivityType.FestivalLogins, CMD_ACTIVE_ASSUM_LOGIN, (session) => {
  const { days, got } = logins(session);
  return record(SActiveAccumLogin, { days, get: got });
});

const payments = during<{ paid: number; got: number[] }>(
  'festival.payments',
  ActivityType.FestivalRecharge,
  () => ({ paid: 0, got: [] }),
  (session, { paid, got }) => {
    // The table gives amounts in yuan while `paid` adds up prices as they come in, so the amount
    // is scaled before comparing. `got` holds gift ids here, not row ids as for logins; the claim
    // further down has to store the same kind of id.
    const left = paymentRows().filter(({ amount, giftId }) => amount * YUAN <= paid && !got.includes(giftId));
    sendLeft(
      session,
      'ActivityLeft',
      left.map(({ rewards }) => rewards),
      '限时累充',
    );
  },
);
const paymentPage = page(ActivityType.FestivalRecharge, CMD_ACTIVE_ACCUM_RECHARGE_GIFT, (session) => {
  const { paid, got } = payments(session);
  return record(SActiveAccumRechargeGift, { recharge: paid, getGift: got });
});

/** Missions that come anew with each festival, and count only what was done in it. */
const missions = [
  { type: ActivityType.ThemeHeroes, kind: MissionType.ThemeHeroes, name: '觉醒豪礼' },
  { type: ActivityType.SummonTargets, kind: MissionType.SummonTargets, name: '召唤目标' },
].map(({ type, kind, name }) => {
  const counters = during<Counters>(
    `festival.missions.${kind}`,
    type,
    () => ({}),
    (session) => endMissions(session, kind, name),
  );
  // Registered under the same `kind` that selects the mission rows below, so the counters and the
  // rows have to agree on it.
  runs.set(kind, counters);
  return (session: Session): readonly MissionRow[] => {
    // The result isn't used: the call is made for its effect on the stored counters, and before
    // the run is looked up, so that it also happens when no run is on.
    counters(session);
    return findRun(session, type) ? missionTable.where({ type: kind }) : [];
  };
});

const bought = (maps: Record<number, number>): SIntIntMap => record(SIntIntMap, { maps });
const packs = [
  sellPacks({
    type: ActivityType.LuckyPacks,
    payType: PayType.LuckyPack,
    product: RechargeRewardType.luckDogGift,
    command: CMD_ACTIVE_LUCKY_PACK,
    record: bought,
  }),
  sellPacks({
    type: ActivityType.PartyGift,
    payType: PayType.PartyGift,
    product: RechargeRewardType.partGift,
    command: CMD_ACTIVE_PARTY_GIFT,
    record: bought,
  }),
];
const pages = [loginPage.page, paymentPage.page, ...packs];

/** What a festival gives for logins, payments and deeds, and what it sells. */
export const festival: Family<object> = {
  name: 'festival',
  start: () => ({}),
  data: pages.flatMap(({ data = [] }) => data),
  day(session) {
    // Without a running login activity this is falsy, and the day isn't counted.
    const state = findRun(session, ActivityType.FestivalLogins) && logins(session);
    // more days than gifts could never be claimed
    if (state) state.days = Math.min(state.days + 1, loginRows().at(-1)!.days);
    // Comes after the count, so that the login page already shows the new day.
    for (const each of pages) each.day!(session);
  },
  missions: (session) => missions.flatMap((rowsOf) => rowsOf(session)),
  paid(session, price) {
    // Payments made while no recharge activity runs don't count towards its tiers.
    if (!findRun(session, ActivityType.FestivalRecharge)) return;
    payments(session).paid += price;
    paymentPage.tellOf(session);
  },
  calls: {
    'RPC_Active_Proxy.async_getAccumLoginReward': (session, _activeId, id) => {
      runOfType(session, ActivityType.FestivalLogins);
      const row = loginRows().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      const { days, got } = logins(session);
      // `got` is the stored list itself, not a copy; the page and the leftover letter read the
      // same one.
      claim(session, got, id, days >= row.days, row.rewards);
      loginPage.tellOf(session);
    },
    'RPC_Active_Proxy.async_getAccumRechargeGift': (session, _activeId, id) => {
      runOfType(session, ActivityType.FestivalRecharge);
      const row = paymentRows().find(({ giftId }) => giftId === id);
      if (!row) throw new Refusal('RowMissing');
      const { paid, got } = payments(session);
      claim(session, got, id, paid >= row.amount * YUAN, row.rewards);
      paymentPage.tellOf(session);
    },
  },
};
