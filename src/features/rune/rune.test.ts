/*
 * Tests the rune windows on real widgets and the built interface package, with spies in place of
 * the calls that would reach the server or open another window. Runes are made by owned with their
 * rolled values as a JSON string, put into Cache.pack or handed to show, and then the texts, pages
 * and sent arguments are checked. The cache is shared by all tests here, so what one puts into the
 * pack is still there for the next.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SPlayerBagItemOper } from '#protocol/bag';
import { NetProxy } from '#protocol/NetProxy';
import { TPlayerRole } from '#protocol/playerrows';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { ViewManager } from '#ui/ViewManager';
import { ToolTipRune } from '#widgets/tooltips/ToolTipRune';
import { openWidgets, owned } from '../../../test/openWidgets';
import { PlayerProxy } from '../player/PlayerProxy';
import { RuneDressCell, RuneDressView, RuneSkillLinkCell } from './views/RuneDressView';
import { RuneLookupSkillView } from './views/RuneLookupSkillView';
import { RuneRecastView } from './views/RuneRecastView';
import { RuneRecastAttriCell, RuneRecastCell, RuneRecastSkillCell } from './views/recastRows';

/**
 * The extra values of an item travel as JSON text, so the tests write them as objects and turn
 * them into a string here.
 */
const extend = (extra: object): { extend: string } => ({ extend: JSON.stringify(extra) });
/**
 * A rune with one skill and two attributes, the base for the other cases. The second attribute,
 * 350, is in hundredths of a percent and shows as 3.5%.
 */
const rolled = { pos: 5, sk: [210011], atr: { attr: { 0: { 1: 120 }, 1: { 5: 350 } } } };

// The widgets have to be open before the package is added, and the row classes are offered before
// any test builds a window, so that lists create these rows and not plain components.
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Rune.bin', 'utf8'));
  const rows = [RuneDressCell, RuneSkillLinkCell, RuneRecastAttriCell, RuneRecastCell, RuneRecastSkillCell];
  UIExtensionManager.offer({ Rune: rows });
  Cache.role.money.sMoney = {};
  GameProxy.offer({ player: PlayerProxy });
});

test('a hero puts on the rune of the pressed row', () => {
  Cache.pack.itemPack.setbag([owned(205601, 1, extend(rolled)).data as never]);
  const window = new RuneDressView();
  window.show([record(TPlayerRole, { roleId: 7, heroId: 10505 }), 5] as never);
  const row = window.view.runeList.getChildAt(0) as RuneDressCell;
  expect(row.view.attriTxt.text).toBe('攻击: 120  暴击率: 3.5%  ');
  // The replaced call returns at once and sends nothing, but still records its arguments.
  const sent = vi.spyOn(NetProxy.equip, 'async_equip').mockReturnValue();
  row.view.dressBtn.event('click', {});
  expect(sent.mock.lastCall?.slice(3, 5)).toEqual([7, { 5: 205601 }]);
  // so does the button of the tool-tip that a press on its picture opens, also after news have moved the rows
  const tip = new ToolTipRune();
  // Taken before the row gets another rune, as an open tool-tip would hold them. The later press
  // must therefore still send 205601 and not 205501.
  const { itemData, extData } = row.view.baseItem;
  tip.show();
  tip.setToolTipData({ type: ToolTipTypeEnum.Rune, data: itemData, extData });
  row.setData(owned(205501));
  tip.view.dressBtn.event('click', {});
  // The first call came from the button of the row, so it is skipped.
  expect(sent.mock.calls.slice(1).map((call) => call[4])).toEqual([{ 5: 205601 }]);

  // as a link opens it
  window.show();
  Dispatcher.event(NetEventName.PackItemsUpdate);
  // Without a hero the list must stay empty even when news of the pack arrive, although the pack
  // still holds a rune.
  expect(window.view.runeList.data).toEqual([]);
});

// The first rune has no pending result and offers a plain recast. The second has one in psk and
// patr and an rc of 10, and must offer the lucky recast with the luck display off.
test.each([
  [{ ...rolled, rc: 7 }, 'beforeRecast', '重铸', 'yes'],
  [{ ...rolled, psk: [210013], patr: rolled.atr, rc: 10 }, 'luckRecast', '幸运重铸', 'no'],
])('%o: the window offers %s', (extra, page, title, hasLuck) => {
  const window = new RuneRecastView();
  window.show([owned(205601, 1, extend(extra)), undefined, 0] as never);
  const { btnCtrl, recastBtn, hasLuck: luck } = window.view;
  expect([btnCtrl.selectedPage, recastBtn.title, luck.selectedPage]).toEqual([page, title, hasLuck]);
});

test('a worn rune shows what it has become', () => {
  const worn = (extra: object) => owned(205601, 1, { bagType: 1007, ...extend(extra) });
  // Changes the pack as a message from the server would, without telling the windows; the test
  // sends the event itself.
  const change = (extra: object): void =>
    Cache.pack.change([record(SPlayerBagItemOper, { operType: 3, item: worn(extra).data as never })]);
  change(rolled);
  const window = new RuneRecastView();
  window.show([worn(rolled), record(TPlayerRole, { roleId: 7, heroId: 10505 }), 5] as never);
  // The window still holds the item it was opened with, so the new page can only appear if it
  // looks the rune up again in the cache.
  change({ ...rolled, psk: [210013], patr: rolled.atr });
  Dispatcher.event(NetEventName.PackHeroNotiUpdate);
  expect(window.view.btnCtrl.selectedPage).toBe('recasting');
});

test('the catalogue lists the skills of each grade, and the recast opens it', () => {
  // Replaced so that the press only records which window was asked for.
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const recast = new RuneRecastView();
  recast.show([owned(205601, 1, extend(rolled)), undefined, 0] as never);
  recast.view.lookupSkillBtn.event('click', {});
  expect(show).toHaveBeenLastCalledWith(ModuleType.Rune, PanelType.RuneLookupSkill);
  const window = new RuneLookupSkillView();
  window.show();
  expect(window.view.skillList.numItems).toBeGreaterThan(4);
});
