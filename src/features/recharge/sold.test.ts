/*
 * Presses the buy button of every row that the listed shop cells sell and compares what the cell
 * shows with what a simulated server delivers. The spies let the real payRecharge run but skip the
 * question and catch the order instead of sending it. The caught order is then bought by a new
 * player in the test world, and the growth of that player's belongings must equal the goods on
 * display. The features are imported for their registrations, and the interface packages must have
 * been built beforehand.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { activeGiftTable } from '#core/tables/t_active_gift';
import { fiveStarHeroGiftTable } from '#core/tables/t_five_star_hero_gift';
import { growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { limitBuyTable } from '#core/tables/t_limit_buy';
import { rechargePrivilegeShopTable } from '#core/tables/t_recharge_privilege_shop';
import { timedGiftTable } from '#core/tables/t_timed_gift';
import type { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { PriceKind, priceOf } from '#rules/recharge/privilegePacks';
import { dailyPages, GiftCycle } from '#rules/recharge/timedGifts';
import { GButton } from '#ui/parts/GButton';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { HeroItem } from '#widgets/cells/HeroItem';
import { bag } from '../../../sandbox/game/goods/bag';
import { giveHero } from '../../../sandbox/game/people/heroes';
import { DAY, dayOf } from '../../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { goodsIn, openWidgets, shownIn } from '../../../test/openWidgets';
import '../festival/festival';
import '../festival/screens';
import '../fivestarhero/fivestarhero';
import '../fivestarhero/screens';
import '../limitactivitie/limitactivitie';
import '../limitactivitie/screens';
import '../newserverexclusive/newserverexclusive';
import '../newserverexclusive/screens';
import '../newserverlimitbuy/newserverlimitbuy';
import '../newserverlimitbuy/screens';
import './recharge';
import './screens';

/**
 * Each key of SOLD starts with one of these names; createObject needs the package to have been
 * added first.
 */
const PACKAGES = ['Recharge', 'NewServerExclusive', 'NewServerLimitBuy', 'FiveStarHero', 'LimitActivitie', 'Festival'];

/**
 * One world serves all cases, so changes such as the server's opening day carry over. delivered
 * therefore sets that day anew before each attempt.
 */
let place: TestWorld;
/** What the last press of a button asked for. */
let ordered: Parameters<typeof GameProxy.recharge.prepareRecharge>;
// The world is set up first, then the widgets, then the packages. The spies come last, since they
// replace members of objects that have to exist by then.
beforeAll(async () => {
  place = await testWorld();
  await openWidgets();
  for (const name of PACKAGES) UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  // whoever can't use something yet is asked first
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(60);
  vi.spyOn(GameProxy.recharge, 'recharge').mockImplementation(
    (row, purchase) => void (row && GameProxy.recharge.payRecharge(row, 0, purchase)),
  );
  // Keeps the arguments in the order payType, price, activeId, productId, which is how delivered
  // takes them apart.
  vi.spyOn(GameProxy.recharge, 'prepareRecharge').mockImplementation((...order) => {
    ordered = order;
  });
});
afterAll(() => place.close());

/** Rows by the component that sells them. */
const SOLD: Record<string, () => readonly object[]> = {
  'FiveStarHero/FiveStarHeroItem': () => fiveStarHeroGiftTable.all(),
  'NewServerLimitBuy/NewServerLimitBuyCell': () => limitBuyTable.all(),
  'Recharge/RechargePrivilegeShopItem': () =>
    rechargePrivilegeShopTable.all().filter((row) => priceOf(row).kind === PriceKind.Money && priceOf(row).amount),
  'Recharge/RechargeGrowOptionaltem': () => growUpGiftTable.where({ type: ActivityType.OptionalGifts }),
  'NewServerExclusive/NewServerExclusiveItem': () =>
    activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.NewServerExclusive) }),
  'NewServerExclusive/NewServerExclusiveDailyItem': () => dailyPages().flatMap(({ single }) => single),
  'NewServerExclusive/NewServerExclusiveWeekItem': () =>
    timedGiftTable.all().filter(({ cycle, price }) => cycle !== GiftCycle.Daily && price),
  'LimitActivitie/DiscountGiftItem': () => activeGiftTable.where({ activeId: ActivityType.DiscountGifts }),
  'Festival/FestivalLuckDogGiftItem': () =>
    activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.LuckyPacks) }),
};

