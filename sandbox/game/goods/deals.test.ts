/*
 * Buys goods, gifts, forged pieces and upgrades in a running test world and compares what the
 * player's belongings lose and gain with the tables. One world and one grown player, prepared
 * once, serve the whole table of deals, so what one deal uses up stays used for the next. A deal
 * first prepares its offer, then its press sends the request, and the measured change is held
 * against the expected sums. Daily fights have rising prices, so they get a new player for each
 * kind and a plain list of prices.
 */
import { isDeepStrictEqual } from 'node:util';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { compoundTable } from '#core/tables/t_compound';
import { copyTable } from '#core/tables/t_copy';
import { digitalBrainTable } from '#core/tables/t_digital_brain';
import { guildSkillTable } from '#core/tables/t_guild_skill';
import { missionTable } from '#core/tables/t_mission';
import { shopSellTable } from '#core/tables/t_shop_sell';
import { shopSellActiveTable } from '#core/tables/t_shop_sell_active';
import { CMD_SHOPS_INFO } from '#protocol/shop';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { RUNE_LEFT } from '#rules/heroes/mayWear';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { vipGiftOf } from '#rules/recharge/VipConfig';
import { piecesOf } from '#rules/shops/ShopConfig';
import { FIRST_SKIN } from '#rules/warships/ZhanJianConfig';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { guildOf } from '../people/guilds';
import { setVip } from '../people/player';
import { guildskill } from '../rules/guildskill';
import { complete, mission } from '../rules/mission';
import { tianjie } from '../rules/tianjie';
import { zhanjian } from '../rules/zhanjian';
import { zhinao } from '../rules/zhinao';
import { DAY, dayOf } from '../time/calendar';
import { switchActivity } from './activities';
import { bag, give } from './bag';
import { shops } from './shops';

/**
 * Players are set to this level and the expected tiers and gifts are looked up by it, so both
 * sides must keep using the same number.
 */
const VIP = 10;

let place: TestWorld;
let anna: Caller;
beforeAll(async () => {
  // a Saturday afternoon, when everything is open
  place = await testWorld(Date.parse('2026-11-07T13:00:00+08:00'));
  place.world.live(1);
  anna = place.grown('anna', 60);
  anna.ask(CMD_SHOPS_INFO);
  // Lifts what could refuse a purchase for reasons other than price or limit. Guild and warship
  // state are written directly, so the grown player must already belong to a guild.
  place.world.act(() => {
    setVip(anna.session, VIP);
    anna.session.of(tianjie).chapter = 999;
    anna.session.of(zhanjian).fashionStarMap = { [FIRST_SKIN]: 1 };
    guildOf(anna.session)!.level = 99;
    anna.session.of(mission).missions = [];
    for (const { activeId } of activeTemplateTable.all()) switchActivity(anna.session, activeId, true);
  });
});
afterAll(() => place.close());

/** What a screen promises for one piece, and the press that asks for so many; it answers with the refusal. */
interface Deal {
  /** Its row. */
  id: number | string;
  /**
   * For a single piece, in positive counts; the check multiplies and negates them itself.
   */
  cost: readonly Reward[];
  gains?: readonly Reward[];
  /** How many may be had in all. */
  limit?: number;
  /** Makes it the next thing on offer. */
  offer?(): void;
  press(count: number): number;
}
/**
 * A price of zero gives an empty list, not an entry of zero; otherwise the check would try to buy
 * a free thing with one coin too little.
 */
const money = (id: number, count: number): Reward[] => (count ? [{ id, count }] : []);

/** Tables of levels are long, and each level is reckoned as the one before. */
const someLevels = <Row extends { level: number }>(rows: readonly Row[]): Row[] =>
  rows.filter(({ level }) => level % 10 === 1);

/**
 * Each list is a function, so its rows are built when its test runs and not while the file loads.
 */
