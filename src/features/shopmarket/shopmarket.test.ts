/*
 * Tests the shop pages and the buy window on real widgets and table rows, while mocks on GameProxy
 * take the place of the server. A test sets the level, money and shop state that matter to it,
 * presses a button and then looks at the notices rolled and the calls sent. Cache and GameProxy
 * are shared objects, so what one test assigns to them is still there in the next unless it is set
 * again.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerShop } from '#protocol/shop';
import { ItemConfig } from '#rules/items/ItemConfig';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import { Alert, AlertType } from '#ui/views/Alert';
import type { ShowData } from '#ui/views/BaseGUIView';
import type { BaseTabView } from '#ui/views/BaseTabView';
import { LayerManager } from '#ui/views/LayerManager';
import { openWidgets, press, tapAfter } from '../../../test/openWidgets';
import { SkillShopPanel } from './views/changingShops';
import { HeroShopPanel } from './views/fixedShops';
import { IntegrationShopPanel } from './views/IntegrationShopPanel';
import { ShopMarketBuyView } from './views/ShopMarketBuyView';
import { ShopMarketModuleView } from './views/ShopMarketModuleView';

beforeAll(async () => {
  await openWidgets();
  // The package comes from the build output, so the assets have to be built before these tests can
  // run.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/ShopMarket.bin', 'utf8'));
  Object.assign(Cache, { shopMarket: new ShopMarketCache() });
});

test('the window that buys has closed before it says what is missing', () => {
  const window = new ShopMarketBuyView();
  const [cfg] = ShopConfig.getSellsByCode(2102);
  window.show({ cfg });
  // The check sits inside the mock because it has to happen at the moment of the notice; after the
  // click nobody could tell which came first.
  const told = vi.spyOn(notices, 'roll').mockImplementation(() => expect(window.isShow).toBe(false));
  window.view.btn_ok.event('click', {});
  expect(told).toHaveBeenCalledExactlyOnceWith(`${ItemConfig.getCfg(cfg!.currency)!.name}不足`);
  told.mockRestore();
});

test('whoever has bought all that a shop sells of something reads so', () => {
  const window = new ShopMarketBuyView();
  const [cfg] = ShopConfig.getSellsByCode(ShopCode.Prophet);
  // updateAll uses up this one value while the window opens. There left ?? MOST keeps the 0, where
  // an undefined would have become 99.
  vi.spyOn(ShopMarketUtil, 'getLeft').mockReturnValueOnce(0);
  window.show({ cfg });
  // Spied on only after show, so that the list of calls holds nothing but what the press causes.
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  press(window.view.btn_ok);
  expect(told.mock.calls).toEqual([['已售罄']]);
  told.mockRestore();
  window.hide();
});

// The columns are a name, the sell id, the player's level and the question expected. An empty
// question means that the purchase goes out at once: the ticket usable from 35 asks at level 9 and
// not at 35.
test.each([
  ['a ticket that is of use weeks later', 1000014, 9, '跨服竞技门票35级才用得上，仍要购买吗？'],
  ['the same ticket in time', 1000014, 35, ''],
  ['a book for talents, which open long after the page of a hero', 1000009, 9, '天赋之书20级才用得上，仍要购买吗？'],
  ['a box with nothing that he still needs', 2005007, 60, '你已经用不上三阶集结令自选箱，仍要购买吗？'],
])('whoever buys %s is asked first, or not', (_, sellId, level, question) => {
  const buyItem = vi.fn();
  Object.assign(GameProxy, { shopMarket: { buyItem } });
  // Everything in a box counts as spare here. That raises a question only for items that have
  // contents, so the ticket in time still passes without one.
  Object.assign(Cache, { machineStory: { isSpare: () => true } });
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(level);
  const cfg = ShopConfig.getShopSellById(sellId)!;
  // Fills whatever currency the row asks for, so that the window gets as far as buy and doesn't
  // stop at a shortage.
  Cache.role.money.sMoney = { [cfg.currency]: 1000 };
  const show = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  const window = new ShopMarketBuyView();
  window.show({ cfg });
  press(window.view.btn_ok);
  expect([show.mock.calls.map(([text]) => text), buyItem.mock.calls.length]).toEqual(
    question ? [[question], 0] : [[], 1],
  );
  // Says yes to the question if there was one. Without a question lastCall is undefined and the
  // chain does nothing; either way exactly one purchase must have been sent in the end.
  show.mock.lastCall?.[1]?.callBack?.(AlertType.YES);
  expect(buyItem).toHaveBeenCalledOnce();
  show.mockRestore();
  window.hide();
});

/**
 * Shows a page on its own, without the module around it. Name, parent and data are therefore set
 * by hand, and each call makes a new page with no shop chosen yet.
 */
const open = <Page extends BaseTabView<object>>(Panel: new (pkg: PackNameEnum) => Page, data?: ShowData): Page => {
  const page = new Panel(PackNameEnum.ShopMarket);
  page.viewName = Panel.name;
  page.setParent(LayerManager.UI_Popup);
  page.show(data);
  return page;
};

