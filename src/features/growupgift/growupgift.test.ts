import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { record } from '#net/records';
import { SGrowUpGift } from '#protocol/giftpack';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { openGame } from '../../../test/openWidgets';
import { isGrowUpGiftRewardRed } from './isGrowUpGiftRewardRed';

beforeAll(() => openGame());

test.each([0, 1])('after its end a reached goal is shown to whoever bought the gift: %i', (isBuy) => {
  vi.spyOn(ActiveTemplateUtil, 'isOpenActiveTemplate').mockReturnValue(false);
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  vi.spyOn(Cache.setting, 'getRedPointDone').mockReturnValue(true);
  vi.spyOn(MissionUtil, 'getCurCompleteCount').mockReturnValue(5);
  Cache.recharge.sGrowUpGift = record(SGrowUpGift, { isBuy, get: [] });
  expect(isGrowUpGiftRewardRed()).toBe(isBuy);
});
