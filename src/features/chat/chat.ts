import { contribute } from '#ui/contribute';
import { ChatProxy } from './ChatProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    chat: ChatProxy;
  }
}

contribute({
  proxies: { chat: ChatProxy },
});
