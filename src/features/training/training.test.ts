import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { trainTable } from '#core/tables/t_train';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { type TrainingMissionItem, TrainingModule } from './views/TrainingModule';

beforeAll(() => openGame(['Training']));

test('passed lessons of beginners stand first, and one that was just passed follows the earlier ones', () => {
  const [first, second, third, ...others] = trainTable.where({ progressGroup: 1 }).map(({ id }) => id);
  const screen = new TrainingModule();
  screen.show();
  const { list_mission: list, btn_new, btn_update } = screen.view;
  const listed = (): (number | undefined)[] => (list.data as { id: number }[]).map(({ id }) => id);
  Cache.training.passIds = { [third!]: 1 };
  screen.updateAll();
  expect(listed()).toEqual([third, first, second, ...others]);
  Cache.training.passIds = { [third!]: 1, [first!]: 1 };
  screen.updateAll();
  expect(listed()).toEqual([third, first, second, ...others]);
  expect([btn_new.selected, btn_update.selected]).toEqual([true, false]);
  press(btn_update);
  expect([btn_new.selected, btn_update.selected, listed()]).toEqual([
    false,
    true,
    trainTable.where({ progressGroup: 2 }).map(({ id }) => id),
  ]);
  list.layoutNow();
  const conditions = list.children.map((row) => {
    const { c_state, txt_condition } = (row as TrainingMissionItem).view;
    return [c_state.selectedPage === 'locked', txt_condition.text !== ''];
  });
  expect(conditions.every(([isLocked, hasText]) => isLocked === hasText)).toBe(true);
  screen.hide();
});
