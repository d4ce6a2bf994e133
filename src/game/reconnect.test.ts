/*
 * Cuts the line between the page and the sandbox, or lets the page sleep, and checks that it
 * catches up afterwards. The measure for knowledge is a page that has just signed in: whatever a
 * reconnected page believes differently is stale, apart from what a page may keep for itself.
 * Battles, the time played and events that fall due are tried as well. The world and two players
 * are shared, and each test begins with the first of them signed in.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { enterBy } from '#battle/copies/entries';
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { itemTable } from '#core/tables/t_item';
import { ClockManager } from '#core/time/ClockManager';
import { RPC_MagicField_Proxy } from '#protocol/magicfield';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { isFighting } from '../../sandbox/game/fights/copies';
import { give } from '../../sandbox/game/goods/bag';
import { DAY, dayOf, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { pageCalls } from '../../sandbox/testCalls';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { Guesser } from '../../test/Guesser';
import { knowledge, loadPage, pass, reconnect, signIn, silence } from '../../test/page';

/** After these little is left to try; and only the page itself changes its settings. */
const LEFT_OUT = /disband|leaveGuild|saveConfig/;
/**
 * What a page may keep for itself: what it has asked for and shown since it was opened, its countdowns, rows of tables,
 * heroes who have gone, activities that are over, an invitation until somebody answers it.
 */
const OWN = [
  /^(login|setting|onlineReward|todayNotice\.news|chat\.unread|playerZone\.(active\w+RedTipIds|pause))\b/,
  /^(mission\.(takeMissionDic|byType|checkMissionList)|handup\.dropChanges)\b/,
  /^(role\.roleCombatDataDict|limitActicitie\.\w+Info|guildWar\.battleStatus|playerPk\.(pkMsg|receivePkMsgTime))\b/,
];
const BOSS = 901;

let place: TestWorld;
let players: Caller[];
// Twelve days after the start of this week is the Saturday of the next, so the world begins ahead
// of the real date.
beforeAll(async () => {
  await loadPage();
  // caches that hold views would differ
  vi.spyOn(ViewManager, 'showView').mockReturnValue();
  vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  // on a Saturday afternoon most features are open
  place = await testWorld(weekOf(Date.now()) + 12 * DAY + 14 * HOUR);
  // The goods let both players afford most deeds that the guessers try.
  players = ['anna', 'ben'].map((name) => place.grown(name, 80));
  place.world.live(1);
  place.conditions.still = true;
  const goods = itemTable.all().map(({ id }) => ({ id, count: 20 }));
  for (const { session } of players) place.world.act(() => give(session, goods, true));
});
beforeEach(() => signIn(players[0]!));

/** What the page believes after it has connected again, where a new page knows better. */
async function staleAfter(what: string): Promise<string[]> {
  // The order matters: signing in replaces what the reconnected page knew, so its knowledge is
  // taken down first. Keys of both are joined, so something that only one of them knows counts as
  // a difference, too.
  await reconnect();
  const before = knowledge();
  await signIn(players[0]!);
  const now = knowledge();
  return [...new Set([...before.keys(), ...now.keys()])]
    .filter((each) => before.get(each) !== now.get(each) && !OWN.some((own) => own.test(each)))
    .map((each) => `after ${what} the page has ${before.get(each)} as ${each}, and a new one ${now.get(each)}`);
}

test('whatever a player and a friend do while the line is silent, the page then knows it', async () => {
  const [anna, ben] = players.map(({ session }) => session.player.id) as [number, number];
  // Each guesser knows the id of the other player, so that deeds can be aimed at a friend.
  const guessers = [new Guesser(players[0]!, ben), new Guesser(players[1]!, anna)];
  const stale: string[] = [];
  let tried = 0;
  // The name of the method is cut off, so 'RPC_Role_Proxy.async_setArrange' belongs to the service
  // 'RPC_Role_Proxy'. Going service by service keeps a fault close to the deeds that caused it.
  for (const service of new Set(pageCalls.map(({ call }) => call.replace(/\.\w+$/, '')))) {
    const calls = pageCalls.filter(({ call }) => call.startsWith(`${service}.`) && !LEFT_OUT.test(call));
    // The line has to be dead before the deeds, otherwise the page would hear of them in the usual
    // way.
    silence();
    const made = guessers.flatMap((guesser) => calls.flatMap((each) => guesser.make(each) ?? []));
    tried += made.length;
    if (made.length) stale.push(...(await staleAfter(made.join())));
  }
  expect(stale).toEqual([]);
  // fewer deeds would prove nothing
  expect(tried).toBeGreaterThan(300);
});

