import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { ActiveTemplateCache } from '#rules/activities/ActiveTemplateCache';
import { ActivityType } from '#rules/activities/ActivityType';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import { NewServerLimitBuyModule } from './NewServerLimitBuyModule';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/NewServerLimitBuy.bin', 'utf8'));
});

test('the window says that the sale is over before the server does', () => {
  const activeTemplate = new ActiveTemplateCache();
  const endDt = Date.now();
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockReturnValue(endDt);
  vi.spyOn(activeTemplate, 'getActivityInfoByType').mockImplementation((type) =>
    type === ActivityType.LimitBuy ? ({ endDt } as never) : undefined,
  );
  Object.assign(Cache, {
    activeTemplate,
    newServerLimitBuy: { newServerLimitBuyInfo: {}, markSeen() {}, boughtOf: () => 0 },
  });
  const said = vi.spyOn(notices, 'roll');
  new NewServerLimitBuyModule().show();
  expect(said).toHaveBeenCalledExactlyOnceWith('该活动已结束！');
});
