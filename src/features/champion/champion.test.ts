/*
 * Plays the three cups from server to screen: a sandbox world answers the RPC calls of one player,
 * the caches take the answers, and the assertions read texts, buttons and controllers of the real
 * views. All tests share that world, the player and the global Cache, and the times they set run
 * from early in a week to later ones, so their order matters. Answers arrive synchronously, which
 * is why a test can request something and check the cache on the next line. The bare imports of
 * the cup modules are needed for their registrations.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import type { GTextField } from '#engine/interface/GTextField';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SGuessResult, SMyRace, SPlayerRankInfo, SRivalPlayerInfo } from '#protocol/pvp';
import {
  RPC_Champion_Proxy,
  RPC_PeakChampion_Proxy,
  RPC_WeekChampion_Proxy,
  SWeekChampionInfo,
} from '#protocol/tournament';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import type { BaseTabView } from '#ui/views/BaseTabView';
import { LayerManager } from '#ui/views/LayerManager';
import { identityOf } from '../../../sandbox/game/people/player';
import { joinArena } from '../../../sandbox/game/ranks/arenaRanks';
import { DAY, HOUR, lastOf, weekOf, ZONE } from '../../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { answerBy, openWidgets, press } from '../../../test/openWidgets';
import './champion';
import './peakScreens';
import './screens';
import './weekScreens';
import { StageStatus } from './CupCache';
import { ChampionController, PeakChampionController } from './controllers';
import { champion, peakChampion, weekChampion } from './cups';
import { Champion32Panel } from './views/brackets';
import { ChampionGuessPanel } from './views/ChampionGuessPanel';
import { ChampionKnockoutPanel } from './views/ChampionKnockoutPanel';
import { ChampionModule, type ChampionRoundItem } from './views/ChampionModule';
import { ChampionMyPanel } from './views/ChampionMyPanel';
import type { ChampionVSLeftItem } from './views/cards';
import { ChampionEntranceModule, WeekChampionEntranceModule } from './views/entrances';
import { ChampionGuessWindow } from './views/guessWindows';
import { PeakChampionEntranceView } from './views/PeakChampionEntranceView';
import { PeakChampionGuessView } from './views/PeakChampionGuessView';
import { PeakChampionFinalView, PeakChampionPromotionView } from './views/peakBrackets';
import { PeakChampionRaceWindow } from './views/peakRace';
import { ChampionRankPanel, type ChampionRankRoleItem, ChampionRankWindow } from './views/ranks';
import { type ChampionRewardItem, ChampionRewardWindow, ChampionTipWindow } from './views/sideWindows';

let place: TestWorld;
let player: Caller;
/**
 * The week after the current one, so that every offset given to at() lies ahead of the real clock.
 */
const monday = weekOf(Date.now()) + 7 * DAY;
/**
 * Moves the world to an offset from that Monday, lets it catch up, then fetches the state of the
 * server's cup. The other two cups aren't fetched here, so a test about them has to ask for
 * itself.
 */
const at = (time: number): void => {
  place.conditions.clockAhead = monday + time - Date.now();
  place.world.live(1);
  GameProxy.champion.getChampionInfo();
};

/**
 * Shows a tab without the module that would hold it. The component name and the parent are
 * therefore set by hand, before show().
 */
function open<T extends BaseTabView>(View: new () => T, component: string): T {
  const tab = new View();
  tab.viewName = component;
  tab.setParent(LayerManager.UI_Popup);
  tab.show();
  return tab;
}

