/*
 * Tests the formation rules and widgets together: camp bonuses, recalling heroes, teams and their
 * ships, the two grids, the layout window and the conversion of rivals. Widgets are opened once,
 * with the Formation package read from the build output, so that has to exist before the tests
 * run. Before each test the formation cache is new, and the player cache and formation proxy are
 * simple fakes; saves land in sent and finish when a test calls their callback.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroArrangeTable } from '#core/tables/t_hero_arrange';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { TPlayerArrange, TPlayerRole } from '#protocol/playerrows';
import { SRivalArrangeInfo, SRivalHeroInfo, SRivalPlayerInfos } from '#protocol/pvp';
import { warship } from '#rules/formation/companions';
import { FormationCache } from '#rules/formation/FormationCache';
import { rivalPlayerInfosToFormationTeamInfo } from '#rules/formation/rivals';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { heroPlaces } from '#rules/heroes/heroPlaces';
import type { FormationBuffButton } from '#ui/fields/Common';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { LayerManager } from '#ui/views/LayerManager';
import { showCampBonus } from '#widgets/cells/campButton';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import type { FormationGrid } from './views/FormationGrid';
import type { FormationGrid2 } from './views/FormationGrid2';
import { FormationSelectWindow } from './views/FormationSelectWindow';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Formation.bin', 'utf8'));
});

const HEROES = [10101, 10201, 30101];
const roles = HEROES.map((heroId, i) => record(TPlayerRole, { roleId: i + 1, heroId, combat: 9 - i }));
const place = (copyType: number, roleId: number, pos: number): TPlayerArrange =>
  record(TPlayerArrange, { copyType, arrangeId: 1, roleId, pos });
/**
 * The fourth argument is the callback for a finished save; nothing calls it unless a test does.
 */
const sent = vi.fn((..._args: [number, number, object, (() => void)?]): void => {});
beforeEach(() => {
  sent.mockClear();
  Cache.player = { roles, getRole: (id: number) => roles.find(({ roleId }) => roleId === id) } as never;
  GameProxy.formation = { updateFormation: sent } as never;
  Cache.formation = new FormationCache();
});

// Two pairs, or three and two, count as two bonuses, and between equal pairs race 2 gives the icon
// rather than race 1. A single pair fills one number. Five different races make a fusion, while
// three different ones give nothing and an empty glow.
test.each([
  [[1, 1, 2, 2, 3], 'two', ['2', '2'], 'phyle_2', 'UI_xzbg_lv'],
  [[1, 1, 1, 3, 3], 'two', ['3', '2'], 'phyle_1', 'UI_xzbg_lan'],
  [[5, 5, 2, 1, 4], 'one', ['2', ''], 'phyle_5', 'UI_xzbg_zi'],
  [[1, 2, 3, 4, 5], 'fusion', ['5', ''], 'phyle_0', 'UI_xzbg_lv'],
  [[1, 2, 3], 'none', ['0', ''], 'phyle_0', ''],
])('races %j show %s', (phyles, page, numbers, icon, glow) => {
  const button = FuiUtil.createComponent(PackNameEnum.Common, 'FormationBuffButton') as unknown as FormationBuffButton;
  expect(showCampBonus(button, phyles)).toBe(glow);
  expect(button.c_phyle.selectedPage).toBe(page);
  expect([button.txt_num1.text, button.txt_num2.text]).toEqual(numbers);
  expect(button.loader_raceIconPhyle.url).toContain(icon);
});

