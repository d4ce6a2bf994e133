/*
 * Plugs the friend feature into the program: its cache, proxy and controller at once, its screens
 * by a dynamic import when they are asked for.
 */
import { Cache } from '#core/cache/Cache';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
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

// Functions, not numbers: the cache is read at each count, not while this module loads.
missionCounts.set(Deed.FriendGift, () => Cache.friend.giftsSent);
missionCounts.set(Deed.Friends, () => Cache.friend.myFriendList.length);
contribute({
  caches: { friend: FriendCache },
  proxies: { friend: FriendProxy },
  controllers: { Friend: FriendController },
  screens: { Friend: () => import('./screens') },
});