beforeAll(async () => {
  await openWidgets();
  for (const name of ['Champion', 'WeekChampion', 'PeakChampion'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  // getTimezoneOffset() counts minutes and is negative east of Greenwich. On a machine at UTC
  // distime is just ZONE; at UTC+2 the offset is -120, so 7,200,000 ms are taken off. Expected
  // dates thus don't depend on where the tests run.
  ClockManager.distime = ZONE + new Date().getTimezoneOffset() * 60_000;
  place = await testWorld();
  player = place.join('Ann');
  place.world.act(() => joinArena(player.session));
  // A getter that reads the world's time on every access, so the client's clock follows each later
  // change of clockAhead.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => place.world.now);
  // From here on the calls of all three cups are answered for this player. It has to come before
  // the first at(), which already asks for the state of a cup.
  answerBy(player, [RPC_Champion_Proxy, RPC_WeekChampion_Proxy, RPC_PeakChampion_Proxy]);
  Cache.role.entityId = identityOf(player.session);
  Cache.formation = { teamsOf: () => [] } as never;
  Cache.handup = { isShowHandupAlert: false } as never;
  new ChampionController(ModuleType.Champion).start();
});
afterAll(() => place.close());

test('a bet from the tab to the balance', () => {
  at(2 * HOUR);
  // With showView silenced, the module can be shown without opening further views; the tab under
  // test is opened directly below.
  const shown = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
  new ChampionModule().show();
  const tab = open(ChampionGuessPanel, 'ChampionGuessPanel');
  expect(tab.view.txt_coin.text).toBe('60');
  // The odds are drawn by the world, so only their form is fixed: from 1.00 to 4.99, with two
  // decimals.
  expect(tab.view.txt_rate0.text).toMatch(/^赔率：[1-4]\.\d\d$/);
  expect(Cache.champion.coin).toBe(60);
  const isOffered = (): boolean => !tab.view.btn_guess0.grayed && !tab.view.btn_guess1.grayed;
  // Both stages are entered by hand with the same end time. Guess comes last on purpose: it leaves
  // the cache in the stage in which the bet below can be placed.
  const offered = [StageStatus.Fight, StageStatus.Guess].map((stage) => {
    Cache.champion.enter(stage, Cache.champion.stageInfo!.endTime);
    return isOffered();
  });
  expect(offered).toEqual([false, true]);
  // Filled inside the callback and read after it, which works only because the answer comes before
  // getGuessInfo() returns.
  let asked: { playerInfo: SRivalPlayerInfo } | undefined;
  GameProxy.champion.getGuessInfo((sGuess) => {
    asked = { playerInfo: sGuess.fInfo };
    const window = new ChampionGuessWindow();
    window.show({ sGuess, playerInfo: sGuess.fInfo });
    expect(window.view.txt_tip2.text).toMatch(/猜中可能赢得[\d.]+竞猜币/);
    window.view.btn_ok.event('click', {});
  });
  // The window was confirmed with its preset stake of 10, so 60 coins become 50. The same 10 is
  // booked under the sign of the player backed, and since he is the left one, the left button
  // changes its title.
  expect(Cache.champion.coin).toBe(50);
  expect(Cache.champion.myOdd).toEqual({ [asked!.playerInfo.publicPlayer.entityId.sign]: 10 });
  expect([tab.view.btn_guess0, tab.view.btn_guess1].map(({ title }) => title)).toEqual(['已支持 10', '支持右方']);
  shown.mockRestore();
});

// An update that shows the same two players leaves the window open, even as a new object, so the
// players are compared and not the reference. Once the second player is another one, the question
// no longer fits and the window closes.
test('a question about a bet goes with its match', () => {
  at(2 * HOUR);
  const window = new ChampionGuessWindow();
  GameProxy.champion.getGuessInfo((sGuess) => {
    window.show({ sGuess, playerInfo: sGuess.fInfo });
    // the fight begins
    Dispatcher.raise(NetEventName.ChampionGuessInfoUpdate, { ...sGuess });
    expect(window.isShow).toBe(true);
    Dispatcher.raise(NetEventName.ChampionGuessInfoUpdate, { ...sGuess, sInfo: record(SRivalPlayerInfo, {}) });
    expect(window.isShow).toBe(false);
  });
  // The checks sit in a callback. Without this count the test would also pass if the callback
  // never ran.
  expect.assertions(2);
});

test('every screen shows the cup as it stands', () => {
  at(4 * DAY);
  for (const View of [ChampionRankWindow, ChampionRewardWindow, ChampionTipWindow, ChampionEntranceModule])
    new View().show();
  const { myItem } = open(ChampionRankPanel, 'ChampionRankPanel').view;
  expect(myItem.view.txt_score.text).toMatch(/\d/);
  const { c_stage, btn_final } = open(ChampionKnockoutPanel, 'ChampionKnockoutPanel').view;
  btn_final.event('click', {});
  expect(c_stage.selectedPage).toBe('final');
  const own = open(ChampionMyPanel, 'ChampionMyPanel').view;
  expect(own.c_status.selectedPage).toBe('race');
  // Whether the player is still in depends on how the world has played, so the expected text is
  // chosen by the cache: a line about the round he failed to reach, or nothing.
  expect(own.txt_failureTip.text).toMatch(Cache.champion.isFail ? /^晋级.+失败$/ : /^$/);
  // Created by package and component name, as the engine does it. The instance check proves that
  // importing the screens has tied the class to the component.
  const panel = UIPackage.createObject('Champion', 'Champion32Panel') as unknown as Champion32Panel;
  expect(panel).toBeInstanceOf(Champion32Panel);
  panel.updateAll();
  // The text compared with is the one for an empty seat, so any other text means that a player has
  // been filled in.
  expect(panel.view.nameItem_8_1.getChild<GTextField>('txt_name')!.text).not.toBe('虚位以待');
  expect(panel.view.btn_left.enabled).toBe(false);
});

// Runs once for each cup, with the name of the cup in the title.
test.each([champion, weekChampion, peakChampion])('the rewards of a cup leave no place out: $name', (cup) => {
  const window = new ChampionRewardWindow(cup);
  window.show();
  const rows = window.view.list_reward.children as ChampionRewardItem[];
  // The first three places are pages of the controller c_rank, while later ones use the page
  // 'number' and write the place as text. Reading whichever applies gives one list in which a gap
  // would show: after 'third' come '4' and '5-8'.
  const places = rows.map(({ view: { c_rank, txt_rank } }) =>
    c_rank.selectedPage === 'number' ? txt_rank.text : c_rank.selectedPage,
  );
  expect(places.slice(0, 5)).toEqual(['first', 'second', 'third', '4', '5-8']);
});

test('one of the three best of the weekly cup is done when he has liked the others', () => {
  // This is the cache of the weekly cup; inside this test it hides the imported cup of the same
  // name.
  const { weekChampion } = Cache;
  const best = [1, 2].map((id) => new Identity(1, 1, 1, 1000 + id));
  // The player himself comes first, followed by the two others. The positions in the results of
  // liking() follow this order.
  const playerInfo = [Cache.role.entityId, ...best].map((entityId) =>
    record(SPlayerRankInfo, { miniPlayer: record(SMiniPlayer, { entityId }) }),
  );
  weekChampion.championInfo = record(SWeekChampionInfo, { playerInfo });
  // Returns whether a like is still possible, then for each of the three whether he is not yet
  // liked. With one like given this is true, true, false, true. With both given all four are
  // false: the player's own entry then counts as liked too.
  const liking = (liked: Identity[]): boolean[] => {
    weekChampion.updateMyLikeInfo(liked);
    return [weekChampion.isCanLike, ...playerInfo.map(({ miniPlayer }) => !weekChampion.isLiked(miniPlayer.entityId))];
  };
  expect(liking([best[0]!])).toEqual([true, true, false, true]);
  // Builds a row for the player's own entry, whom he can't like. It is tried while one like is
  // still open, before the second call of liking() ends that state.
  const canPress = (component: string): boolean => {
    const row = UIPackage.createObject('WeekChampion', component) as unknown as ChampionRankRoleItem;
    row.setData(playerInfo[0]!);
    return row.view.btn_like.enabled;
  };
  // the list tells why not, the entrance doesn't offer it
  expect([canPress('WeekChampionRankRoleItem'), canPress('WeekChampionTopPlayerItem')]).toEqual([true, false]);
  expect(liking(best)).toEqual([false, false, false, false]);
});

/** How a player's card marks him. */
const resultOf = (card: unknown): string =>
  (card as ChampionVSLeftItem).view.playerItem.getController('c_result')!.selectedPage;

test('whoever has looked on until the end sees that he is the champion', () => {
  // An hour before the end the fights are still on. Moving on from there, instead of starting at
  // the end, covers the player who keeps looking.
  at(5.5 * DAY - HOUR);
  expect(Cache.champion.stageStatus).toBe(StageStatus.Fight);
  at(5.5 * DAY);
  // The cache outlives each test, so a defeat noted earlier would otherwise decide what the tab
  // shows.
  Cache.champion.isFail = false;
  // The player is side 2 and status names side 2 as the winner, so he has won.
  const race = record(SMyRace, { force: 2, round: 11, status: 2, videoId: 1 });
  // Replaces the whole proxy method, so the race goes straight to the tab and the cache doesn't
  // take it in.
  const asked = vi.spyOn(GameProxy.champion, 'getMyRace').mockImplementation((done) => done?.(race));
  const { vsLeftItem, btn_view } = open(ChampionMyPanel, 'ChampionMyPanel').view;
  expect(resultOf(vsLeftItem)).toBe('won');
  expect(btn_view.visible).toBe(true);
  asked.mockRestore();
});

test('whoever has bet on two cups that end a round together reads both results, and in which cup', () => {
  Object.assign(Cache, { story: { isPlayStory: true }, copy: { copyId: 0 } });
  const ground = vi.spyOn(ViewManager, 'ground', 'get').mockReturnValue(ModuleType.Home);
  const shown = vi.spyOn(Alert, 'show');
  // Reads the calls anew each time, so it lists the titles of all alerts shown up to that moment,
  // in order.
  const titles = (): unknown[] => shown.mock.calls.map(([, options]) => options?.titleName);
  // Both controllers get the same module type, yet the titles differ: the title comes from the cup
  // that each constructor passes on. The brackets reach a method that isn't public.
  for (const Controller of [PeakChampionController, ChampionController])
    new Controller(ModuleType.PeakChampion)['onGuessResult'](record(SGuessResult, { coin: 1446 }));
  timer.advance(1000);
  // Only the first result is up although both have arrived. The second follows after the first
  // alert has been answered and more time has passed.
  expect(titles()).toEqual(['巅峰决赛']);
  press(Alert.instance!.view.btn_2);
  for (let i = 0; i < 3; i++) timer.advance(500);
  expect(titles()).toEqual(['巅峰决赛', '竞技决赛']);
  for (const spy of [ground, shown]) spy.mockRestore();
});

test('whoever is out reads in which round, and sees that he has lost, also while others fight', () => {
  // Holds the stage at Fight whatever the world's clock says, because the defeat has to show while
  // the others still play.
  const stage = vi.spyOn(Cache.champion, 'stageStatus', 'get').mockReturnValue(StageStatus.Fight);
  // Side 1 with side 2 as the winner: a defeat.
  const lost = record(SMyRace, { force: 1, round: 9, status: 2, videoId: 1 });
  // Replaced one layer lower than in the test before, so the proxy's own getMyRace() still runs
  // and hands round 9 to the cache. This holds for one call only.
  vi.spyOn(RPC_Champion_Proxy, 'async_getMyRace').mockImplementationOnce((self, done) =>
    done?.call(self, lost, undefined as never),
  );
  const { txt_failureTip, vsLeftItem } = open(ChampionMyPanel, 'ChampionMyPanel').view;
  expect(txt_failureTip.text).toBe('晋级4强赛失败');
  expect(resultOf(vsLeftItem)).toBe('lost');
  stage.mockRestore();
  // The event carries the round. Round 9 stood for the last 4; two rounds earlier the field is
  // four times as large, so round 7 gives 16.
  Dispatcher.raise(NetEventName.ChampionMyRaceFail, 7);
  expect(txt_failureTip.text).toBe('晋级16强赛失败');
});

test('the weekly and the peak cup show their own brackets, in their own panels', () => {
  // 12.7 hours is 12:42. The countdown below runs to 13:00, which leaves 18 minutes, or 17 and
  // some seconds once the clock has ticked on.
  at(6 * DAY + 12.7 * HOUR);
  GameProxy.weekChampion.getChampionInfo();
  const bracket = UIPackage.createObject('WeekChampion', 'WeekChampion64Panel') as unknown as Champion32Panel;
  bracket.updateAll();
  expect(bracket.cup.name).toBe('WeekChampion');
  expect(bracket.view.nameItem_8_1.getChild<GTextField>('txt_name')!.text).not.toBe('虚位以待');
  const round = UIPackage.createObject('WeekChampion', 'WeekChampionRoundItem') as unknown as ChampionRoundItem;
  round.updateAll(PanelType.WeekChampionGuessPanel);
  expect(round.view.txt_round.text).toBe('16强赛');
  const door = new WeekChampionEntranceModule();
  door.show();
  expect(door.view.txt_lefttime.text).toMatch(/^（剩余时间：00:1[78]:\d\d）$/);
  // From here 6 days and 23 hours lead to day 13, 12:00, which is noon on day 6 of the following
  // week.
  at(6 * DAY + 13 * HOUR);
  door.updateAll();
  expect(door.view.txt_lefttime.text).toBe('（距离开始：6天23小时00分）');
  const { text: days } = door.view.txt_time;
  // Still before that same start, so the cup reads as over and the dates must equal those read on
  // day 6.
  at(12 * DAY + 18 * HOUR);
  door.updateAll();
  expect([door.view.txt_stage.text, door.view.txt_time.text]).toEqual(['周冠军赛已结束', days]);

  // Seasons of the peak cup last 28 days, counted from the week of time zero. This is the start of
  // the next one, and 15 days into it the cup has ended.
  const season = lastOf(place.world.now, 28 * DAY, weekOf(0)) + 28 * DAY;
  place.conditions.clockAhead = season + 15 * DAY - Date.now();
  GameProxy.peakChampion.getChampionInfo();
  expect(Cache.peakChampion.getCurrentStageName()).toBe('已结束');
  const bets = open(PeakChampionGuessView, 'PeakChampionGuessView').view;
  const { selectedPage } = bets.c_status;
  // After the end the tab still shows a match with names, but no countdown.
  expect([selectedPage, bets.txt_name0.text === '', bets.timerText.visible]).toEqual(['running', false, false]);
  open(PeakChampionPromotionView, 'PeakChampionPromotionView');
  const { view } = open(PeakChampionFinalView, 'PeakChampionFinalView');
  expect(view.list_num.numItems).toBe(8);
  view.c_stage.selectedPage = 'final';
  expect(view.btn_right.enabled).toBe(true);
  expect(view.playerItem_winner.getChild<GTextField>('txt_name')!.text).not.toBe('');
  // Either finalist may have won, so it is enough that one of the two lines is lit.
  expect([view.line_2_1.visible, view.line_2_2.visible]).toContain(true);
  const entrance = new PeakChampionEntranceView();
  entrance.show();
  const number = Number(entrance.view.txt_num.text);
  // the next season begins with the page open
  place.conditions.clockAhead += 13 * DAY + HOUR;
  // 15 days plus 13 days and an hour is one hour into the next season. Nothing redraws the
  // entrance by hand, so it has to react to the fetched state and raise its number by one.
  place.world.live(1);
  GameProxy.peakChampion.getChampionInfo();
  expect(entrance.view.txt_num.text).toBe(String(number + 1));
});

test('the window with the player’s peak race is told of its replay when the fights begin', () => {
  const window = new PeakChampionRaceWindow();
  window.show();
  // Set up after show(), so that only a request caused by the new stage is counted. The real
  // method still runs.
  const asked = vi.spyOn(GameProxy.peakChampion, 'getMyRace');
  Cache.peakChampion.enter(StageStatus.Fight, 0);
  expect(asked).toHaveBeenCalledOnce();
  asked.mockRestore();
  window.hide();
});
