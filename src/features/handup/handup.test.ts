/*
 * Runs the campaign's windows, rules and calls against real tables and the shared caches, with
 * spies in place of server requests and window openings. One `openGame` call prepares four
 * packages before the first test; after that the tests write straight into `Cache`, so what one
 * leaves there, such as the checkpoint or the count of quick battles, is still there for the next.
 * Not each spy is restored where it is made, and the last but one test restores them all, so a new
 * test should set up the state and spies it relies on.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { type CheckpointStoryRow, checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import type { GButton } from '#engine/interface/GButton';
import type { GComponent } from '#engine/interface/GComponent';
import type { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { useSession } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { TPlayerMission } from '#protocol/playerrows';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ViewManager } from '#ui/ViewManager';
import { openGame, press } from '../../../test/openWidgets';
import { FastFightView } from './views/FastFightView';
import { FightTopView } from './views/FightTopView';
import { HandupOfflineView } from './views/rewardWindows';
import { WorldMapView } from './views/WorldMapView';

beforeAll(() => openGame(['Fight', 'Handup', 'FastFight', 'WorldMap']));

test('the list of what can drop is seen, though the window was closed before while its income was on the way', () => {
  vi.spyOn(GameProxy.handup, 'getHangupAward').mockReturnValue();
  const window = new HandupOfflineView();
  window.show({});
  window.close();
  // The spy has given no answer to the first request, so the window has to become visible through
  // `detail` alone.
  window.show({ detail: true });
  expect(window.visible).toBe(true);
});

test('income that was shown stays open when a second request for it is refused', () => {
  const ask = vi.spyOn(GameProxy.handup, 'getHangupAward').mockReturnValue();
  const window = new HandupOfflineView();
  // The second argument of a request is its callback for a refusal. `lastCall` is read when
  // `refuse` runs, so the same helper refuses whichever request came last.
  const refuse = (): void => ask.mock.lastCall![1]!();
  window.show({});
  // Income arrives through this event and not through the callbacks of the request. Once it is on
  // screen, a refusal must leave the window open.
  Dispatcher.raise(NetEventName.HandupReward, 60, {}, false);
  refuse();
  expect(window.isShow).toBe(true);
  window.close();
  // After a close the window starts afresh: this time no income comes before the refusal, and the
  // window is expected to go.
  window.show({});
  refuse();
  expect(window.isShow).toBe(false);
});

test('a quick battle whose answer was lost is told after the next login, if it was fought', () => {
  // Each call is answered at once by its `lost` callback, as if the connection had broken before
  // the reply came.
  useSession({ send: (_method, _args, _reply, lost) => lost!(), showErrorMsg: () => {} });
  const shown = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const { handup, role } = Cache;
  role.money.sMoney = { [MoneyId.diamond]: 100, [MoneyId.coin]: 5 };
  // Stands for a login: the list of missions arrives, then two seconds pass for work that is put
  // off until after it.
  const comeBack = (): void => {
    Dispatcher.event(NetEventName.PlayerMissionList);
    timer.advance(2000);
  };
  // The count of quick battles does not change after this call, so the battle was not fought and
  // nothing may be told.
  GameProxy.handup.quickFinishHandup();
  comeBack();
  expect(shown).not.toHaveBeenCalled();
  GameProxy.handup.quickFinishHandup();
  handup.quickChallegeCout++;
  // Together with the raised count this is the sign of a battle that was fought. Coins rise from 5
  // to 75, so the reward told is 70; the diamonds, which fall from 100 to 50, are no part of it.
  role.money.sMoney = { [MoneyId.diamond]: 50, [MoneyId.coin]: 75 };
  // Two logins but one expected window: the battle must not be told again at the second.
  for (let logins = 0; logins < 2; logins++) comeBack();
  const told = { nots2c: true, handupMinute: 120, reward: { [MoneyId.coin]: 70 } };
  expect(shown.mock.calls).toEqual([[ModuleType.Handup, PanelType.FastFightReward, told]]);
  shown.mockRestore();
});

test('a battle, too, shows how far the next reward is, and asks for the time spent in the game', () => {
  const ask = vi.spyOn(GameProxy.onlineReward, 'onlineReward').mockReturnValue();
  Object.assign(Cache.handup, { id: 2, tcheckpoint: checkpointTable.get(2) });
  const top = new FightTopView();
  top.show({ copy: true });
  // A cell is named after the type of its shortcut, so '3' finds the one for the pass rewards,
  // which is among those kept during a battle.
  const rewards = top.view.list_icon.getChild<GButton>('3')!;
  // At checkpoint 2 the next reward is at 3, and 3 - 2 + 1 gives the 2 in the title. The single
  // request shows that `updateAll` asks for the time before it returns early for a battle.
  expect([rewards.title, ask.mock.calls.length]).toEqual(['2关后可领奖', 1]);
  Cache.handup.id = 4;
  top.updateAll({ copy: true });
  expect(rewards.title).toBe('可领取');
});

test('a chapter that nobody has drawn yet is left out of the world map', () => {
  const rows = checkpointStoryTable.all();
  // Inherits from a real row and overrides just the area, so the map gets a complete chapter for
  // which no button `fc_area_9` exists.
  const undrawn = Object.create(rows[0]!, { area: { value: 9 } }) as CheckpointStoryRow;
  vi.spyOn(checkpointStoryTable, 'all').mockReturnValue([undrawn, ...rows]);
  const logged = vi.spyOn(Framework, 'logError').mockReturnValue();
  const [place] = checkpointTable.where({ area: 1, chapter: 2, checkpoint: 4 });
  Object.assign(Cache.handup, { tcheckpoint: place });
  const map = new WorldMapView();
  map.show();
  // Exactly one error is expected: the undrawn chapter is reported once, and the real rows after
  // it are still drawn.
  expect(logged.mock.calls).toEqual([['WorldMap Main 找不到按钮，名字', 'fc_area_9', '请到WorldMap.Main中添加']]);
  const shown = map.view.fc_map.fc_map.getChild<GComponent>('fc_area_1')!.getChild<GComponent>('fc_chapter_1')!;
  expect(shown.getChild<GTextField>('proTxt')!.text).toBe('4/10');
});

test('the button that promises more quick battles leads to the privilege, and promises none to who has it', () => {
  const shown = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // A count this high leaves no quick battle, free or paid, so the button shows one of its two
  // closing titles.
  Object.assign(Cache.handup, { quickChallegeCout: 99 });
  const window = new FastFightView();
  const privilege = vi.spyOn(Cache.recharge, 'getPrivilege').mockReturnValue(true);
  window.show();
  expect(window.view.btn_fight.title).toBe('今日次数已用完');
  // The window reads the privilege while drawing, so it needs another `updateAll` before the new
  // answer shows.
  privilege.mockReturnValue(false);
  window.updateAll();
  expect(window.view.btn_fight.title).toBe('更多挑战次数');
  // With no battle left and no privilege, the press ends in the window of tips instead of starting
  // a battle.
  press(window.view.btn_fight);
  expect(shown).toHaveBeenCalledWith(ModuleType.Handup, PanelType.FastFightTipView);
  vi.restoreAllMocks();
});

test('tasks keep the quick battles that were bought before the privilege brought a free one', () => {
  // The mission's own counter holds 8 while the cache is set to 1 below. The larger of the two has
  // to win, or purchases already made would be lost to the task.
  const extend = JSON.stringify({ counters: { [Deed.QuickBattleToday]: { 0: 8 } } });
  const missionId = 7003;
  Cache.mission.updateStatus(record(TPlayerMission, { missionId, status: MissionStatus.Taken, extend }));
  Cache.handup.quickChallegeCout = 1;
  expect([MissionUtil.getCurCompleteCount(missionId), MissionUtil.hasCompleted(missionId)]).toEqual([8, true]);
});
