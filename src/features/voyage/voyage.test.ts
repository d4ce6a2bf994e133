/*
 * Drives the voyage list and its windows with real widgets, and checks what the player sees and
 * which requests go out. One player in a sandbox world serves the whole file: the first test takes
 * its voyage from that world, while later ones fill the caches by hand. Date is faked, so tests
 * move time themselves, through the world's clock, the timer, the tweens or timed taps. Spies
 * aren't restored here, so a test has to reckon with those set above it.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { heroTable } from '#core/tables/t_hero';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { RPC_Mail_Proxy } from '#protocol/mail';
import { TPlayerRole } from '#protocol/playerrows';
import { SRechargePrivilegeShop } from '#protocol/recharge';
import { CMD_XING_HANG_INFO, RPC_XingHang_Proxy, SXingHangInfo, SXingHangMission } from '#protocol/voyage';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { GButton } from '#ui/parts/GButton';
import { FLIGHT } from '#ui/parts/GList';
import { voyage } from '../../../sandbox/game/rules/voyage';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { answerBy, openWidgets, press, tapAfter } from '../../../test/openWidgets';
import '../recharge/recharge';
import './screens';
import './voyage';
import { VoyageTaskInfo } from './VoyageTaskInfo';
import { VoyageGetWindow } from './views/VoyageGetWindow';
import { VoyageModule } from './views/VoyageModule';
import type { VoyageTaskItem } from './views/VoyageTaskItem';

const SECOND = 1000;
let place: TestWorld;
let player: Caller;
/**
 * Copies what the sandbox now holds for the player into the client's cache. The first test calls
 * it after editing the session directly.
 */
const tell = (): void => {
  Cache.voyage.xingHangInfo = place.current(CMD_XING_HANG_INFO, player.session);
};

beforeAll(async () => {
  // on a busy machine seconds pass between two lines
  vi.useFakeTimers({ toFake: ['Date'] });
  await openWidgets();
  // Read from the build output, so the interface has to be built before these tests can run.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Voyage.bin', 'utf8'));
  place = await testWorld();
  player = place.join('pilot');
  // Ties the client's clock to the world's. As the getter is replaced and not a value, moving
  // clockAhead later moves both.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => place.world.now);
  answerBy(player, [RPC_XingHang_Proxy], tell);
});
afterAll(() => place.close());

test('a voyage that ends while its list is open is drawn anew once, and can be claimed', () => {
  const { id, duration } = xingHangMissionTable.all()[0]!;
  place.world.act(() => {
    // The half second keeps the end away from the ticks: 2.5, 1.5 and 0.5 seconds left are rounded
    // up to 3, 2 and 1, and the next step is past the end.
    const ends = player.session.now + 2.5 * SECOND;
    player.session.of(voyage).sent = [{ id, ends, heroes: [], seconds: duration }];
  });
  tell();
  const list = new VoyageModule();
  list.show();
  const row = list.view.list_tasks.getChildAt(0) as VoyageTaskItem;
  // Set after the list was shown, so the first drawing isn't counted and the single call below is
  // the change to done.
  const draw = vi.spyOn(row, 'setData');
  // The page is read before time moves, so the first entry is the row as it was opened.
  const seen = Array.from({ length: 5 }, () => {
    const { c_get, bar_timeProgress } = row.view;
    const page = c_get.selectedPage === 'running' ? bar_timeProgress.title : c_get.selectedPage;
    // The clock goes ahead before the timer fires, so that the tick already sees the new second.
    // The other way round the titles would lag a step behind.
    place.conditions.clockAhead += SECOND;
    timer.advance(SECOND);
    return page;
  });
  expect(seen).toEqual(['00:00:03', '00:00:02', '00:00:01', 'done', 'done']);
  expect(draw).toHaveBeenCalledTimes(1);
  press(row.view.btn_claim);
  // The claim has emptied the list in the cache without another call to tell from this test.
  expect(Cache.voyage.requests).toEqual([]);
  list.hide();
});

