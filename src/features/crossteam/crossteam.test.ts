/*
 * Tests the task page, the ranking window and the end of a fight with the real views and
 * controller. The setup opens the widgets, loads the feature's interface package and fills the two
 * caches by hand; after that each test writes the state it needs into the shared Cache. Spies
 * stand in for requests, messages and the opening of screens, so the tests look at what is shown
 * or called without a server. Since Cache is shared, what one test writes is still there for the
 * next.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { CopyCache } from '#battle/copies/CopyCache';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SCompleteStarConquerCopy } from '#protocol/copyresult';
import { TPlayer } from '#protocol/playerrows';
import { SStarConquerRank } from '#protocol/starconquer';
import { SPlayerTeamOtherInfo, STeamInfo } from '#protocol/team';
import { CopyType } from '#rules/copies/CopyType';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { ViewManager } from '#ui/ViewManager';
import { openWidgets } from '../../../test/openWidgets';
import './crossteam';
import './screens';
import { CrossTeamCache } from './CrossTeamCache';
import { CrossTeamController } from './CrossTeamController';
import { CrossTeamRankWindow } from './views/CrossTeamRankWindow';
import { type CrossTeamTaskItem, CrossTeamTaskView } from './views/CrossTeamTaskView';

beforeAll(async () => {
  await openWidgets();
  // Reads a build product by a path relative to the working directory, so the assets must have
  // been built and the tests run from the project's root.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/CrossTeam.bin', 'utf8'));
  Cache.crossTeam = new CrossTeamCache();
  Cache.copy = new CopyCache();
});

test('whoever has handed in a task today learns from the next one why it has to wait', () => {
  // The first three missions play three parts: the first is handed in, the second is done but not
  // handed in, the third is not done. The second needs no name because only its row is used.
  const [first, , third] = CrossTeamConfig.getMissions().map(({ id }) => id) as [number, number, number];
  vi.spyOn(MissionUtil, 'hasCompleted').mockImplementation((id) => id !== third);
  // With a count of zero, a full progress on the first row can only come from its having been
  // handed in. The pattern below demands this through its back reference: the number before the
  // slash must equal the one after it, as in 5/5.
  vi.spyOn(MissionUtil, 'getCurCompleteCount').mockReturnValue(0);
  const roll = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const commit = vi.spyOn(GameProxy.crossTeam, 'commitMission').mockReturnValue();
  // The team's record says who handed in which mission, the player's own record that today's turn
  // is used. The first decides how row one looks, the second what happens on the click in row two.
  Cache.crossTeam.teamInfo = record(STeamInfo, { teamId: 1, cmtMissions: { [first]: 'anna' } });
  Cache.crossTeam.teamOtherInfo = record(SPlayerTeamOtherInfo, { cmtMissions: [first] });
  const page = new CrossTeamTaskView(PackNameEnum.CrossTeam);
  page.viewName = 'CrossTeamTaskView';
  page.show();
  const rows = [0, 1, 2].map((i) => (page.view.list_teamMissions.getChildAt(i) as CrossTeamTaskItem).view);
  // Each pair is the submit button, then the go-to button: neither for a mission handed in, submit
  // for one that is done, go-to for one still open.
  expect(rows.map(({ btn_submit, btn_goto }) => [btn_submit.visible, btn_goto.visible])).toEqual([
    [false, false],
    [true, false],
    [false, true],
  ]);
  // nobody counts what was handed in
  expect(rows[0]!.txt_progress.text).toMatch(/>(\d+)<.*\/\1\)/);
  // The button is visible and can be clicked, yet the click must end in the message and send no
  // request.
  rows[1]!.btn_submit.event('click', {} as never);
  expect(roll).toHaveBeenLastCalledWith('每日每人只能提交一次任务');
  expect(commit).not.toHaveBeenCalled();
});

test('the own row of the ranking shows the player of today', () => {
  const entityId = new Identity(1, 1, 1, 7);
  Cache.role.entityId = entityId;
  Cache.role.playerInfo = record(TPlayer, { name: 'anna', level: 61, combat: 9000 });
  // The ranking's copy of the player is out of date on purpose: combat 100 here against 9000 in
  // the role cache. The row must show 9000, while the 8 for the highest layer can only come from
  // the ranking.
  const mimiPlayer = record(SMiniPlayer, { entityId, name: 'anna', level: 50, combat: 100 });
  vi.spyOn(GameProxy.crossTeam, 'getToplist').mockImplementation((told) =>
    told([record(SStarConquerRank, { rank: 2, maxLayer: 8, mimiPlayer })]),
  );
  const window = new CrossTeamRankWindow();
  window.show(0 as never);
  window.updateAll();
  const { c_rank, txt_num, txt_fight } = window.view.rankItem_my.view as never as Record<string, never>;
  expect([c_rank, txt_num, txt_fight]).toMatchObject([{ selectedPage: 'second' }, { text: '8' }, { text: '9000' }]);
});

test('a fight that ended behind other screens leads to the tower, too', () => {
  // Started before the event is raised, so that the controller is already listening for it.
  new CrossTeamController(ModuleType.CrossTeam).start();
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // The report has to be settled; otherwise the controller would send in the next member and open
  // neither screen.
  const won = record(SCompleteStarConquerCopy, { copyCode: 2501, diff: 1, layer: 1, settle: true });
  Dispatcher.raise(LocalEventName.CopyComplete, won, CopyType.TeamExpedition);
  // Comparing the whole list of calls fixes their number and order as well: first the tower, then
  // the result.
  expect(show.mock.calls).toEqual([
    [ModuleType.CrossTeam, null, { tabType: PanelType.CrossTeamLobbyView }],
    [ModuleType.FightResult, null, { result: expect.objectContaining({ isSuccess: true }) }],
  ]);
});
