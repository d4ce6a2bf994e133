/*
 * Tries the windows and list cells of shops, renaming, recasting and limited offers on an opened
 * game, with the places where they would reach out (network, notices, tooltips) replaced by spies
 * as a case needs them. The packages and their screens are loaded once; after that each case
 * builds its own window or cell, presses or reads its widgets and compares the result. Nothing is
 * really bought: the question is what the page sends, shows or closes. Some spies stay on shared
 * objects after their case, so call counts have to be cleared or restored where they matter.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { copyShenjieExploreEventContentTable } from '#core/tables/t_copy_shenjie_explore_event_content';
import { discountGiftTable } from '#core/tables/t_discount_gift';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SGuild } from '#protocol/guild';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';
import { openGame, owned, press } from '../../test/openWidgets';

const PACKAGES = [
  'PlayerZone',
  'Guild',
  'Rune',
  'Welfare',
  'Shop',
  'ProphetPalace',
  'ShenJieExplore',
  'FiveStarHero',
  'HugeDiscountGift',
];

// The lower-case name of a package is also the folder of its feature: 'PlayerZone' loads
// ../features/playerzone/screens.ts. A new entry in PACKAGES therefore needs such a folder, or no
// case here can start.
beforeAll(async () => {
  await openGame(PACKAGES);
  for (const name of PACKAGES) await import(`../features/${name.toLowerCase()}/screens.ts`);
  Cache.player.renameCount = 9;
  vi.spyOn(Cache.guild, 'myGuildInfo', 'get').mockReturnValue(record(SGuild, { guildName: '灯会' }));
});
/**
 * A function, because the item tables can be relied on only after beforeAll, while the rows of
 * test.each are evaluated before it.
 */
const rune = (): ItemData => owned(ItemConfig.getItemsByType(ItemType.Equipment, RUNE)[0]!.id);

test.each([
  ['a new name', '../features/playerzone/views/PlayerZoneRenameWindow', 'btn_confirm', 'input_newName', null],
  ['a new name for the guild', '../features/guild/views/editWindows#GuildEditView', 'okBtn', 'nameInput', null],
  ['a recast', '../features/rune/views/RuneRecastView', 'recastBtn', '', () => [rune()]],
])('whether %s can be paid is left to the server, which knows the purse', async (_what, place, button, input, data) => {
  // The class is named after '#', or else by the last part of the path:
  // '…/editWindows#GuildEditView' gives GuildEditView, and '…/views/RuneRecastView' gives
  // RuneRecastView.
  const [file = '', name = file.split('/').at(-1)!] = place.split('#');
  const views = (await import(file)) as Record<string, new () => BaseGUIView>;
  const window = new views[name]!();
  window.show((data?.() ?? null) as never);
  const parts = window.view as unknown as Record<string, GButton & { text: string }>;
  if (input) parts[input]!.text = '远灯';
  const [short, send] = [vi.spyOn(notices, 'short').mockReturnValue(), vi.spyOn(Network, 'send').mockReturnValue()];
  // The spy on Network.send may still hold calls from an earlier row, and exactly one is expected
  // from this press.
  send.mockClear();
  press(parts[button]!);
  // No notice and one message: the page must not turn the player away by its own reckoning of the
  // price, however poor he is.
  expect([short.mock.calls.length, send.mock.calls.length]).toEqual([0, 1]);
});

