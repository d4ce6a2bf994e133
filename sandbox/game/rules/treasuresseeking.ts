/*
 * Runs a lottery with two boxes, from which prizes are drawn until they are refilled. A box is
 * created when it is first needed, and the calls and pushes reach it through `boxOf`, which also
 * refuses unknown kinds. A draw takes lots out and adds luck to that box, luck opens the chests
 * one after another, and the last chest starts a new round. Refilling the lots and finishing a
 * round are independent: neither touches what the other keeps.
 */
import { record } from '#net/records';
import {
  CMD_INTERGRAL_INFOS,
  CMD_LOTTERY_ITEM_REFRESH,
  CMD_TARGET_AWARDS,
  SDrawReward,
  SIntergral,
  SItem,
  SItems,
  SLotteryInfo,
  STargetReward,
} from '#protocol/lottery';
import { Deed } from '#rules/missions/Deed';
import {
  GAIN,
  getCostBtnData,
  getLotteryTarget,
  getMiddleData,
  LOTS,
  nextTarget,
  POINTS,
  prizesOf,
  rowOf,
  Seeking,
  targetGroup,
  vipFor,
} from '#rules/treasures/lottery';
import { type Family, Refusal, tell } from '../family';
import { give, owned, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { HOUR } from '../time/calendar';

/** A free refresh comes after this time. */
const PAUSE = 8 * HOUR;
/**
 * Kinds outside this list are refused before a box could be stored for them.
 */
const TYPES = [Seeking.Luck, Seeking.High];

/**
 * The index in `lots` is the index in `prizesOf(type)`, so both must keep the same order; the page
 * sees it plus 1.
 */
interface Box {
  /** What is left of each prize. */
  lots: number[];
  /** When the next refresh is free. */
  fresh: number;
  /**
   * Grows with the draws from this box and falls only when the last chest is claimed.
   */
  luck: number;
  /** The level group whose targets the round has, and which of them were claimed. */
  group: number;
  claimed: number[];
}
/**
 * Follows the player's present level, so prices may change between two draws, while the round's
 * targets stay with the stored group.
 */
const levelRow = (session: Session, type: number): ReturnType<typeof rowOf> => rowOf(type, session.player.level);
/**
 * A new array each time, so that draws can count it down without changing the prize table.
 */
const fullBox = (type: number): number[] => prizesOf(type).map(({ lots }) => lots);
const leftIn = ({ lots }: Box): number => lots.reduce((sum, left) => sum + left, 0);

function boxOf(session: Session, type: number): Box {
  if (!TYPES.includes(type)) throw new Refusal('BadParameter');
  const boxes = session.of(treasuresseeking);
  // Only a missing box is filled in. The first free refresh therefore comes 8 hours after the box
  // was first asked for.
  boxes[type] ??= {
    lots: fullBox(type),
    fresh: session.now + PAUSE,
    luck: 0,
    group: targetGroup(levelRow(session, type)),
    claimed: [],
  };
  return boxes[type];
}
function itemsOf(session: Session, type: number): SItems {
  const box = boxOf(session, type);
  const slots = prizesOf(type).map(({ id, count }, i) => [
    i + 1,
    record(SItem, { id, num: count, remain: box.lots[i] ?? 0 }),
  ]);
  return record(SItems, {
    type,
    itemGroup: Object.fromEntries(slots) as SItems['itemGroup'],
    freshTime: box.fresh,
    remainItemNum: leftIn(box),
  });
}
/**
 * The points are one balance for both boxes, whereas the luck belongs to the box.
 */
const luckOf = (session: Session, type: number): SIntergral =>
  record(SIntergral, {
    type,
    intergral: owned(session, POINTS),
    moneyType: POINTS,
    luckyVal: boxOf(session, type).luck,
  });
const targetOf = (session: Session, type: number): STargetReward => {
  const { group, claimed } = boxOf(session, type);
  return record(STargetReward, { type, group, target: claimed });
};

/** The cube lottery: two boxes of lots, each with its luck. */
export const treasuresseeking: Family<Record<number, Box>> = {
  name: 'treasuresseeking',
  start: () => ({}),
  // the page handles one kind per push: the second is sent separately
  data: [
    tell(CMD_LOTTERY_ITEM_REFRESH, (session) => {
      session.push(CMD_LOTTERY_ITEM_REFRESH, itemsOf(session, Seeking.Luck));
      return itemsOf(session, Seeking.High);
    }),
    tell(CMD_TARGET_AWARDS, (session) => {
      session.push(CMD_TARGET_AWARDS, targetOf(session, Seeking.Luck));
      return targetOf(session, Seeking.High);
    }),
    tell(CMD_INTERGRAL_INFOS, (session) => {
      session.push(CMD_INTERGRAL_INFOS, luckOf(session, Seeking.Luck));
      return luckOf(session, Seeking.High);
    }),
  ],
  calls: {
    'RPC_Lottery_Proxy.async_getAwardItems': (session) => {
      const infos = TYPES.map((type) => {
        const { intergral, luckyVal } = luckOf(session, type);
        return [type, record(SLotteryInfo, { type, intergral, luckyVal, items: itemsOf(session, type) })];
      });
      return [Object.fromEntries(infos) as Record<number, SLotteryInfo>];
    },
    'RPC_Lottery_Proxy.async_draw': (session, type, times) => {
      const box = boxOf(session, type);
      const row = levelRow(session, type);
      // Only the numbers of draws offered by a button are accepted, which also keeps out zero and
      // negative ones.
      const button = getCostBtnData(row).find((each) => each.times === times);
      if (!button) throw new Refusal('BadParameter');
      // The VIP level matters only for several draws at once; a single draw is open to everybody.
      const vip = times > 1 ? vipFor(row) : 0;
      if (vipOf(session) < vip) throw new Refusal('VipTooLow', String(vip));
      // Checked before paying, since each of the draws below must find a lot.
      if (leftIn(box) < times) throw new Refusal('PrizesShort');
      pay(session, [button]);
      const prizes = prizesOf(type);
      const won = Array.from({ length: times }, () => {
        // Each place weighs as much as it has lots left: with lots of 1 and 9 the first comes up
        // once in ten draws.
        const place = pick(session, [...box.lots.keys()], (i) => box.lots[i]!);
        // Taken out at once, so the next draw of the same call no longer counts this lot.
        box.lots[place]!--;
        const { id, count } = prizes[place]!;
        return record(SDrawReward, { pos: place + 1, id, num: count });
      });
      const points = { id: POINTS, count: GAIN * times };
      give(session, [...won.map(({ id, num }) => ({ id, count: num })), points], true);
      // Luck rises by the same amount as the points, but is kept apart because spending points
      // must not lower it.
      box.luck += GAIN * times;
      session.report(Deed.TreasureSeeking, 0, times);
      session.push(CMD_LOTTERY_ITEM_REFRESH, itemsOf(session, type));
      session.push(CMD_INTERGRAL_INFOS, luckOf(session, type));
      return [won];
    },
    'RPC_Lottery_Proxy.async_refreshAwards': (session, type) => {
      const box = boxOf(session, type);
      // A full box is refused, so that neither the free refresh nor a payment is wasted.
      if (leftIn(box) === LOTS) throw new Refusal('ConditionNotMet');
      const cost = getMiddleData(levelRow(session, type));
      // A free refresh starts the 8 hours anew, and a paid one leaves the time alone. If it was
      // free from 12:00 and is used at 12:30, the next is free at 20:30; one at 15:00 costs and
      // keeps 20:30.
      if (box.fresh <= session.now) box.fresh = session.now + PAUSE;
      else if (cost) pay(session, [cost]);
      box.lots = fullBox(type);
      session.push(CMD_LOTTERY_ITEM_REFRESH, itemsOf(session, type));
    },
    /** The last chest ends the round; surplus points stay. */
    'RPC_Lottery_Proxy.async_getTargetReward': (session, type, pos) => {
      const box = boxOf(session, type);
      // The targets come from the stored group, so a level gained during the round doesn't swap
      // them under the claims already made.
      const targets = getLotteryTarget(box.group);
      const target = targets[pos];
      if (box.claimed.includes(pos)) throw new Refusal('RewardTaken');
      // Chests open strictly in order, and `pos` counts from 0 here, unlike the places of prizes.
      if (!target || pos !== nextTarget(box.claimed) || box.luck < target.luck) throw new Refusal('ConditionNotMet');
      give(session, [target]);
      box.claimed.push(pos);
      if (pos === targets.length - 1) {
        // Earlier chests take no luck away; the last takes its own target. With a target of 100
        // and luck of 130, 30 remain for the next round.
        box.luck -= target.luck;
        box.claimed = [];
        // Only now does the present level decide which targets the new round has.
        box.group = targetGroup(levelRow(session, type));
      }
      session.push(CMD_TARGET_AWARDS, targetOf(session, type));
      session.push(CMD_INTERGRAL_INFOS, luckOf(session, type));
    },
  },
};