/** Whether one lies over the other, by more than their frames. */
function overlap(one: GObject, other: GObject): boolean {
  // Each part becomes its top left and bottom right corner in global coordinates, moved inwards by
  // 4. Two unscaled parts may thus cover each other by up to 8: one from 0 to 100 ends at 96, and
  // a neighbour that begins at 92 counts from 96, which is not yet an overlap.
  const [a, b] = [one, other].map((each) => [
    each.localToGlobal(4, 4),
    each.localToGlobal(each.width - 4, each.height - 4),
  ]);
  // Rectangles overlap only when their ranges cross on both axes. The comparisons are strict, so
  // touching edges pass.
  return a![0]!.x < b![1]!.x && b![0]!.x < a![1]!.x && a![0]!.y < b![1]!.y && b![0]!.y < a![1]!.y;
}
/**
 * Adds up entries with the same id, so 2 and 3 of item 7 become { 7: 5 }. Several stacks in the
 * bag can then be compared with a single cell on the screen.
 */
const count = (goods: Iterable<{ id: number; num: number }>): Record<number, number> => {
  const sums: Record<number, number> = {};
  for (const { id, num } of goods) sums[id] = (sums[id] ?? 0) + num;
  return sums;
};
/** All that somebody owns. */
function wealth({ session }: Caller): Record<number, number> {
  // Money is kept by id as well, so it is counted like goods, and diamonds or coins brought by a
  // pack are compared too.
  const { stacks, money } = session.of(bag);
  return count([...stacks, ...Object.entries(money).map(([id, num]) => ({ id: Number(id), num }))]);
}
/** What an order brings, on the first day of a server on which it is sold. */
function delivered([payType, price, activeId, productId]: typeof ordered): Record<number, number> {
  const { world } = place;
  // A new name for each order, so that what an earlier row bought neither uses up a limit nor adds
  // to the belongings.
  const buyer = place.join(`buyer${buyers++}`);
  world.act(() => {
    Object.assign(buyer.session.touch(), { level: 60 });
    giveHero(buyer.session, 40508, 5);
  });
  // Taken after the level and the hero have been given, so that neither can count as delivered.
  const before = wealth(buyer);
  for (let day = 1; day <= 40; day++) {
    // Moves the opening day back instead of the clock forward. On the third attempt the server
    // opened two days before today, which makes today its third day.
    world.server(1).opened = dayOf(world.now) - (day - 1) * DAY;
    // A truthy answer means that the order was refused on this day, so the next day is tried.
    if (buyer.buy(payType, price, activeId, productId)) continue;
    const after = wealth(buyer);
    // An id that was not owned before counts from 0. Ids whose amount did not change are dropped
    // below, or they would appear as extra entries in the comparison.
    const gains = Object.keys(after).map((id) => ({
      id: Number(id),
      num: after[Number(id)]! - (before[Number(id)] ?? 0),
    }));
    return count(gains.filter(({ num }) => num));
  }
  // Reached when none of the 40 days accepts the order, which points to a wrong pay type, price,
  // activity or product.
  throw new Error(`nobody sells ${[payType, price, activeId, productId]}`);
}
let buyers = 0;

test.each(Object.keys(SOLD))('%s shows what it costs and all that it brings, and that arrives', async (cell) => {
  const [pkg, name] = cell.split('/');
  for (const [i, row] of SOLD[cell]!().entries()) {
    const item = UIPackage.createObject(pkg!, name!) as ListRenderer<object>;
    // No list holds this item, so its index is set by hand, both here and as the second argument
    // of setData.
    item.itemIndex = i;
    item.setData(row, i);
    const shown = shownIn(item);
    // The buy button is recognised by a digit in its title, since the cells name their buttons
    // differently.
    const button = shown.find((part): part is GButton => part instanceof GButton && /\d/.test(part.title))!;
    const goods = goodsIn(item);
    const limits = shown.filter((part) => 'text' in part && String(part.text).includes('限购'));
    const apart = [button, ...goods, ...limits, ...shown.filter((part) => part instanceof HeroItem)];
    // Compares each part only with those after it, so every pair is checked once and reported by
    // name.
    const covered = apart.flatMap((one, k) =>
      apart.slice(k + 1).flatMap((other) => (overlap(one, other) ? `${one.name} lies on ${other.name}` : [])),
    );
    expect(covered, `${name} ${i + 1}`).toEqual([]);

    // The press runs through the cell's own handler to payRecharge. If the previous order were
    // still pending, this one would be turned away and `ordered` would keep the old values.
    button.event('click', {});
    // the next one waits until this one is through
    await new Promise(setImmediate);
    // The title is in yuan and the order in tenths: a button with 6元 must order 60.
    expect(ordered[1]).toBe(Number(button.title.match(/\d+/)![0]) * 10);
    // what stands for a privilege counts at once, and never lies in the bag
    const { privilegeItem } = row as { privilegeItem?: number };
    // Built from the cells on the screen, not from the table, so a reward that the item fails to
    // show makes the comparison fail.
    const items = goods.map(({ itemData }) => ({ id: itemData!.itemId, num: itemData!.itemAmount }));
    const promised = count(items.filter(({ id }) => id !== privilegeItem));
    expect(delivered(ordered), `${name} ${i + 1}`).toEqual(promised);
  }
});
