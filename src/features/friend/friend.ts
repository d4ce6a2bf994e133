import { contribute } from '#ui/contribute';
import { FriendCache } from './FriendCache';
import { FriendController } from './FriendController';
import { FriendProxy } from './FriendProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    friend: FriendCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    friend: FriendProxy;
  }
}

contribute({
  caches: { friend: FriendCache },
  proxies: { friend: FriendProxy },
  controllers: { Friend: FriendController },
  screens: { Friend: () => import('./screens') },
});
