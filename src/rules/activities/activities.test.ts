/*
 * Checks the cache of running activities and the questions asked about it, with the clock held
 * still. Every test starts with a new cache and an empty log, into which listeners write the
 * events in the order they are raised.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SActiveTemplateInfo, SActiveTemplateList, SActiveTemplateUpdate } from '#protocol/activity';
import { ActiveTemplateCache } from './ActiveTemplateCache';
import { ActiveTemplateUtil } from './ActiveTemplateUtil';

const NOW = 1_700_000_000_000;
const info = (config_id: number, endDt: number, openDt = 0): SActiveTemplateInfo =>
  record(SActiveTemplateInfo, { config_id, endDt, openDt });
const list = (...activeList: SActiveTemplateInfo[]): SActiveTemplateList => record(SActiveTemplateList, { activeList });
const heard: number[] = [];
const { ActiveTemplateListSets, AddActivity, DelActivity } = NetEventName;

beforeEach(() => {
  // Only the present moment is replaced; `getDayStart` still does its own reckoning.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockReturnValue(NOW);
  Cache.activeTemplate = new ActiveTemplateCache();
  heard.length = 0;
  for (const event of [ActiveTemplateListSets, AddActivity, DelActivity])
    Dispatcher.on(event, heard, () => heard.push(event));
});
afterEach(() => {
  // The log array is also the owner under which the listeners were added, so it is emptied in
  // place and never replaced.
  for (const event of [ActiveTemplateListSets, AddActivity, DelActivity]) Dispatcher.off(event, heard);
  vi.restoreAllMocks();
});

test('an activity runs until its end, without one until it is taken back', () => {
  // An end equal to the present moment counts as over, one millisecond later doesn't; 4 is in no
  // list.
  Cache.activeTemplate.setActiveTemplateList(list(info(1, 0), info(2, NOW), info(3, NOW + 1)));
  expect([1, 2, 3, 4].map((id) => ActiveTemplateUtil.isOpenActiveTemplateByActiveId(id))).toEqual([
    true,
    false,
    true,
    false,
  ]);
  const update = (updateType: number): void =>
    Cache.activeTemplate.onActiveTemplateUpdate(
      record(SActiveTemplateUpdate, { updateType, updateList: [info(1, 0), info(9, 0)] }),
    );
  // Replacing raises no event, and the unknown 7 changes nothing.
  for (const type of [1, 2, 3, 7]) update(type);
  expect(ActiveTemplateUtil.isOpenActiveTemplateByActiveId(1)).toBe(false);
  expect(heard).toEqual([ActiveTemplateListSets, AddActivity, DelActivity]);
});

test('what ended while the line was cut is gone with the next list', () => {
  Cache.activeTemplate.setActiveTemplateList(list(info(1, 0), info(2, 0)));
  // Activity 1 is missing here, which raises the deletion after the list event.
  Cache.activeTemplate.setActiveTemplateList(list(info(2, 0)));
  expect(Cache.activeTemplate.getActivityInfo(1)).toBeUndefined();
  expect(heard).toEqual([ActiveTemplateListSets, ActiveTemplateListSets, DelActivity]);
});

test('days are the server’s', () => {
  const midnight = ClockManager.inst.getDayStart(NOW);
  Cache.activeTemplate.setActiveTemplateList(list(info(5, 0, midnight + 1000)));
  const dayAt = (time: number): number => ActiveTemplateUtil.getActiveOpenDayNum(5, false, 0, time);
  // The second day starts at midnight, one second before a full day has passed since the opening.
  expect([midnight + 2000, midnight + 86_400_000 - 1, midnight + 86_400_000].map(dayAt)).toEqual([1, 1, 2]);
});
