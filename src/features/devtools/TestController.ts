import { Framework } from '#core/device/Framework';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController } from '#ui/controllers/BaseController';

/** Opens the developer tools. Debug runs have keys for all of them, and a log. */
export class TestController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    if (Framework.isDebug && this.moduleType === ModuleType.Test) void import('./debugRun');
  }
}
