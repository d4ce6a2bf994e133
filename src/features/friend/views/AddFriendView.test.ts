/*
 * Presses the add button of a found player and checks the notices and the number of requests. The
 * cell decides by what the cache holds, so each case puts the player into a different list, or
 * into none. Requests and notices are mocked, and so is the suggestion that opening the window
 * asks for.
 */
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

test.each([
  ['whom he has blocked is told so, and asks nobody', 'concatFriendBlackList', ['您已拉黑对方'], 0],
  ['who has asked him, too, need not wait', 'concatApplyList', [], 1],
  ['new is told to wait', undefined, ['请求已发送，请耐心等待'], 1],
] as const)('whoever finds somebody %s', async (_, list, words, requests) => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Friend.bin', 'utf8'));
  vi.spyOn(GameProxy.friend, 'getSuggestedList').mockReturnValue();
  const ask = vi.spyOn(GameProxy.friend, 'oper').mockClear().mockReturnValue();
  const told = vi.spyOn(notices, 'roll').mockClear().mockReturnValue();
  const found = record(SFriend, { miniPlayer: record(SMiniPlayer, { entityId: new Identity(1, 1, 1, 9) }) });
  // The same player is put into the cache and shown in the window, so the cell finds him by his
  // identity.
  if (list) Cache.friend[list]([found]);
  const window = new AddFriendView();
  window.show();
  window.view.suggestFriendList.data = [found];
  press((window.view.suggestFriendList.children as SuggestFriendCell[])[0]!.view.addBtn);
  // Compares the words as well as the count, so an extra notice fails the test, too.
  expect([told.mock.calls.flat(), ask.mock.calls.length]).toEqual([words, requests]);
});
