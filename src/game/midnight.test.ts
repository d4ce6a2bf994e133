/*
 * Lets the world's clock run over a midnight, or over the start of a new match, while a screen is
 * open, and checks that what is shown follows without being opened again. The tests share one
 * world and mostly one player. The first relies on the clock as beforeAll has set it; most later
 * ones move conditions.clockAhead by the distance from world.now to the moment they need, call
 * world.live so that the world catches up, and only then sign in. One test leaves the clock alone
 * and changes what the player owns instead.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { root } from '#engine/interface/GRoot';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { ActivityType } from '#rules/activities/ActivityType';
import { VOUCHER } from '#rules/copies/voyages';
import { MoneyId } from '#rules/player/MoneyId';
import { ViewManager } from '#ui/ViewManager';
import type { BaseTabModule } from '#ui/views/BaseTabModule';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { findRun } from '../../sandbox/game/goods/activities';
import { give } from '../../sandbox/game/goods/bag';
import { setVip } from '../../sandbox/game/people/player';
import { DAY, dayOf, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { shownIn } from '../../test/openWidgets';
import { loadPage, pass, reconnect, signIn, slow } from '../../test/page';
import type { ChampionGuessPanel } from '../features/champion/views/ChampionGuessPanel';
import type { ChampionKnockoutPanel } from '../features/champion/views/ChampionKnockoutPanel';
import type { ChampionMyPanel } from '../features/champion/views/ChampionMyPanel';

/**
 * Tests begin this many milliseconds, ten seconds, ahead of the moment they are about.
 */
const BEFORE = 10_000;
let place: TestWorld;
let player: Caller;
async function wakeUp(after: number): Promise<void> {
  // The timers run in one synchronous go, so no promise gets its turn between them, unlike with
  // pass. The page finds itself past midnight before it has heard anything, and only then does the
  // line come back, slowly.
  vi.advanceTimersByTime(after);
  place.world.live(1);
  slow(() => 300);
  await reconnect();
  slow(() => 0);
  await pass(2000);
}
beforeAll(async () => {
  await loadPage();
  // Fourteen days after the start of this week is the start of a week too, so the first midnight
  // is also the change from one weekly cup to the next.
  place = await testWorld(weekOf(Date.now()) + 14 * DAY - BEFORE);
  player = place.grown('anna', 80);
});

test('the open tab of the weekly cup makes room for the next one at midnight; its races can be seen until then', async () => {
  await signIn(player);
  const open = async (tab: PanelType): Promise<() => string | undefined> => {
    ViewManager.showView(ModuleType.WeekChampion, tab);
    await pass(1000);
    // The panel is looked up at each call, so the state is that of the panel open at that moment
    // and not of the one opened first.
    return () => {
      const { curPanel } = ViewManager.getView(ModuleType.WeekChampion) as unknown as BaseTabModule;
      return (curPanel as unknown as ChampionKnockoutPanel | ChampionMyPanel).view.c_status.selectedPage;
    };
  };
  const state = await open(PanelType.WeekChampionKnockoutPanel);
  expect(state()).toBe('over');
  // One second has gone by since the tab was opened, so this ends about three seconds after
  // midnight.
  await pass(BEFORE + 2000);
  expect(state()).toBe('closed');
  expect((await open(PanelType.WeekChampionMyPanel))()).toBe('absent');
});

test.each([
  ['page', pass],
  ['page that was asleep and has lost its line', wakeUp],
])('after midnight the dot of a %s calls again to the best of the weekly cup, and to lend a hero', async (_, live) => {
  const { conditions, world } = place;
  // Moves the world to ten seconds before its next midnight: at 15:00:00 it adds 8 hours, 59
  // minutes and 50 seconds.
  conditions.clockAhead += dayOf(world.now) + DAY - BEFORE - world.now;
  world.live(1);
  await signIn(player);
  const dots = (): number[] =>
    [RedTip.WeekChampionRed, RedTip.TrailSupport].map((place) => RedTipManager.instance.getNum(place));
  // Both dots must go out first, or their being lit after midnight would prove nothing: each of
  // the best is liked and a hero is lent.
  for (const { miniPlayer } of Cache.weekChampion.championInfo!.playerInfo)
    GameProxy.weekChampion.like(miniPlayer.entityId);
  GameProxy.trail.support(Cache.player.roles[0]!.roleId);
  await pass(1000);
  expect(dots()).toEqual([0, 0]);
  await live(BEFORE);
  expect(dots()).toEqual([1, 1]);
});

