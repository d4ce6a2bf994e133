/*
 * Checks the star counts of a section, the notices of a locked chapter and the claiming of a star
 * reward. The setup loads the built TianJie package and stores one record that all tests share.
 * The later tests change that record, by moving its section and by marking a reward, so the star
 * counts count on running first.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { STianJieData } from '#protocol/tianjie';
import { getSection } from '#rules/copies/tianjie';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import './tianjie';
import type { TianJieChapterItem } from './views/chapterRows';
import type { TianJieChapterTargetRewardItem } from './views/TianJieSectionView';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TianJie.bin', 'utf8'));
  // Section 1 has two tasks done, section 2 an empty list, and section 3 no entry although it is
  // passed. An empty list counts as full stars, yet contains no single task.
  const starMap = { 2: { 1: [11, 12], 2: [] } };
  Cache.tianJie.tianJieData = record(STianJieData, { chapter: 2, section: 4, starMap });
});

test.each([
  ['a section with two tasks done', 2, 1, [2, 1]],
  ['a section whose record is empty', 2, 2, [3, 0]],
  ['a passed section without a record', 2, 3, [3, 1]],
  ['the section that comes next', 2, 4, [0, 0]],
  ['a section of a chapter that nothing is told of', 1, 1, [0, 0]],
])('the stars of %s, and of one of its tasks', (_, chapter, section, stars) => {
  const { tianJie } = Cache;
  // Task id -1 asks for the number of stars, 11 for that one task: section 1 gives 2 and 1.
  expect([-1, 11].map((taskId) => tianJie.getSectionStar(chapter, section, taskId))).toEqual(stars);
});

test.each([
  ['the stars that it lacks', 4, '第二章达到18星后开启'],
  ['the last section, once the stars suffice', 9, '请先通过前一个章'],
])('a locked chapter asks for %s', (_, section, words) => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const item = UIPackage.createObject('TianJie', 'TianJieChapterItem') as TianJieChapterItem;
  // At section 4 chapter 2 has 2 + 3 + 3 = 8 stars, fewer than 18. At section 9 it has 2 + 7 * 3 =
  // 23, so only the unfinished chapter still stands in the way.
  Cache.tianJie.tianJieData!.section = section;
  item.setData(getSection(3, 1));
  item.bubble({ type: 'click', target: item, stageX: 0, stageY: 0, touchId: 0 });
  expect(roll.mock.calls).toEqual([[words]]);
  roll.mockRestore();
});

test('a claimed reward for stars shows so before the new state has come', () => {
  const item = UIPackage.createObject('TianJie', 'TianJieChapterTargetRewardItem') as TianJieChapterTargetRewardItem;
  const target = copyTianJieTargetTable.where({ chapter: 2 })[0]!;
  vi.spyOn(Cache.tianJie, 'getChapterStar').mockReturnValue(target.stars);
  // Answers at once and brings no new record, so the change can come only from the mark that the
  // item sets itself.
  vi.spyOn(GameProxy.tianJie, 'getStarReward').mockImplementation((_id, claimed) => claimed());
  item.setData(target);
  const before = item.isCanGet;
  item.bubble({ type: 'click', target: item, stageX: 0, stageY: 0, touchId: 0 });
  expect([before, item.isCanGet, item.view.c_geted.selectedPage]).toEqual([true, false, 'claimed']);
});
