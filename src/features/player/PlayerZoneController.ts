/*
 * Passes its module type to `BaseController` together with the fixed `ViewIndex.Two`, and builds a
 * new `PlayerZoneModule` whenever `initView` is called.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController } from '#ui/controllers/BaseController';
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
