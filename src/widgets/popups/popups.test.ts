import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import type { HeroGodEquipChooseWindow } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openWidgets } from '../../../test/openWidgets';
import { FightAddView } from './FightAddView';
import { ModuleDescWindow } from './ModuleDescWindow';

beforeAll(openWidgets);

test('a help window is as high as its text, within bounds', () => {
  const window = new ModuleDescWindow();
  const heights = [1, 12, 80].map((lines) => {
    window.show({ desc: Array(lines).fill('每日五点重置挑战次数').join('\n') });
    return window.height;
  });
  expect(heights[0]).toBe(300);
  expect(heights[1]).toBeGreaterThan(350);
  expect(heights[1]).toBeLessThan(600);
  expect(heights[2]).toBe(600);
});

test('a window is as high as its list needs, and comes back to its full height', () => {
  const window = new BaseWindow<HeroGodEquipChooseWindow>(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
  window.show();
  const { list_targetPlans: list } = window.view;
  list.defaultItem = UIPackage.getItemURL('Common', 'MoneyItem')!;
  const full = window.height;
  const heights = [0, 3, 30].map((rows) => {
    list.data = Array(rows).fill({});
    return window.height;
  });
  expect(heights[0]).toBeLessThan(full);
  expect(heights[2]).toBe(full);
  expect(list.height).toBeGreaterThan(300);
});

test('a rise of the combat power leaves a window free that opens a moment later, whether low or high', () => {
  for (const below of [10, -100]) {
    const rise = new FightAddView();
    rise.show({ value: 100, addValue: 10 });
    const { y } = rise;
    const window = new BaseWindow(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
    window.show();
    window.y = y + below;
    timer.advance(20);
    expect(rise.y + rise.height).toBeLessThanOrEqual(window.y);
    window.hide();
    rise.hide();
  }
});
