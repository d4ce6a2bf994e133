/*
 * Checks how RechargeProxy handles orders: one at a time, differently for testers and players in a
 * debug run, and with a reason when a VIP gift is refused. The till and the services are replaced
 * by spies, so nothing is really paid. The page's parameters, the test settings and the spies are
 * put back after each case, because the cases share them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';
import { Network } from '#net/Network';
import { RPC_Test_Proxy } from '#protocol/login';
import { RPC_Vip_Proxy } from '#protocol/vip';
import { VA_VUD } from '#rules/player/VA_VUD';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { RechargeProxy } from './RechargeProxy';

const { params } = page;
afterEach(() => {
  page.params = params;
  settings.test = undefined;
  vi.restoreAllMocks();
});

test('nothing is ordered before the till of the last order is open', async () => {
  // Works on a copy, so changes made during the case don't reach the original object.
  page.params = { ...params };
  Object.assign(Cache, { role: {} });
  vi.spyOn(RechargeConfig, 'getRewards').mockReturnValue({ itemId: 1, num: 60 });
  let open = (): void => {};
  const till = vi.spyOn(VA_VUD.prototype, 'h5_pay').mockImplementation(
    () =>
      new Promise((opened) => {
        // Keeps the resolver, so the till stays pending until the test calls open().
        open = opened;
      }),
  );
  // The fifth argument is the callback that goes on with the order; calling it at once skips the
  // preparation.
  vi.spyOn(RechargeProxy.prototype, 'prepareRecharge').mockImplementation((...[, , , , ordered]) => ordered());
  const proxy = new RechargeProxy();
  const buy = (): void => proxy.payRecharge({ id: 701, price: 60, name: '60钻石' } as never, 60);
  buy();
  buy();
  // Two purchases reach the till once. The price arrives times ten, 60 as 600.
  expect(till).toHaveBeenCalledExactlyOnceWith(600, '60钻石', 4, 60);
  open();
  // What follows the opened promise runs later, so the purchase is tried again until it gets
  // through. Tries made too early are turned away and add no call, which keeps the expected total
  // at two.
  await vi.waitFor(() => {
    buy();
    expect(till).toHaveBeenCalledTimes(2);
  });
});

// With test settings the order goes to the test service under two keys and the till stays shut;
// without them the till opens once and no notice appears. The notice names 120, the amount passed
// as the second argument, not the price of 60.
test.each([
  [
    'a build for testers',
    { token: '', parameters: {} },
    ['recharege', 'invented_pay'],
    0,
    '充值120钻石,请耐心等待服务器响应',
  ],
  ['a build for players', undefined, [], 1, undefined],
])('in a debug run of %s', async (_, forTesters, told, tills, said) => {
  vi.spyOn(Framework, 'isDebug', 'get').mockReturnValue(true);
  settings.test = forTesters;
  const till = vi.spyOn(VA_VUD.prototype, 'h5_pay').mockResolvedValue();
  const service = vi.spyOn(RPC_Test_Proxy, 'async_test').mockReturnValue();
  vi.spyOn(RechargeProxy.prototype, 'prepareRecharge').mockImplementation((...[, , , , ordered]) => ordered());
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  new RechargeProxy().payRecharge({ id: 701, price: 60, name: '60钻石' } as never, 120);
  expect(roll.mock.lastCall?.[0]).toBe(said);
  expect(service.mock.calls.map(([, , , key]) => key)).toEqual(told);
  expect(till).toHaveBeenCalledTimes(tills);
});

test('whoever is refused a VIP gift is told why', () => {
  const told = vi.spyOn(Network, 'showErrorMsg').mockReturnValue();
  // Fails at once with code 31, which has to reach showErrorMsg as its first argument.
  vi.spyOn(RPC_Vip_Proxy, 'async_buyVipGift').mockImplementation((self, _done, failed) =>
    failed?.call(self, 31, '', undefined),
  );
  new RechargeProxy().buyVipGift(3);
  expect(told.mock.lastCall?.[0]).toBe(31);
});
