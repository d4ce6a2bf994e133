/*
 * Registers the rune module: its controller at once, its views through an import that runs only
 * when they are asked for.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { TPlayerRole } from '#protocol/playerrows';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

/**
 * Adds the arguments of both windows to the shared interface, so they are checked by type; the
 * recast may come without a role.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.RuneDress]: [role: TPlayerRole, slot: number];
    [PanelType.RuneRecast]: [rune: ItemData, role: TPlayerRole | undefined, slot: number];
  }
}

class RuneController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
}

contribute({
  controllers: { Rune: RuneController },
  screens: { Rune: () => import('./screens') },
});
