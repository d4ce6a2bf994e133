/*
 * Tests the replay screens against really simulated fights, with the server calls replaced by
 * spies that answer at once. The screens are registered once, before all tests; after that each
 * test opens a window, module or row and reads what it shows. They cover layout, the share panel
 * of reused rows, what opens after closing, and the filters of the lists.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SFightSide, SMapFightPlayer } from '#protocol/fight';
import { SFightVideoBaseInfo, SSpecialVideoData } from '#protocol/video';
import { CopyType } from '#rules/copies/CopyType';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { ViewManager } from '#ui/ViewManager';
import { play, sideOf } from '../../../sandbox/game/fights/battle';
import { openGame } from '../../../test/openWidgets';
import { FightRecordVideoWindow } from './views/FightRecordVideoWindow';
import { VideoModule } from './views/VideoModule';
import type { VideoRecordItem } from './views/VideoRecordItem';
import { VideoDetailWindow } from './views/videoWindows';

beforeAll(async () => {
  await openGame(['Video', 'FightRecord']);
  // Loaded after the game is open; the imports are needed for their registration alone.
  await import('./screens');
  await import('./recordScreens');
});

/**
 * Plays a one-second fight between two equal sides and wraps it as a server record. The robot
 * skills are written into both sides afterwards.
 */
function recorded(robotSkills: number[] = [], copyType = CopyType.Arena): SFightVideoBaseInfo {
  const side = sideOf({ name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] });
  const { info } = play({ copyType, seed: 1, seconds: 1, sides: [side, side] });
  for (const { player } of info.sides as SFightSide[]) (player as SMapFightPlayer).machineSkills = robotSkills;
  return record(SFightVideoBaseInfo, { fightInfo: info });
}

test.each([
  ['with', [820201]],
  ['without', []],
])('a shared fight %s robots has its window around it', (_, skills) => {
  const shared = recorded(skills);
  // Answers synchronously, so the window is filled as soon as show returns.
  vi.spyOn(GameProxy.video, 'getVideoData').mockImplementation((_id, _type, told) => told(shared, null as never));
  const window = new VideoDetailWindow();
  window.show({ videoId: 1, copyType: CopyType.Arena });
  const { recordItem } = window.view;
  const words = window['closeTipTxt']!;
  // From top to bottom: the row, the closing hint, the window's edge. The row's height depends on
  // the robots, hence both cases.
  expect(recordItem.y + recordItem.height).toBeLessThan(words.y);
  expect(words.y + words.height).toBeLessThan(window.height);
});

test('a row that shows another fight by now asks no more where to share it', () => {
  const row = FuiUtil.createComponent<VideoRecordItem>(PackNameEnum.Video, 'VideoRecordItem')!;
  const { chatSharePanel } = row.view;
  // Two separate objects, because the row compares fights by identity and not by content.
  const [fight, next] = [new VideoRecordInfo(recorded()), new VideoRecordInfo(recorded())];
  row.setData(fight);
  chatSharePanel.show();
  // Setting the same fight again must leave the panel open; setting the next one must hide it.
  const asks = [fight, next].map((shown) => {
    row.setData(shown);
    return chatSharePanel.visible;
  });
  expect(asks).toEqual([true, false]);
});

test('whoever closes the rounds of a grade match stands before the list of matches again', () => {
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const window = new FightRecordVideoWindow();
  // Taking the calls out with splice makes each reading start from nothing, so the last check sees
  // just what hide caused.
  const shown = (): unknown[] => opened.mock.calls.splice(0).map(([module, panel]) => panel ?? module);
  for (const copyType of [CopyType.GradeMatch, CopyType.CrossArena]) {
    window.show({ data: record(SSpecialVideoData, {}), copyType });
    window.close();
  }
  // Both entries come from the grade match; closing the cross arena match adds none.
  expect(shown()).toEqual([ModuleType.TranscendencyGame, PanelType.FightRecordView]);
  window.show({ data: record(SSpecialVideoData, {}), copyType: CopyType.GradeMatch });
  // Hiding is not the player's closing, so no list may open behind it.
  window.hide();
  expect(shown()).toEqual([]);
  opened.mockRestore();
});

test('two tabs share a list, and each shows its own kind of fights', () => {
  const films = [CopyType.GradeMatch, CopyType.WeekCup].map((copyType) => recorded([], copyType));
  vi.spyOn(GameProxy.video, 'getVideoPlaybackList').mockImplementation((_type, told) => told(films));
  // Tabs 6 and 7 ask for the same list and receive both films; each must keep the one of its own
  // copyType.
  const shown = [6, 7].map((index) => {
    const module = new VideoModule();
    module.show({ index });
    return (module.view.list_item.data as VideoRecordInfo[]).map(({ copyType }) => copyType);
  });
  expect(shown).toEqual([[CopyType.GradeMatch], [CopyType.WeekCup]]);
});

test('who looks for the final of the cup, or for the fights before it, finds them', () => {
  const films = [8, 9, 10].map((round) => Object.assign(recorded(), { value: { 1: round, 2: round } }));
  vi.spyOn(GameProxy.video, 'getVideoPlaybackList').mockImplementation((_type, told) => told(films));
  const module = new VideoModule();
  module.show({ index: 2 });
  const { combo_type, list_item } = module.view;
  const found = ['8强赛', '半决赛', '决赛'].map((name) => {
    // The label's place in items picks the value at the same place in values. The event is raised
    // by hand, since the module filters when it hears 'changed'.
    combo_type.value = combo_type.values[combo_type.items.indexOf(name)]!;
    combo_type.event('changed');
    return (list_item.data as VideoRecordInfo[]).map(({ round }) => round);
  });
  expect(found).toEqual([[8], [9], [10]]);
});
