/*
 * Tests the match window, the two season pages, the red dot and the greeting against the real
 * cache and proxy, with single server calls replaced by spies. The setup runs once and the cache
 * is shared, so what one test stores is still there for the next. The order therefore matters: the
 * red dot test counts on the 5 attempts from the setup, which the later tests overwrite.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { SGradeMatchDetailInfo, SGradeMatchPlayerInfo } from '#protocol/gradematch';
import { NetProxy } from '#protocol/NetProxy';
import { SRivalPlayerInfo } from '#protocol/pvp';
import { GComponent } from '#ui/parts/GComponent';
import { UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { openWidgets, press } from '../../../test/openWidgets';
import './screens';
import './transcendencygame';
import { Match } from './TranscendencyGameCache';
import { TranscendencyGameController } from './TranscendencyGameController';
import { TranscendencyKingGameView, TranscendencyRegularGameView } from './views/gameViews';
import { RegularGameMatchWindow } from './views/RegularGameMatchWindow';

const rival = record(SRivalPlayerInfo, {
  publicPlayer: record(SPublicPlayer, { entityId: new Identity(1, 1, 101, 7), name: '青岚' }),
});
const service = NetProxy.transcendency;
/**
 * Stands in for a service method and refuses at once: it calls the third argument, the failure
 * callback, with the caller as this and without code or text.
 */
const fail = (self: unknown, _done: unknown, failed: unknown): void => (failed as () => void).call(self);
let window: RegularGameMatchWindow;

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TranscendencyGame.bin', 'utf8'));
  vi.spyOn(UIMovieManager, 'get').mockReturnValue(Object.assign(new GComponent(), { play: vi.fn() }) as never);
  vi.spyOn(service, 'async_getPlayerGradeUpMatchInfo').mockReturnValue();
  Cache.formation = { teamsOf: () => [new Map()], getMainRoles: () => new Map() } as never;
  // Entering a fight goes straight to the real proxy method, so a refusal runs the proxy's own
  // handler.
  Cache.copy = {
    isInCopyByType: () => false,
    enterCopy: () => GameProxy.transcendencyGame.enterCopy(2301, rival),
  } as never;
  // Without this the result would depend on the hour at which the tests run, because nobody can
  // fight while results are settled.
  vi.spyOn(Cache.transcendencyGame, 'isSettling', 'get').mockReturnValue(false);
  Cache.transcendencyGame.onInfo(record(SGradeMatchPlayerInfo, { challenge: 5 }));
});
beforeEach(() => {
  window = new RegularGameMatchWindow();
  window.show();
});
/**
 * Reads the cached match and the visible page together, so a test fails if the two drift apart.
 */
const state = () => [Cache.transcendencyGame.match, window.view.c_matching.selectedPage];

test('a search that is refused or lost can be begun again', () => {
  vi.spyOn(service, 'async_challenge').mockImplementation(fail as never);
  press(window.view.btn_match);
  expect(state()).toEqual([Match.None, 'idle']);
  // no answer at all
  vi.spyOn(service, 'async_challenge').mockReturnValue();
  // Neither callback is ever called here, yet the window must be idle again right after the press.
  press(window.view.btn_match);
  expect(state()).toEqual([Match.None, 'idle']);
});

test('a fight that is refused leaves the way free for the next rival', () => {
  // The rival is delivered during the call itself, so any wait that follows comes from the client
  // and not from the server.
  vi.spyOn(service, 'async_challenge').mockImplementation(((self: unknown, done: () => void) =>
    (done as (rival: SRivalPlayerInfo) => void).call(self, rival)) as never);
  vi.spyOn(service, 'async_enterCopy').mockImplementation(fail as never);
  press(window.view.btn_match);
  // The rival is already known, but the search goes on showing until the timer has moved on by
  // 3100 ms; only then is he revealed.
  expect(state()).toEqual([Match.Seeking, 'matching']);
  timer.advance(3100);
  expect(state()).toEqual([Match.Found, 'rivalRevealed']);
  // The second press starts the fight. It reaches async_enterCopy, which refuses, and the proxy
  // sets the match back to None.
  press(window.view.btn_match);
  window.show();
  expect(state()).toEqual([Match.None, 'idle']);
});

