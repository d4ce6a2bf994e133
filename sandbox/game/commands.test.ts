import { afterAll, beforeAll, expect, test } from 'vitest';
import { copyTable } from '#core/tables/t_copy';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO, type SFightAction } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { type TestWorld, testWorld } from '../testWorld';
import { bag } from './goods/bag';
import { DAY, HOUR, weekOf } from './time/calendar';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('a developer may fight in every copy, which costs and brings nothing', () => {
  const anna = place.grown('anna', 20);
  const before = structuredClone(anna.session.of(bag));
  for (const { code } of copyTable.all()) {
    anna.call('RPC_Test_Proxy.async_test', 'enter_copy', JSON.stringify({ code }));
    const { copyType, cellId, sides } = anna.last(CMD_FIGHT_INFO)!;
    const { actions } = anna.last(CMD_FIGHT_ACTION_LIST)!;
    expect([copyType, sides.length, (actions as SFightAction[])[0]!.cellId]).toEqual([CopyType.Test, 2, cellId]);
    anna.call('RPC_Copy_Proxy.async_finishCopy', 10_001);
  }
  expect(anna.session.of(bag)).toEqual(before);
});

test('the clock goes to what happens next, anywhere or in one family', () => {
  const ben = place.join('ben');
  const { session } = ben;
  const go = (family: string): number =>
    ben.refusal('RPC_Test_Proxy.async_test', 'next_event', JSON.stringify({ family }));
  const monday = weekOf(session.now) + 7 * DAY;
  const { clockAhead } = place.conditions;
  expect(go('')).toBe(0);
  const skipped = place.conditions.clockAhead - clockAhead;
  expect([skipped > 0, skipped <= HOUR]).toEqual([true, true]);
  expect([go('trail'), weekOf(session.now)]).toEqual([0, monday]);
  expect(go('nobody')).toBeGreaterThan(0);
});
