import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Identity } from '#net/Identity';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';
import { FriendOper } from '#rules/player/FriendOper';
import { FriendCache } from './FriendCache';
import { FriendProxy } from './FriendProxy';

const who = new Identity(1, 1, 1, 9);

test.each([
  ['has not answered yet', true, false, false],
  // that news comes before the answer to the request
  ['declines at once', false, true, false],
  ['has blocked the player', false, false, true],
])('somebody who was asked and %s: is waited for %s', (_, isAwaited, declines, isRefused) => {
  Object.assign(Cache, { friend: new FriendCache() });
  vi.spyOn(Network, 'showErrorMsg').mockReturnValue();
  vi.spyOn(NetProxy.friend, 'async_oper').mockImplementation((caller, taken, refused) => {
    if (declines) Cache.friend.setHasApply(who, true);
    if (isRefused) refused?.call(caller, 1405, '', null);
    else taken?.call(caller, null);
  });
  new FriendProxy().oper(FriendOper.Request, who);
  expect(Cache.friend.isHasApply(who)).toBe(isAwaited);
});
