import { expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { skillTable } from '#core/tables/t_skill';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { openGame } from '../../../test/openWidgets';
import { FightLogic } from '../FightLogic';
import { CopyModule } from './CopyModule';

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
    const told = copyType === CopyType.GuildBoss ? view.txt_hurt : view.skillDescTxt;
    expect(tip.y - tip.height / 2).toBeGreaterThanOrEqual(told.y + told.height);
  },
);
