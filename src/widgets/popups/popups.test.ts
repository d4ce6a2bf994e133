import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import type { HeroGodEquipChooseWindow } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openWidgets } from '../../../test/openWidgets';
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
