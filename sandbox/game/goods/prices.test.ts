/*
 * Lets players in a test world buy, open, forge and grow things, and compares how their belongings
 * change with amounts worked out from the tables. The expected numbers are computed and not
 * written down, so new prices in a table need no new test. `DEALS` feeds one shared test with
 * deals for several at once; the tests after it cover quick battles, the idle march, letters and
 * heroes. They all share one world, so each player joins under a name of their own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { compoundTable } from '#core/tables/t_compound';
import { copyTable } from '#core/tables/t_copy';
import { heroBagTable } from '#core/tables/t_hero_bag';
import { heroLevelLimitTable } from '#core/tables/t_hero_level_limit';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { heroStarTable } from '#core/tables/t_hero_star';
import { itemTable } from '#core/tables/t_item';
import { itemGiftTable } from '#core/tables/t_item_gift';
import { quickHandupTable } from '#core/tables/t_quick_handup';
import { shopTable } from '#core/tables/t_shop';
import { shopSellTable } from '#core/tables/t_shop_sell';
import { CMD_PLAYER_QUICKCHALLENGECOUNT } from '#protocol/campaign';
import { quickBattlePrice } from '#rules/campaign/quickBattles';
import { RUNE_LEFT } from '#rules/heroes/mayWear';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { ShopCode } from '#rules/shops/ShopConfig';
import { type Caller, HEROES, type TestWorld, testWorld } from '../../testWorld';
import { giveHero, heroOf } from '../people/heroes';
import { handup } from '../rules/handup';
import { mail } from '../rules/mail';
import { HOUR } from '../time/calendar';
import { bag, give } from './bag';
import { send } from './letters';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

const LEVEL = 60;
const [DIAMOND, COIN] = [MoneyId.diamond, MoneyId.coin];

/** A player who owns more than enough for each of these calls. */
function rich(name: string, items = ''): Caller {
  const caller = place.join(name);
  place.world.act(() => {
    caller.session.touch().level = LEVEL;
    // Without `items` the text ends in a bare `&`, which has to read as nothing more.
    give(caller.session, `${DIAMOND}#100000&${COIN}#900000000&${items}`);
  });
  return caller;
}
/**
 * Takes the first stack of that item, for calls that want a stack's uid and not an item id. The
 * player must own the item, or this fails on `uid`.
 */
const uidOf = ({ session }: Caller, id: number): number => session.of(bag).stacks.find((each) => each.id === id)!.uid;

/**
 * A negative count turns rewards into a cost: 20 of something with -2 becomes -40. An id that
 * stands in the list twice would keep only its last count.
 */
const times = (rewards: readonly Reward[], count: number): Record<number, number> =>
  Object.fromEntries(rewards.map((each) => [each.id, each.count * count]));