test('a hero leaves all formations, one after another, before anybody consumes it', () => {
  const { formation } = Cache;
  const freed = vi.fn();
  formation.arranges = [place(2, 1, 3), place(2, 2, 1), place(5, 1, 3)];
  const asked = vi.spyOn(notices, 'ask').mockImplementation((_text, _button, agreed) => agreed());
  formation.checkAndRecallInArrange(1, freed);
  expect(asked.mock.lastCall![0]).toContain('、');
  // Role 1 has left battle 2, so the saved cells hold just role 2 at place 1, as role id to place
  // under team 0. Battle 5 isn't touched until this save calls back, and freed waits for both.
  expect(sent.mock.lastCall!.slice(0, 3)).toEqual([2, 1, { 0: { 2: 1 } }]);
  expect(freed).not.toHaveBeenCalled();
  sent.mock.lastCall![3]!();
  expect(sent.mock.lastCall!.slice(0, 3)).toEqual([5, 1, { 0: {} }]);
  sent.mock.lastCall![3]!();
  expect(freed).toHaveBeenCalledOnce();

  // the campaign keeps its stored line-up, whatever other battles use
  formation.arranges = [place(2, 1, 3), place(5, 1, 3)];
  asked.mockClear();
  formation.checkAndRecallInArrange(1, freed);
  // Role 3 stands in no formation. Neither call asks or frees: the count of one is left from the
  // steps above.
  formation.checkAndRecallInArrange(3, freed);
  expect(asked).not.toHaveBeenCalled();
  expect(freed).toHaveBeenCalledOnce();
});

test('a hero leaves no place while another one holds him', () => {
  const places = heroPlaces.splice(0);
  const recall = vi.fn();
  // Hero 1 is held by both, and the place without a recall wins: its notice is shown and the slot
  // isn't touched. Hero 2 is held by the slot alone and gets recalled.
  heroPlaces.push({ why: 'slot', has: () => true, recall }, { why: 'away', has: (id) => id === 1 });
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  const { formation } = Cache;
  formation.checkAndRecallInArrange(1);
  expect([told.mock.lastCall, recall.mock.calls]).toEqual([['away'], []]);
  formation.checkAndRecallInArrange(2);
  expect(recall).toHaveBeenCalledOnce();
  heroPlaces.splice(0, 2, ...places);
});

test('teams open as they were saved, or as they would fight; who joins takes the first free place', () => {
  const { formation } = Cache;
  // Kind 24 has nothing saved, and opens with the line-up of kind 2 in its first team. Kind 23 has
  // role 2 saved at place 2 of team index 1, which is team number 2; roles 1 and 3 then fill
  // places 1 and 3.
  formation.arranges = [place(2, 1, 3), Object.assign(place(23, 2, 2), { team: 1 })];
  formation.updateFormationTeam(24);
  expect([...formation.selectRoleObj.values()].map(String)).toEqual(['0,0,1,0,0', '0,0,0,0,0', '0,0,0,0,0']);
  formation.updateFormationTeam(23);
  formation.addRoleByTeamNum(2, roles[0]!);
  formation.addRoleByTeamNum(2, roles[2]!);
  expect([...formation.selectRoleObj.values()].map(String)).toEqual(['0,0,0,0,0', '1,2,3,0,0', '0,0,0,0,0']);
});

test('a ship that is chosen after two teams have changed places flies with the team beside which it was chosen', () => {
  const { formation } = Cache;
  const ships = [7, 8, 9];
  Object.assign(warship, { chosen: (_copyType: number, team: number) => ships[team] });
  formation.updateFormationTeam(23);
  // The order of ships goes from 7, 8, 9 to 8, 7, 9 and then 8, 9, 7. Team 1 now stands for index
  // 1, so ship 8 is changed to 6 there and the reset yields 6, 9, 7.
  formation.exchangeTeamFormation(1, 2);
  formation.exchangeTeamFormation(2, 3);
  ships[formation.indexOf(1)] = 6;
  formation.resetZhanJianFormationTeam(23);
  expect([1, 2, 3].map((team) => formation.selectZhanJianObj.get(team))).toEqual([6, 9, 7]);
});

