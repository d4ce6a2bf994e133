/*
 * Builds the festival's pages without a server and fills the caches by hand. One test taps the
 * button for a single draw around the day's limit; the other reads which steps of the login page
 * still call the player to come back.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import { SActiveTemplateInfo, SActiveTemplateUpdate } from '#protocol/activity';
import { SActiveAccumLogin } from '#protocol/festival';
import { SMagicSummonData } from '#protocol/summon';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { FestivalEvocationWindow } from './views/FestivalEvocationWindow';
import { FestivalSignWindow } from './views/stepPages';

const ADD = 1;

beforeAll(() => openGame(['Festival']));

test('nobody is led to buy diamonds for a draw that the day no longer allows', () => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const short = vi.spyOn(notices, 'short').mockReturnValue();
  const page = new FestivalEvocationWindow(PackNameEnum.Festival);
  page.viewName = 'FestivalEvocationWindow';
  page.show();
  const said = [99, 100].map((todayUse) => {
    // A hero has to be set, or draw() would stop at its first check. Nothing is free here, so the
    // draw costs diamonds: at 99 uses one draw is left but the diamonds are lacking, at 100 none
    // is left.
    Cache.festival.magicSummon = record(SMagicSummonData, { UPHero: 1, todayUse });
    press(page.view.btn_once);
    return [short.mock.calls.length, roll.mock.lastCall![0]];
  });
  // The number is the running count of short notices. It stays at 1 because the second tap is
  // stopped before the diamonds are checked.
  expect(said).toEqual([
    [1, '钻石不足请充值'],
    [1, '当天钻石召唤次数已满'],
  ]);
});

test.each([
  ['on the last day', 0, 3],
  ['two days before', 2, 5],
])('gifts for logins call for another day only while one comes: %s', (_, days, most) => {
  // With 3 login days so far, an end two days ahead still allows 3 + 2 = 5, while an end of 0 days
  // ahead leaves it at 3.
  const endDt = ClockManager.inst.todayZeroTimeStamp + days * Milliseconds.day;
  const updateList = [record(SActiveTemplateInfo, { config_id: 21601, endDt })];
  Cache.activeTemplate.onActiveTemplateUpdate(record(SActiveTemplateUpdate, { updateType: ADD, updateList }));
  Cache.festival.assumLogins = record(SActiveAccumLogin, { days: 3, get: [1, 2, 3] });
  const steps = new FestivalSignWindow(PackNameEnum.Festival)['steps']();
  expect(Math.max(...steps.filter(({ go }) => go).map(({ need }) => need))).toBe(most);
});
