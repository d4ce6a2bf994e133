import { beforeAll, expect, test, vi } from 'vitest';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SFightSide, SMapFightPlayer } from '#protocol/fight';
import { SFightVideoBaseInfo } from '#protocol/video';
import { CopyType } from '#rules/copies/CopyType';
import { play, sideOf } from '../../../sandbox/game/fights/battle';
import { openGame } from '../../../test/openWidgets';
import { VideoDetailWindow } from './views/videoWindows';

beforeAll(async () => {
  await openGame(['Video']);
  await import('./screens');
});

test.each([
  ['with', [820201]],
  ['without', []],
])('a shared fight %s robots has its window around it', (_, skills) => {
  const side = sideOf({ name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] });
  const { info } = play({ copyType: CopyType.Arena, seed: 1, seconds: 1, sides: [side, side] });
  for (const { player } of info.sides as SFightSide[]) (player as SMapFightPlayer).machineSkills = skills;
  const shared = record(SFightVideoBaseInfo, { fightInfo: info });
  vi.spyOn(GameProxy.video, 'getVideoData').mockImplementation((_id, _type, told) => told(shared, null as never));
  const window = new VideoDetailWindow();
  window.show({ videoId: 1, copyType: CopyType.Arena });
  const { recordItem } = window.view;
  const words = window['closeTipTxt']!;
  expect(recordItem.y + recordItem.height).toBeLessThan(words.y);
  expect(words.y + words.height).toBeLessThan(window.height);
});
