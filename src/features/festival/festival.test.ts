import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import { SActiveTemplateInfo, SActiveTemplateUpdate } from '#protocol/activity';
import { SActiveAccumLogin } from '#protocol/festival';
import { ActiveTemplateCache } from '#rules/activities/ActiveTemplateCache';
import { openWidgets } from '../../../test/openWidgets';
import './festival';
import { FestivalCache } from './FestivalCache';
import { FestivalSignWindow } from './views/stepPages';

const ADD = 1;

beforeAll(async () => {
  await openWidgets();
  Object.assign(Cache, { activeTemplate: new ActiveTemplateCache(), festival: new FestivalCache() });
});

test.each([
  ['on the last day', 0, 3],
  ['two days before', 2, 5],
])('gifts for logins call for another day only while one comes: %s', (_, days, most) => {
  const endDt = ClockManager.inst.todayZeroTimeStamp + days * Milliseconds.day;
  const updateList = [record(SActiveTemplateInfo, { config_id: 21601, endDt })];
  Cache.activeTemplate.onActiveTemplateUpdate(record(SActiveTemplateUpdate, { updateType: ADD, updateList }));
  Cache.festival.assumLogins = record(SActiveAccumLogin, { days: 3, get: [1, 2, 3] });
  const steps = new FestivalSignWindow(PackNameEnum.Festival)['steps']();
  expect(Math.max(...steps.filter(({ go }) => go).map(({ need }) => need))).toBe(most);
});
