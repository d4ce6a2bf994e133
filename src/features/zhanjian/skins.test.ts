/*
 * Checks that the skin window acts on the skin that it shows, whatever was pressed or answered
 * before. Each test puts a map of skins and their stars into the Cache, opens the window and reads
 * its texts. Requests are caught by spies, so an answer comes only when a test calls the stored
 * callback.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SZhanJianInfo } from '#protocol/warship';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { carry, openGame, owned, press } from '../../../test/openWidgets';
import './screens';
import { ZhanJianSkinWindow } from './views/ZhanJianSkinWindow';

beforeAll(() => openGame(['ZhanJian']));

test('the button below a skin puts on that skin, not the one that was pressed before', () => {
  const change = vi.spyOn(GameProxy.zhanjian, 'changeZhanJianFashion').mockReturnValue();
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { fashionStarMap: { 7: 1, 8: 1 }, equipFashion: 7 });
  const window = new ZhanJianSkinWindow();
  window.show();
  const { btnRight, btnChange } = window.view;
  // The first press leads to skin 7, which is on and can be taken off; the second leads to 8,
  // which can be put on.
  press(btnRight);
  expect(btnChange.title).toBe('取消幻化');
  press(btnRight);
  press(btnChange);
  expect([btnChange.title, change.mock.lastCall?.[0]]).toEqual(['幻 化', 8]);
  // also when another one is activated late
  carry(owned(ZhanJianConfig.getFashionCfg(9, 1)!.itemId));
  // Skin 9 is requested, and the window goes back to 8 before the answer. The late callback must
  // not make 9 the target of the button.
  const activate = vi.spyOn(GameProxy.zhanjian, 'activeZhanJianFashion').mockReturnValue();
  press(btnRight);
  press(window.view.btnGo);
  press(window.view.btnLeft);
  activate.mock.lastCall![1]!();
  press(btnChange);
  expect(change.mock.lastCall?.[0]).toBe(8);
});

test('a press on a skin that is missing leaves the one that is shown', () => {
  vi.spyOn(notices, 'roll').mockReturnValue();
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { fashionStarMap: { 6: 1, 8: 1 }, equipFashion: 8 });
  const window = new ZhanJianSkinWindow();
  window.show();
  const { view } = window;
  // A skin's place in the list is its id less 6, so 7 is at index 1. Neither 7 nor 10 has stars,
  // and both leave the same name; only 8 brings another.
  const shown = [7, 10, 8].map((skin) => {
    view.skinList.selectedIndex = skin - 6;
    return [view.zjNameTxt.text, view.btnChange.title];
  });
  expect(shown).toEqual([
    ['曙光号·春汛', '取消幻化'],
    ['曙光号·春汛', '取消幻化'],
    ['惊雷号·夜市', '取消幻化'],
  ]);
});

test('a skin with all stars says what it gives', () => {
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { fashionStarMap: { 6: 5 } });
  const window = new ZhanJianSkinWindow();
  window.show();
  const { nameTxt, starDescTxt } = window.view;
  expect([nameTxt.text, starDescTxt.text]).toEqual(['5级效果', expect.stringContaining('生命')]);
});
