/*
 * Runs the real windows and the module of the run against a state fetched from a test world, with
 * requests replaced by spies where the answer matters. Lists are pressed through their own click
 * events, and time moves only when `timer.advance` or `tapAfter` moves it. The cached state is
 * shared and changed by several tests, so each one sets the parts it depends on before it opens a
 * window.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { FightLogic } from '#battle/FightLogic';
import { type Battle, Fights, type RunningFight } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { copyShenjieExploreEventContentTable } from '#core/tables/t_copy_shenjie_explore_event_content';
import type { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import type { SCompleteCopy } from '#protocol/copyresult';
import { TPlayerRole } from '#protocol/playerrows';
import { CMD_GET_SHEN_JIE_EXPLORE_DATA, SGridEventAndStatus } from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';
import { FingerOutcome, QuizState, ShenJieEvent, ShenJieItem } from '#rules/copies/shenjie';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { GButton } from '#ui/parts/GButton';
import { Alert, AlertType } from '#ui/views/Alert';
import { type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { openWidgets, tapAfter } from '../../../test/openWidgets';
import './screens';
import './shenjieexplore';
import { ShenJieExploreNpcWindow } from './views/encounterWindows';
import type { ShenJieExploreHeroItem } from './views/fighterItems';
import { ShenJieExplorePotionWindow } from './views/fightWindows';
import { type ShenJieExploreCallItem, ShenJieExploreCallWindow } from './views/merchantWindow';
import { ShenJieExploreAnswerWindow } from './views/quizWindows';
import { ShenJieExploreFingerWindow } from './views/ShenJieExploreFingerWindow';
import { ShenJieExploreModule } from './views/ShenJieExploreModule';

/**
 * Kept outside `beforeAll` so that `afterAll` can close it.
 */
let place: TestWorld;
beforeAll(async () => {
  await openWidgets();
  // The windows build their fields from this package, so it has to be loaded before the first one
  // is created.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/ShenJieExplore.bin', 'utf8'));
  place = await testWorld();
  place.world.live(1);
  const { session } = place.grown('player', 60);
  // Put into the cache by hand. Later tests overwrite `monsterBloods`, `itemNums` and single cells
  // of it.
  Cache.shenjieExplore.shenjieInfo = place.current(CMD_GET_SHEN_JIE_EXPLORE_DATA, session);
  // Lets a stake be chosen although the player may not own the items.
  vi.spyOn(ItemUtil, 'isEnough').mockReturnValue(true);
});
afterAll(() => place.close());

/**
 * Hands the row itself to the list's listener, as the windows expect to read the data from the
 * row.
 */
const press = (list: { children: GObject[]; event(type: string, data: object): void }, row: number): void =>
  list.event('clickItem', list.children[row]!);

test('whoever has staked and shown a hand has played, also when the window is closed', () => {
  const play = vi.spyOn(GameProxy.shenJieExplore, 'useOpenedGridEvent').mockReturnValue();
  const game = new ShenJieExploreFingerWindow();
  game.show(3 as never);
  // Row 2 is hand 3. Without a stake no round starts, so the first second passes without a
  // request.
  press(game.view.list_hands, 2);
  timer.advance(1000);
  expect(play).not.toHaveBeenCalled();
  press(game.view.list_stakes, 0);
  // Hiding clears the window's own timers. The request still goes out because its timer has no
  // owner.
  game.hide();
  timer.advance(1000);
  expect(play).toHaveBeenCalledOnce();
  // each game is new: the result of the last one isn't sent
  game.show(5 as never);
  // A late answer to the game on cell 3. If the window took it, the greeting would be emptied and
  // one letter of the new line would stand there after 100 ms.
  play.mock.calls[0]![3](3, FingerOutcome.Lost);
  timer.advance(100);
  expect(game.view.txt_character.text).toContain('黄金右手');
});

