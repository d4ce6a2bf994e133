/*
 * Checks for each cup that 决赛 is the round before the last, which is 冠军赛.
 */
import { expect, test } from 'vitest';
import { cupFacts, lastOf, leftIn, roundName } from './cups';

test.each(Object.entries(cupFacts))('the last two players of %s fight the final', (_, facts) => {
  const round = lastOf(facts) - 1;
  expect([leftIn(facts, round), roundName(facts, round)]).toEqual([2, '决赛']);
});
