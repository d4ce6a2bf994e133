/*
 * Runs a real bar against a clock set by hand, first through its seconds and then through the
 * turns of its robots.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { FightTimer } from '#scene/FightTimer';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openGame } from '../../../test/openWidgets';
import { FightLogic } from '../FightLogic';
import type { ZhanJianFightItem } from './ZhanJianFightItem';

beforeAll(() => openGame(['Copy']));

test('the bar counts the seconds to the next salvo, and the turns that each robot waits', () => {
  let clock = 10_000;
  vi.spyOn(FightLogic.ins, 'clock', 'get').mockImplementation(() => clock);
  const bar = FuiUtil.createComponent<ZhanJianFightItem>(PackNameEnum.Copy, 'ZhanJianFightItem')!;
  const robots = [280101, 280201, 280301];
  bar.updateAll(12_500, robots);
  // Left are 2500, 1500, 500 and finally less than nothing; rounded down that reads 2, 1, 0 and an
  // empty text.
  const seconds = [0, 1, 2, 3].map((passed) => {
    clock = 10_000 + passed * 1000;
    FightTimer.timerBack.advance(1000);
    return bar.view.txt_cd.text;
  });
  expect(seconds).toEqual(['2', '1', '0', '']);
  // The cd lies one millisecond ahead because updateRobot ignores one that the clock has reached.
  // The third robot is next, so the first follows in one turn and the second in two.
  bar.updateRobot({ skillId: robots[2]!, cd: clock + 1 });
  const { skillItem1, skillItem2, skillItem3, skillItem4 } = bar.view;
  const turns = [skillItem1, skillItem2, skillItem3, skillItem4].map(({ view: { c_cool, numTxt } }) => [
    c_cool.selectedIndex,
    numTxt.text,
  ]);
  expect(turns).toEqual([
    [1, '1'],
    [1, '2'],
    [2, ''],
    [0, ''],
  ]);
});