/** Every drag from one place to another that the grid tells. */
function movesOf(grid: FormationGrid | FormationGrid2): [from: number, to: number][] {
  const moves: [number, number][] = [];
  Dispatcher.on(LocalEventName.FormationMoveItem, grid, ({ from, to }) => moves.push([from.index, to.index]));
  Dispatcher.on(LocalEventName.FormationSwapItem, grid, ({ index1, index2 }) => moves.push([index1, index2]));
  return moves;
}

test('a layout opens places; the others take nobody', () => {
  const grid = FuiUtil.createComponent(PackNameEnum.Formation, 'FormationGrid') as FormationGrid;
  const moved = movesOf(grid);
  // Places count from one while items count from zero. Place 2 is closed, so the hero set there
  // isn't shown and a drag to it tells nothing; place 9 is open, so the drag from 1 to 9 is told.
  grid.updateByPos([1, 3, 9]);
  const hero = new HeroItemData(roles[0]);
  grid.updateGrid(new Map([1, 2].map((cell) => [cell, hero])));
  expect(grid.items.flatMap(({ heroItemData, index }) => (heroItemData ? index : []))).toEqual([1]);
  for (const target of [2, 9]) {
    const { x, y } = grid.items[target - 1]!.localToGlobal(60, 60);
    grid.items[0]!.figure.event('dragEnd', { stageX: x, stageY: y });
  }
  expect(moved).toEqual([[1, 9]]);
});

test('a layout that is still locked is never chosen, even if it is in use', () => {
  const [row] = heroArrangeTable.all();
  // One level short, the layout is refused although its id is passed in as the one in use; at the
  // exact level it is chosen.
  const level = vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(row!.level - 1);
  const window = new FormationSelectWindow();
  window.show(row!.id as never);
  expect(window.view.list_arrange.selectedIndex).toBe(-1);
  level.mockReturnValue(row!.level);
  window.show(row!.id as never);
  expect(window.view.list_arrange.selectedIndex).toBe(0);
});

test('a hero is taken by any part of his place; an empty place has nothing to take', () => {
  const grid = FuiUtil.createComponent(PackNameEnum.Formation, 'FormationGrid2') as FormationGrid2;
  const moved = movesOf(grid);
  // The pointer events go through the stage, so the grid must be on a layer to be hit.
  LayerManager.UI_Popup.addChild(grid);
  grid.updateGrid(new Map([[3, new HeroItemData(roles[0])]]));
  const drag = (from: number, to: number): void => {
    const [start, end] = [from, to].map((cell) => grid.items[cell - 1]!.localToGlobal(20, 20));
    stage.pointer('down', start!.x, start!.y);
    for (const type of ['move', 'up'] as const) stage.pointer(type, end!.x, end!.y);
  };
  // Place 4 is empty and starts no drag. Place 3 does, and its figure is back at x 0 after the
  // drop.
  drag(4, 5);
  drag(3, 5);
  expect(moved).toEqual([[3, 5]]);
  expect(grid.items[2]!.figure.x).toBe(0);
  grid.dispose();
});

test("a rival's heroes keep their owner, number and life in their teams, which are counted from one", () => {
  // The last number, 7, becomes the role id, curLife 5 the value and entry 0 of totalAttr, 8, the
  // maximum. The arrangement under key 1 ends up as team 2.
  const entityKey = new Identity12(1, 1, 1, 42, 7);
  const hero = record(SRivalHeroInfo, { entityKey, heroId: 10101, combat: 9, pos: 3, curLife: 5, totalAttr: { 0: 8 } });
  const arranges = { 1: record(SRivalArrangeInfo, { heros: [hero] }) };
  const teams = rivalPlayerInfosToFormationTeamInfo(record(SRivalPlayerInfos, { arranges }));
  expect([...teams.keys(), teams.get(2)!.combat]).toEqual([2, 9]);
  expect(teams.get(2)!.heroItemDatas.get(3)).toMatchObject({ roleId: 7, entiyId: entityKey, value: 5, max: 8 });
});
