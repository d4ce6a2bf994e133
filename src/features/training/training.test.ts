/*
 * Checks the training screens against the real lesson table: the order of the lessons, the places
 * of the foes, and what a lesson is started with. The tests write straight to Cache.training or
 * replace enterCopy, so no lesson is really entered.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { trainTable } from '#core/tables/t_train';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { HeroSelectWindow } from './views/HeroSelectWindow';
import { type TrainingMissionItem, TrainingModule } from './views/TrainingModule';

beforeAll(() => openGame(['Training']));

test('passed lessons of beginners stand first, and one that was just passed follows the earlier ones', () => {
  const [first, second, third, ...others] = trainTable.where({ progressGroup: 1 }).map(({ id }) => id);
  const screen = new TrainingModule();
  screen.show();
  const { list_mission: list, btn_new, btn_update } = screen.view;
  const listed = (): (number | undefined)[] => (list.data as { id: number }[]).map(({ id }) => id);
  Cache.training.sCompleteTrainCopy = { [third!]: 1 };
  screen.updateAll();
  expect(listed()).toEqual([third, first, second, ...others]);
  // The first lesson is passed after the third. Sorting the passed ones by table order would give
  // first, third; the expected order keeps third in front.
  Cache.training.sCompleteTrainCopy = { [third!]: 1, [first!]: 1 };
  screen.updateAll();
  expect(listed()).toEqual([third, first, second, ...others]);
  expect([btn_new.selected, btn_update.selected]).toEqual([true, false]);
  press(btn_update);
  expect([btn_new.selected, btn_update.selected, listed()]).toEqual([
    false,
    true,
    trainTable.where({ progressGroup: 2 }).map(({ id }) => id),
  ]);
  // The rows are needed as children of the list before their views can be read.
  list.layoutNow();
  const conditions = list.children.map((row) => {
    const { c_state, txt_condition } = (row as TrainingMissionItem).view;
    return [c_state.selectedPage === 'locked', txt_condition.text !== ''];
  });
  // A condition text has to appear exactly on the locked rows: locked without text fails, and so
  // does text without a lock.
  expect(conditions.every(([isLocked, hasText]) => isLocked === hasText)).toBe(true);
  screen.hide();
});

test('foes stand in the order of their places', () => {
  for (const { copyMonsterId } of trainTable.all()) {
    // HeroSelectWindow looks for the foe of place n at index n - 1. A gap or another order in the
    // table would leave places empty there.
    const places = CopyConfig.getMonsterCfg(copyMonsterId)!.monstersList.map(({ place }) => place);
    expect(places).toEqual(places.map((_, i) => i + 1));
  }
});

test('a lesson begins with the chosen hero, and without those on closed places', () => {
  const lesson = trainTable.get(1)!;
  const [first, second] = lesson.fixedHeroesList;
  const enter = vi.spyOn(Cache.copy, 'enterCopy').mockReturnValue();
  const choice = new HeroSelectWindow();
  const begin = (selectable: typeof first): unknown => {
    // The first fixed hero is put on place 2, and one selectable hero is offered. Object.create
    // lays both lists over the lesson, so the shared table row itself stays unchanged.
    const changed = { fixedHeroesList: [{ ...first!, place: 2 }, second], selectableHeroesList: [selectable] };
    choice.show(
      Object.create(
        lesson,
        Object.fromEntries(Object.entries(changed).map(([name, value]) => [name, { value }])),
      ) as never,
    );
    choice.view.list_hero.selectedIndex = 0;
    press(choice.view.btn_ok);
    // The third argument of enterCopy is the lesson. It is undefined while there was no call,
    // which is why the refused choice has to be tried before the accepted one.
    return enter.mock.lastCall?.[2];
  };
  // another copy of a hero who is there already
  expect(begin(second)).toBeUndefined();
  const [other] = lesson.selectableHeroesList;
  // The added hero lands on place 1, the first that is neither taken nor closed, and the second
  // fixed hero keeps its place.
  expect(begin(other)).toMatchObject({ selectHeroPos: { [second!.heroId]: second!.place, [other!.heroId]: 1 } });
  enter.mockRestore();
});