test('a fight in the background is settled before the next one, but not the one that is coming to the screen', () => {
  const fight = {} as RunningFight;
  vi.spyOn(Fights.ins, 'of').mockReturnValue(fight);
  const over = vi.fn();
  Object.assign(Fights.ins, { over });
  // The order matters, as the calls of `over` add up: 0 after the fight that is shown, then 1 when
  // nothing is on the screen.
  for (const shown of [fight, undefined]) {
    FightLogic.ins.fight = shown;
    GameProxy.shenJieExplore.settleFight();
    expect(over).toHaveBeenCalledTimes(shown ? 0 : 1);
  }
});

test('a guard who is fought behind the screen says so, until the outcome is known', () => {
  // The module is first drawn without a battle, so the mark can only come from the event below.
  const current = vi.spyOn(Fights.ins, 'current').mockReturnValue(undefined);
  vi.spyOn(Cache.shenjieExplore, 'team', 'get').mockReturnValue([]);
  const module = new ShenJieExploreModule();
  module.show({ isBack: true });
  const shown = (): string[] => [7, 9].map((cell) => module.view[`btn_boss${cell as 7 | 9}`].view.c_fight.selectedPage);
  // The battle starts after drawing. Only the cell in its `params` decides which guard is marked.
  current.mockReturnValue({ params: { pos: 9, roleId: 5 } } as Battle);
  Dispatcher.raise(LocalEventName.ShenJieExploreSelectedHeroItem, 5);
  expect(shown()).toEqual(['normal', 'fighting']);
  // The battle has to be gone before `CopyComplete` is raised, because the module asks for the
  // current one again while it handles the event.
  current.mockRestore();
  Dispatcher.raise(LocalEventName.CopyComplete, {} as SCompleteCopy, CopyType.ShenJie);
  expect(shown()).toEqual(['normal', 'normal']);
  module.hide();
});

test('a called merchant has one thing to sell', () => {
  // Answers the question with yes at once, so the click on the button goes through to the purchase
  // without a dialog.
  vi.spyOn(Alert, 'show').mockImplementation((_question, { callBack } = {}) => callBack?.(AlertType.YES) as never);
  vi.spyOn(GameProxy.shenJieExplore, 'buyShopItem').mockImplementation((_id, _pos, bought) => bought());
  const window = new ShenJieExploreCallWindow();
  // Opened by `id`, as for a called merchant, and not by the `pos` of a cell.
  window.show({ id: 801 });
  const { list_goods } = window.view;
  (list_goods.children[0] as ShenJieExploreCallItem).view.btn_buy.event('click', {});
  expect([list_goods.numItems, window.isShow]).toEqual([0, true]);
});

test('without a guard left the potion says so', () => {
  const window = new ShenJieExplorePotionWindow();
  Cache.shenjieExplore.shenjieInfo!.monsterBloods = { 7: 0, 9: 0, 17: 0, 19: 0 };
  window.show(ShenJieItem.Soul as never);
  expect(window.view.list_guards.numItems).toBe(1);
  expect([window.view.txt_target.visible, window.view.txt_desc.visible]).toEqual([true, false]);
  // Cell 13 was the only guard still missing among the zeros. With it at 0 as well, the two texts
  // swap their visibility.
  Cache.shenjieExplore.shenjieInfo!.monsterBloods[13] = 0;
  window.show(ShenJieItem.Soul as never);
  expect([window.view.txt_target.visible, window.view.txt_desc.visible]).toEqual([false, true]);
});

test('nobody is marked in the window of a potion before the player chooses', () => {
  const team = [5, 6].map((roleId) => new HeroItemData(record(TPlayerRole, { roleId, heroId: 1 })));
  // Both heroes are alive but wounded, with 1 of 2.
  for (const hero of team) Object.assign(hero, { value: 1, max: 2 });
  vi.spyOn(Cache.shenjieExplore, 'team', 'get').mockReturnValue(team);
  const window = new ShenJieExplorePotionWindow();
  const { Life } = ShenJieItem;
  window.show(Life as never);
  const { list_heroesLifeBars: heroes } = window.view;
  const marks = (): number[] =>
    (heroes.children as ShenJieExploreHeroItem[]).map(({ view }) => view.heroItem.view.c_select.selectedIndex);
  // Row 1 is the second hero, so the marks become 0 and 1. The update that follows redraws the
  // list and must keep them.
  press(heroes, 1);
  expect(marks()).toEqual([0, 1]);
  // a fight in the background has ended
  Dispatcher.event(NetEventName.ShenJieExploreBaseInfoUpdate);
  expect(marks()).toEqual([0, 1]);
  // Only closing and opening again drops the choice.
  window.hide();
  window.show(Life as never);
  expect(marks()).toEqual([0, 0]);
});

