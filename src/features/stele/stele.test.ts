/*
 * Tests two panels against the real tables and rules, with the cache filled by hand. The first
 * test plays the windows' part: showView is replaced, and the handler that the panel passed to it
 * is called with a choice. What counts is the request that finally reaches the proxy. The second
 * test draws the amplification panel at two levels and looks for the price.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { SSteleAttribute, SSteleSquad } from '#protocol/stele';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';
import { openGame, press, shownIn } from '../../../test/openWidgets';
import './screens';
import { SteleAwarenessPanel } from './views/SteleAwarenessPanel';
import { StelePotentialPanel } from './views/StelePotentialPanel';

beforeAll(() => openGame(['Stele']));

test('a hero is created with the talents that the stars of the squad have opened', () => {
  const stars = [11, 11, 11, 11, 10];
  // The stars add up to 54, an average of 10.8: enough for the first talent place, but not for the
  // second, which opens at 11.
  const heroes = stars.map((star, i) => record(TPlayerRole, { roleId: i + 1, heroId: 10501, star, level: 1 }));
  Cache.player.roles = heroes;
  Cache.stele.squadInfo = record(SSteleSquad, { steleLevel: 9, squad: { 1: 1, 2: 2, 3: 3, 4: 4, 5: 5 } });
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const create = vi.spyOn(GameProxy.stele, 'create').mockReturnValue();
  vi.spyOn(RewardUtil, 'isEnoughConsume').mockReturnValue(true);
  const page = new StelePotentialPanel(PackNameEnum.Stele);
  page.viewName = 'StelePotentialPanel';
  page.show();
  const { potentialItem_1, potentialItem_2, potentialItem_3, btn_ok } = page.view;
  // Reads the argument of the latest showView call each time, so it answers whichever window was
  // asked for last.
  const answer = <A>(): A => open.mock.lastCall![2] as A;
  potentialItem_1.event('click');
  answer<{ handler(picked: TPlayerRole[]): void }>().handler([heroes[2]!]);
  expect(page.view.txt_tip.text).toBe('创造的英雄停留7天后离开');
  // Forgets the hero window's call, so the count of 0 below shows that a click on the closed place
  // opens nothing.
  open.mockClear();
  potentialItem_3.event('click');
  expect([open.mock.calls.length, potentialItem_3.view.txt_name.text]).toEqual([0, '11星开启']);
  expect(shownIn(potentialItem_3)).toContain(potentialItem_3.view.skillItem.view.img_lock);
  potentialItem_2.event('click');
  expect(open.mock.lastCall![1]).toBe(PanelType.SteleTalentWindow);
  const { series, level } = heroTalentTable.all()[0]!;
  const talent = SkillConfig.getSkillByLevel(series, level)!;
  answer<{ done(skillId: number): void }>().done(talent.id);
  expect(potentialItem_2.view.txt_name.text).toBe(talent.name);
  press(btn_ok);
  // The 3 is the roleId of heroes[2], and the key 1 is the first talent place, since places count
  // from 1.
  expect(create.mock.lastCall).toEqual([3, { 1: talent.id }]);
  // in the second place a talent leaves the first one
  heroes[4]!.star = 11;
  potentialItem_1.event('click');
  answer<{ handler(picked: TPlayerRole[]): void }>().handler([heroes[2]!]);
  potentialItem_3.event('click');
  // A higher level of the same series still counts as the same talent, so the request below has
  // key 2 and no key 1.
  answer<{ done(skillId: number): void }>().done(SkillConfig.getSkillByLevel(series, level + 1)!.id);
  press(btn_ok);
  expect(create.mock.lastCall).toEqual([3, { 2: talent.id + 1 }]);
  // The spies sit on shared objects, so they are taken off before the next test.
  vi.restoreAllMocks();
});

test('at the highest level the stele names no price for another one', () => {
  // The number of rows serves as the highest level, which holds while the levels run from 1
  // without gaps.
  const top = steleSacredSquadTable.all().length;
  const isPriced = [top - 1, top].map((level) => {
    Cache.stele.steleAttr = record(SSteleAttribute, { level });
    const page = new SteleAwarenessPanel(PackNameEnum.Stele);
    page.viewName = 'SteleAwarenessPanel';
    page.show();
    return shownIn(page).includes(page.view.costItem1);
  });
  expect(isPriced).toEqual([true, false]);
});