test('one press sends the weakest who fit, nobody twice, and the voyage pack halves the time', () => {
  // Takes the first hero of the wanted phyle from the table, so the test depends on no particular
  // hero id.
  const hero = (roleId: number, phyle: number, level: number, star: number): TPlayerRole =>
    record(TPlayerRole, { roleId, heroId: heroTable.all().find((row) => row.phyle === phyle)!.id, level, star });
  // The 1 becomes a demand for race 1 and the 0 demands nothing. A duration divisible by 7200
  // seconds is still a whole number of hours when halved, as the last check needs.
  const row = xingHangMissionTable.all().find(({ phyles, duration }) => phyles === '1#0' && duration % 7200 === 0)!;
  const window = new VoyageGetWindow();
  window.show({ ...new VoyageTaskInfo(row.id) });
  // the second slot may stay empty
  expect(window.view.list_requirements.data).toEqual([{ star: row.star }, { race: 1 }]);
  // Returns the role ids in the order of the slots, with undefined for a slot left empty.
  const send = (...roles: TPlayerRole[]): unknown => {
    Cache.player.roles = roles;
    window.updateAll(new VoyageTaskInfo(row.id));
    press(window.view.btn_oneKeyFill);
    return (window.view.list_heroSlots.data as (TPlayerRole | null)[]).map((role) => role?.roleId);
  };
  // Hero 1 brings the star and hero 2 the race, so together they meet both demands. Hero 3 would
  // meet both alone but has the highest level and stays at home.
  expect(send(hero(1, 2, 1, row.star), hero(2, 1, 5, 1), hero(3, 1, 9, row.star))).toEqual([1, 2]);
  // Hero 2 meets both demands and still fills one slot only, leaving the other to hero 1.
  expect(send(hero(1, 2, 9, row.star), hero(2, 1, 5, row.star))).toEqual([2, 1]);
  Cache.recharge.sRechargePrivilegeShopInfo = record(SRechargePrivilegeShop, { buyState: { 4: true } });
  window.updateAll(new VoyageTaskInfo(row.id));
  // With 14400 seconds in the table, half is 7200 seconds, and the text reads 2小时.
  expect(window.view.txt_duration.text).toBe(`${row.duration / 7200}小时`);
});

test('the window for a voyage closes when a new day has others', () => {
  const [chosen, other] = xingHangMissionTable.all().map(({ id }) => id) as [number, number];
  Cache.voyage.xingHangInfo = record(SXingHangInfo, { refreshMission: [chosen] });
  const window = new VoyageGetWindow();
  window.show(new VoyageTaskInfo(chosen) as never);
  // The first list still holds the chosen voyage, merely in another place, so the window stays.
  // The second has lost it. The cache is written before the event, because the window looks there
  // when told.
  const seen = [[other, chosen], [other]].map((refreshMission) => {
    Cache.voyage.xingHangInfo = record(SXingHangInfo, { refreshMission });
    Dispatcher.event(NetEventName.VoyageInfoUpdate);
    return window.isShow;
  });
  expect(seen).toEqual([true, false]);
});

test('heroes go on the voyage that was chosen or on none, though the list changes while its row slides out', () => {
  const rows = xingHangMissionTable.all().filter(({ phyles }) => phyles === '0');
  const [first, second] = rows as [(typeof rows)[0], (typeof rows)[0]];
  const offer = (...offers: number[]): void => {
    Cache.voyage.xingHangInfo = record(SXingHangInfo, { refreshMission: offers });
  };
  // Does nothing, so the offers change only where the test changes them.
  const send = vi.spyOn(GameProxy.voyage, 'getTask').mockReturnValue();
  offer(first.id, second.id);
  new VoyageModule().show();
  // In the first round the chosen voyage moves from place 1 to place 0 while its row slides out.
  // In the second no voyage is left.
  for (const left of [[second.id], []]) {
    offer(first.id, second.id);
    Cache.voyage.itemIndex = 1;
    Dispatcher.raise(LocalEventName.VoyageComleteTask, 1, [7]);
    offer(...left);
    // Lets the slide run to its end, after which the heroes are sent.
    Tween.advance(SECOND);
  }
  // One call for two rounds: the first went out with the new place 0 instead of 1, and the second
  // sent nobody.
  expect(send.mock.calls).toEqual([[0, [7]]]);
});

