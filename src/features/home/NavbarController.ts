import { BaseController } from '#ui/BaseController';
import type { ModuleType } from '#ui/ModuleType';
import { ViewIndex } from '#ui/ViewIndex';
import { NavbarModule } from './views/NavbarModule';

export class NavbarController extends BaseController {
  constructor(moduleType: ModuleType) {
    // other views never close the bar
    super(moduleType, ViewIndex.Zero);
  }
  override initView(): NavbarModule {
    return new NavbarModule();
  }
}
