/*
 * Checks the payout of a won bet and the rates of both sides against tables of worked cases.
 */
import { expect, test } from 'vitest';
import { gainOf, payoutOf, ratesOf } from './odds';

test.each([
  [60, '1.75', 105, 105],
  [10, '1.33', 13.3, 14],
  [200, '1.10', 220, 220],
  [666, '1.00', 666, 666],
  [666, '1.75', 1165.5, 1166],
])('%i coins at %s bring %d, paid as %i', (stake, rate, gain, paid) => {
  expect([gainOf(stake, rate), payoutOf(stake, rate)]).toEqual([gain, paid]);
});

// 900 against 100 gives 1 + 100 / 900 = 1.11, which `leastRate` raises to 1.50.
test.each([
  [300, 100, 0, ['1.33', '4.00']],
  [100, 0, 0, ['1.00', '1.00']],
  [900, 100, 1.5, ['1.50', '10.00']],
  [0, 0, 1.5, ['1.75', '1.75']],
])('bets of %i against %i, worth %d at least', (left, right, leastRate, rates) => {
  expect(ratesOf(left, right, { leastRate })).toEqual(rates);
});
