/** Checks that players can get everything they need. */
import { expect, test } from 'vitest';
import { Rows } from '../../tools/tables/Rows';
import { type Cell, type Column, type RowData, readTables } from '../../tools/tables/schema';

const tables = readTables();
const rows = new Rows(tables);

/** Columns with things that players pay. */
const PAID = /cost|price|currency|input|moneyId/i;
/** Columns that only name things, or say what an owned thing can be used for. */
const TOLD = ['showcase', 'key', 'costItem', 'privilegeItem', 'itemId', 'contents', 'decomposes', 'output', 'refund'];
/** Things that the game's rules give without a table: points of the cube lottery. */
const BY_RULE = ['110180001'];
/** Columns with things that are only sold for money; a table without a column stands for all its columns. */
const SOLD = [
  ...['t_active_gift', 't_active_recharge_reward', 't_black_gold_card_reward', 't_discount_gift', 't_failure_gift'],
  ...['t_exclusive_privilege', 't_first_recharge', 't_five_star_hero_gift', 't_gradematch_kingprove.advanced'],
  ...['t_grow_up_gift', 't_grow_up_gift_reward', 't_limit_buy', 't_month_card', 't_recharge_privilege_shop'],
  ...['t_recharge_reward', 't_recharge_xueba', 't_skin_shop', 't_week_card', 't_xueba_reward.advanced'],
  ...['t_daily_sign.extraReward', 't_target_reward.reward2'],
];

/**
 * Kept as text, because ids cut out of cells are compared as text.
 */
const [DIAMONDS, COINS] = ['110010001', '110030001'];
const RUNE = 5;
const LEGION = 13;

/**
 * Everything a player can own, from four tables in one list.
 */
const things = ['t_item', 't_item_equip', 't_item_gift', 't_item_money'].flatMap((table) => rows.of(table));

/**
 * From '7#5&8#1' the field 0 gives 7 and 8. Empty fields, 0 and words aren't above 0 and drop out.
 */
function idsIn(cell: Cell, fields: number[] | 'all'): string[] {
  const groups = Array.isArray(cell) ? cell.map(String) : String(cell ?? '').split('&');
  const ids = groups.flatMap((group) => group.split('#').filter((_, i) => fields === 'all' || fields.includes(i)));
  return ids.filter((id) => Number(id) > 0);
}
/**
 * Goes through the columns that refer to items, lets the caller choose among them by column and
 * table, and reads the ids from the fields that the column itself declares.
 */
const thingsOf = (keep: (column: Column, table: string) => boolean): string[] =>
  tables.flatMap(({ name, columns }) =>
    columns
      .filter((column) => column.refers?.items && keep(column, name))
      .flatMap((column) => rows.of(name).flatMap((row) => idsIn(row[column.name], column.refers!.items!))),
  );

