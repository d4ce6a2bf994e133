import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateCache } from '#rules/activities/ActiveTemplateCache';
import { ActivityType } from '#rules/activities/ActivityType';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import { NewServerLimitBuyModule } from './NewServerLimitBuyModule';

beforeAll(async () => {
  await openWidgets();
  // The layout is read from the build output, so the assets must have been built before this test
  // runs.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/NewServerLimitBuy.bin', 'utf8'));
});

test('the window says that the sale is over before the server does', () => {
  const activeTemplate = new ActiveTemplateCache();
  // The clock stands exactly on the end, the first moment at which the sale has to count as over.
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
  const window = new NewServerLimitBuyModule();
  window.show();
  expect(said).toHaveBeenCalledExactlyOnceWith('该活动已结束！');
  window.hide();
});

test('whoever looks at the packs when the sale ends hears it once', () => {
  new NewServerLimitBuyModule().show();
  // Opening the window already gives the notice, so the calls are cleared afterwards and only
  // those caused by the events are counted.
  const said = vi.spyOn(notices, 'roll').mockClear();
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(false);
  // Two different events follow each other, yet one notice is expected for both.
  Dispatcher.event(LocalEventName.DateUpdate);
  Dispatcher.event(NetEventName.DelActivity);
  expect(said).toHaveBeenCalledExactlyOnceWith('该活动已结束！');
});
