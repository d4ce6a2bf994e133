/*
 * Opens the ladder's windows on the real interface package and checks what they show, with server
 * calls replaced by spies. getSkyLadderInfo stays silent by default, and a test that needs an
 * answer gives a single one. Cache.crossLadder and the spies are shared by all tests, so each test
 * sets the state it relies on.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { SSkyLadderInfo, SSkyLadderPlayer, SSkyLadderRefresh } from '#protocol/ladder';
import { NetProxy } from '#protocol/NetProxy';
import { SRivalPlayerInfo } from '#protocol/pvp';
import { SToplist, TToplist } from '#protocol/toplist';
import { REST } from '#ui/parts/secondTap';
import { openWidgets, press, tapAfter } from '../../../test/openWidgets';
import '../rank/rank';
import './crossladder';
import './screens';
import { CrossLadderChallengeWindow } from './views/CrossLadderChallengeWindow';
import { type CrossLadderItem, CrossLadderModule } from './views/CrossLadderModule';
import { CrossLadderRankWindow } from './views/CrossLadderRankWindow';
import { CrossLadderRewardWindow } from './views/CrossLadderRewardWindow';
import { type CrossLadderTempleItem, CrossLadderTempleWindow } from './views/CrossLadderTempleWindow';

beforeAll(async () => {
  await openWidgets();
  // Reads the built package, so the assets must be built before these tests run, and it must be
  // added before the first window is made.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/CrossLadder.bin', 'utf8'));
  // The test of the rewards finds the player's own entry by these numbers: its record has 1, 1, 1
  // and 7 as well.
  Cache.role = { entityId: new Identity(1, 1, 1, 7), vipLevel: 0, money: { getMoney: () => 0 } } as never;
  // Does nothing, so a module that opens keeps the places a test has put into the cache.
  vi.spyOn(GameProxy.crossLadder, 'getSkyLadderInfo').mockReturnValue();
});

test('a place without a player is empty in the ranking and on its podium', () => {
  // Only the last number differs between the rivals; 0 stands for a place that nobody holds.
  const rival = (id: number): SRivalPlayerInfo =>
    record(SRivalPlayerInfo, { publicPlayer: record(SPublicPlayer, { entityId: new Identity(5, 1, 1, id) }) });
  const window = new CrossLadderRankWindow();
  window.show({ rankList: [rival(8), rival(0)], rank: 0 });
  const { c_rank1, c_rank2 } = window.view;
  expect([c_rank1.selectedPage, c_rank2.selectedPage]).toEqual(['taken', 'empty']);
});

test('whoever has the temple of the ladder open at midnight can like again', () => {
  const entityId = new Identity(5, 1, 1, 8);
  const best = [record(SRivalPlayerInfo, { publicPlayer: record(SPublicPlayer, { entityId }) })];
  // One worship under this player's sign, which is why the button starts out disabled.
  Cache.crossLadder.setWorships(best, { [entityId.sign]: 1 });
  const window = new CrossLadderTempleWindow();
  window.show();
  const { btn_like } = (window.view.rankItem1 as CrossLadderTempleItem).view;
  expect(btn_like.enabled).toBe(false);
  // Answers in the order of the real method: first the cache, then done. The empty record means
  // that nobody has been liked yet on the new day.
  vi.spyOn(GameProxy.crossLadder, 'getWorkShip').mockImplementationOnce((done) => {
    Cache.crossLadder.setWorships(best, {});
    done?.();
  });
  Dispatcher.event(LocalEventName.DateUpdate);
  expect(btn_like.enabled).toBe(true);
});

test('whoever looks at the rewards when a new weekend begins has no place any more', () => {
  const own = record(TToplist, { entityType: 1, proxyId: 1, serverId: 1, entityId: 7, rank: 30 });
  // The first request finds the player at rank 30, the second finds an empty ranking. The window
  // may ask only twice, as shift has nothing left after that.
  const rankings = [[own], []];
  vi.spyOn(NetProxy.rank, 'async_getToplist').mockImplementation((caller, done) => {
    done?.call(caller, record(SToplist, { records: rankings.shift()! }), null);
  });
  const window = new CrossLadderRewardWindow();
  window.show();
  const { c_rank } = window.view.myRankItem.view;
  expect(c_rank.selectedPage).not.toBe('none');
  // The new hour makes the window ask again and so get the second, empty ranking.
  Dispatcher.event(LocalEventName.HourUpdate);
  expect(c_rank.selectedPage).toBe('none');
});

test('whether the ladder is open is what the server says, on any day', () => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const module = new CrossLadderModule();
  module.show();
  // No ladder info has been set in this test yet, so the press only tells when the ladder opens.
  press(module.view.btn_onkey);
  expect(roll.mock.lastCall).toEqual(['每周六00:00开启跨服排位赛']);
  // while it is open, only those without a place in the arena are offered nothing
  const hours = vi.spyOn(Cache.crossLadder, 'lefttime', 'get').mockReturnValue(60);
  // Time is left but the info has no players, so isOpen is false and the message changes to the
  // missing qualification.
  Cache.crossLadder.setInfo(record(SSkyLadderInfo, {}));
  press(module.view.btn_onkey);
  expect(roll.mock.lastCall).toEqual(['未达参赛条件']);
  // From here on the answer rests on the ladder info and no longer on a replaced time.
  hours.mockRestore();
  // One player makes isOpen true. The 99 used challenges exhaust the allowance: with a constant of
  // 10 and none bought, challengesLeft would be 10 + 0 - 99 = -89.
  Cache.crossLadder.setInfo(record(SSkyLadderInfo, { challengeCount: 99, players: [record(SSkyLadderPlayer, {})] }));
  press(module.view.btn_onkey);
  expect(roll.mock.lastCall).toEqual(['无挑战次数']);
});

test('a finger that still taps when the places come begins no fight for one', () => {
  // Counts the calls without starting a fight.
  const challenge = vi.spyOn(GameProxy.crossLadder, 'challenge').mockReturnValue();
  const places = record(SSkyLadderInfo, { players: [record(SSkyLadderPlayer, { rank: 1 })] });
  Cache.crossLadder.setInfo(places);
  Cache.copy = { isInCopyByType: () => false } as never;
  const module = new CrossLadderModule();
  module.show();
  tapAfter(REST, module.view.btn_desc);
  timer.advance(REST);
  // Answers within updateAll, so the places are drawn at a known moment and the pauses below count
  // from there.
  vi.mocked(GameProxy.crossLadder.getSkyLadderInfo).mockImplementationOnce((done) => done?.(places));
  module.updateAll();
  const item = module.view.item1 as CrossLadderItem;
  // 300 after the places came is too soon for a tap to count; after a pause of REST the same item
  // takes it.
  tapAfter(300, item);
  expect(challenge).not.toHaveBeenCalled();
  tapAfter(REST, item);
  expect(challenge).toHaveBeenCalledOnce();
});

test('whoever asks for other positions sees those, and not the ones that come with his own place', () => {
  const places = (rank: number) => ({ players: [record(SSkyLadderPlayer, { rank, name: 'Ben' })] });
  const { crossLadder } = GameProxy;
  // The own place comes with rank 3 and the refresh with rank 9, so the text on the first item
  // tells which of the two was drawn last.
  vi.mocked(crossLadder.getSkyLadderInfo).mockImplementationOnce((done) => done?.(record(SSkyLadderInfo, places(3))));
  vi.spyOn(crossLadder, 'refresh').mockImplementationOnce((done) => done(record(SSkyLadderRefresh, places(9))));
  Cache.crossLadder.setInfo(record(SSkyLadderInfo, places(3)));
  const module = new CrossLadderModule();
  // The controller passes the same flag after a fight that was won.
  module.show({ isRedrawn: true });
  expect((module.view.item1 as CrossLadderItem).view.txt_rank.text).toBe('第9名');
});

test('the longest name of an opponent leaves the VIP level behind it free', () => {
  const window = new CrossLadderChallengeWindow();
  // Seven wide characters and a level of two digits leave the least room between the two texts.
  const publicPlayer = record(SPublicPlayer, { name: '龘'.repeat(7), vipLevel: 10 });
  window.show({ rank: 1, data: record(SRivalPlayerInfo, { publicPlayer }) });
  const { txt_name, txt_vip } = window.view;
  // The level is taken to reach leftwards from its x. With x at 300 and a width of 40, the name
  // would have to end before 260.
  expect(txt_name.x + txt_name.width).toBeLessThan(txt_vip.x - txt_vip.width);
});
