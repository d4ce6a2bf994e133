/*
 * Tests the shared cells and their helpers on components made from the built packages: ranks and
 * rewards, the pictures of foes, the hero picker, tool-tips, the flying item and the race filter.
 * beforeAll opens the widgets once for all tests. The tests then act on a component or helper as a
 * screen would and compare what it shows or reports; the flight is moved on by hand with
 * Tween.advance.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '#rules/items/ItemData';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { GList } from '#ui/parts/GList';
import { openWidgets } from '../../../test/openWidgets';
import { ToolTipManager } from '../tooltips/ToolTipManager';
import type { BaseItem } from './BaseItem';
import type { HeroItem1 } from './HeroItem';
import { HeroPicker } from './HeroPicker';
import type { PhyleIconList } from './listCells';
import { lookOf } from './lookOf';
import { showReward } from './rewardCells';
import { showPodium, showRank } from './showRank';

beforeAll(async () => {
  await openWidgets();
  // The packages are read from build/assets, so the assets must be built before the tests run.
  for (const name of ['Arena', 'CrossLadder', 'ElementTemple', 'NewServerRank'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
});
/**
 * The assertion passes over a missing component: a misspelt name fails where the result is first
 * used, not here.
 */
const make = (pkg: PackNameEnum, name: string): GComponent => FuiUtil.createComponent(pkg, name)!;
const text = (view: GComponent, name: string): string => view.getChild<GComponent>(name)!.text;

test('places, podiums and rewards fit the panels of different families', () => {
  const row = make(PackNameEnum.CrossLadder, 'CrossLadderRankItem');
  showRank(row, 2, true);
  expect([row.getController('c_rank')!.selectedPage, row.getController('c_my')!.selectedPage]).toEqual([
    'second',
    'own',
  ]);
  // The same row is filled again, as happens to cells in a list, so the page has to leave 'second'
  // and the number has to appear.
  showRank(row, 17);
  expect([row.getController('c_rank')!.selectedPage, text(row, 'txt_rank')]).toEqual(['number', '17']);
  // This panel marks the player's own row through c_dark, where the row above has c_my. Place 0
  // must not get in the way of that.
  const ownRow = make(PackNameEnum.ElementTemple, 'ElementTempleRankRoleItem');
  showRank(ownRow, 0, true);
  expect(ownRow.getController('c_dark')!.selectedPage).toBe('own');

  const podium = make(PackNameEnum.CrossLadder, 'CrossLadderRankWindow');
  // Two entries for three places: the third must fall back to the page 'empty' and its
  // placeholder. The second has no dressShows and is expected to leave txt_name2 blank.
  showPodium(podium, [
    { name: '云海', dressShows: { 1: 110101 } },
    { name: '远帆', dressShows: {} },
  ]);
  const places = [1, 2, 3].map((place) => [
    podium.getController(`c_rank${place}`)!.selectedPage,
    text(podium, `txt_name${place}`),
  ]);
  expect(places).toEqual([
    ['taken', '云海'],
    ['taken', ''],
    ['empty', '虚位以待'],
  ]);

  const target = make(PackNameEnum.NewServerRank, 'NewServerCommonTargetCell');
  // The '&' separates the rewards, so this string fills the list with two items.
  showReward(target, '110010001#50&301001#2', 'claimable');
  expect([target.getChild<GList>('itemList')!.numItems, target.getController('c_state')!.selectedPage]).toEqual([
    2,
    'claimable',
  ]);
});

test('foes with a model of their own show their own picture, others that of their hero', () => {
  expect(lookOf(20001).icon).toContain('/bulwark.png');
  // Id 0 must give an empty look, not an error.
  expect(lookOf(0)).toEqual({ name: '', icon: '', picture: '' });
});

