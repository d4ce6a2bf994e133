/*
 * Checks how the daily copies read the server's extra text, when a kind shows its red dot, how VIP
 * levels add sweeps and which floor needs are kept. Where records matter, Cache.copy is replaced
 * by a stub that yields nothing but the extra text, and the role's level is pinned so that the
 * kind counts as open.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { copyDailyTable } from '#core/tables/t_copy_daily';
import { GameProxy } from '#net/GameProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { sweepsADay } from '#rules/copies/dailyCopies';
import { VipConfig } from '#rules/recharge/VipConfig';
import { openWidgets } from '../../../test/openWidgets';
import './copyhall';

const VAULT = 201;
const LEVEL = 60;
/** The row of the VIP page that promises sweeps. */
const SWEEPS = 121;

beforeAll(openWidgets);

// The floors may stand bare or under extend. In the fourth case floor 2 has 0 seconds and so
// counts as not passed, which leaves [1]. Text cut off midway reads as no records and is logged.
test.each([
  ['', [], 0, 0],
  ['{}', [], 0, 0],
  ['{"1":30,"2":41}', [1, 2], 0, 0],
  ['{"extend":{"1":30,"2":0},"extendEx":[0,1]}', [1], 1, 0],
  ['{"extendEx":[0,1]}', [], 1, 0],
  ['{"extend":', [], 0, 1],
])('a server that tells %s means the passed floors %j and %i sweeps', (extra, floors, sweeps, errors) => {
  const copy = CopyConfig.getCfgByGroup(VAULT)!;
  const { dailyCopy } = Cache;
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(LEVEL);
  Cache.copy = { getPlayerCopyDataByGroup: () => ({ extra }) } as never;
  const logged = vi.spyOn(Framework, 'logError').mockReturnValue();
  // Spying again on the same method keeps the calls of the earlier cases, so they are dropped
  // here.
  logged.mockClear();
  expect(dailyCopy.haveCountNum(VAULT)).toBe(Math.max(0, sweepsADay(copy, Cache.role.vipLevel) - sweeps));
  // Must come before the floors are read: each read of broken text logs once more, and only the
  // one by haveCountNum is counted.
  expect(logged).toHaveBeenCalledTimes(errors);
  const passed = copyDailyTable.where({ copyGroup: VAULT }).filter((row) => dailyCopy.getDailyCopyPassCost(row));
  expect(passed.map(({ floor }) => floor)).toEqual(floors);
});

// With 9 sweeps used up none are left, so combat power alone decides: 0 reaches no floor, the
// largest safe integer does.
test.each([
  ['sweeps are left, even before its first floor is passed', 0, 0, true],
  ['nothing is left and no new floor is within reach', 9, 0, false],
  ['a new floor is within reach', 9, Number.MAX_SAFE_INTEGER, true],
])('the red dot of a kind: %s', (_, sweeps, combat, isRed) => {
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(LEVEL);
  Object.assign(Cache.role, { playerInfo: { combat } });
  Cache.copy = { getPlayerCopyDataByGroup: () => ({ extra: `{"extendEx":[0,${sweeps}]}` }) } as never;
  expect(Cache.dailyCopy.isKindRed(CopyConfig.getCfgByGroup(VAULT)!)).toBe(isRed);
});

test('each VIP level brings the sweeps that its page promises, the first and the last one more than the level before', () => {
  const levels = Array.from({ length: VipConfig.maxVipLevel + 1 }, (_, level) => level);
  const promised = levels.map((level) => VipConfig.getTimesByTypeLv(SWEEPS, level));
  // A row of zeros would let the loop below pass without any effect of VIP; these two steps of 1
  // rule that out.
  expect([promised[1], promised.at(-1)! - promised.at(-2)!]).toEqual([1, 1]);
  for (const copy of Cache.dailyCopy.kinds)
    expect(levels.map((level) => sweepsADay(copy, level) - sweepsADay(copy, 0))).toEqual(promised);
});

test('what the floors need is asked again each day, and stays as it was told first', () => {
  const { dailyCopy } = Cache;
  const getDailyCopyCombatLimit = vi.fn();
  Object.assign(GameProxy, { copy: { getDailyCopyCombatLimit } });
  dailyCopy.updateLimitCombats();
  dailyCopy.updateLimitCombats();
  expect(getDailyCopyCombatLimit).toHaveBeenCalledTimes(2 * dailyCopy.kinds.length);
  // Runs the last callback twice for the same kind; the second answer, 200, finds the kind already
  // stored and is ignored.
  for (const combat of [100, 200]) getDailyCopyCombatLimit.mock.lastCall![1](VAULT, { 1: { combat, rewards: {} } });
  expect(dailyCopy.limitCombats.get(VAULT)?.[1]?.combat).toBe(100);
});
