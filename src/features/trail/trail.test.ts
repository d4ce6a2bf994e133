/*
 * Runs the trail's real controller, cache and windows against a faked copy cache, with time moved
 * on by hand. Floors are won and lost by raising CopyComplete, and the tests look at which screens
 * were opened, how the next floor was entered and what the texts say. One controller and one
 * Cache.trail serve all tests, so what a test leaves there, such as a waiting choice, reaches the
 * next ones unless it is reset.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SCompleteEndlessCopy } from '#protocol/copyresult';
import { RPC_Endless_Proxy, SEndlessFriendHero, SEndlessHero } from '#protocol/endless';
import { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { openWidgets, shownIn } from '../../../test/openWidgets';
import './screens';
import { TrailController } from './TrailController';
import './trail';
import { TrailCopyView } from './views/TrailCopyView';
import { type TrailRewardItem, TrailRewardWindow } from './views/TrailRewardWindow';
import { TrailSkillSelectWindow } from './views/TrailSkillSelectWindow';
import { TrailSupportWindow } from './views/TrailSupportWindow';

/**
 * In milliseconds; after this time the choice window decides by itself.
 */
const TWO_MINUTES = 120_000;
const enterCopy = vi.fn();
/**
 * Stands in for the server's word that a floor is over; the controller's onCompleteCopy answers
 * it.
 */
const complete = (layer: number, failed = false): void =>
  Dispatcher.raise(LocalEventName.CopyComplete, record(SCompleteEndlessCopy, { layer, failed }), CopyType.Trail);

// Needs the built Trail package on disk. The copy cache starts with nothing but enterCopy, so
// tests that need more of it add to it or replace it. getCompleteReward is silenced because the
// end of a climb would otherwise send a request.
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Trail.bin', 'utf8'));
  Object.assign(Cache, { copy: { enterCopy }, formation: { getRoles: () => [] } });
  vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  vi.spyOn(GameProxy.trail, 'getCompleteReward').mockReturnValue();
  new TrailController(ModuleType.Trail).start();
});

// Hiding the window must not stop its countdown. Only the last field of the entry differs: a
// closed window enters the floor in the background, an open one in front.
test.each([
  ['open', false],
  ['closed', true],
])('a choice of buffs that is %s for two minutes is made for the player, who stays where he is', (state, backgrond) => {
  enterCopy.mockClear();
  const window = new TrailSkillSelectWindow();
  window.show({ employRolePos: 0 });
  if (state === 'closed') window.hide();
  timer.advance(TWO_MINUTES);
  // The fourth argument of enterCopy is the entry with the display options; the other three don't
  // matter here.
  expect(enterCopy.mock.calls.map(([, , , entry]) => entry)).toEqual([{ showFormat: false, backgrond }]);
});

test('a choice of buffs in the middle of a climb can be left, and is found again until it is made', () => {
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // With a copyId set, enterTrailScene loads no scene and only opens the choice again.
  Object.assign(Cache.copy, { copyId: 301, copyType: CopyType.Trail });
  const tips: unknown[] = [];
  Dispatcher.on(LocalEventName.HomeShowTip, tips, (tip?: object) => tips.push(tip));
  // Five won floors in a row raise passNum from 1 to 5, which is BUFF_EVERY. The first four lead
  // straight to the next floor; after floor 80 the choice opens instead.
  for (const layer of [76, 77, 78, 79, 80]) complete(layer);
  const window = new TrailSkillSelectWindow();
  window.show({ employRolePos: 0 });
  window.hide();
  // Closing the window unchosen puts up a tip on the home screen, so that the player finds his way
  // back.
  expect(tips).toEqual([{ type: 1 }]);
  Dispatcher.event(LocalEventName.TrailOpenFormation);
  const choice = [ModuleType.Trail, PanelType.TrailSkillSelectWindow, expect.anything()];
  // The first opening comes from floor 80, the second from TrailOpenFormation, which shows the
  // waiting choice instead of a new line-up.
  expect(open.mock.calls).toEqual([choice, choice]);
  window.show({ employRolePos: 0 });
  timer.advance(TWO_MINUTES);
  // The tip is taken away by the same event without data, hence undefined, and the forced choice
  // ends the waiting.
  expect([tips.at(-1), Cache.trail.isWaitingSelectSkill]).toEqual([undefined, false]);
  // The array serves as the listener's owner too, so this removes just the listener of this test.
  Dispatcher.off(LocalEventName.HomeShowTip, tips);
});

