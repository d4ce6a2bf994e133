import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SFriend } from '#protocol/friend';
import { openWidgets, press } from '../../../../test/openWidgets';
import '../friend';
import '../screens';
import { AddFriendView, type SuggestFriendCell } from './AddFriendView';

test('whoever finds somebody whom he has blocked is told so, and asks nobody', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Friend.bin', 'utf8'));
  vi.spyOn(GameProxy.friend, 'getSuggestedList').mockReturnValue();
  const ask = vi.spyOn(GameProxy.friend, 'oper').mockReturnValue();
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  const found = record(SFriend, { miniPlayer: record(SMiniPlayer, { entityId: new Identity(1, 1, 1, 9) }) });
  Cache.friend.concatFriendBlackList([found]);
  const window = new AddFriendView();
  window.show();
  window.view.suggestFriendList.data = [found];
  press((window.view.suggestFriendList.children as SuggestFriendCell[])[0]!.view.addBtn);
  expect([told.mock.calls, ask.mock.calls]).toEqual([[['您已拉黑对方']], []]);
});