test('a fight that ends behind the window of a potion changes who can drink it', () => {
  const hero = new HeroItemData(record(TPlayerRole, { roleId: 5, heroId: 1 }));
  // The same hero object comes back on every read, so changing its `value` below changes what the
  // next drawing sees.
  vi.spyOn(Cache.shenjieExplore, 'team', 'get').mockImplementation(() => [hero]);
  Object.assign(hero, { value: 2, max: 2 });
  const window = new ShenJieExplorePotionWindow();
  window.show(ShenJieItem.Life as never);
  // Neither this nor the new number of potions is visible until the update event makes the window
  // read them again.
  Object.assign(hero, { value: 0 });
  Cache.shenjieExplore.shenjieInfo!.itemNums = { [ShenJieItem.Life]: 4 };
  Dispatcher.event(NetEventName.ShenJieExploreBaseInfoUpdate);
  const [row] = window.view.list_heroesLifeBars.children as ShenJieExploreHeroItem[];
  expect([row!.view.c_selected.selectedPage, window.view.txt_potionsHeld.text]).toEqual(['fallen', '生命药剂剩余：4']);
  window.hide();
});

test('the quiz closes a second after the last answer, whatever becomes of it', () => {
  const { positionEvents } = Cache.shenjieExplore.shenjieInfo!;
  const [id] = copyShenjieExploreEventContentTable.where({ type: ShenJieEvent.Quiz });
  positionEvents[2] = record(SGridEventAndStatus, { event: ShenJieEvent.Quiz, content: { [id!.id]: QuizState.Open } });
  vi.spyOn(GameProxy.shenJieExplore, 'useOpenedGridEvent').mockReturnValue();
  const quiz = new ShenJieExploreAnswerWindow();
  quiz.show(2 as never);
  press(quiz.view.list_answers, 0);
  // The steps add up: after 999 ms the window is still open, and 1 ms later the full second is
  // over.
  const seen = [999, 1].map((time) => {
    timer.advance(time);
    return quiz.isShow;
  });
  expect(seen).toEqual([true, false]);
});

test.each([
  ['answers its question', ShenJieEvent.Quiz, ShenJieExploreAnswerWindow, 'list_answers'],
  ['pays whoever stands there', ShenJieEvent.Talk, ShenJieExploreNpcWindow, 'list_options'],
] as const)('not the second tap on a field %s, but the third one does', (_, type, Encounter, options) => {
  // The reset drops earlier calls, so the counts below start at 0 for each row of the table.
  const use = vi.spyOn(GameProxy.shenJieExplore, 'useOpenedGridEvent').mockReset().mockReturnValue();
  const [row] = copyShenjieExploreEventContentTable.where({ type });
  const event = record(SGridEventAndStatus, { event: type, content: { [row!.id]: QuizState.Open } });
  Cache.shenjieExplore.shenjieInfo!.positionEvents[2] = event;
  const window = new Encounter();
  // The first tap lands on another button before the window opens. It stands for the tap on the
  // field.
  tapAfter(600, new GButton());
  window.show(2 as never);
  const [first] = window.getGObject<GList>(options)!.children;
  // 300 ms after that tap the press is ignored, and 600 ms after the ignored one it counts, hence
  // 0 and then 1 calls.
  const told = [300, 600].map((pause) => {
    tapAfter(pause, first as GButton);
    return use.mock.calls.length;
  });
  expect(told).toEqual([0, 1]);
});