// Role 8 has no entity on the field. Before a climb that means full life, but while a choice waits
// in mid-climb it means that he has fallen. Role 7 has 30 of 60 and shows 0.5 both times.
test('whoever has fallen on an earlier floor of the climb shows no life at the next choice', () => {
  const roles = [7, 8].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101 }));
  const saved = vi.spyOn(Cache.formation, 'getRoles').mockReturnValue(roles);
  const field = vi.spyOn(Cache.trail, 'getEntitys').mockReturnValue(new Map([[7, { hp: 30, maxHp: 60 }]]));
  const window = new TrailSkillSelectWindow();
  // The flag alone tells the two cases apart; the roles and the field stay the same.
  const lives = [false, true].map((isWaitingSelectSkill) => {
    Object.assign(Cache.trail, { isWaitingSelectSkill });
    window.show({ employRolePos: 0 });
    return (window.view.list_role.data as HeroItemData[]).map(({ value, max }) => value / max);
  });
  expect(lives).toEqual([
    [0.5, 1],
    [0.5, 0],
  ]);
  // a page that was opened anew since that floor
  field.mockReturnValue(new Map());
  // With no entities at all nobody's life is known, so the bars are hidden instead of showing the
  // whole party as fallen.
  window.show({ employRolePos: 0 });
  expect(window.view.list_role.extData).toMatchObject({ isShowBar: false });
  window.hide();
  // Left on, the flag would make the next TrailOpenFormation show a choice instead of the line-up.
  Cache.trail.isWaitingSelectSkill = false;
  for (const spy of [saved, field]) spy.mockRestore();
});

// The position is the key of the lent hero's entry, here 4. It goes to the choice that opens the
// climb; the one after five won floors passes the default 0, since he is in the party already.
test('only the first choice of a climb tells where the hired hero stands', () => {
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // No climb may seem to be running, or openFormation would return before it shows the line-up.
  Cache.copy = { copyId: 1, copyType: CopyType.Trail, isInCopyByType: () => false, enterCopy } as never;
  Dispatcher.event(LocalEventName.TrailOpenFormation);
  // The line-up screen isn't really opened; its save handler is taken from the call and run by
  // hand.
  const { afterSaveHandler } = open.mock.lastCall![2] as { afterSaveHandler: (...args: unknown[]) => void };
  // Drops the opening of the line-up, so that just the two choices are compared.
  open.mockClear();
  afterSaveHandler(1, [], new Map([[4, {}]]));
  for (const layer of [43, 44, 45, 46, 47]) complete(layer);
  expect(open.mock.calls.map(([, , data]) => (data as { employRolePos: number }).employRolePos)).toEqual([4, 0]);
  Cache.trail.isWaitingSelectSkill = false;
});

// A lost floor counts up to the one below it: 82 gives 81. Floor 120 is won but has none above it,
// so it ends the climb and counts itself. Losing floor 1 leaves 0 won floors, and the place names
// the trail alone.
test.each([
  [82, true, '无尽试炼 · 第81关'],
  [120, false, '无尽试炼 · 第120关'],
  [1, true, '无尽试炼'],
])('a climb that ends at floor %i (lost: %s) has won %s', (layer, failed, place) => {
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  complete(layer, failed);
  expect(open.mock.lastCall).toEqual([ModuleType.FightResult, null, { result: expect.objectContaining({ place }) }]);
});

// With `extend` present, a missing entry reads as 0; without it the stored floors are kept, as the
// last row shows. The start floor follows the highest one ever reached: 52 gives 42 and 30 gives
// 20.
test.each([
  ['{"extend":{"1":52,"2":51,"3":40},"extendEx":{"5":1}}', [52, 51, 40, 42]],
  ['{"extend":{"1":52}}', [52, 0, 0, 42]],
  ['{"extendEx":{"5":1}}', [30, 0, 0, 20]],
])('what the server leaves out of %s is zero, and without any floors they stay', (extra, floors) => {
  const { trail } = Cache;
  // Starting values that differ from zero in the first field, so that keeping it and clearing it
  // can be told apart.
  Object.assign(trail, { historyMaxFloor: 30, todayMaxFloor: 0, todayRewardMaxFloor: 0 });
  Object.assign(Cache.copy, { getCopyData: () => ({ extra }) });
  trail.parseCopyData();
  expect([trail.historyMaxFloor, trail.todayMaxFloor, trail.todayRewardMaxFloor, trail.startFloor]).toEqual(floors);
});

