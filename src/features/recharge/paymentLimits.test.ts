/*
 * Checks which payments are refused by age group, by the price of one payment and by the sum of
 * the month. Each case sets the global page parameters, the real-name status and the recharge
 * cache that forbidsPayment reads, then asks once with the strict check on and once with it off.
 */
import { afterEach, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { page } from '#core/run/globals';
import { realName } from '#core/run/realName';
import { forbidsPayment } from './paymentLimits';

/**
 * Taken before any case changes them, so that afterEach can put the same values back.
 */
const { params } = page;
const { issmStatus } = realName;
afterEach(() => {
  page.params = params;
  realName.issmStatus = issmStatus;
});

test.each([
  // age group, paid this month, price; both in tenths of a yuan
  ['an adult', 1, 99_990, 6480, undefined],
  ['a status that is not known yet', -1, 0, 60, '实名认证后'],
  ['somebody without a real name', 0, 0, 60, '实名认证后'],
  ['a small child', 3, 0, 10, '未满8周岁'],
  ['twelve years, up to the last yuan', 4, 1940, 60, undefined],
  ['twelve years, over the month', 4, 1800, 300, '本月已充值180元'],
  ['twelve years, at once', 4, 0, 680, '上限为50元'],
  ['sixteen years', 5, 0, 1000, undefined],
  ['sixteen years, at once', 5, 0, 1280, '上限为100元'],
])('%s', (_, status, monthRecharge, price, refusal) => {
  page.params = { ...params, openIssm: 3 } as typeof params;
  realName.issmStatus = status;
  Object.assign(Cache, { recharge: { sRechargeInfo: { monthRecharge } } });
  const told = forbidsPayment(price);
  // Only a fragment of the message is compared. At 1800 paid and a price of 300 the sum is 2100,
  // above the 2000 allowed, and the text names the 180 yuan already paid.
  if (refusal) expect(told?.text).toContain(refusal);
  else expect(told).toBeUndefined();
  // The same player and price again without the strict check, where every case must be allowed.
  page.params = { ...params, openIssm: 2 } as typeof params;
  expect(forbidsPayment(price)).toBeUndefined();
});