// The rows of goods are fetched by functions for the same reason as the rune above. The last row
// needs an event with both items and a cost, since one without either has nothing to sell.
test.each([
  ['Welfare', 'HolyFeatherShopItem', 'baseItem', () => ShopConfig.getSellsByCode(ShopCode.HolyFeather)[0]],
  ['Welfare', 'HolyFeatherShopItem', 'equipItem', () => ShopConfig.getSellsByCode(ShopCode.HolyFeather).at(-1)],
  ['Shop', 'ShopGodEquipItem', 'baseItem', () => ShopConfig.getSellsByCode(ShopCode.GodEquip)[0]],
  ['ProphetPalace', 'ProphetShopItem', 'baseItem', () => ShopConfig.getSellsByCode(ShopCode.Prophet)[0]],
  [
    'ShenJieExplore',
    'ShenJieExploreShopItem',
    'baseItem',
    () => ({ row: copyShenjieExploreEventContentTable.all().find(({ items, cost }) => items && cost), isSold: false }),
  ],
])('in %s %s a press on the %s describes the goods and buys nothing', (pkg, component, part, row) => {
  const cell = UIPackage.createObject(pkg, component) as ListRenderer<unknown>;
  cell.setData(row());
  const described = vi.spyOn(ToolTipManager, 'show').mockReturnValue(undefined);
  // Stands in for the event of a click. The handler on the picture has to set stopped, otherwise
  // the cell around it would take the same click as well.
  const press = { stopped: false };
  const picture = cell.getChild(part)!;
  picture.event('click', press);
  expect([picture.touchable, press.stopped, described.mock.calls.length]).toEqual([true, true, 1]);
  described.mockRestore();
});

test('holy feathers buy no more than the month still allows', async () => {
  const { HolyFeatherShopBuyWindow } = await import('../features/welfare/views/HolyFeatherShop');
  const cfg = ShopConfig.getSellsByCode(ShopCode.HolyFeather).find(({ limit }) => limit === 2)!;
  // The sell allows 2 a month, and the first look at the count finds 1 bought. So 2 - 1 = 1 is
  // left, which has to win over the max of 9 that is handed to the window.
  vi.spyOn(ShopMarketUtil, 'getShopSellBuyNumByShopCodeAndSellId').mockReturnValueOnce(1);
  const window = new HolyFeatherShopBuyWindow();
  window.show({ cfg, max: 9 });
  expect([window.view.numberInput.max, window.view.txt_purchaseLimit.text]).toEqual([
    1,
    expect.stringContaining('1/2'),
  ]);
  window.hide();
});

test.each([
  ['../features/fivestarhero/views/FiveStarHeroModule', 0],
  ['../features/hugediscountgift/HugeDiscountGiftWindow', 0],
  ['../features/hugediscountgift/HugeDiscountGiftWindow', 60],
])('a press beside %s closes it only if its packs are still sold later: for %i minutes', async (file, minutes) => {
  const [row] = discountGiftTable.all();
  // With 0 minutes the pack is gone once the window closes, so a press beside it must leave the
  // window open; with 60 it is still sold later, and the press closes it.
  vi.spyOn(row!, 'minutes', 'get').mockReturnValue(minutes);
  const offer = { row, gift: { buyTimes: 1, endTime: Date.now() + 60_000 } } as never;
  vi.spyOn(Cache.hugeDiscountGift, 'offers', 'get').mockReturnValue([offer]);
  vi.spyOn(Network, 'send').mockReturnValue();
  const views = (await import(file)) as Record<string, new () => BaseGUIView>;
  const window = new views[file.split('/').at(-1)!]!();
  window.show();
  // Tweens and the timer are moved by hand, as no real time passes between showing the window and
  // pressing.
  Tween.advance(400);
  timer.advance(400);
  // The point 5, 5 lies in the corner of the stage, beside the window.
  stage.pointer('down', 5, 5);
  stage.pointer('up', 5, 5);
  expect(window.isShow).toBe(!minutes);
  window.hide();
  // the next case presses the same place, and is no second tap
  timer.advance(300);
});

test('of several packs the one that is gone with the window is shown first', async () => {
  const { HugeDiscountGiftWindow } = await import('../features/hugediscountgift/HugeDiscountGiftWindow');
  const offers = [5, 6].map((id) => ({ row: discountGiftTable.get(id), gift: { buyTimes: 0, beginTime: Date.now() } }));
  vi.spyOn(Cache.hugeDiscountGift, 'offers', 'get').mockReturnValue(offers as never);
  vi.spyOn(Network, 'send').mockReturnValue();
  const window = new HugeDiscountGiftWindow();
  window.show();
  // The expected words say that nothing can be bought any more after the window is closed, so they
  // show which of the two packs came first.
  expect(window.view.txt_endTime.text).toContain('关闭界面将不可再购买');
  window.hide();
});