/** Where one may take several at once: what is needed, the deed, and what it changes. */
const DEALS: [what: string, deal: () => [items: string, deed: (player: Caller) => void, change: object]][] = [
  [
    'four pieces of a shop',
    () => {
      // A limit above 3 leaves room for four, and a row without a VIP level doesn't refuse a
      // newcomer.
      const row = shopSellTable
        .all()
        .find((each) => each.shopCode === ShopCode.Items && each.currency === DIAMOND && each.limit > 3 && !each.vip)!;
      return [
        '',
        (player) => player.call('RPC_Shop_Proxy.async_buyItem', 0, row.sellId, 4),
        { [DIAMOND]: -4 * row.price, [row.itemId]: 4 * row.count },
      ];
    },
  ],
  [
    'goods laid out anew, once it was free no more',
    () => {
      // Of the five refreshes below three are free, so the cost is expected only twice. Laying out
      // goods gives the player nothing, so no other change may show.
      const { refreshCost } = shopTable.get(ShopCode.Lucky)!;
      const refresh = (player: Caller): void => void player.call('RPC_Shop_Proxy.async_refresh', ShopCode.Lucky);
      return ['', (player) => [1, 2, 3, 4, 5].forEach(() => refresh(player)), times(readRewards(refreshCost), -2)];
    },
  ],
  [
    'seven things sold',
    () => {
      // Nine are owned and seven sold, so a call that sold the whole stack would show up as -9.
      const row = itemTable.all().find((each) => each.sellMoneyId === COIN && each.sellMoneyNum && each.overlay >= 9)!;
      return [
        `${row.id}#9`,
        (player) => player.call('RPC_Equip_Proxy.async_sellEquip', row.id, 7),
        { [row.id]: -7, [COIN]: 7 * row.sellMoneyNum },
      ];
    },
  ],
  [
    'three pieces forged',
    () => {
      const { key, output, input, coins } = compoundTable
        .all()
        .find((each) => ItemConfig.getCfg(each.output)!.subtype < RUNE_LEFT.slot)!;
      // Only the first material is given and expected. The recipe found above must need no other,
      // and 99 pieces must be enough for three rounds.
      const [material] = readRewards(input);
      return [
        `${material!.id}#99`,
        (player) => player.call('RPC_Shop_Proxy.async_compound', { [key]: 3 }),
        { [material!.id]: -3 * material!.count, [COIN]: -3 * coins, [output]: 3 },
      ];
    },
  ],
  [
    'four boxes opened',
    () => {
      // At least three kinds of contents, so that a box which gave only its first would fail. Five
      // are owned and four opened, which leaves one.
      const row = itemGiftTable.all().find(({ contentsList }) => contentsList.length > 2)!;
      // An entry that names no count brings one piece.
      const contents = row.contentsList.map(({ id, count = 1 }) => ({ id, count }));
      return [
        `${row.id}#5`,
        (player) => player.call('RPC_Bag_Proxy.async_use', 1, uidOf(player, row.id), 4, 0),
        { [row.id]: -4, ...times(contents, 4) },
      ];
    },
  ],
  [
    'two entries to a dungeon',
    () => {
      // The first tier has to cover both entries and ask for no VIP level. Then both cost the
      // same: at a price of 50 the change is -100. A tier for a single entry would bring the
      // second tier's price into it.
      const row = copyTable.all().find(({ buyTiersList: [tier] }) => tier?.vip === 0 && tier.price && tier.most > 1)!;
      return [
        '',
        (player) => player.call('RPC_Copy_Proxy.async_buyCopyNum', row.code, 2),
        { [DIAMOND]: -2 * row.buyTiersList[0]!.price },
      ];
    },
  ],
  [
    'room for heroes, twice',
    () => [
      '',
      (player) => [1, 2].forEach(() => player.call('RPC_Role_Proxy.async_extendHeroBag')),
      { [DIAMOND]: -heroBagTable.get(0)!.price - heroBagTable.get(1)!.price },
    ],
  ],
];

test.each(DEALS)('%s: just what the tables promise', (what, deal) => {
  // The table rows are looked up here, after `beforeAll` has run, and not while this module loads.
  const [items, deed, change] = deal();
  const player = rich(what, items);
  // The whole change is compared, so anything else that came or went fails the deal too.
  expect(player.changeBy(() => deed(player))).toEqual(change);
});

test('a day has the quick battles that the tables promise, each at its price', () => {
  const player = rich('quick');
  // Plays one battle and works out its price. The battle may find diamonds as well, so the change
  // alone isn't the price: with 30 found and a change of -20, 30 - (-20) = 50 was paid.
  const paid = (): number => {
    let found = 0;
    const change = player.changeBy(() => {
      const [, , gains] = player.call('RPC_Checkpoint_Proxy.async_quickFinishHangup', true);
      found = gains[DIAMOND] ?? 0;
    });
    return found - (change[DIAMOND] ?? 0);
  };
  // Writes each row out once per battle: a price of 20 with a count of 2 becomes 20, 20. The
  // list's length is thereby also the number of battles allowed.
  const pricesFor = (privilege: number): number[] =>
    quickHandupTable.where({ who: privilege }).flatMap(({ price, count }) => Array<number>(count).fill(price));
  const prices = pricesFor(0);
  expect(prices.map(paid)).toEqual(prices);
  // The list is used up by now, so one more battle has to be refused.
  expect(player.refusal('RPC_Checkpoint_Proxy.async_quickFinishHangup', true)).toBeGreaterThan(0);
  // whoever has none left is led to the privilege: its free one comes on the same day
  player.buy(PayType.PrivilegeShop, 300, 0, 1);
  // Taken before the next battles are played, as those may bring a newer count. The price worked
  // out from it must be 0, which is the free battle that the privilege adds.
  const told = player.last(CMD_PLAYER_QUICKCHALLENGECOUNT)!.quickChallengeCount;
  expect([quickBattlePrice(told, true), ...pricesFor(1).map(paid)]).toEqual([0, ...pricesFor(1)]);
  expect(player.refusal('RPC_Checkpoint_Proxy.async_quickFinishHangup', true)).toBeGreaterThan(0);
});

