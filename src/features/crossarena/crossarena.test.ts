/*
 * Drives windows and one rival card of the cross arena with prepared cache values and replaced
 * network calls, then reads the controller pages, button states and call counts that result. The
 * two bare imports run the contributions that put the cache, the proxies and the components in
 * place. The setup registers the package of the views and gives the role and the ranking; tests
 * that depend on cards or on the clock set those themselves before they open anything.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SPlayerCrossArenaRank, SRivalInfo } from '#protocol/crossarena';
import { openWidgets, press } from '../../../test/openWidgets';
import './crossarena';
import './screens';
import type { CrossArenaPlayerItem } from './views/CrossArenaPlayerItem';
import { CrossArenaRankWindow } from './views/CrossArenaRankWindow';
import { CrossArenaResultWindow } from './views/CrossArenaResultWindow';
import { CrossArenaRewardWindow } from './views/CrossArenaRewardWindow';

/**
 * The given id becomes the last part of the identity. With 0 the row stands for a place that has
 * no player.
 */
const rowOf = (id: number, rank: number): SPlayerCrossArenaRank =>
  record(SPlayerCrossArenaRank, { rank, miniPlayer: record(SMiniPlayer, { entityId: new Identity(1, 1, 1, id) }) });

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/CrossArena.bin', 'utf8'));
  Cache.role = { entityId: new Identity(1, 1, 1, 7) } as never;
  // The role's own row comes first in the list although its rank is 99,999, so the podium has a
  // player in place 1, while place 2 has the id 0.
  const ranking = [rowOf(7, 99_999), rowOf(0, 2)];
  // The replacement answers at once, within the call, so the windows are filled by the time show()
  // returns.
  vi.spyOn(GameProxy.crossArena, 'getTopList').mockImplementation((done) => done?.(ranking));
});

test('a place without a player is empty on the podium', () => {
  const window = new CrossArenaRankWindow();
  window.show();
  const { c_rank1, c_rank2 } = window.view;
  expect([c_rank1.selectedPage, c_rank2.selectedPage]).toEqual(['taken', 'empty']);
});

test('who stands behind all that are rewarded has no place among the rewards', () => {
  const window = new CrossArenaRewardWindow();
  window.show();
  expect(window.view.myBand.view.c_rank.selectedPage).toBe('none');
});

test('quick presses on several cards turn the free one alone', () => {
  Cache.crossArena.chooseCardMap = { 0: 1, 1: 2, 2: 3 };
  // Nothing answers this send, so the presses below all happen while the first request is still
  // pending.
  const send = vi.spyOn(Network, 'send').mockReturnValue();
  const window = new CrossArenaResultWindow();
  window.show(new FightResultInfo() as never);
  const { list_rewardCards, btn_ok } = window.view;
  for (const card of list_rewardCards.children) list_rewardCards.event('clickItem', card);
  btn_ok.event('click', {});
  expect(send).toHaveBeenCalledTimes(1);
});

test('whoever is refused the free card, since the day is over, can leave', () => {
  Cache.crossArena.chooseCardMap = { 0: 1, 1: 2, 2: 3 };
  // The refusal is reported inside the call itself, before the press returns.
  vi.spyOn(GameProxy.crossArena, 'chooseChallengeReward').mockImplementation((_place, _done, refused) =>
    refused!(1, ''),
  );
  const window = new CrossArenaResultWindow();
  window.show(new FightResultInfo() as never);
  const close = vi.spyOn(window, 'close').mockReturnValue();
  // Each step notes how often close has been called so far: 0 after the first press, which meets
  // the refusal, and 1 after the second.
  const closings = [1, 2].map(() => {
    press(window.view.btn_ok);
    return close.mock.calls.length;
  });
  expect(closings).toEqual([0, 1]);
});

test.each([
  [6, true],
  [7, false],
])('on day %i of the week rivals can be challenged: %s', (weekday, isOffered) => {
  // 4 January 2026 is a Sunday, so weekday 6 gives Saturday the 10th and 7 gives Sunday the 11th,
  // at 04:00 UTC.
  const day = Date.UTC(2026, 0, 4 + weekday, 4);
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockReturnValue(day);
  const rival = UIPackage.createObject('CrossArena', 'CrossArenaPlayerItem') as CrossArenaPlayerItem;
  rival.setData(record(SRivalInfo, {}));
  expect(!rival.view.btn_challenge.grayed).toBe(isOffered);
});