test.each([0, 1, 2, 3, 4])('a battle comes to its end when the line drops after %i messages', async (count) => {
  // The line is cut after the given number of messages, so the five cases break off at different
  // points of the start.
  enterBy(CopyType.MagicField, () => RPC_MagicField_Proxy.async_challengeMagicField(null, null, null, 1));
  silence(count);
  Cache.copy.enterCopy(BOSS, 1, undefined, { backgrond: true });
  // The server must really be fighting, or there would be no end to wait for.
  expect(isFighting(players[0]!.session, BOSS)).toBe(true);
  await reconnect();
  await pass(10 * MINUTE);
  expect([Fights.ins.of(CopyType.MagicField), [...Cache.copy.copyIds.keys()]]).toEqual([undefined, []]);
});

test('a battle behind the screen goes on while the page sleeps', async () => {
  const dora = place.grown('dora', 80);
  await signIn(dora);
  enterBy(CopyType.MagicField, () => RPC_MagicField_Proxy.async_challengeMagicField(null, null, null, 1));
  Cache.copy.enterCopy(BOSS, 1, undefined, { backgrond: true });
  await pass(1000);
  // The battle lasts more than 20 seconds, so after one second it can't have ended by itself.
  expect(Fights.ins.of(CopyType.MagicField)!.end!.clock).toBeGreaterThan(20_000);
  // An hour goes by without frames, which is how a sleeping page looks; the 6 seconds after it
  // bring frames again.
  vi.advanceTimersByTime(HOUR);
  await pass(6000);
  expect([isFighting(dora.session, BOSS), !!Fights.ins.of(CopyType.MagicField)]).toEqual([false, false]);
});

test.each([10, 24, 7 * 24])('a page that was cut off for %i hours knows what has begun and ended', async (hours) => {
  silence();
  // The world is let loose for the missed hours and then held again, so that it doesn't move on
  // between the two looks at the page's knowledge.
  place.conditions.still = false;
  place.conditions.clockAhead += hours * HOUR;
  place.world.live(1);
  place.conditions.still = true;
  expect(await staleAfter(`${hours} hours`)).toEqual([]);
});

test('time played since midnight counts from midnight, even if the page has slept until morning', async () => {
  const { world } = place;
  await signIn(place.grown('emil', 80));
  // One millisecond past midnight: at 14:00 this advances 10 hours and 1 ms.
  vi.advanceTimersByTime(dayOf(world.now) + DAY - world.now + 1);
  world.live(1);
  // news of the new day are on their way
  vi.advanceTimersByTime(MINUTE);
  vi.advanceTimersByTime(8 * HOUR);
  await pass(1000);
  // One decimal allows 0.05 hours, or 3 minutes, which covers the extra minute and second above.
  expect(ClockManager.inst.onlineTime / HOUR).toBeCloseTo(8, 1);
});

test('whoever comes back to a page that has slept sees at once what has become due meanwhile', async () => {
  await signIn(place.grown('carl', 80));
  const due = vi.fn();
  // The function also serves as the owner of the listener, and the same pair is given to off at
  // the end.
  Dispatcher.on(LocalEventName.OnlineDiamond, due, due);
  // only frames move the page's own timers
  vi.advanceTimersByTime(HOUR);
  expect(due).not.toHaveBeenCalled();
  await pass(3000);
  expect(due).toHaveBeenCalled();
  Dispatcher.off(LocalEventName.OnlineDiamond, due, due);
});
