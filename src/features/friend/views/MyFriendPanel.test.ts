/*
 * Checks the panel's gift button for everybody and the gift button of a single cell. The panel is
 * opened without its module, on the real interface package, while sending is mocked. The first
 * test goes through the reasons for sending nothing; the second taps a cell shortly after its
 * place in the list changed, and again later.
 */
import { readFileSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SFriend } from '#protocol/friend';
import type { MyFriendPanel as Fields } from '#ui/fields/Friend';
import { openWidgets, press, tapAfter } from '../../../../test/openWidgets';
import '../friend';
import '../screens';
import { type MyFriendCell, MyFriendPanel } from './MyFriendPanel';

let panel: MyFriendPanel;
const send = vi.spyOn(GameProxy.friend, 'sendIntimacy').mockReturnValue();
const friendOf = (id: number): SFriend =>
  record(SFriend, { miniPlayer: record(SMiniPlayer, { entityId: new Identity(1, 1, 1, id) }) });

beforeEach(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Friend.bin', 'utf8'));
  // Showing the panel asks for the fans; this one never answers, so no friend is preferred.
  Object.assign(GameProxy, { player: { getMyFansList() {} } });
  panel = new MyFriendPanel();
  // Set by hand because the panel is created here without the module and its table of names.
  Object.assign(panel, { packageName: PackNameEnum.Friend, viewName: 'MyFriendPanel' });
  panel.show();
  send.mockClear();
});

test('one press for all gifts says why none is sent', () => {
  const { friend } = Cache;
  const told = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const why = (left: number): string => {
    friend.friendSendGiftLeft = left;
    told.mockClear();
    press((panel.view as unknown as Fields).oneKeyGiftBtn);
    return told.mock.calls.join();
  };
  // Gifts are left but there are no friends, so the notice is about friends.
  const nobody = why(10);
  const somebody = friendOf(9);
  friend.concatMyFriendList([somebody]);
  const usedUp = why(0);
  // Now the only friend has today's gift. With 0 left the used-up notice comes first; with 1 left
  // nobody remains to be given one.
  friend.setHasSendGiftMap({ [somebody.miniPlayer.entityId.sign]: ClockManager.inst.nowMillisecond });
  expect([nobody, usedUp, why(0), why(1)]).toEqual([
    '没有可赠送的好友',
    '您的礼物已经送完了哦~',
    '您的礼物已经送完了哦~',
    '没有可赠送的好友',
  ]);
  expect(send).not.toHaveBeenCalled();
});

test('a gift that is on its way when another friend comes online is not for him', () => {
  const { friend } = Cache;
  const friends = [friendOf(8), friendOf(9)];
  friend.concatMyFriendList(friends);
  // Lets the change from adding the friends pass, so that only the one below can hold up a tap.
  timer.advance(1000);
  const give = (pause: number): void => {
    const [first] = (panel.view as unknown as Fields).friendList.children as MyFriendCell[];
    tapAfter(pause, first!.view.giftBtn);
  };
  // Brings the second friend to the front, where the first one stood.
  friend.onFriendOnline(friends[1]!.miniPlayer.entityId, 1);
  // Too soon after the move: the tap may have been meant for the friend who stood there before.
  give(100);
  expect(send).not.toHaveBeenCalled();
  give(1000);
  expect(send).toHaveBeenCalledWith(friends[1]!.miniPlayer);
});
