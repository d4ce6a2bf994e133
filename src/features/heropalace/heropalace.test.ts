/*
 * Checks the windows and panels of the hero palace on real views: what the question before taking
 * heroes apart says, how the candidates are sorted and cleared, and how choices for exchange and
 * fusion are kept or dropped. A test puts its heroes into the cache or passes bare ids, opens the
 * view, presses or clicks where needed and reads the parts.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { SSteleSlot } from '#protocol/stele';
import { LayerManager } from '#ui/views/LayerManager';
import { openGame, press } from '../../../test/openWidgets';
import { HeroDecomposOkWindow } from './views/decomposeWindows';
import { HeroDecomposPanel } from './views/HeroDecomposPanel';
import { HeroExchangePanel } from './views/HeroExchangePanel';
import { HeroPalaceStarSelectWindow } from './views/HeroPalaceStarSelectWindow';

// One game serves the whole file, so each test that depends on the player's heroes sets them anew.
beforeAll(() => openGame(['HeroPalace', 'Hero']));

test('whoever takes heroes apart hears how many, also of those whom the list hides', () => {
  const question = new HeroDecomposOkWindow();
  // unseen is part of the three and not added to them: three heroes, two of them of other races.
  question.show({ roleIds: [1, 2, 3], unseen: 2 });
  expect(question.view.txt_note.text).toMatch(/3名英雄（含其他种族2名）/);
});

test('whoever takes a raised hero apart reads what is lost, and how many can be reborn first', () => {
  // Level and stage; the position becomes the roleId, so note(1, 9) asks about level 40 at stage
  // 1.
  const grown = [
    [1, 0],
    [40, 1],
    [60, 2],
  ] as const;
  Cache.player.roles = grown.map(([level, stage], roleId) =>
    record(TPlayerRole, { roleId, heroId: 10101, star: 3, level, stage }),
  );
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(60);
  const note = (roleId: number, day: number): string => {
    vi.spyOn(ClockManager.inst, 'serverOpenDateNum', 'get').mockReturnValue(day);
    const question = new HeroDecomposOkWindow();
    question.show({ roleIds: [roleId], unseen: 0 });
    return question.view.txt_levels.text;
  };
  Cache.hero.todayRebirthNum = 1;
  // Level 1 gives no warning. For level 40, day 9 offers rebirth with two left after one was used,
  // and day 1 doesn't; the hero at stage 2 is also warned about the cost of stages.
  expect([note(0, 9), note(1, 9), note(1, 1), note(2, 1)]).toEqual([
    '',
    '升级的花费不返还，先重生可取回（今日剩2次）',
    '升级的花费不返还',
    '升级和进阶的花费大多不返还',
  ]);
});

test('清空 is there while anybody is chosen, and lets go of the race in sight', () => {
  Cache.player.roles = [record(TPlayerRole, { roleId: 1, heroId: 10101, star: 3, level: 1 })];
  const page = new HeroDecomposPanel(PackNameEnum.HeroPalace);
  page.viewName = 'HeroDecomposPanel';
  page.setParent(LayerManager.UI_Popup);
  page.show();
  const { btn_speed, btn_noSpeed, phyleIconList } = page.view;
  expect(btn_noSpeed.visible).toBe(false);
  press(btn_speed);
  // Race 2 comes first: the chosen hero isn't of that race, so the press leaves him chosen and the
  // button visible. Race 1 is his own, and there the press lets him go.
  const isThere = [2, 1].map((race) => {
    phyleIconList.selectedIndex = race;
    press(btn_noSpeed);
    return btn_noSpeed.visible;
  });
  expect(isThere).toEqual([true, false]);
});

test('of heroes with the same star the highest levels stand first among those to take apart', () => {
  const heroes = [
    [3, 5],
    [2, 1],
    [3, 40],
    [6, 9],
  ];
  Cache.player.roles = heroes.map(([star, level], roleId) =>
    record(TPlayerRole, { roleId: roleId + 1, heroId: 10101, star, level }),
  );
  // a slot of the stele changes nobody's place
  const slot = record(SSteleSlot, { slot: 1, isLock: 1, heroId: 2 });
  // 2 is also the roleId of the hero [2, 1], who still has to come first.
  Cache.stele.slotInfos = new Map([[1, slot]]);
  const page = new HeroDecomposPanel(PackNameEnum.HeroPalace);
  page.viewName = 'HeroDecomposPanel';
  page.show();
  // Emptied before the check, so that a failure leaves no slot behind for later tests.
  Cache.stele.slotInfos = new Map();
  const shown = page.view.can_decompos_list.data as TPlayerRole[];
  // Stars rise while levels fall within the same star, and the hero of six stars isn't listed.
  expect(shown.map(({ star, level }) => [star, level])).toEqual([
    [2, 1],
    [3, 40],
    [3, 5],
  ]);
});

test('a second press on the hero to exchange keeps him', () => {
  const hero = record(TPlayerRole, { roleId: 1, heroId: 10501, star: 6, level: 1 });
  Cache.player.roles = [hero];
  const page = new HeroExchangePanel(PackNameEnum.HeroPalace);
  page.viewName = 'HeroExchangePanel';
  page.show();
  const { can_exchange_list: list, heroModel1 } = page.view;
  const chosen = vi.spyOn(heroModel1, 'role', 'set');
  // A plain toggle would end with undefined after the second click.
  for (let i = 0; i < 2; i++) list.event('clickItem', list.getChildAt(0));
  expect(chosen.mock.lastCall).toEqual([hero]);
});

test('another race lets go of the hero to exchange', () => {
  Cache.player.roles = [record(TPlayerRole, { roleId: 1, heroId: 10501, star: 6, level: 1 })];
  const page = new HeroExchangePanel(PackNameEnum.HeroPalace);
  page.viewName = 'HeroExchangePanel';
  page.show();
  const { can_exchange_list: list, heroModel1, phyleIconList, txt_needNum } = page.view;
  const chosen = vi.spyOn(heroModel1, 'role', 'set');
  // The need reads 0/5 while nobody is chosen and 0/2 with this hero; after the change of race the
  // number has to stay in view.
  expect([txt_needNum.visible, txt_needNum.text]).toEqual([true, '0/5']);
  list.event('clickItem', list.getChildAt(0));
  expect([txt_needNum.visible, txt_needNum.text]).toEqual([true, '0/2']);
  phyleIconList.selectedIndex = 2;
  expect(chosen.mock.lastCall).toEqual([undefined]);
  expect(txt_needNum.visible).toBe(true);
});

test('a hero who is chosen for one place of a fusion leaves the others', () => {
  Cache.player.roles = [1, 2, 3].map((roleId) => record(TPlayerRole, { roleId, heroId: 10501, star: 5, level: 1 }));
  // Place 0 of the fusion holds hero 1, and place 1 holds hero 2.
  Cache.hero.starPalaceSelectRoles = [new Set([1]), new Set([2])];
  const open = (itemIndex: number): HeroPalaceStarSelectWindow => {
    const choice = new HeroPalaceStarSelectWindow();
    choice.show({ itemIndex, heroId: 10501, phyle: 1, star: 5, num: 1 });
    return choice;
  };
  // The list ends with an empty entry, which comes out as undefined.
  const listed = (choice: HeroPalaceStarSelectWindow): (number | undefined)[] =>
    (choice.view.list_role.data as (TPlayerRole | null)[]).map((role) => role?.roleId);
  // Place 1 doesn't offer hero 1, whom place 0 holds, yet place 0 offers hero 2 below.
  expect(listed(open(1))).toEqual([2, 3, undefined]);
  const choice = open(0);
  expect(listed(choice)).toEqual([1, 2, 3, undefined]);
  const { list_role: list, btn_ok } = choice.view;
  // The first click lets go of hero 1, which makes room since num is 1; the second takes hero 2.
  for (const place of [0, 1]) list.event('clickItem', list.getChildAt(place));
  press(btn_ok);
  expect(Cache.hero.starPalaceSelectRoles).toEqual([new Set([2]), new Set()]);
});