// The numbers are refreshes already made: with 19 one more is sent, with 20 it is refused. The
// points shop sends even at 99, as the client sets no limit there.
test.each([
  ['the last refresh of the day', ShopCode.Skills, 19, true],
  ['one more than that', ShopCode.Skills, 20, false],
  ['any refresh of a points shop, whose server counts them', ShopCode.TreasureSeeking, 99, true],
])('%s', (_, shopCode, refresh_times, isSent) => {
  const refresh = vi.fn();
  Object.assign(GameProxy, { shopMarket: { refresh } });
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(50);
  // Enough diamonds for the price, so that only the count of refreshes can stop the request.
  Cache.role.money.sMoney = { [MoneyId.diamond]: 1000 };
  Cache.shopMarket.updateShopInfo(record(SPlayerShop, { shopCode, refresh_times }));
  const isSkills = shopCode === ShopCode.Skills;
  // The points page is opened by place, not by code: index 4 is the fifth shop of its list, and
  // has to be the one whose state was set above.
  const page = isSkills ? open(SkillShopPanel) : open(IntegrationShopPanel, { index: 4 });
  // a button that has just begun to cost something rests
  const clock = vi.spyOn(performance, 'now').mockReturnValue(Number.POSITIVE_INFINITY);
  press(page.getGObject<GButton>(isSkills ? 'btn_refrsh' : 'resetBtn')!);
  clock.mockRestore();
  page.hide();
  // The mock replaces the proxy method that rolls the success text, so a refresh that was sent
  // leaves no notice behind.
  expect([refresh.mock.calls.length > 0, roll.mock.lastCall?.[0]]).toEqual([
    isSent,
    isSent ? undefined : '当前刷新次数已上限',
  ]);
  roll.mockRestore();
});

test('whoever has bought nothing in the hero shop is not sent for diamonds to reset it', () => {
  const refresh = vi.fn();
  Object.assign(GameProxy, { shopMarket: { refresh } });
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  // With 0 diamonds a price check would speak up first. The one text expected below shows that the
  // panel looks for purchases before it calls payRefresh.
  Cache.role.money.sMoney = { [MoneyId.diamond]: 0 };
  const page = open(HeroShopPanel);
  press(page.view.resetBtn);
  page.hide();
  expect([roll.mock.calls, refresh.mock.calls]).toEqual([[['还没有买过限购商品']], []]);
  roll.mockRestore();
});

test('whoever taps twice on a refresh that costs diamonds pays once', () => {
  const refresh = vi.fn();
  Object.assign(GameProxy, { shopMarket: { refresh } });
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(50);
  Cache.role.money.sMoney = { [MoneyId.diamond]: 1000 };
  const page = open(IntegrationShopPanel, { index: 4 });
  // Notes the running total after each tap. The tap that follows after 300 is dropped and the
  // total stays 1; the next comes 600 later and makes it 2.
  const paid = [600, 300, 600].map((pause) => {
    tapAfter(pause, page.view.resetBtn);
    return refresh.mock.calls.length;
  });
  page.hide();
  expect(paid).toEqual([1, 1, 2]);
});

test('the red dot for free refreshes goes when the shops are opened, whichever is asked for', () => {
  const unlocked = vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  Cache.shopMarket.updateShopInfo(record(SPlayerShop, { shopCode: ShopCode.Lucky, refresh_free: 2 }));
  const shops = new ShopMarketModuleView();
  // Opens the window twice, first with the shops locked and then unlocked, each time asking for
  // the skill shop. Only the second visit may clear the dot of the lucky shop.
  const red = [false, true].map((isOpen) => {
    unlocked.mockReturnValue(isOpen);
    shops.show({ tabType: PanelType.SkillShopPanel });
    shops.hide();
    // Unlocked again before the dot is read, so that the result depends on whether the visit was
    // noted and not on the lock.
    unlocked.mockReturnValue(true);
    return ShopMarketUtil.isShopRed();
  });
  expect(red).toEqual([1, 0]);
});

test('whoever is led to a locked points shop first sees no goods and no refresh', () => {
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(15);
  // The new page has chosen at -1, and the locked shop at index 0 leaves it there. shopCode
  // becomes 0, which has neither goods nor a refresh cost.
  const { shop_list, resetBtn, free_time } = open(IntegrationShopPanel, { index: 0 }).view;
  expect([shop_list.numItems, resetBtn.visible, free_time.visible]).toEqual([0, false, false]);
});

test('the points shops open at the first that the player can reach; a locked one leads back', () => {
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(15);
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const page = open(IntegrationShopPanel);
  page.hide();
  // At level 15 index 4 opens as asked, null falls to index 1 as the first within reach, and 2
  // opens as asked. Index 0 needs level 22, so the page stays at 2 and rolls the only notice.
  const opened = [{ index: 4 }, null, { index: 2 }, { index: 0 }].map((data) => {
    page.show(data);
    page.hide();
    return page.view.shop_type_list.selectedIndex;
  });
  expect(opened).toEqual([4, 1, 2, 2]);
  expect(roll.mock.calls).toEqual([['雷霆商店角色等级达到22开启']]);
});
