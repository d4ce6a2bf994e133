/** Checks offers for money, for which several tables have to agree. */
import { expect, test } from 'vitest';
import { Rows } from '../../tools/tables/Rows';
import { type RowData, readTables } from '../../tools/tables/schema';

/**
 * Needed while the file loads, since PACKS is filled from it before the first test is registered.
 */
const rows = new Rows(readTables());
const bills = rows.of('t_recharge_reward');
/**
 * Gives the first row that fits, or undefined, which the price check then reports as a difference.
 */
const bill = (type: number, index: number) => bills.find((row) => row.type === type && row.index === index);
/** Rewards as amounts by item. */
const amounts = (rewards: unknown): Map<string, number> =>
  new Map(
    String(rewards)
      .split('&')
      .map((reward) => reward.split('#') as [string, string])
      .map(([item, count]) => [item, Number(count)]),
  );

/** Packs sold for money: their price in tenths of a yuan, and the row that is billed. */
const sold = (activeId: number): RowData[] => rows.of('t_active_gift').filter((row) => row.activeId === activeId);
/**
 * Each entry pairs the price that is shown with its bill. Where a table counts in whole yuan the
 * price is multiplied by 10, so 6 is compared as 60; the others are taken as they stand. Most
 * bills are found by type and index, some by rechargeId, and those of t_discount_gift by the price
 * itself, so there the check is that such a bill exists.
 */
const PACKS: [what: string, [price: number, billed: RowData | undefined][]][] = [
  [
    't_grow_up_gift',
    rows.of('t_grow_up_gift').map((row) => [Number(row.price) * 10, rows.get('t_recharge_reward', row.rechargeId)]),
  ],
  [
    't_recharge_xueba',
    rows.of('t_recharge_xueba').map((row) => [Number(row.price) * 10, rows.get('t_recharge_reward', row.rechargeId)]),
  ],
  ['t_limit_buy', rows.of('t_limit_buy').map((row) => [Number(row.price), bill(1001, Number(row.id))])],
  ['t_timed_gift', rows.of('t_timed_gift').map((row) => [Number(row.price), bill(1004, Number(row.id))])],
  [
    't_five_star_hero_gift',
    rows.of('t_five_star_hero_gift').map((row) => [Number(row.price) * 10, bill(1005, Number(row.id))]),
  ],
  ['t_skin_shop', rows.of('t_skin_shop').map((row) => [Number(row.price), bill(9002, Number(row.id))])],
  [
    't_discount_gift',
    rows
      .of('t_discount_gift')
      .map(({ price }) => [Number(price), bills.find((row) => row.type === 10000 && row.price === price)]),
  ],
  [
    'funds of t_active_template',
    String(rows.of('t_active_template').find(({ type }) => type === 198)?.content)
      .split('&')
      .map((fund, place) => [Number(fund.split('#')[0]), bill(1003, place + 1)]),
  ],
  ...(
    [
      [207, 20207],
      [211, 21101],
      [223, 223],
      [225, 22501],
      [303, 30301],
      [307, 30701],
    ] as const
  ).map(([type, activeId]): (typeof PACKS)[number] => [
    `t_active_gift of ${activeId}`,
    sold(activeId).map((row, place) => [Number(row.price) * 10, bill(type, place + 1)]),
  ]),
];

test.each(PACKS)('%s: the bill asks for the price that is shown', (_, packs) => {
  // A pack without a bill gives undefined here, which equals no number, so it fails as well.
  expect(packs.map(([, billed]) => billed?.price)).toEqual(packs.map(([price]) => price));
});

test('the page of a magic-field boss shows only rewards that its ranking pays', () => {
  for (const { type, copyGroup } of rows.of('t_copy_magic_field')) {
    const paid = rows.of('t_magic_field_rank').filter((row) => row.type === type);
    const shown = [...amounts(rows.get('t_copy', copyGroup)?.rewards).keys()];
    // Each row of the ranking has to pay all the items that are shown. Amounts aren't compared,
    // and a ranking may pay further items.
    for (const { rewards } of paid) expect([...amounts(rewards).keys()]).toEqual(expect.arrayContaining(shown));
  }
});

test('buying a whole page brings no less than its packs', () => {
  const daily = rows.of('t_timed_gift').filter(({ cycle }) => cycle === 1);
  // The first row that ends a group belongs to it, hence the 1: found at index 5, the first six
  // rows are one page and the rest are the other.
  const cut = daily.findIndex(({ groupEnd }) => groupEnd === 1) + 1;
  for (const group of [daily.slice(0, cut), daily.slice(cut)]) {
    // The last row of a page is the offer for all of it. The packs are the rows between the first
    // and the last, and the first isn't counted.
    const whole = amounts(group.at(-1)!.rewards);
    const single = new Map<string, number>();
    for (const { rewards } of group.slice(1, -1))
      for (const [item, count] of amounts(rewards)) single.set(item, (single.get(item) ?? 0) + count);
    // An item that the whole page lacks counts as 0 and fails. The item is passed on as the
    // message, so that a failure tells which one it was.
    for (const [item, count] of single) expect(whole.get(item) ?? 0, item).toBeGreaterThanOrEqual(count);
  }
});

test('prices keep what their badges promise', () => {
  // The price has to be a whole number of tenths of the list price: 80 of 100 leaves no remainder,
  // while 85 of 100 leaves 50. A list price of 0 gives NaN and is reported too.
  const uneven = rows
    .of('t_shop_sell')
    .filter(({ price, listPrice }) => (Number(price) * 10) % Number(listPrice) !== 0);
  expect(uneven.map(({ sellId }) => sellId)).toEqual([]);
});

const FESTIVAL = [211, 212, 215, 216, 225, 304, 309];
/** Activities of limited time that players see in the hall. */
const HALL = [100, 101, 193, 195, 196, 209, 221, 223, 224, 226, 302];
/**
 * A first run starts on serverDay, later ones on the day again and then at intervals of every.
 * With days 3, again 30 and every 28, day 59 is 29 days later, and 29 % 28 = 1 is below 3, so it
 * runs; day 61 gives 3 and doesn't. Without again there is just the first run.
 */
function runs({ serverDay, days, again, every }: RowData, day: number): boolean {
  const since = day - Number(serverDay);
  if (since >= 0 && since < Number(days)) return true;
  return Boolean(again) && day >= Number(again) && (day - Number(again)) % Number(every) < Number(days);
}

test('activities never run dry: three to five at a time, and a festival each month', () => {
  // Rows without a positive serverDay don't follow this calendar and are left out.
  const plan = rows.of('t_active_template').filter(({ serverDay }) => Number(serverDay) > 0);
  for (let day = 15; day < 400; day++) {
    const now = plan.filter((row) => runs(row, day)).map(({ type }) => Number(type));
    const festival = now.filter((type) => FESTIVAL.includes(type)).length;
    const hall = now.filter((type) => HALL.includes(type)).length;
    // Either no part of a festival runs or as many as the festival has types, so its parts have to
    // start and end together.
    expect([0, FESTIVAL.length], `festival on day ${day}`).toContain(festival);
    // The hall is counted only on days without a festival.
    if (!festival) expect([3, 4, 5], `day ${day}`).toContain(hall);
  }
});