test('both greet each other, whatever else was entered behind their fight', () => {
  // No window really opens; the spy only records the calls, and the second argument of the last
  // one is the panel.
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
  Object.assign(Cache.copy, { background: true });
  new TranscendencyGameController(ModuleType.TranscendencyGame).onEnter();
  expect(show.mock.lastCall?.[1]).toBe(PanelType.EmotionWIndow);
});

test('no red dot calls to a match while results are settled', () => {
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
  const game = Cache.transcendencyGame;
  expect(game.chanlengeRed()).toBe(5);
  // Only the settling changes and the 5 attempts remain, so the 0 can come from nothing else.
  vi.spyOn(game, 'isSettling', 'get').mockReturnValue(true);
  expect(game.chanlengeRed()).toBe(0);
});

test('victories count for the proofs until the last day of the season is over', () => {
  const clock = ClockManager.inst;
  clock.setServerDate(Date.now(), performance.now());
  Cache.transcendencyGame.onInfo(record(SGradeMatchPlayerInfo, { fewDay: 21 }));
  // In a season of 21 days, day 21 leaves 0 days, so endTime asks the clock for 0 + 1 days. The
  // end must be the coming midnight, not the one before the last day.
  expect(Cache.transcendencyGame.endTime).toBe(clock.todayZeroTimeStamp);
});

test('the page of the kings follows the season while it is open', () => {
  // The view is built without ViewManager, so its name and layer are set by hand.
  const view = new TranscendencyKingGameView(PackNameEnum.TranscendencyGame);
  view.viewName = 'TranscendencyKingGameView';
  view.setParent(LayerManager.UI_Popup);
  view.show();
  // onInfo stores the day and raises the event; the view is never shown again, so a changed page
  // proves that it listens.
  const onDay = (fewDay: number, grade: number) => {
    Cache.transcendencyGame.onInfo(
      record(SGradeMatchPlayerInfo, { fewDay, playerInfo: record(SGradeMatchDetailInfo, { grade }) }),
    );
    return view.view.c_king.selectedPage;
  };
  // With 21 days of which the last 3 belong to the kings, day 17 leaves 4 days and is too early,
  // while day 18 leaves 3 and begins the fights. Day 1 leaves 20, so the page must also go back.
  expect([onDay(17, 18), onDay(18, 18), onDay(1, 1)]).toEqual(['before', 'fighting', 'before']);
});

test('the page of the grade promises the next reward, and none at the top', () => {
  const view = new TranscendencyRegularGameView(PackNameEnum.TranscendencyGame);
  view.viewName = 'TranscendencyRegularGameView';
  view.setParent(LayerManager.UI_Popup);
  view.show();
  // The numbers after the grade are the first rewards that wait to be collected; without them the
  // list is empty.
  const at = (grade: number, ...firstReward: number[]) => {
    const playerInfo = record(SGradeMatchDetailInfo, { grade });
    Cache.transcendencyGame.onInfo(record(SGradeMatchPlayerInfo, { firstReward, playerInfo }));
    return view.view.txt_rewardTitle.text;
  };
  // Grade 20 still has a next reward to promise. Grade 21 is the top, but its own reward is
  // waiting, so the title names it as well.
  expect([at(20), at(21, 21)]).toEqual([expect.stringContaining('长明灯塔'), expect.stringContaining('长明灯塔')]);
  // The elements are evaluated from left to right, so numItems is read after at(21) has updated
  // the page. With nothing waiting at the top, the title says that the highest grade is reached
  // and the list is empty.
  expect([at(21), view.view.list_firstReachReward.numItems]).toEqual(['已达到最高段位', 0]);
});
