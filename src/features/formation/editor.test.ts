/*
 * Checks the formation editor from outside: which requests it sends when the party changes, where
 * a press on a robot leads, and which words its button and hint show. Each test opens the game
 * with the Formation package, imports the screens and builds a fresh FormationModule. Where
 * requests or opened windows matter they are replaced by spies, so a reply comes just when the
 * test calls it.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { skillTable } from '#core/tables/t_skill';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TPlayerArrange, TPlayerRole } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { robots } from '#rules/formation/companions';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';
import { openGame } from '../../../test/openWidgets';

test('bonds are asked for when somebody leaves the party, not when two change places', async () => {
  await openGame(['Formation']);
  await import('./screens');
  const { FormationModule } = await import('./views/FormationModule');
  const roles = [10101, 30101, 30102].map((heroId, i) => record(TPlayerRole, { roleId: i + 1, heroId, combat: 9 }));
  vi.spyOn(Cache.player, 'getRole').mockImplementation((id) => roles.find(({ roleId }) => roleId === id));
  vi.spyOn(Cache.player, 'getRolesByPhyle').mockReturnValue(roles);
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
  const asked = vi.spyOn(GameProxy.heroRelation, 'getHeroRelation').mockReturnValue();
  // Roles 1, 2 and 3 stand at 3, 4 and 5, so the party starts as 0, 0, 1, 2, 3.
  Cache.formation.arranges = roles.map(({ roleId }) =>
    record(TPlayerArrange, { copyType: 2, arrangeId: 1, roleId, pos: roleId + 2 }),
  );
  const editor = new FormationModule();
  editor.show();
  const { items } = editor.view.formationGrid;
  const party = (): number[] => items.map(({ heroItemData }) => heroItemData?.roleId ?? 0);
  // The swap gives 0, 0, 2, 1, 3; the move then carries role 3 from the fifth place to the first.
  // Nobody has left, so no request may have gone out.
  Dispatcher.raise(LocalEventName.FormationSwapItem, { index1: 3, index2: 4 });
  Dispatcher.raise(LocalEventName.FormationMoveItem, { from: items[4]!, to: items[0]! });
  expect(party()).toEqual([3, 0, 2, 1, 0]);
  expect(asked).not.toHaveBeenCalled();
  // A press on a filled place sends its hero away. The request names those who remain, in order of
  // place.
  items[0]!.event('click');
  expect(party()).toEqual([0, 0, 2, 1, 0]);
  expect(asked.mock.calls.map(([ids]) => ids)).toEqual([[2, 1]]);
  // news that came too late are told the next time
  const told = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // The request was mocked, so its callback is kept and called by hand, first while the editor is
  // hidden and then after it is shown again.
  const [, answered] = asked.mock.lastCall!;
  editor.hide();
  answered([5]);
  expect(told).not.toHaveBeenCalled();
  editor.show();
  answered([5]);
  expect(told).toHaveBeenCalledOnce();
  told.mockRestore();
});

test('a press on a robot leads to the plans and tells nothing of its skill', async () => {
  await openGame(['Formation']);
  await import('./screens');
  const { FormationModule } = await import('./views/FormationModule');
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
  vi.spyOn(robots, 'isOpen').mockReturnValue(true);
  // One skill in the places gives the list one robot to press.
  vi.spyOn(robots, 'places').mockReturnValue([new SkillInfo(skillTable.all()[0]!.id)]);
  const told = vi.spyOn(ToolTipManager, 'show').mockReturnValue(undefined);
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const editor = new FormationModule();
  editor.show();
  const robot = editor.view.robotSkillList.getChildAt(0)!;
  robot.bubble({ type: 'click', target: robot, stageX: 0, stageY: 0, touchId: 0 });
  expect(told).not.toHaveBeenCalled();
  expect(opened.mock.calls.map(([, panel]) => panel)).toEqual([PanelType.RobotPlanWindow]);
});

// Both cases hand over an afterSaveHandler, so the kind of battle alone makes the button read "go
// to battle" or "save the line-up".
test.each([
  [CopyType.Trail, '出战'],
  // the boss is challenged from his window, which comes back
  [CopyType.Thunder, '保存阵容'],
])('before a battle of kind %i the button says %s', async (copyType, words) => {
  await openGame(['Formation']);
  await import('./screens');
  const { FormationModule } = await import('./views/FormationModule');
  const editor = new FormationModule();
  editor.show({ copyCfg: CopyConfig.getCfgByCopyType(copyType), afterSaveHandler: () => {} });
  expect(editor.view.btn_ok.title).toBe(words);
});

// Race 4 holds three of five places and race 5 two of three, so the hint names them and their
// counter. Two of five for race 1 isn't enough, and the general hint about dragging stays.
test.each([
  [[4, 4, 4, 1, 5], '敌方多神族，机械克制'],
  [[5, 5, 1], '敌方多魔族，神族克制'],
  [[1, 1, 2, 3, 4], '拖动英雄可调整站位'],
])('before foes of races %j the line-up says %s', async (foes, words) => {
  await openGame(['Formation']);
  await import('./screens');
  const { FormationModule } = await import('./views/FormationModule');
  const editor = new FormationModule();
  editor.show({ copyCfg: CopyConfig.getCfgByCopyType(CopyType.MainLine), foes });
  expect(editor.view.txt_hint.text).toBe(words);
});
