/*
 * Connects the companions to the rest of the game: requests go out through the proxy, and the
 * controller stores the pushed state in the cache and tells the screens. The declarations add the
 * types of what contribute registers at run time, so the two have to agree. The answers to
 * requests bring at most a notice here; the screens change when the push arrives.
 */
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_ASSISTANT_INFO, RPC_Assistant_Proxy } from '#protocol/assistant';
import type { Operate } from '#rules/player/assistants';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { AssistantCache } from './AssistantCache';

declare module '#core/cache/Cache' {
  interface Caches {
    assistant: AssistantCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    assistant: AssistantProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The arguments that showView has to be given for this window; its updateAll takes them apart.
     */
    [PanelType.AssistantPopWindow]: { type: number; isUp: boolean };
  }
}

/** Requests about companions; their results come as a push. */
export class AssistantProxy {
  upAssistant(type: number): void {
    RPC_Assistant_Proxy.async_upgradeAssistant(
      this,
      () => notices.roll(Lang.get('升级经验成功')),
      ErrorCodeConfig.roll,
      type,
    );
  }
  /**
   * The state says whether the task is being completed or its reward claimed. isCommit changes
   * only the notice after success, not the request.
   */
  completeTask(id: number, state: Operate, isCommit = false): void {
    const done = isCommit ? () => notices.roll(Lang.get('物品提交成功')) : () => {};
    RPC_Assistant_Proxy.async_completeMission(this, done, null, id, state);
  }
  getDailyRewards(id: number): void {
    RPC_Assistant_Proxy.async_getDailyRewards(this, () => {}, null, id);
  }
  changeAssistant(type: number): void {
    RPC_Assistant_Proxy.async_changeAssistant(this, () => notices.roll(Lang.get('助手更换成功')), null, type);
  }
}

class AssistantController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * Cache.assistant is read while the controller is being built, so the cache has to exist by
   * then. The judge is handed over with its caller because checkRed reads its state through this.
   * The event is the one that the cache also sends when a task falls due.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [ModuleType.Assistant]: [
      { caller: Cache.assistant, judge: Cache.assistant.checkRed },
      [NetEventName.AssistantSysInfo],
    ],
  };
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_ASSISTANT_INFO, (info) => {
      // Stored before the event goes out, since listeners such as the module's updateAll read the
      // cache at once.
      Cache.assistant.setAssistant(info);
      Dispatcher.event(NetEventName.AssistantSysInfo);
    });
  }
}

contribute({
  caches: { assistant: AssistantCache },
  proxies: { assistant: AssistantProxy },
  controllers: { Assistant: AssistantController },
  screens: { Assistant: () => import('./screens') },
});
