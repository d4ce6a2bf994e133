import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SFriend } from '#protocol/friend';
import type { MyFriendPanel as Fields } from '#ui/fields/Friend';
import { openWidgets, press } from '../../../../test/openWidgets';
import '../friend';
import '../screens';
import { MyFriendPanel } from './MyFriendPanel';

test('one press for all gifts says why none is sent', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Friend.bin', 'utf8'));
  const send = vi.spyOn(GameProxy.friend, 'sendIntimacy').mockReturnValue();
  Object.assign(GameProxy, { player: { getMyFansList() {} } });
  const { friend } = Cache;
  const panel = new MyFriendPanel();
  Object.assign(panel, { packageName: PackNameEnum.Friend, viewName: 'MyFriendPanel' });
  panel.show();
  const told = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const why = (left: number): string => {
    friend.friendSendGiftLeft = left;
    told.mockClear();
    press((panel.view as unknown as Fields).oneKeyGiftBtn);
    return told.mock.calls.join();
  };
  const nobody = why(10);
  const entityId = new Identity(1, 1, 1, 9);
  friend.concatMyFriendList([record(SFriend, { miniPlayer: record(SMiniPlayer, { entityId }) })]);
  const usedUp = why(0);
  friend.setHasSendGiftMap({ [entityId.sign]: ClockManager.inst.nowMillisecond });
  expect([nobody, usedUp, why(0), why(1)]).toEqual([
    '没有可赠送的好友',
    '您的礼物已经送完了哦~',
    '您的礼物已经送完了哦~',
    '没有可赠送的好友',
  ]);
  expect(send).not.toHaveBeenCalled();
});
