/*
 * Registers the chat cache, proxy, controller and the manners of the broadcast view, and adds
 * their types to the shared interfaces, so that their keys are checked at compile time. The
 * screens sit behind a dynamic import, so their code loads only when that function is called.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { SMiniPlayer } from '#protocol/cards';
import { contribute } from '#ui/contribute';
import { ChatCache } from './ChatCache';
import { ChatController } from './ChatController';
import { ChatProxy } from './ChatProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    chat: ChatCache;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The partner may be missing, so the page must also open without one.
     */
    [PanelType.ChatPrivateChannel]: PrivateChatData;
    [PanelType.ChatBroadcastView]: { text: string; type?: number; param?: number };
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    chat: ChatProxy;
  }
}

/** The player with whom the private page opens. */
export interface PrivateChatData {
  partner?: SMiniPlayer;
}

contribute({
  caches: { chat: ChatCache },
  proxies: { chat: ChatProxy },
  controllers: { Chat: ChatController },
  manners: { ChatBroadcastView: { inTutorial: false, staysOpen: true, tellsAll: true } },
  screens: { Chat: () => import('./screens') },
});