test('whoever looks at the final room of a cup at midnight still sees it', async () => {
  const { conditions, world } = place;
  // Day 12 from the start of this week lies in the next one, so the clock moves forward by more
  // than four days whatever the day is now.
  conditions.clockAhead += weekOf(world.now) + 12 * DAY - BEFORE - world.now;
  world.live(1);
  await signIn(player);
  ViewManager.showView(ModuleType.Champion, PanelType.ChampionKnockoutPanel);
  await pass(1000);
  const { curPanel } = ViewManager.getView(ModuleType.Champion) as unknown as BaseTabModule;
  const { c_stage } = (curPanel as unknown as ChampionKnockoutPanel).view;
  // Chosen by hand, as a player would. News that comes at midnight must not set the stage back.
  c_stage.selectedIndex = 1;
  await pass(BEFORE + 2000);
  expect(c_stage.selectedIndex).toBe(1);
});

test('an open tab for bets has the next match without asking, and no bet on it yet', async () => {
  const { conditions, world } = place;
  // Two minutes past noon on the seventh day of the week. The step of three and a half minutes
  // below leads to about 12:05:30, when the next match is on.
  conditions.clockAhead += weekOf(world.now) + 6 * DAY + 12 * HOUR + 2 * MINUTE - world.now;
  world.live(1);
  await signIn(player);
  ViewManager.showView(ModuleType.WeekChampion, PanelType.WeekChampionGuessPanel);
  await pass(1000);
  const match = (): string => {
    const { curPanel } = ViewManager.getView(ModuleType.WeekChampion) as unknown as BaseTabModule;
    const { txt_name0, txt_name1 } = (curPanel as unknown as ChampionGuessPanel).view;
    return txt_name0.text + txt_name1.text;
  };
  const first = match();
  GameProxy.weekChampion.getGuessInfo(({ fInfo }) => GameProxy.weekChampion.guess(fInfo.publicPlayer.entityId, 10));
  await pass(1000);
  expect(Object.values(Cache.weekChampion.myOdd)).toEqual([10]);
  // Watched only from here on, after the test's own request. The new match has to arrive by a
  // push, so no further call is allowed.
  const asked = vi.spyOn(GameProxy.weekChampion, 'getGuessInfo');
  conditions.clockAhead += 3.5 * MINUTE;
  world.live(1);
  await pass(1000);
  expect(first).not.toBe('');
  expect(match()).not.toBe(first);
  expect(Cache.weekChampion.myOdd).toEqual({});
  expect(asked).not.toHaveBeenCalled();
});

test.each([
  [ModuleType.ShopMarket, PanelType.PropertyShopPanel, 'sell_limit'],
  [ModuleType.TianJie, null, 'txt_buy'],
  [ModuleType.CrossLadder, null, 'txt_buy'],
  [ModuleType.Voyage, null, 'txt_voucherCount'],
])('a screen below the till shows at once what was bought there (%i)', async (module, tab, field) => {
  const buyer = place.grown(`buyer${module}`, 80);
  // Starts without any VIP level, so that the experience given later makes a difference to what
  // the screens allow.
  place.world.act(() => setVip(buyer.session, 0));
  await signIn(buyer);
  ViewManager.showView(module, tab);
  await pass(1000);
  // Gathers the texts of all parts with that name, since a shop can show the field once for each
  // of its goods; parts with other names add nothing.
  const read = (): string[] => shownIn(root).flatMap((part) => (part.name === field ? (part as GTextField).text : []));
  const before = read();
  // Both goods come in one gift, joined by &, so the same step serves the screens that depend on
  // VIP and the one that counts vouchers.
  place.world.act(() => give(buyer.session, `${MoneyId.vipExp}#1000000&${VOUCHER}#10`));
  await pass(1000);
  expect(read()).not.toEqual(before);
});

test('floors that are closed at midnight close on the screen as well', async () => {
  const { conditions, world } = place;
  const run = () => findRun(player.session, ActivityType.Valhalla);
  // The floors aren't open every day, so the clock goes on day by day until a run is found. run is
  // a function because the answer changes with the clock.
  while (!run()) conditions.clockAhead += DAY;
  conditions.clockAhead += run()!.endDt - BEFORE - world.now;
  world.live(1);
  await signIn(player);
  ViewManager.showView(ModuleType.SpiritGodTemple);
  await pass(1000);
  const isOpen = (): boolean => ViewManager.isShow(ModuleType.SpiritGodTemple);
  expect(isOpen()).toBe(true);
  // A second has passed since the screen opened, so this reaches just beyond the end of the run;
  // the world then has to live on before it can tell the page.
  await pass(BEFORE);
  world.live(1);
  await pass(1000);
  expect(isOpen()).toBe(false);
});
