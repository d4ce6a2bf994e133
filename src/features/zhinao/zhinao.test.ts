/*
 * Tests the brain panels at the end of their growth, and the one-press choice of heroes. The
 * widgets are really opened, so openGame has to load their packages first, and importing the
 * screens registers the views.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { digitalBrainTable } from '#core/tables/t_digital_brain';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { SBrain, SDigitalBrain } from '#protocol/brain';
import { TPlayerRole } from '#protocol/playerrows';
import { brainStages } from '#rules/heroes/brains';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { ZhiNaoSelectedWindow } from './views/brainWindows';
import { ZhiNaoAdvancePanel } from './views/ZhiNaoAdvancePanel';
import { ZhiNaoUpgradePanel } from './views/ZhiNaoUpgradePanel';

const RACE = 1;

beforeAll(() => openGame(['ZhiNao', 'Hero']));

test('a brain that can grow no further says so wherever it is pressed', () => {
  // The level and the advance equal the number of rows in their tables, so a lookup of the next
  // one finds nothing.
  const brain = record(SBrain, {
    level: digitalBrainTable.where({ type: RACE }).length,
    advance: brainStages(RACE).length,
  });
  Cache.zhinao.zhinaoInfo = record(SDigitalBrain, { brain: { [RACE]: brain } });
  const [level, advance] = [new ZhiNaoUpgradePanel(PackNameEnum.ZhiNao), new ZhiNaoAdvancePanel(PackNameEnum.ZhiNao)];
  // The panels are built directly here and not by the module's tabs, so their view names are set
  // by hand.
  level.viewName = 'ZhiNaoUpgradePanel';
  advance.viewName = 'ZhiNaoAdvancePanel';
  for (const page of [level, advance]) page.show({ type: RACE });
  const buttons = [level.view.btn_up, advance.view.btn_advance];
  expect(buttons.map(({ title, enabled }) => [title, enabled])).toEqual([
    ['已满级', false],
    ['已满阶', false],
  ]);
  // Replaces the message display, so that the text can be checked without being shown.
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  advance.view.heroItem.event('click', {});
  expect(roll).toHaveBeenLastCalledWith('已满阶！');
  expect(advance.view.heroItem.view.loader_icon.url).toBe('ui://Hero/icon_none');
  advance.hide();
});

test('one press chooses the strongest of the heroes that an advance can consume', () => {
  const heroId = heroTable.all().find(({ phyle }) => phyle === RACE)!.id;
  // Combat runs 100, 200, 300 in list order, weakest first, so a choice made without sorting would
  // give 1 and 2.
  const roles = [1, 2, 3].map((roleId) => record(TPlayerRole, { roleId, heroId, star: 4, combat: roleId * 100 }));
  // Only the source of the roles and the lock check are replaced; the ordering under test still
  // runs.
  vi.spyOn(Cache.player, 'getRolesListByPhyleAndStar').mockReturnValue(roles);
  vi.spyOn(Cache.player, 'isLocked').mockReturnValue(false);
  const window = new ZhiNaoSelectedWindow();
  window.show({ type: RACE, extend: '4#2' });
  press(window.view.btn_oneKeySelection);
  press(window.view.btn_confirm);
  // Two are wanted, so the strongest two are stored, in order of strength, and hero 1 is left out.
  expect(Cache.zhinao.selectedList).toEqual([3, 2]);
});
