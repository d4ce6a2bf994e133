import { expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { PackageManager } from '#ui/packages/PackageManager';
import { BaseTabModule } from './BaseTabModule';
import { BaseTabView } from './BaseTabView';

test('a tab of another family comes with its package', async () => {
  class RobotPanel extends BaseTabView {}
  contribute({ tabs: { Robot: 'Robot' } });
  const load = vi.spyOn(PackageManager, 'load').mockImplementation(async () => {
    contribute({ tabs: { Robot: ['Main', RobotPanel, PackNameEnum.Robot] } });
    return true;
  });
  const chosen: unknown[] = [];
  // Made from the prototype, so no constructor runs; `isShow` has to be defined as an own
  // property.
  const module = Object.create(BaseTabModule.prototype, { isShow: { value: true } });
  Object.assign(module, {
    className: {},
    isOpenPanelType: () => true,
    tabs: { curType: null, choose: (type: number) => chosen.push(type) },
  });
  module.setIndex(PanelType.Robot);
  expect(chosen).toEqual([]);
  // A timeout runs after the pending promises, so the load has settled by then.
  await new Promise((r) => setTimeout(r));
  expect([chosen, load.mock.calls.length]).toEqual([[PanelType.Robot], 1]);

  // who has pressed another tab meanwhile stays there
  contribute({ tabs: { Robot: 'Robot' } });
  // PlayerHero is the module's own tab and is chosen at once; Robot's late arrival must add
  // nothing.
  module.className = { [PanelType.PlayerHero]: [] };
  module.setIndex(PanelType.Robot);
  module.setIndex(PanelType.PlayerHero);
  await new Promise((r) => setTimeout(r));
  expect(chosen).toEqual([PanelType.Robot, PanelType.PlayerHero]);
});
