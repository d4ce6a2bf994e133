/*
 * Raises by hand the event of a sales screen being hidden, then checks that the controller shows
 * the offer and waits for a new answer.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { openGame } from '../../../test/openWidgets';

// The controllers have to be initialised, since the test reaches this one only through the
// dispatcher.
beforeAll(() => openGame([], () => ControllerManager.init()));

test('who left for the diamonds of a new server comes back to the pack', () => {
  Object.assign(Cache.failGift, { gotoRecharge: true, touched: true });
  // With showView replaced, no window is opened and only the call is checked.
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  Dispatcher.raise(LocalEventName.ModuleHided, ModuleType.NewServerExclusive, ViewIndex.Two);
  expect(show).toHaveBeenCalledExactlyOnceWith(ModuleType.FailGift);
  expect(Cache.failGift.touched).toBe(false);
});