const DEALS: Record<string, () => Deal[]> = {
  'goods of shops': () =>
    shopSellTable.all().map((row) => ({
      id: row.sellId,
      cost: money(row.currency, row.price),
      gains: [{ id: row.itemId, count: piecesOf(row) }],
      limit: row.limit,
      offer() {
        // Moves the opening day so that today is the first day of sale: a firstDay of 3 puts the
        // opening two days back, and 0 counts as 1.
        place.world.server(1).opened = dayOf(place.world.now) - ((row.firstDay || 1) - 1) * DAY;
        const shop = anna.session.of(shops)[row.shopCode]!;
        // A shop with a drawn list gets this row as its only good; an empty list stays empty.
        if (shop.goods.length) shop.goods = [row.sellId];
      },
      press: (count) => anna.refusal('RPC_Shop_Proxy.async_buyItem', 0, row.sellId, count),
    })),
  'exchanges of festivals': () =>
    shopSellActiveTable.all().map(({ id, shopType, cost, goods, limit }) => ({
      id,
      cost: readRewards(cost),
      gains: readRewards(goods),
      limit,
      press: (count) =>
        shopType === 1
          ? anna.refusal('RPC_Active_Proxy.async_redemptionLimitedTimeRedemptionItem', 0, id, count)
          : anna.refusal('RPC_Active_Proxy.async_fireProtectionExchange', 0, id, count),
    })),
  'entries of dungeons': () =>
    copyTable.all().flatMap((row) => {
      // Dungeons without a tier at this VIP level sell no entries and yield no deal.
      const tier = CopyConfig.getBuyTier(row, VIP);
      const press = (count: number): number => anna.refusal('RPC_Copy_Proxy.async_buyCopyNum', row.code, count);
      return tier ? [{ id: row.id, cost: money(MoneyId.diamond, tier.price), limit: tier.most, press }] : [];
    }),
  'gifts of VIP levels': () =>
    Array.from({ length: VIP }, (_, i) => {
      const { price, items } = vipGiftOf(i + 1)!;
      const press = (): number => anna.refusal('RPC_Vip_Proxy.async_buyVipGift', i + 1);
      return { id: i + 1, cost: money(MoneyId.diamond, price), gains: items, limit: 1, press };
    }),
  'rewards of missions': () =>
    missionTable.all().map(({ id, rewards }) => ({
      id,
      cost: [],
      gains: readRewards(rewards),
      limit: 1,
      offer: () => complete(anna.session, [id], MissionStatus.Completed),
      press: () => anna.refusal('RPC_Mission_Proxy.async_commit', id),
    })),
  'pieces that are forged': () =>
    compoundTable
      .all()
      .filter(({ output }) => ItemConfig.getCfg(output)!.subtype < RUNE_LEFT.slot)
      .map(({ key, output, input, coins }) => ({
        id: key,
        cost: [...readRewards(input), ...money(MoneyId.coin, coins)],
        gains: [{ id: output, count: 1 }],
        press: (count) => anna.refusal('RPC_Shop_Proxy.async_compound', { [key]: count }),
      })),
  'steps of brains': () =>
    someLevels(digitalBrainTable.all()).map(({ type, level, cost }) => ({
      id: `${type} to ${level}`,
      cost: readRewards(cost),
      // Starts one level below the row, so that the press pays for exactly this row: the one for
      // level 21 begins at 20.
      offer: () => void (anna.session.of(zhinao)[type] = { level: level - 1, exp: 0, advance: 0 }),
      press: () => anna.refusal('RPC_DigitalBrain_Proxy.async_upgradeBrain', type),
    })),
  'skills of guilds': () =>
    someLevels(guildSkillTable.all()).map(({ career, level, cost }) => ({
      id: `${career} to ${level}`,
      cost: readRewards(cost),
      offer: () => void (anna.session.of(guildskill).levels[career] = level - 1),
      press: () => anna.refusal('RPC_Guild_Proxy.async_learnGuildSkill', career, level),
    })),
};

const times = (rewards: readonly Reward[], by: number): Reward[] =>
  rewards.map(({ id, count }) => ({ id, count: count * by }));
/**
 * Adds up entries of the same id, so costs and gains of one thing cancel out. Sums of zero are
 * dropped, because the strict comparison would count them as a difference.
 */
