/*
 * Calls two methods of the skin shop's window on plain objects, so no widgets are needed. One test
 * follows the question before a purchase, the other the tab chosen on opening.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { GameProxy } from '#net/GameProxy';
import { Alert, AlertType } from '#ui/views/Alert';
import { loadTables } from '../../../sandbox/game/loadTables';
import { LimitSkinShopView } from './LimitSkinShopView';

test('whoever lacks the hero of a skin is asked before he pays for it', () => {
  const [buySkin, getRoleByHeroId] = [vi.fn(), vi.fn()];
  Object.assign(GameProxy, { skinShop: { buySkin } });
  Object.assign(Cache, { player: { getRoleByHeroId } });
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  // The method gets an object with nothing but the skin as its this; a further field that buy
  // reads would have to be added here.
  const press = (): void => Reflect.apply(LimitSkinShopView.prototype['buy'], { skin: { id: 3, heroId: 7 } }, []);
  press();
  expect(buySkin).not.toHaveBeenCalled();
  asked.mock.lastCall![1]!.callBack!(AlertType.YES);
  expect(buySkin).toHaveBeenCalledExactlyOnceWith(3);
  // Now the hero is owned: the second press buys without a question, so questions stay at 1 and
  // purchases reach 2.
  getRoleByHeroId.mockReturnValue({});
  press();
  expect([asked.mock.calls.length, buySkin.mock.calls.length]).toEqual([1, 2]);
});

test('after a trial the shop offers the skin that was tried, and later the first one again', async () => {
  await loadTables();
  // Skin 3 was tried, which is the tab at index 2. The second call gives 0, so the first must have
  // used up the mark.
  Object.assign(Cache, { skinShop: { skinShopInfo: { skinInfo: { 1: false, 2: false, 3: false } }, tried: 3 } });
  const tabBtnList = { selectedIndex: -1 };
  const chosen = [1, 2].map(() => {
    Reflect.apply(LimitSkinShopView.prototype.updateAll, { view: { tabBtnList, timerText: {} } }, []);
    return tabBtnList.selectedIndex;
  });
  expect(chosen).toEqual([2, 0]);
});
