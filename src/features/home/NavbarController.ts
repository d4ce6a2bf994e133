/*
 * Gives the bar its controller: the constructor fixes the view index, and initView builds a new
 * NavbarModule at each call without keeping it.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController } from '#ui/controllers/BaseController';
import { NavbarModule } from './views/NavbarModule';

export class NavbarController extends BaseController {
  constructor(moduleType: ModuleType) {
    // index Zero: opening another screen doesn't close the bar
    super(moduleType, ViewIndex.Zero);
  }
  override initView(): NavbarModule {
    return new NavbarModule();
  }
}