function sumsOf(rewards: readonly Reward[]): Record<number, number> {
  const sums: Record<number, number> = {};
  for (const { id, count } of rewards) sums[id] = (sums[id] ?? 0) + count;
  return Object.fromEntries(Object.entries(sums).filter(([, sum]) => sum));
}
function faultsOf({ id, cost, gains = [], limit, offer, press }: Deal): string[] {
  /** Asks for so many pieces with nothing but this in the bag. */
  const ask = (what: string, owned: readonly Reward[], count: number, wanted: readonly Reward[]): string[] => {
    // The bag is emptied before anything is given, so leftovers of earlier deals can't pay. Its
    // counter for uids runs on.
    place.world.act(() => {
      Object.assign(anna.session.of(bag), { money: {}, stacks: [] });
      offer?.();
      give(anna.session, owned, true);
    });
    let refusal = 0;
    const change = anna.changeBy(() => {
      refusal = press(count);
    });
    // Only the change decides; the refusal's number merely helps to explain a fault.
    if (isDeepStrictEqual(change, sumsOf(wanted))) return [];
    const [is, should] = [change, sumsOf(wanted)].map((each) => JSON.stringify(each));
    return [`${id} with ${what} changes ${is}, not ${should}; refusal ${refusal}`];
  };
  // Without a limit, or with one of 0, a single piece is bought and the attempt beyond the limit
  // is left out.
  const most = limit || 1;
  // Takes one off the named cost and leaves the others whole; a cost of 1 vanishes from the list.
  const tooLittle = (short: number): Reward[] =>
    cost.map((each) => ({ ...each, count: each.count - Number(each.id === short) })).filter(({ count }) => count);
  // The order matters: the purchase of everything allowed must come before the attempt that finds
  // none left. With a cost of 3 and a limit of 5, the attempts hold 2, then 15, then 3, and only
  // the second may change anything.
  return [
    ...cost.flatMap((each) => ask(`one ${each.id} too little`, tooLittle(each.id), 1, [])),
    ...ask('just enough', times(cost, most), most, [...times(cost, -most), ...times(gains, most)]),
    ...(limit ? ask('none left', cost, 1, []) : []),
  ];
}

test.each(Object.entries(DEALS))('%s cost and bring what their screens promise, as often as they say', (_, deals) => {
  // Faults of all rows are gathered first, so one failure names each wrong row.
  expect(deals().flatMap(faultsOf)).toEqual([]);
});

/** What each further fight of a day costs in diamonds. */
const FIGHTS: Record<string, [prices: number[], buy: (player: Caller) => number]> = {
  'sweeps of the tower': [
    [50, 50, 100, 100, 150],
    (player) => player.refusal('RPC_CopyTower_Proxy.async_buyChallenge', 1),
  ],
  'fights in temples': [
    [50, 50, 80, 80, 120, 120],
    (player) => player.refusal('RPC_ElementPalace_Proxy.async_buyChallenge', 1),
  ],
  'fights with guild bosses': [
    [50, 50, 100, 100, 150],
    (player) => player.refusal('RPC_Guild_Proxy.async_buyGuildCopyNum'),
  ],
  'grade matches': [
    [50, 50, 80, 80, 120, 120, 150, 150, 200, 200],
    (player) => player.refusal('RPC_GradeMatch_Proxy.async_buyChallenge', 1),
  ],
};
test.each(Object.entries(FIGHTS))('a day sells further %s, each at its price', (what, [prices, buy]) => {
  const player = place.grown(what, 60);
  place.world.act(() => {
    setVip(player.session, VIP);
    // Far more than the dearest list, which adds up to 1200, so the last refusal can't come from a
    // lack of diamonds.
    give(player.session, money(MoneyId.diamond, 10_000));
  });
  // Presses run one after another, and the nth must cost the nth price.
  const changes = prices.map(() => player.changeBy(() => buy(player)));
  expect(changes).toEqual(prices.map((price) => ({ [MoneyId.diamond]: -price })));
  expect(buy(player)).toBeGreaterThan(0);
});
