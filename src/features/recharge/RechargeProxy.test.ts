import { afterEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { page } from '#core/run/globals';
import { VA_VUD } from '#rules/player/VA_VUD';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { RechargeProxy } from './RechargeProxy';

const { params } = page;
afterEach(() => {
  page.params = params;
  vi.restoreAllMocks();
});

test('nothing is ordered before the till of the last order is open', async () => {
  page.params = { ...params };
  Object.assign(Cache, { role: {} });
  vi.spyOn(RechargeConfig, 'getRewards').mockReturnValue({ itemId: 1, num: 60 });
  let open = (): void => {};
  const till = vi.spyOn(VA_VUD.prototype, 'h5_pay').mockImplementation(
    () =>
      new Promise((opened) => {
        open = opened;
      }),
  );
  vi.spyOn(RechargeProxy.prototype, 'prepareRecharge').mockImplementation((...[, , , , ordered]) => ordered());
  const proxy = new RechargeProxy();
  const buy = (): void => proxy.payRecharge({ id: 701, price: 60, name: '60钻石' } as never);
  buy();
  buy();
  expect(till).toHaveBeenCalledExactlyOnceWith(600, '60钻石', 4, 60);
  open();
  await vi.waitFor(() => {
    buy();
    expect(till).toHaveBeenCalledTimes(2);
  });
});
