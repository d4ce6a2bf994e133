import { BaseController } from '#ui/BaseController';
import type { ModuleType } from '#ui/ModuleType';
import { ViewIndex } from '#ui/ViewIndex';
import { PlayerZoneModule } from './views/PlayerZoneModule';

/** Opens the player's own profile. */
export class PlayerZoneController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initView(): PlayerZoneModule {
    return new PlayerZoneModule();
  }
}
