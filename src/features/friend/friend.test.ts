/*
 * Checks who FriendCache still counts as awaited after a request, and how long a gift counts as
 * sent. The first test mocks `async_oper`, so the answer arrives inside the call to `oper`,
 * without a network. The second puts a mocked clock on midnight and then just past it.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { Identity } from '#net/Identity';
import { SFriendList } from '#protocol/friend';
import { NetProxy } from '#protocol/NetProxy';
import { FriendOper } from '#rules/player/FriendOper';
import { FriendCache } from './FriendCache';
import { FriendProxy } from './FriendProxy';

const who = new Identity(1, 1, 1, 9);

test.each([
  ['has not answered yet', 'taken', true],
  // that news comes before the answer to the request
  ['declines at once', 'declined', false],
  ['has blocked the player', 'refused', false],
  ['may not have heard it, since the line was lost', 'lost', false],
])('somebody who was asked and %s', (_, answer, isAwaited) => {
  const friend = new FriendCache();
  Object.assign(Cache, { friend });
  const redraw = vi.fn();
  Dispatcher.on(LocalEventName.MyFriendListUpdate, friend, redraw);
  // For 'declined' the cache hears the news first and `taken` runs afterwards, so the late success
  // must not make the player awaited again. For 'lost' neither callback runs.
  vi.spyOn(NetProxy.friend, 'async_oper').mockImplementation((caller, taken, refused) => {
    if (answer === 'declined') friend.setHasApply(who, true);
    if (answer === 'refused') refused?.call(caller, 1405, '', null);
    else if (answer !== 'lost') taken?.call(caller, null);
  });
  new FriendProxy().oper(FriendOper.Request, who);
  // With no answer at all, a newly initialised list is what ends the waiting.
  if (answer === 'lost') friend.friendListInit(new SFriendList());
  expect(friend.isHasApply(who)).toBe(isAwaited);
  // lists that were drawn meanwhile show somebody who is awaited
  expect(redraw).toHaveBeenCalledTimes(isAwaited ? 0 : 1);
});

test('a gift counts until the midnight that ends its day, that moment included', () => {
  const friend = new FriendCache();
  const { inst } = ClockManager;
  // Worked out before the clock is mocked; the gift is dated half an hour earlier, so it belongs
  // to the day that ends here.
  const midnight = inst.getDayStart(inst.nowMillisecond) + Milliseconds.day;
  friend.setHasSendGiftMap({ [who.sign]: midnight - Milliseconds.hour / 2 });
  const clock = vi.spyOn(inst, 'nowMillisecond', 'get');
  const counts = [0, 1].map((late) => {
    clock.mockReturnValue(midnight + late);
    return friend.hasSendGift(who);
  });
  // Restored before the check, so that a failing one leaves no mocked clock behind.
  clock.mockRestore();
  expect(counts).toEqual([true, false]);
});