test('of two claims the second waits for the answer to the first, which moves its voyage in the list', () => {
  // An end time of 1 is long past, so both voyages can be claimed at once.
  const requestList = [1, 2].map((id) =>
    record(SXingHangMission, { id: xingHangMissionTable.all()[id]!.id, endTime: 1 }),
  );
  Cache.voyage.xingHangInfo = record(SXingHangInfo, { requestList });
  // With the network silenced, the request made by the claim below never gets an answer, and so
  // the lock on the list isn't lifted before the second press.
  vi.spyOn(Network, 'send').mockReturnValue();
  const claim = vi.spyOn(GameProxy.voyage, 'completeTask');
  claim.mockImplementation(() => RPC_Mail_Proxy.async_getMailList(null, null, null));
  const list = new VoyageModule();
  list.show();
  for (const row of list.view.list_tasks.children as VoyageTaskItem[]) press(row.view.btn_claim);
  expect(claim).toHaveBeenCalledOnce();
});

test('a second tap on the price of a voyage does not pay for the next one', () => {
  // A minute still to go keeps both voyages running, which is the state that shows the price.
  const requestList = [1, 2].map((id) =>
    record(SXingHangMission, { id: xingHangMissionTable.all()[id]!.id, endTime: place.world.now + 60 * SECOND }),
  );
  Cache.voyage.xingHangInfo = record(SXingHangInfo, { requestList });
  vi.spyOn(MoneyUtil, 'checkDiamondEnough').mockReturnValue(true);
  const hurry = vi.spyOn(GameProxy.voyage, 'quickTask').mockReturnValue();
  const list = new VoyageModule();
  list.show();
  // Lets the rows finish flying in before the first tap.
  timer.advance(FLIGHT);
  const { btn_finishEarly } = (list.view.list_tasks.getChildAt(0) as VoyageTaskItem).view;
  // The counts add up over the taps. The one after 300 ms comes too soon and is dropped, while 600
  // ms is rest enough.
  const paid = [600, 300, 600].map((pause) => {
    tapAfter(pause, btn_finishEarly);
    return hurry.mock.calls.length;
  });
  expect(paid).toEqual([1, 1, 2]);
});

test('whoever taps on where he has pressed to come here does not pay for the voyage that flies under his finger', () => {
  const mission = { id: xingHangMissionTable.all()[1]!.id, endTime: place.world.now + 60 * SECOND };
  Cache.voyage.xingHangInfo = record(SXingHangInfo, { requestList: [record(SXingHangMission, mission)] });
  vi.spyOn(MoneyUtil, 'checkDiamondEnough').mockReturnValue(true);
  // Cleared because the test above has already counted calls on this method.
  const hurry = vi.spyOn(GameProxy.voyage, 'quickTask').mockClear().mockReturnValue();
  const list = new VoyageModule();
  // Stands for the button that leads to the list, so that the press that opens it comes right
  // before the taps on the price.
  const way = new GButton();
  way.onClick(null, () => list.show());
  tapAfter(SECOND, way);
  timer.advance(FLIGHT);
  const { btn_finishEarly } = (list.view.list_tasks.getChildAt(0) as VoyageTaskItem).view;
  // The tap after 500 ms is ignored even though the flight is over. After another 700 ms the next
  // one pays.
  const paid = [500, 700].map((pause) => {
    tapAfter(pause, btn_finishEarly);
    return hurry.mock.calls.length;
  });
  expect(paid).toEqual([0, 1]);
});

test('the lesson sends beginners on the easiest voyage, which stands below the best ones', () => {
  Cache.voyage.xingHangInfo = record(SXingHangInfo, { refreshMission: [701, 101, 401] });
  const list = new VoyageModule();
  list.show();
  const shown = list.view.list_tasks.data as VoyageTaskInfo[];
  // guideTarget answers with a place in the list as shown, which is sorted differently from
  // refreshMission, so the voyage is looked up in the list's own data.
  expect(shown[list.guideTarget()!]!.id).toBe(101);
  list.hide();
});