test('the march gathers for as long as the screen says, and no longer', () => {
  const player = rich('idle');
  const gathered = (hours: number): number => {
    // Moves the start of the march back instead of the clock, which the other tests share.
    place.world.act(() => Object.assign(player.session.of(handup), { since: player.session.now - hours * HOUR }));
    return player.call('RPC_Checkpoint_Proxy.async_getHangupAward', true)[1];
  };
  const most = VipConfig.getTimesByTypeLv(EPrivilege.IdleHours, 0);
  // One hour past the limit and 999 hours both bring just what the limit brings. The call answers
  // in minutes, hence the 60.
  expect([1, most, most + 1, 999].map(gathered)).toEqual([1, most, most, most].map((hours) => hours * 60));
});

test('the gifts of a letter come once', () => {
  const player = rich('post');
  place.world.act(() => send(player.session, 'ArenaDay', `${COIN}#70`));
  // The letter just sent is the last in the list.
  const { id } = player.session.of(mail).letters.at(-1)!;
  const take = (): void => void player.call('RPC_Mail_Proxy.async_fetchMailAttachment', [id]);
  // The two calls run in this order: the first brings the 70 coins, the second must change nothing
  // at all.
  expect([player.changeBy(take), player.changeBy(take)]).toEqual([{ [COIN]: 70 }, {}]);
});

test('a hero grows as far as its stars allow, and a rebirth gives back all that it took', () => {
  const player = rich('growth', `${MoneyId.heroExp}#9000000&304201#900&304202#900&353001#9`);
  const { roleId, star } = place.world.act(() => giveHero(player.session, 10401, 4));
  // Answers the refusal's code, or 0 when the call went through. 999 asks for more levels than the
  // hero can take, so one call goes as far as it may.
  const call = (name: 'upgradeRole' | 'stageRole'): number =>
    name === 'stageRole'
      ? player.refusal('RPC_Role_Proxy.async_stageRole', roleId)
      : player.refusal('RPC_Role_Proxy.async_upgradeRole', roleId, 999);
  const grow = (): void => {
    // Raises the level as far as the present stage allows, then tries for the next stage. The
    // first stage that is refused ends the loop; what the upgrade answers doesn't matter, because
    // the last round may have nothing left to raise.
    do call('upgradeRole');
    while (!call('stageRole'));
  };
  const paid = player.changeBy(grow);
  expect(heroOf(player.session, roleId).level).toBe(heroLevelLimitTable.get(star)!.level);
  // Makes sure that growing took something; otherwise a rebirth that gives back nothing would pass
  // below.
  expect(paid[MoneyId.heroExp]).toBeLessThan(0);
  const back = player.changeBy(() => player.call('RPC_Role_Proxy.async_rebirthHero', roleId));
  // The same ids with the sign turned: -500 paid must come back as 500.
  expect(back).toEqual(Object.fromEntries(Object.entries(paid).map(([id, count]) => [id, -count])));
});

test('a star takes the heroes and things that it needs', () => {
  const player = rich('star', '302001#900');
  const [ANNA, KIN, STAR] = [10401, 10402, 4];
  // The first hero rises. The second, of the same kind, and the third, of another, are used up,
  // which makes the -2 heroes below.
  const [hero, same, kin] = place.world.act(() => [ANNA, ANNA, KIN].map((id) => giveHero(player.session, id, STAR)));
  // The row's key joins hero and present star: 10401 * 100 + 4 = 1040104.
  const cost = heroStarTable.get(ANNA * 100 + STAR)!.cost;
  const rise = (): void =>
    void player.call('RPC_Role_Proxy.async_starRole', hero!.roleId, [same!.roleId], [kin!.roleId], {}, [], {});
  expect(player.changeBy(rise)).toEqual({ [HEROES]: -2, ...times(readRewards(cost), -1) });
  expect(heroOf(player.session, hero!.roleId).star).toBe(STAR + 1);
});

test('whoever is taken apart leaves what the last stage took', () => {
  const player = rich('apart');
  // Two heroes that differ only in their stage are taken apart, so the difference between their
  // gains is what the stage adds.
  const gains = [0, 1].map((stage) => {
    const { roleId } = place.world.act(() => Object.assign(giveHero(player.session, 10401, 4), { stage }));
    return player.changeBy(() => player.call('RPC_Role_Proxy.async_sacrificeHero', [roleId]));
  });
  const more = readRewards(heroStageTable.get(0)!.cost).map(({ id, count }) => [id, count]);
  // Compares only the ids in the stage's cost. If stage 0 leaves 30 of a thing and stage 1 leaves
  // 80, that cost must be 50.
  expect(more.map(([id]) => [id, (gains[1]![id!] ?? 0) - (gains[0]![id!] ?? 0)])).toEqual(more);
});
