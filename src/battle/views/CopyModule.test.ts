/*
 * Checks the battle screen as a whole, with the real tables and widgets and a mocked fight. The
 * events of a battle are raised by hand, and the tests then look at whether the battle is paused
 * and at the skill names in `tips`. Two clocks matter: `Tween` drives movements of the interface,
 * while `FightTimer` counts the time of the battle, and they are advanced separately.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { checkpointBossTable } from '#core/tables/t_checkpoint_boss';
import { skillTable } from '#core/tables/t_skill';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { FightTimer } from '#scene/FightTimer';
import { openGame, press } from '../../../test/openWidgets';
import { FightLogic } from '../FightLogic';
import { CopyModule } from './CopyModule';

test('a boss whose battle can not be skipped yet still fights after his introduction', async () => {
  await openGame(['Copy', 'FightNum']);
  const copyType = CopyType.MainLine;
  const copyId = CopyConfig.getCfgByCopyType(copyType)!.id;
  vi.spyOn(FightLogic.ins, 'fight', 'get').mockReturnValue({ copyId, info: { copyType }, actions: [] } as never);
  // The player is placed at the first checkpoint that has a boss, so the start of the battle
  // brings up an introduction.
  vi.spyOn(Cache.handup, 'id', 'get').mockReturnValue(checkpointBossTable.all()[0]!.checkpointId);
  const screen = new CopyModule();
  screen.show();
  Dispatcher.raise(LocalEventName.FightStart, copyType);
  // The introduction holds the battle. Pressing the skip button must not leave it held: after five
  // seconds it has to run again.
  expect(FightLogic.ins.isPause).toBe(true);
  press(screen.view.jump_btn);
  timer.advance(5000);
  expect(FightLogic.ins.isPause).toBe(false);
});

test('the name of a skill stays as long as its close-up holds the battle', async () => {
  await openGame(['Copy', 'FightNum']);
  const screen = new CopyModule();
  screen.show();
  const { id } = skillTable.all().find(({ basicAttack }) => !basicAttack)!;
  Dispatcher.raise(LocalEventName.FightSkill, id, { attr: {}, self: true } as never);
  // The newest name is the last child.
  const tip = screen.view.tips.getChildAt(screen.view.tips.numChildren - 1)!;
  // Three seconds of interface time pass while the battle's clock stands still, so the name must
  // be fully visible still.
  Tween.advance(3000);
  expect([tip.alpha, tip.isDisposed]).toEqual([1, false]);
  // Once the battle's clock has moved on by a second, 300 milliseconds of tweening are enough for
  // the name to fade and be disposed of.
  FightTimer.timer.advance(1000);
  Tween.advance(300);
  expect(tip.isDisposed).toBe(true);
});

test.each([CopyType.GuildBoss, CopyType.GuildRealm])(
  'in a battle of kind %i names of skills stand clear of what is told at the top',
  async (copyType) => {
    await openGame(['Copy', 'FightNum']);
    const copyId = CopyConfig.getCfgByCopyType(copyType)!.id;
    vi.spyOn(FightLogic.ins, 'fight', 'get').mockReturnValue({ copyId, info: { copyType } } as never);
    const screen = new CopyModule();
    screen.show();
    Dispatcher.raise(LocalEventName.FightTips, '1', 1, {} as never, {} as never, {} as never);
    const { view } = screen;
    const { id } = skillTable.all().find(({ basicAttack }) => !basicAttack)!;
    Dispatcher.raise(LocalEventName.FightSkill, id, { attr: {}, self: true } as never);
    const tip = view.tips.getChildAt(view.tips.numChildren - 1)!;
    // The two kinds of battle tell something different at the top, so the name is measured against
    // the text that belongs to the kind at hand.
    const told = copyType === CopyType.GuildBoss ? view.txt_hurt : view.skillDescTxt;
    // `y` is taken as the middle of the name, so half its height is subtracted to get the upper
    // edge, which may touch the lower edge of the text above but not cross it.
    expect(tip.y - tip.height / 2).toBeGreaterThanOrEqual(told.y + told.height);
  },
);
