/*
 * Checks when the pack is offered, with the activity, the payments and the claims replaced by
 * fixed values.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SRechargeInfo } from '#protocol/recharge';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { openGame } from '../../../test/openWidgets';

beforeAll(() => openGame());

test.each([
  ['runs', true, 0, false, false, false],
  ['runs', true, 60, false, false, true],
  ['runs', true, 60, true, true, true],
  ['is over', false, 60, false, false, false],
  ['is over', false, 60, true, false, true],
])('the offer %s (%s), paid %i, bought %s, all claimed %s: shown %s', (_, runs, total, isBuy, isClaimed, isShown) => {
  vi.spyOn(ActiveTemplateUtil, 'isOpenActiveTemplate').mockReturnValue(runs);
  Cache.recharge.sRechargeInfo = record(SRechargeInfo, { totalRecharge: total });
  const pack = Object.assign(Cache.oneRMBSnapped, { isBuy, rewardGet: isClaimed });
  // With no missions, rewardGet alone decides whether something is left to claim. That is why the
  // finished activity shows the pack in the last row, where it was bought but not claimed.
  vi.spyOn(pack, 'missions', 'get').mockReturnValue([]);
  expect(pack.isOffered).toBe(isShown);
});