// Floor 50 has been reached in both rows, so its reward is either taken or ready to take. The row
// after it is the one that still names floors to go.
test.each([
  ['{"50":1}', '已领取'],
  ['{}', '可领取'],
])('a first reward that was won is not promised for later: with %s taken the list begins with %s', (taken, note) => {
  Object.assign(Cache.copy, { getCopyData: () => ({ extra: `{"extend":{"1":50},"extendEx":${taken}}` }) });
  Cache.trail.parseCopyData();
  const window = new TrailRewardWindow();
  window.show();
  // The third entry of the type list shows the first rewards.
  window.view.list_type.selectedIndex = 2;
  const rows = window.view.list_reward.children as TrailRewardItem[];
  expect(rows.slice(0, 2).map(({ view }) => view.txt_tip.text)).toEqual([note, expect.stringContaining('>5关')]);
});

// The exit is confirmed while an arena battle runs. Calling cancelCopy would record Arena; the
// expected Trail shows that only the climb's own copy was removed.
test('whoever says only in another battle that he gives up his climb goes on with that battle', () => {
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  open.mockClear();
  // The battle screen counts as shown, so nothing but isElsewhere keeps the controller from
  // opening the entrance over the other battle.
  vi.spyOn(ViewManager, 'isShow').mockReturnValue(true);
  const given: unknown[] = [];
  const copy = { copyId: 301, copyType: CopyType.Arena, cancelCopy: () => given.push(copy.copyType) };
  Cache.copy = Object.assign(copy, { removeCopyIdByType: (kind: CopyType) => given.push(kind) }) as never;
  Dispatcher.event(LocalEventName.TrailExitCopy);
  expect(given).toEqual([CopyType.Trail]);
  // The result is still shown, but no CopyHall follows it.
  expect(open.mock.calls.map(([module]) => module)).toEqual([ModuleType.FightResult]);
});

// Follows the whole chain: the refused entry asks for the friends again, and the answer without a
// hired hero clears the cached one.
test('a hired hero who has left before the climb begins is not offered for the next line-up', () => {
  vi.spyOn(RPC_Endless_Proxy, 'async_enterCopy').mockImplementation((self, _done, failed) =>
    failed?.call(self, 1212, '', undefined),
  );
  // An empty Identity has no id, which getFriendSupport takes as nobody hired.
  vi.spyOn(RPC_Endless_Proxy, 'async_getFriendSupport').mockImplementation((self, done) =>
    done?.call(self, [], new Identity(), undefined),
  );
  Cache.trail.employFriendHero = record(SEndlessFriendHero, { heroId: 10505 });
  GameProxy.trail.enter(0, 2);
  expect(Cache.trail.employFriendRole).toBeUndefined();
});

// While another screen is on its way the next floor is entered in the background, so that it
// doesn't push itself in front.
test('the next floor leaves alone whoever has called another screen that is still on its way', () => {
  Cache.copy = { copyId: 301, copyType: CopyType.Trail, enterCopy } as never;
  const going = vi.spyOn(ControllerManager, 'isGoing', 'get');
  const behind = [false, true].map((isGoing) => {
    going.mockReturnValue(isGoing);
    // The second win of floor 1 finds currentFloor at 2 already, so it isn't counted towards the
    // next buff.
    complete(1);
    return enterCopy.mock.lastCall?.[3].backgrond;
  });
  expect(behind).toEqual([false, true]);
});

// The item appears with the server's answer, not with its content: even an empty hero record is
// enough.
test('whoever looks at the hero he lends has nothing to press before the server has told who that is', () => {
  // Silenced requests keep the window in the state before any answer.
  for (const name of ['getMySupport', 'getFriendSupport'] as const) vi.spyOn(GameProxy.trail, name).mockReturnValue();
  const window = new TrailSupportWindow();
  window.show();
  window.view.c_type.selectedIndex = 1;
  const isThere = (): boolean => shownIn(window.view).includes(window.view.item_selected);
  const before = isThere();
  Dispatcher.raise(LocalEventName.TrailGetMySupportSuccess, record(SEndlessHero, {}));
  expect([before, isThere()]).toEqual([false, true]);
  window.hide();
});

// Floors up to 63 are paid, so a climb at floor 54 earns again from 64 on. With 120, the last
// floor, paid as well, there is nothing left to earn that day.
test('a second climb of the day says from which floor on it pays again', () => {
  const view = new TrailCopyView();
  const told = (currentFloor: number, todayRewardMaxFloor: number): string => {
    Object.assign(Cache.trail, { currentFloor, todayRewardMaxFloor });
    view.show();
    return view.view.txt_tip2.text;
  };
  expect(told(54, 63)).toContain('第64关起继续结算');
  expect(told(110, 120)).toContain('当天已达上限');
});
