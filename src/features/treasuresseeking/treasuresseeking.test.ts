/*
 * Tests the lottery screen against the built UI package, with the clock moved by hand. The first
 * two tests share one prize grid and follow its animations; the others check the odds window and a
 * whole draw, from the click to the window with the prizes. Cache and grid are shared by all
 * tests, so each sets the lottery state it relies on.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GComponent } from '#engine/interface/GComponent';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SDrawReward, SItem, SItems } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import { Seeking } from '#rules/treasures/lottery';
import { ViewManager } from '#ui/ViewManager';
import { carry, openWidgets, owned } from '../../../test/openWidgets';
import './screens';
import './treasuresseeking';
import type { TreasureRewardItem, TreasureRewardList } from './views/TreasureRewardList';
import {
  type TreasureSeekRewardListItem,
  TreasureSeekRewardListWindow,
  TreasureSeekRewardWindow,
} from './views/TreasureSeekRewardWindow';
import { TreasuresSeekLuck } from './views/TreasuresSeekLuck';

let grid: TreasureRewardList;
// The package has to be added before createObject can build the grid from it, and the file must
// have been built beforehand.
beforeAll(async () => {
  await openWidgets();
  Cache.init();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TreasuresSeeking.bin', 'utf8'));
  grid = UIPackage.createObject('TreasuresSeeking', 'TreasureRewardList') as TreasureRewardList;
});

/** How many prizes can be seen after so many milliseconds, and whether the screen is still blocked. */
function seenAfter(...times: number[]): [number, boolean][] {
  // Shared by all the times given, so they count from the call and must rise. Steps of 10 ms let
  // timers that set other timers run in turn.
  let passed = 0;
  return times.map((time) => {
    for (; passed < time; passed += 10) timer.advance(10);
    const slots = Array.from({ length: 8 }, (_, i) => grid.getChild(`reward${i}`)!);
    return [slots.filter(({ visible }) => visible).length, Cache.treasureSeek.isPlayAnim];
  });
}

test('prizes go one after another and come back once the cube has turned', () => {
  grid.doAnim('Refresh');
  // The eighth prize goes at 140 ms. The first is back at 2660 and the last at 2800, 20 ms apart,
  // and only then is the screen free.
  expect(seenAfter(130, 140, 2650, 2660, 2790, 2800)).toEqual([
    [1, true],
    [0, true],
    [0, true],
    [1, true],
    [7, true],
    [8, false],
  ]);
  grid.doAnim('Rebuild');
  // Here the first prize is seen at once and all eight by 150 ms, but the screen stays blocked
  // until 160.
  expect(seenAfter(0, 130, 150, 160)).toEqual([
    [1, true],
    [7, true],
    [8, true],
    [8, false],
  ]);
});

test('the light stops at the prize and tells so; one that has no place in the box blocks nothing', () => {
  const told = vi.fn();
  Dispatcher.on(LocalEventName.TreasureAnimFinish, told, told);
  // The places run from 0 to 7, so 8 is the first without a slot. If it blocked the screen, no
  // light would ever stop to free it.
  grid.doAnim('StartTrea', 8);
  expect(Cache.treasureSeek.isPlayAnim).toBe(false);
  grid.doAnim('StartTrea', 5);
  // Waits 5 seconds at most and stops at the first call, so the lit slot is read just as the light
  // has come to rest.
  for (let i = 0; i < 500 && !told.mock.calls.length; i++) timer.advance(10);
  const lit = Array.from({ length: 8 }, (_, i) => grid.getChild<TreasureRewardItem>(`reward${i}`)!.view.c_state);
  expect(lit.findIndex(({ selectedPage }) => selectedPage === 'highlighted')).toBe(5);
  expect([told.mock.calls.length, Cache.treasureSeek.isPlayAnim]).toEqual([1, false]);
});

test('the chances are those of what is left in the box', () => {
  const lot = (id: number, remain: number): SItem => record(SItem, { id, num: 1, remain });
  // The window is opened without arguments, so the lottery must be chosen beforehand.
  Cache.treasureSeek.curType = Seeking.High;
  Cache.treasureSeek.lotterItem[Seeking.High] = record(SItems, {
    type: Seeking.High,
    remainItemNum: 8,
    itemGroup: { 1: lot(504001, 0), 2: lot(301002, 5), 3: lot(304202, 1), 4: lot(304202, 2) },
  });
  const odds = new TreasureSeekRewardListWindow();
  odds.show();
  const rows = odds.view.rewardList.children as TreasureSeekRewardListItem[];
  // Eight pieces are left. Item 301002 has 5 of them, 5 / 8 = 62.50%; the two lots of 304202 are
  // added up, 3 / 8 = 37.50%; the empty lot stays in the list with 0. The likeliest comes first.
  expect(rows.map(({ view }) => view.rate.text)).toEqual(['62.50%', '37.50%', '0.00%']);
});

test('prizes show once the light has stopped; drawn again, others of the same lottery take their place', () => {
  const page = new TreasuresSeekLuck(PackNameEnum.TreasuresSeeking);
  page.viewName = 'TreasuresSeekView';
  page.setParent(new GComponent());
  // The requests are replaced, so nothing goes to a server and the test itself decides when a draw
  // is answered.
  vi.spyOn(GameProxy.treasure, 'getAwardItems').mockReturnValue();
  const ask = vi.spyOn(GameProxy.treasure, 'draw').mockReturnValue();
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
  const { drawButtonsList } = Cache.treasureSeek.getCfgByType(Seeking.Luck)!;
  const ticket = drawButtonsList[1]!.id;
  carry(owned(ticket, 1));
  Cache.treasureSeek.lotterItem[Seeking.Luck] = record(SItems, { type: 1, remainItemNum: 9 });
  page.show();
  const won = [record(SDrawReward, { pos: 3, id: 110020001, num: 7 })];
  // Answers within the request itself, so the prizes are known before the click returns.
  ask.mockImplementationOnce(() => Dispatcher.raise(NetEventName.DrawSuc, won));
  page.view.fc_left_btn.event('click');
  // One request has gone out and the screen is blocked, but no window is open yet: it waits for
  // the light.
  expect([ask.mock.calls, Cache.treasureSeek.isPlayAnim, show.mock.calls]).toEqual([[[1, 1]], true, []]);
  const pass = (time: number): void => {
    for (let passed = 0; passed < time; passed += 10) timer.advance(10);
  };
  pass(5000);
  const items = (): unknown =>
    (show.mock.lastCall![2] as ItemData[]).map(({ itemId, itemAmount }) => [itemId, itemAmount]);
  // Item 110180001 isn't among the prizes raised; it is added after them, 10 for one prize here
  // and 20 for two below.
  expect(items()).toEqual([
    [110020001, 7],
    [110180001, 10],
  ]);
  Dispatcher.raise(NetEventName.DrawSuc, [...won, ...won]);
  // The second result isn't shown at once; it comes within the next 100 ms.
  expect(show).toHaveBeenCalledTimes(1);
  pass(100);
  expect(items()).toEqual([
    [110020001, 7],
    [110020001, 7],
    [110180001, 20],
  ]);
  // the other lottery asks five times as much
  Cache.treasureSeek.curType = Seeking.High;
  const prizes = new TreasureSeekRewardWindow();
  prizes.show([new ItemData(110020001, 7), new ItemData(110180001, 10)] as never);
  prizes.doAgain();
  // Drawing again repeats the last draw: the lottery on view is High by now, yet Luck is asked
  // for.
  expect(ask.mock.lastCall).toEqual([Seeking.Luck, 1]);
});