test('heroes are picked up to a number, and those that may not go say why', () => {
  // The heroes share one heroId, so only roleId tells them apart.
  const heroes = [1, 2, 3, 4].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101, star: 5, level: 1 }));
  const list = root.addChild(new GList());
  list.defaultItem = 'ui://Common/HeroItem1';
  list.setSize(120, 120);
  list.makeScrollable();
  const changed = vi.fn();
  // Keeps the real notice from showing and records the reason given for a refusal.
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const refuses = ({ roleId }: TPlayerRole): string | undefined => (roleId === 1 ? 'on guard' : undefined);
  const picker = new HeroPicker(list, { heroes: () => heroes, most: 2, refuses, changed });
  const ids = (): number[] => picker.picked.map(({ roleId }) => roleId);
  // Selecting in the list stands for a press. Role 1 is refused, so nothing is picked and only the
  // reason is told.
  list.selectedIndex = 0;
  expect([ids(), roll.mock.lastCall]).toEqual([[], ['on guard']]);
  list.selectedIndex = 3;
  picker.fill();
  // Role 4 was pressed first and leads; fill then adds role 2, the first that may go, and stops at
  // two. changed ran once for the press and once for fill, but not for the refusal.
  expect([ids(), changed.mock.calls.length]).toEqual([[4, 2], 2]);
  const marked = (): boolean[] => heroes.map((_, i) => (list.getItemByIndex(i) as HeroItem1).select);
  expect(marked()).toEqual([false, true, false, true]);
  // the server may replace records at any time
  heroes.splice(1, 3, record(TPlayerRole, { ...heroes[1]!, level: 9 }));
  // Roles 3 and 4 are gone by now and role 2 is a new record of level 9. refresh must drop the
  // missing 4 and exchange the old record of 2 for the new one.
  picker.refresh();
  expect(picker.picked).toEqual([heroes[1]]);
  // the next choice begins at its first hero
  list.scrollPane!.posY = 60;
  new HeroPicker(list, { heroes: () => heroes, most: 1 });
  expect(list.scrollPane!.posY).toBe(0);
  // nobody is picked whom the chosen race hides
  let turn = (): void => {};
  // Catches the picker's handler, so that turn() below can play a change of race.
  const setChangeHandler = (_: unknown, changed: () => void): void => void (turn = changed);
  // Holds just the two members needed here. The cast hides the rest, so a picker that used more of
  // the race list would fail in this test.
  const races = { selectedValue: 2, setChangeHandler } as unknown as PhyleIconList;
  // Returns the length of the list's data at the moment of the call, which proves that the list
  // was refilled before turned was told.
  const turned = vi.fn(() => list.data?.length);
  const others = new HeroPicker(list, { heroes: () => heroes, most: 2, turned }, races);
  others.fill();
  expect(others.picked).toEqual([]);
  // nor is anybody let go
  others.pick(heroes.slice(0, 1));
  // The hero was picked by name of his record although race 2 hides him, and clear must leave him
  // alone.
  others.clear();
  expect(others.picked).toEqual(heroes.slice(0, 1));
  // whoever counts them hears of another race
  Object.assign(races, { selectedValue: 0 });
  turn();
  expect(turned.mock.results).toMatchObject([{ value: heroes.length }]);
  // Race 0 brings the hero back into view, so clear now reaches him.
  others.clear();
  expect(others.picked).toEqual([]);
});

test('a hero is asked to leave his place only while he could be picked', () => {
  const heroes = [1, 2, 3].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101, star: 5, level: 1 }));
  const list = root.addChild(new GList());
  list.defaultItem = 'ui://Common/HeroItem1';
  list.makeScrollable();
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const held = new Set([1, 3]);
  // Lets the hero go and tries again within the same call; refuses reads the same set, so the
  // second try succeeds.
  const free = vi.fn(({ roleId }: TPlayerRole, again: () => void) => {
    held.delete(roleId);
    again();
  });
  const refuses = ({ roleId }: TPlayerRole): string | undefined => (held.has(roleId) ? 'on guard' : undefined);
  const picker = new HeroPicker(list, { heroes: () => heroes, most: 2, full: 'full', refuses, free });
  // Hero 1 is held, gets freed and is picked at the second try; hero 2 is simply picked. For hero
  // 3 there is no room, so free isn't called, 3 stays in held and the last notice is 'full'.
  for (const hero of heroes) picker.toggle(hero);
  expect([picker.picked, held, roll.mock.lastCall]).toEqual([heroes.slice(0, 2), new Set([3]), ['full']]);
});

test('a press on an item among heroes only picks it: its tool-tip would cover the choice', () => {
  const cell = make(PackNameEnum.Common, 'HeroItem1') as HeroItem1;
  cell.setData(new ItemData(357006, 1));
  const tell = vi.spyOn(ToolTipManager, 'show').mockReturnValue(undefined);
  // The click goes to the inner item and not to the cell, since the item's own tool-tip is the one
  // in question.
  cell.view.baseItem.event('click', {});
  expect(tell).not.toHaveBeenCalled();
});

test('an item pops out of a point, flies to its place and is gone', () => {
  const item = make(PackNameEnum.Common, 'BaseItem') as BaseItem;
  const arrived = vi.fn();
  item.setXY(300, 400);
  item.scaleOutFlyTo({ x: 20, y: 30 }, 500, 0.5, 0.5, arrived);
  // It starts at scale 0, moved left and up by half its size from the point 300, 400.
  expect([item.x, item.y, item.scaleX]).toEqual([300 - item.width / 2, 400 - item.height / 2, 0]);
  // Popping out takes the first 200 without any movement, then the flight of 500 begins. Arrival
  // therefore falls on 700, and 200 + 499 is still one short.
  Tween.advance(200);
  expect([item.x, item.scaleX]).toEqual([300 - item.width / 2, 0.5]);
  Tween.advance(499);
  expect(arrived).not.toHaveBeenCalled();
  Tween.advance(1);
  expect([item.isDisposed, arrived.mock.calls.length]).toEqual([true, 1]);
});

test('a race filter that leaves out some races begins at its first one', () => {
  const races = make(PackNameEnum.Common, 'PhyleIconList') as PhyleIconList;
  races.DeleteNum = [0, 4];
  // Taking 0 and 4 away leaves 1, 2, 3 and 5. DeleteNum is written with what goes but read as what
  // remains, and index 0 now means race 1.
  expect([races.DeleteNum, races.selectedValue, races.view.list_phyleIcon.selectedIndex]).toEqual([[1, 2, 3, 5], 1, 0]);
});
