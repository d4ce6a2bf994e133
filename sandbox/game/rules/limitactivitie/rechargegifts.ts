/*
 * Adds up payments in three ways, as the total of a run, the total of a day and the number of days
 * with a payment, and gives rewards by tiers for each. All three use the same Paid record and
 * differ only in what fills sum and when the record starts over. A payment updates the records
 * whose activity runs and then resends the three pages; a claim goes through take and resends just
 * its own page.
 */
import { record } from '#net/records';
import {
  CMD_ACTIVE_ACCUMRECHARGE,
  CMD_ACTIVE_CONTOPUPREBATE,
  CMD_ACTIVE_DAY_RECHARGE,
  SAccumRechargeInfo,
  SActiveDayRecharge,
  SContinousTopUpRebateInfo,
} from '#protocol/topup';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { paymentTiers } from '#rules/activities/tiers';
import { writeRewards } from '#rules/items/rewardText';
import { type Family, Refusal } from '../../family';
import { claim, during, findRun, page, runOfType } from '../../goods/activities';
import { sendLeft } from '../../goods/letters';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import { period } from '../../time/periods';

interface Paid {
  /** Tenths of a yuan; days where those count. */
  sum: number;
  /** The last day with a payment. */
  last: number;
  /**
   * Indexes of the tiers already claimed.
   */
  got: number[];
}
const { RechargeDays, TotalRecharge, DailyRecharge } = ActivityType;
const tiersOf = (type: number) => paymentTiers(ActiveTemplateConfig.getCfgByType(type)[0]);
/**
 * A function, so that each record gets a got list of its own.
 */
const first = (): Paid => ({ sum: 0, last: 0, got: [] });
/**
 * Fixes type and name now and returns the callback that later mails tiers reached but not claimed.
 * Rewards are turned into text first.
 */
const left =
  (type: number, name: string) =>
  (session: Session, { sum, got }: Paid): void => {
    const tiers = tiersOf(type).filter(({ index, need }) => need <= sum && !got.includes(index));
    sendLeft(
      session,
      'ActivityLeft',
      tiers.map(({ rewards }) => writeRewards(rewards)),
      name,
    );
  };
const days = during('rechargegifts.days', RechargeDays, first, left(RechargeDays, '积天豪礼'));
const whole = during('rechargegifts.whole', TotalRecharge, first, left(TotalRecharge, '累计充值'));
/** Begins anew each midnight. */
const daily = period({
  name: 'rechargegifts.daily',
  // Without a run the start stays 0 and doesn't move from day to day.
  start: (session) => (findRun(session, DailyRecharge) ? dayOf(session.now) : 0),
  first,
  over: left(DailyRecharge, '新服累充'),
});

const claimed = ({ got }: Paid): Record<number, boolean> => Object.fromEntries(got.map((index) => [index, true]));
const daysPage = page(RechargeDays, CMD_ACTIVE_CONTOPUPREBATE, (session, activeId) => {
  const { sum, got } = days(session);
  // The same sum is repeated under each tier's index: two days paid and tiers 1 to 3 give 1: 2, 2:
  // 2, 3: 2.
  const indexMap = Object.fromEntries(tiersOf(RechargeDays).map(({ index }) => [index, sum]));
  return record(SContinousTopUpRebateInfo, { activeId, getFlag: got, indexMap });
});
const wholePage = page(TotalRecharge, CMD_ACTIVE_ACCUMRECHARGE, (session, activeId) => {
  const paid = whole(session);
  return record(SAccumRechargeInfo, { activeId, rechaege: paid.sum, rewardGot: claimed(paid) });
});
const dailyPage = page(DailyRecharge, CMD_ACTIVE_DAY_RECHARGE, (session, activeId) => {
  const paid = daily(session);
  return record(SActiveDayRecharge, { activeId, rechargeValue: paid.sum, rewardGot: claimed(paid) });
});
const pages = [daysPage, wholePage, dailyPage];
const tellAll = (session: Session): void => {
  for (const { tellOf } of pages) tellOf(session);
};

/**
 * Refuses when the activity isn't running or the tier is unknown; claim then refuses repeats and
 * sums that are too low.
 */
function take(session: Session, type: number, { sum, got }: Paid, index: number): void {
  runOfType(session, type);
  const tier = tiersOf(type).find((each) => each.index === index);
  if (!tier) throw new Refusal('RowMissing');
  claim(session, got, index, sum >= tier.need, tier.rewards);
}

/** Gifts for payments: all of a run together, those of one day, and the days on which there was one. */
export const rechargegifts: Family<object> = {
  name: 'rechargegifts',
  start: () => ({}),
  data: pages.flatMap((each) => each.page.data!),
  day: tellAll,
  paid(session, price) {
    if (findRun(session, TotalRecharge)) whole(session).sum += price;
    if (findRun(session, DailyRecharge)) daily(session).sum += price;
    const counted = days(session);
    const today = dayOf(session.now);
    // A second payment on the same day finds last equal to today and adds nothing, so payments on
    // Monday, Wednesday and again Wednesday make 2.
    if (findRun(session, RechargeDays) && counted.last !== today)
      Object.assign(counted, { sum: counted.sum + 1, last: today });
    tellAll(session);
  },
  calls: {
    'RPC_Active_Proxy.async_getContinousTopUpRebates': (session, _activeId, index) => {
      take(session, RechargeDays, days(session), index);
      daysPage.tellOf(session);
    },
    'RPC_Active_Proxy.async_getAccumRechargeRewards': (session, _activeId, index) => {
      take(session, TotalRecharge, whole(session), index);
      wholePage.tellOf(session);
    },
    'RPC_Active_Proxy.async_getDayRechargeReward': (session, _activeId, index) => {
      take(session, DailyRecharge, daily(session), index);
      dailyPage.tellOf(session);
    },
  },
};
