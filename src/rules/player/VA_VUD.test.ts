/*
 * Checks how the game's bridge to the publisher behaves when the publisher's runtime answers,
 * stays silent or lacks an operation. Each test gets a fresh bridge, an empty runtime object that
 * it fills with the operations it needs, and a new set of page parameters. Time moves only by
 * advancing the shared timer, so the 50 ms event loop and the delayed share result are stepped by
 * hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { CommonUtil } from '#core/device/CommonUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import type { PublisherRuntime } from '#core/run/publisher';
import { timer } from '#engine/stage/Timer';
import { VA_VUD } from './VA_VUD';

let runtime: PublisherRuntime;
let bridge: VA_VUD;
beforeEach(() => {
  // The same object is stubbed as the global, so operations a test adds to it later are visible to
  // the bridge.
  runtime = {};
  vi.stubGlobal('VelInterRuntime', runtime);
  page.params = { QNSDKHasInit: true, VEL_EVENTS: [], qn_payinfo: 'pay', gameName: '星海&远征', qn_token: 'a=b' };
  bridge = new VA_VUD();
});
afterEach(() => {
  // The constructor started a loop on the shared timer. Left running, an old bridge with
  // startCheckEvent set would take events from the next test's queue.
  timer.clearAll(bridge);
  vi.unstubAllGlobals();
  // Looked up again after the stubs are gone, so that no mini-game or iPhone carries over into the
  // next test.
  findEnvironment();
  vi.restoreAllMocks();
});

test('events wait for the login, then come one at a time; a logout starts the page anew', () => {
  const heard = vi.fn();
  const reload = vi.spyOn(CommonUtil, 'reloadJS').mockImplementation(() => {});
  Dispatcher.on('ShareResult', null, heard);
  page.params.VEL_EVENTS = [{ action: 'share', result: 'success' }, { action: 'gift' }, { action: 'logout' }];
  // One turn of the loop passes with startCheckEvent still false: the queue must stay whole, or
  // the share event would be lost.
  timer.advance(50);
  expect(heard).not.toHaveBeenCalled();
  bridge.startCheckEvent = true;
  timer.advance(50);
  expect(heard).toHaveBeenCalledExactlyOnceWith('success');
  // This turn takes the gift event, which has no entry in TOLD: it uses up a turn and is dropped.
  // The logout therefore needs a third one.
  timer.advance(50);
  expect(reload).not.toHaveBeenCalled();
  timer.advance(50);
  expect(reload).toHaveBeenCalledOnce();
  Dispatcher.off('ShareResult');
});

test('a mini-game is shared as a card that tells who sent it, and the result comes twice', () => {
  const heard = vi.fn();
  Dispatcher.on('ShareResult', null, heard);
  vi.stubGlobal('miniGame', {});
  vi.stubGlobal('onShowInfo', { channel: 'c7' });
  findEnvironment();
  Object.assign(Cache, { role: { playerInfo: { username: 'anna&co', oldServer: 3, playerId: 9 } } });
  runtime.check_h5_share = () => ({ share_type: 1 });
  // The card's callback is called at once and gives the first result; the timer of 5000 ms gives
  // the second.
  runtime.h5_share = vi.fn((_card, done) => done?.());
  bridge.h5_share();
  // The channel that was there stays, and the & in the name becomes %26, so that it doesn't split
  // the query.
  expect(page.onShowInfo).toEqual({ channel: 'c7', query: 'username=anna%26co&oldServer=3&playerId=9' });
  expect(runtime.h5_share).toHaveBeenCalledWith(
    { shareinfo: { title: expect.any(String), qzone_img_url: expect.stringContaining('shareIcon') } },
    expect.anything(),
  );
  expect(heard).toHaveBeenCalledOnce();
  timer.advance(5000);
  expect(heard).toHaveBeenCalledTimes(2);
  Dispatcher.off('ShareResult');
  Object.assign(Cache, { role: undefined });
});

test('a purchase is signed by the operator before its page opens', async () => {
  const ask = vi.fn(async (_address: string) => new Response('{"ret":1,"order":"o","extra":"e","signature":"s"}'));
  vi.stubGlobal('fetch', ask);
  runtime.h5_pay = vi.fn();
  bridge.h5_pay(600, '60钻石', 4, 1);
  // h5_pay wasn't awaited, so this polls until the signed answer has reached the runtime.
  await vi.waitFor(() => expect(runtime.h5_pay).toHaveBeenCalledWith('o', 'e', 's', expect.anything()));
  // Decoding the query shows that the & in the game's name and the = in the token survive the
  // trip.
  const query = new URLSearchParams(ask.mock.calls[0]![0].split('?')[1]);
  expect([query.get('desc'), query.get('token'), query.get('pay_money')]).toEqual([
    '仅供星海&远征游戏使用',
    'a=b',
    '600',
  ]);
});

// the runtime here has no page to pay
test.each(['', '<html>', 'null', '{"ret":0}', '{"ret":1}'])('who wants to pay hears of the answer "%s"', (answer) => {
  // The first two answers fail to parse, null has no ret, 0 is not 1, and the last is accepted but
  // finds no h5_pay.
  const tell = vi.spyOn(notices, 'tell').mockReturnValue();
  bridge.phpPayBack(answer);
  expect(tell).toHaveBeenCalledExactlyOnceWith('充值失败');
});

test('without an address for orders nothing is asked', async () => {
  // The player is still told of the failure, since a missing answer is handled like an unreadable
  // one; the mock keeps that message from being shown.
  vi.spyOn(notices, 'tell').mockReturnValue();
  const ask = vi.fn(async () => new Response('<html>'));
  vi.stubGlobal('fetch', ask);
  page.params.qn_payinfo = '';
  await bridge.h5_pay(600, '60钻石', 4, 1);
  expect(ask).not.toHaveBeenCalled();
});

// Columns are the product's name, extra page parameters, whether it is a mini-game, and the
// expected message. Without a message the order must go out exactly once. The rows with
// careerLevel 3 and 4 differ in nothing else, which pins down the level at which a mini-game may
// sell.
test.each([
  ['', {}, false, '商品名称不能为空，否则会导致充值失败！'],
  ['钻石', { gameIsTest: true }, false, '测试版本尚未开启充值'],
  ['钻石', { closeRechargeType: 1 }, false, '受苹果政策影响，IOS暂未开放充值。请用户到安卓系统上充值。'],
  ['钻石', { closeRechargeType: 1, careerLevel: 3 }, true, '受苹果政策影响，IOS暂未开放充值。请用户到安卓系统上充值。'],
  ['钻石', { closeRechargeType: 1, careerLevel: 4 }, true, undefined],
  ['钻石', { closeRechargeType: 3, wx_recharge: 3 }, true, '充值暂未开放'],
  ['钻石', {}, false, undefined],
])('on an iPhone "%s" with %o, in a mini-game: %s, is refused: %s', async (name, parameters, isMiniGame, refusal) => {
  vi.stubGlobal('navigator', { userAgent: 'iPhone' });
  if (isMiniGame) vi.stubGlobal('miniGame', {});
  findEnvironment();
  Object.assign(page.params, parameters);
  const tell = vi.spyOn(notices, 'tell').mockReturnValue();
  // Replaced so that only the checks in h5_pay run and no address is asked.
  const order = vi.spyOn(bridge, 'call_pay').mockResolvedValue();
  await bridge.h5_pay(600, name, 4, 1);
  expect([tell.mock.lastCall?.[0], order.mock.calls.length]).toEqual([refusal, refusal ? 0 : 1]);
});

test('a runtime that offers nothing is asked for nothing', () => {
  const friends = vi.fn();
  const certified = vi.fn();
  expect([bridge.check_h5_logout(), bridge.check_h5_share(), bridge.h5_follow(), bridge.h5_getRealUrl()]).toEqual([
    false,
    null,
    false,
    '',
  ]);
  expect(VA_VUD.h5_get_certification_info(certified)).toBe(false);
  // Without the flag the bridge sees no runtime at all, and h5_getFriends then answers with an
  // empty list itself.
  page.params.QNSDKHasInit = false;
  bridge.h5_getFriends(friends);
  expect(friends).toHaveBeenCalledExactlyOnceWith([]);
  expect(certified).not.toHaveBeenCalled();
});
