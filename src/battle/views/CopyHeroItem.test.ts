/*
 * Checks that a fighter's row derives the charge from the battle clock, and that a row given
 * another fighter shows that one's state at once, without waiting for a frame.
 */
import { expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openGame } from '../../../test/openWidgets';
import { FightLogic } from '../FightLogic';
import type { CopyHeroItem } from './CopyHeroItem';

test('a row shows whose skill is charged, also when it gets another fighter', async () => {
  await openGame(['Copy']);
  vi.spyOn(FightLogic.ins, 'clock', 'get').mockReturnValue(5000);
  const row = FuiUtil.createComponent<CopyHeroItem>(PackNameEnum.Copy, 'CopyHeroItem')!;
  // At clock 5000 a wait of 4000 that began at 1000 is over, which gives 1, while one that began
  // at 3000 is half done, which gives 0.5.
  const looks = [1000, 3000].map((skillCDStartClock) => {
    const attr = { star: 5 };
    row.setData({ attr, hp: 1, maxHp: 1, zidanSkillId: 1, skillTime: 4000, skillCDStartClock } as HeadObject);
    return [row.view.skillBar.scaleX, row.view.effect.selectedIndex];
  });
  expect(looks).toEqual([
    [1, 1],
    [0.5, 0],
  ]);
});
