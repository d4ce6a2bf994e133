/*
 * Checks how the popups behave when they are shown again or share the screen with another window.
 * The windows are real ones, set up once by openWidgets, and the tests read their heights and
 * scroll positions directly. Where time matters, the timer is advanced by hand.
 */
import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import type { HeroGodEquipChooseWindow } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openWidgets } from '../../../test/openWidgets';
import { FightAddView } from './FightAddView';
import { ItemGetWindow } from './ItemGetWindow';
import { ModuleDescWindow } from './ModuleDescWindow';

beforeAll(openWidgets);

test('a help window comes back to its height after one that was asked for, and a long text can be scrolled', () => {
  const window = new ModuleDescWindow();
  // The same window is shown three times: the middle height of 300 must not last into the third
  // showing.
  const heights = [undefined, 300, undefined].map((height) => {
    window.show({ desc: '每日五点重置挑战次数', height });
    return window.height;
  });
  expect(heights).toEqual([600, 300, 600]);
  window.show({ desc: Array(40).fill('每日五点重置挑战次数').join('\n') });
  const { scollText } = window.view;
  scollText.scrollPane!.scrollBottom();
  // At the bottom, the scroll position is the part of the text that does not fit: its full height
  // less the visible height.
  expect(scollText.scrollPane!.posY).toBe(scollText.getChild('title')!.height - scollText.height);
});

test('the ways to an item are read from the first one on', () => {
  const window = new ItemGetWindow();
  const get = Array.from({ length: 20 }, (_, i) => i + 1).join('#');
  // The two trailing separators leave empty pieces, which must not become rows: 20 stay 20.
  window.show({ get: `${get}##` });
  expect(window.view.gotoList.data).toHaveLength(20);
  const pane = window.view.gotoList.scrollPane!;
  pane.scrollBottom();
  expect(pane.posY).toBeGreaterThan(0);
  // The pane was left at its bottom, so a position of 0 now proves that showing again scrolls
  // back.
  window.show({ get });
  expect(pane.posY).toBe(0);
});

test('a window is as high as its list needs, and comes back to its full height', () => {
  const window = new BaseWindow<HeroGodEquipChooseWindow>(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
  window.show();
  const { list_targetPlans: list } = window.view;
  list.defaultItem = UIPackage.getItemURL('Common', 'MoneyItem')!;
  const full = window.height;
  // No rows, a few and too many: the height is read right after the data is set, and 30 rows must
  // not push it past the full height.
  const heights = [0, 3, 30].map((rows) => {
    list.data = Array(rows).fill({});
    return window.height;
  });
  expect(heights[0]).toBeLessThan(full);
  expect(heights[2]).toBe(full);
  expect(list.height).toBeGreaterThan(300);
});

test('a rise of the combat power leaves a window free that opens a moment later, whether low or high', () => {
  // One window starts 10 below the top of the notice, the other 100 above it.
  for (const below of [10, -100]) {
    const rise = new FightAddView();
    rise.show({ value: 100, addValue: 10 });
    const { y } = rise;
    const window = new BaseWindow(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
    window.show();
    window.y = y + below;
    // The notice moves on a frame timer, so time has to pass before its place is compared.
    timer.advance(20);
    expect(rise.y + rise.height).toBeLessThanOrEqual(window.y);
    window.hide();
    rise.hide();
  }
});