test('what something costs can be had, and without money', () => {
  // SOLD may name a whole table or one column of it, so both forms are looked up.
  const isFree = ({ name }: Column, table: string): boolean =>
    !SOLD.includes(table) && !SOLD.includes(`${table}.${name}`);
  // The start is what tables give away by themselves: no prices, no mere mentions and nothing that
  // is sold for money. Everything else has to be reached from here.
  const had = new Set([
    ...BY_RULE,
    ...thingsOf((column, table) => !PAID.test(column.name) && !TOLD.includes(column.name) && isFree(column, table)),
  ]);
  const add = (cell: Cell): void => idsIn(cell, [0]).forEach((id) => void had.add(id));
  // follows buying, forging, opening and taking apart, until nothing new can be got
  for (let before = 0; before < had.size; ) {
    // A round that adds nothing leaves the size as it was and ends the loop. One round isn't
    // enough, since something found late may pay for an offer that was already passed.
    before = had.size;
    for (const { itemId, currency } of rows.of('t_shop_sell')) if (had.has(String(currency))) add(itemId);
    // A recipe works only when all its materials can be had; one that is missing keeps the output
    // out.
    for (const { input, output } of rows.of('t_compound'))
      if (idsIn(input, [0]).every((id) => had.has(id))) add(output);
    // An owned thing gives both what it contains and what it breaks up into.
    for (const { id, contents, decomposes } of things) if (had.has(String(id))) [contents, decomposes].forEach(add);
  }
  const skins = rows.of('t_zhan_jian_fashion').filter(({ type }) => Number(type) > 5);
  // Prices are gathered from all tables, also from those that sell for money. Skins above type 5
  // are added by hand, as they have to be obtainable even if nothing costs them.
  const needed = new Set([...thingsOf(({ name }) => PAID.test(name)), ...skins.map(({ itemId }) => String(itemId))]);
  // Only ids that belong to a thing are judged here.
  const missing = things.filter(({ id }) => needed.has(String(id)) && !had.has(String(id)));
  expect(missing.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});

/** The tables with the rewards of a place, by the place's name in the game; shops have a table of their own. */
type Given = [table: string, keep?: (row: RowData) => unknown];
/**
 * These four helpers narrow a shared table to the rows of one place, so that a place isn't
 * credited with the rewards of another.
 */
const ranks = (...types: number[]): Given => ['t_toplist_reward', ({ type }) => types.includes(Number(type))];
const missions = (...types: number[]): Given => ['t_mission', ({ type }) => types.includes(Number(type))];
/**
 * The thousands of a drop's id tell where it belongs: 201015 / 1000 rounds down to 201.
 */
const drops = (copy: number): Given => ['t_drop', ({ id }) => Math.floor(Number(id) / 1000) === copy];
const boxes = (...ids: number[]): Given => ['t_item_gift', ({ id }) => ids.includes(Number(id))];
/**
 * Places are found by the names that t_item_get uses, so a name has to match exactly. A place that
 * isn't listed here and is no shop goes unchecked.
 */
const PLACES: Record<string, Given[]> = {
  远征挂机: [drops(101)],
  首领关卡: [missions(0, 1)],
  每日任务: [missions(0, 2, 3, 4, 5), ['t_daily_activity']],
  每日副本: [201, 202, 203, 204, 205].map(drops),
  竞技场: [['t_arena_reward'], ranks(4, 5)],
  试炼之塔: [['t_copy_tower']],
  无尽试炼: [['t_copy_endless'], ranks(3)],
  星际探索: [['t_xing_hang_mission']],
  装备锻造: [['t_compound']],
  方体锻造: [['t_compound']],
  联盟: [['t_guild_activity'], missions(9)],
  联盟首领: [['t_guild_copy'], ['t_guild_copy_rank_reward']],
  星海寻宝: [['t_roulette'], ['t_lottery_target']],
  先知圣殿: [['t_prephet_temple_lottery']],
  元素圣殿: [['t_copy_element_palace'], ranks(40)],
  雷霆之境: [['t_copy_thunder_event']],
  魔能首领: [['t_magic_field_rank']],
  神界探索: [['t_copy_shenjie_explore_event_content'], ['t_copy_shenjie_explore_target']],
  天界远征: [['t_copy_tian_jie'], ['t_copy_tian_jie_target'], ['t_copy_tian_jie_prayer']],
  跨服排位赛: [ranks(10)],
  跨服竞技场: [ranks(12), ['t_cross_arena_challenge_reward'], ['t_cross_arena_daily_box']],
  英灵神殿: [['t_copy_valhalla']],
  每日签到: [['t_daily_sign']],
  超值月卡: [['t_month_card']],
  特权商店: [['t_recharge_privilege_shop']],
  超凡段位赛: [['t_gradematch_grade'], ['t_gradematch_kingprove']],
  联盟竞赛: [ranks(14), ['t_guild_battle_star'], drops(1401), boxes(501411, 501412)],
  联盟秘境: [['t_copy_guild_realm']],
  七日目标: [['t_target_reward'], ['t_seven_day_target'], missions(10)],
  英雄之路: [missions(6)],
  精英战令: [['t_xueba_reward']],
  限时活动: [['t_active_template_target'], ['t_shop_sell_active'], drops(900)],
};
/** Points and titles that are given by a place's rules, and god equipment, of which prayers bring every piece. */
const isRuled = ({ id, type, effect }: RowData): boolean =>
  [...BY_RULE, '110080001', '110210001', '110310001', '110330001', '120030001', '110100001'].includes(String(id)) ||
  type === 6 ||
  (type === 11 && Number(effect) >= 30000);

test('a place that is named as the source of a thing gives it', () => {
  const packs = new Map(rows.of('t_item_gift').map(({ id, contents }) => [String(id), idsIn(contents, [0])]));
  // A pack counts as itself and as all it holds, down through packs within packs. This relies on
  // no pack containing itself, directly or by way of another.
  const opened = (id: string): string[] => [id, ...(packs.get(id) ?? []).flatMap(opened)];
  const given = new Map(
    Object.entries(PLACES).map(([place, from]) => {
      const ids = from.flatMap(([table, keep = () => true]) => {
        // Only columns that refer to items are read. A table name that doesn't exist throws here
        // instead of giving an empty place.
        const columns = tables.find(({ name }) => name === table)!.columns.filter(({ refers }) => refers?.items);
        return columns
          .filter(({ name }) => !PAID.test(name))
          .flatMap(({ name, refers }) =>
            rows
              .of(table)
              .filter(keep)
              .flatMap((row) => idsIn(row[name], refers!.items!)),
          );
      });
      // Packs are opened at the end, so a place also gives what lies inside its rewards.
      return [place, new Set(ids.flatMap(opened))];
    }),
  );
  // a shop has the same name in all tables; only their common page leaves a word out
  for (const { name, code, type2 } of rows.of('t_shop')) {
    const sold = rows.of('t_shop_sell').filter(({ shopCode }) => shopCode === code);
    // Shops are entered after the places, so a shop with the name of a place would take over its
    // entry.
    given.set(name + (type2 === 2 ? '商店' : ''), new Set(sold.flatMap(({ itemId }) => opened(String(itemId)))));
  }
  // The sources of a thing are ids split at '#', which are turned into names and looked up among
  // the places. A source that isn't known there is skipped; a known one has to give the thing
  // itself or a pack with it.
  const wrong = things
    .filter((thing) => !isRuled(thing))
    .flatMap(({ id, name, getSystem }) =>
      String(getSystem ?? '')
        .split('#')
        .map((source) => String(rows.of('t_item_get').find((row) => String(row.id) === source)?.name))
        .filter((source) => given.has(source) && !given.get(source)!.has(String(id)))
        .map((source) => `${id} ${name}: ${source}`),
    );
  expect(wrong).toEqual([]);
});

test('at the end of the campaign a march still finds the orders of every legion', () => {
  const end = rows.of('t_checkpoint').at(-1)!;
  // Only the random items of the last checkpoint's drop are considered, not its fixed rewards.
  const found = idsIn(rows.get('t_drop', end.dropId).randomItems, [0]);
  // Orders that name a second source beside 1 aren't asked for.
  const marched = things.filter(({ type, getSystem }) => type === LEGION && String(getSystem) === '1');
  // Without this an empty selection would pass the next check, as there would be nothing to miss.
  expect(marched.length).toBeGreaterThan(0);
  expect(marched.filter(({ id }) => !found.includes(String(id)))).toEqual([]);
});

/** These are made or given on the screen that needs them. */
const MADE_THERE = [309001, 325001, 801001, 801002, 801003, 801004, 301004];
test('nobody who lacks a thing is led to where it is used', () => {
  const uses = rows.of('t_item_jump');
  const wrong = things.flatMap(({ id, name, type, subtype, getSystem }) => {
    const places = String(getSystem ?? '').split('#');
    // A use that names an item holds for that item alone. Otherwise the type decides, and the
    // subtype only where one is given.
    const used = uses.filter((use) =>
      use.itemId ? use.itemId === id : use.type === type && (!use.subtype || use.subtype === subtype),
    );
    // It is a circle when one of the places said to give the thing is also where it is used.
    const isCircle = used.some(({ getId }) => places.includes(String(getId)));
    return isCircle && !MADE_THERE.includes(Number(id)) ? [`${id} ${name}`] : [];
  });
  expect(wrong).toEqual([]);
});

/** How much of a currency a thing brings when it is sold or taken apart, and again for its parts. */
function worthIn(currency: string): Map<string, number> {
  // One unit of the currency is worth 1, and all other worth is derived from that.
  const worth = new Map([[currency, 1]]);
  // Adds up worth times count for each entry: if 7 is worth 2 and 8 is worth 5, '7#3&8' gives 2 *
  // 3 + 5 * 1 = 11. Things without a known worth add 0.
  const sumOf = (cell: Cell): number =>
    String(cell ?? '')
      .split('&')
      .map((entry) => entry.split('#').map(Number))
      .reduce((sum, [id, count = 1]) => sum + (worth.get(String(id)) ?? 0) * count, 0);
  // Goes round again as long as anything has risen, because a thing may come before its parts in
  // the list and be valued too low at first.
  for (let isNew = true; isNew; ) {
    isNew = false;
    for (const { id, sellMoneyId, sellMoneyNum, decomposes } of things) {
      // A thing is either sold or taken apart, so the better of the two counts and not their sum.
      const best = Math.max(sumOf(decomposes), String(sellMoneyId) === currency ? Number(sellMoneyNum) : 0);
      // The currency stays at 1, and other values only rise. Skipping equal ones is what lets the
      // loop end.
      if (String(id) === currency || best <= (worth.get(String(id)) ?? 0)) continue;
      worth.set(String(id), best);
      isNew = true;
    }
  }
  return worth;
}
test('nobody gets richer by buying and selling, or by forging and breaking up', () => {
  // Each currency is checked by itself, since worth in one says nothing about prices in another.
  const currencies = new Set(rows.of('t_shop_sell').map(({ currency }) => String(currency)));
  const wrong = [...currencies].flatMap((currency) => {
    const worth = worthIn(currency);
    // An offer is wrong if what it brings is worth more than its price: 10 pieces worth 3 each
    // pass at a price of 30 and fail at 29. An offer without a count is for one piece.
    const bought = rows
      .of('t_shop_sell')
      .filter((row) => String(row.currency) === currency)
      .filter(({ itemId, count, price }) => (worth.get(String(itemId)) ?? 0) * Number(count || 1) > Number(price));
    // runes are forged by chance, several into one
    const recipes = rows.of('t_compound').filter(({ output }) => rows.get('t_item_equip', output).subtype !== RUNE);
    const forged = recipes.filter(({ input, output, coins }) => {
      // A recipe is read as a single material with its count, which is 1 if it isn't given.
      const [material = '', count = 1] = String(input).split('#');
      // The fee in coins is added only when worth is measured in coins, as it can't be converted
      // into other currencies.
      const paid = (worth.get(material) ?? 0) * Number(count) + (currency === COINS ? Number(coins) : 0);
      return (worth.get(String(output)) ?? 0) > paid;
    });
    return [
      ...bought.map(({ sellId }) => `${sellId} for ${currency}`),
      ...forged.map(({ output }) => `forging ${output}, in ${currency}`),
    ];
  });
  expect(wrong).toEqual([]);
});

test('a voyage that ends at once costs more diamonds than it brings', () => {
  const prices = rows.of('t_xing_hang_cost');
  const wrong = rows.of('t_xing_hang_mission').filter(({ duration, rewards }) => {
    // Only diamonds are added up; other rewards of the voyage don't matter here.
    const brought = String(rewards)
      .split('&')
      .map((entry) => entry.split('#'))
      .reduce((sum, [id, count]) => sum + (id === DIAMONDS ? Number(count) : 0), 0);
    // Both ends of a range belong to it, and the first row that fits is taken.
    const row = prices.find(
      (each) => Number(each.minSeconds) <= Number(duration) && Number(duration) <= Number(each.maxSeconds),
    );
    // Breaking even is already wrong. A voyage without diamonds passes, and one with diamonds but
    // no price counts as costing 0 and fails.
    return brought > 0 && brought >= Number(row?.price ?? 0);
  });
  expect(wrong.map(({ id }) => id)).toEqual([]);
});

test('frames, titles, medals and backgrounds come to whoever keeps their condition', () => {
  // Unlike above, what is sold for money counts here too.
  const given = new Set(thingsOf(({ name }) => !PAID.test(name) && !TOLD.includes(name)));
  const sold = rows.of('t_shop_sell').map(({ itemId }) => String(itemId));
  const seats = rows.of('t_copy_starwar').map(({ title }) => String(title));
  // The titles of the hall stand in the second field of each group; a missing map gives no ids.
  const hall = idsIn(rows.get('t_const', 'GradeMatch2').map ?? '', [1]);
  const known = new Set([...given, ...sold, ...seats, ...hall]);
  // Rows with a condition of their own in earned are passed over. The others may be given either
  // as the item or directly by their own id, so both are looked up.
  const lost = rows
    .of('t_dress_show')
    // avatars come with their hero, and companions are free
    .filter(({ type, earned }) => type !== 1 && type !== 6 && !earned)
    .filter(({ id, itemId }) => !known.has(String(itemId)) && !known.has(String(id)));
  expect(lost.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});

test('titles that can be won again can be sold, since nobody uses one twice', () => {
  const prizes = rows.of('t_toplist_reward').flatMap(({ rewards }) => idsIn(rewards, [0]));
  const hall = idsIn(rows.get('t_const', 'GradeMatch2').map ?? '', [1]);
  // The hall names titles by their own id and the rankings by their item, so each list is compared
  // with another column. What remains needs a thing with a selling price; a title whose item isn't
  // found fails as well.
  const stuck = rows
    .of('t_dress_show')
    .filter(({ id, itemId }) => hall.includes(String(id)) || prizes.includes(String(itemId)))
    // frames that are lent stay longer
    .filter(({ itemId, hours }) => !hours && !things.find(({ id }) => id === itemId)?.sellMoneyNum);
  expect(stuck.map(({ name }) => name)).toEqual([]);
});
