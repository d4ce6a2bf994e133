import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { Network } from '#net/Network';
import { BaseController } from '#ui/controllers/BaseController';

/** Calls whose arguments open the player's account. */
const SECRET = /^async_login/;

/** The way into the developers' panel, and the trace of all calls and pushes in debug runs. */
export class TestController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    if (!Framework.isDebug) return;
    Network.addServerLog = (code, content) => Cache.test.addMsgLog(code, SECRET.test(code) ? '' : content);
    Network.setDebug('igameapp');
    document.addEventListener('keydown', ({ code, target }) => {
      if (code === 'KeyN' && !(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement))
        this.show();
    });
  }
}
