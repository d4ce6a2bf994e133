/*
 * Registers the chat window, the broadcast view and the list cells as a side effect of being
 * loaded, which chat.ts does through its dynamic import.
 */
import { contribute } from '#ui/contribute';
import { ChatBroadcastView } from './views/ChatBroadcastView';
import { ChatCell } from './views/ChatCell';
import { ChatExpCell, ChatExpTabCell } from './views/ChatExpView';
import { ChatModule, ChatTabItem } from './views/ChatModule';
import { ChatFriendCell } from './views/PrivateChatPanel';

contribute({
  modules: { Chat: ChatModule },
  views: { ChatBroadcastView },
  components: { Chat: [ChatCell, ChatFriendCell, ChatTabItem, ChatExpCell, ChatExpTabCell] },
});
