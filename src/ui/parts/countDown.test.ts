/*
 * Runs countdowns on fake timers and collects what their callbacks get in one list, so its order
 * shows when a count starts, is replaced and ends.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ClockManager } from '#core/time/ClockManager';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { countDown } from './countDown';
import { GComponent } from './GComponent';

afterEach(() => void vi.useRealTimers());

test('a count-down goes by the clock, ends with the showing, and the next one takes its place', () => {
  vi.useFakeTimers();
  const owner = root.addChild(new GComponent());
  const seen: (number | string)[] = [];
  const pass = (seconds: number): void => {
    vi.advanceTimersByTime(seconds * 1000);
    // One tick, however much time has passed: the seconds left come from the clock, so 400 falls
    // to 100 in a single step.
    timer.advance(1000);
  };
  const end = (seconds: number): number => ClockManager.inst.nowMillisecond + seconds * 1000;
  countDown(owner, end(500), (left) => seen.push(left));
  countDown(
    owner,
    end(400),
    (left) => seen.push(left),
    () => seen.push('over'),
  );
  // the page was hidden: one tick after five minutes
  pass(300);
  pass(100);
  pass(1);
  expect(seen).toEqual([500, 400, 100, 0, 'over']);
  countDown(owner, end(10), (left) => seen.push(left));
  // The next tick finds the owner off the stage and drops the count, so putting it back brings no
  // further call.
  owner.removeFromParent();
  pass(1);
  root.addChild(owner);
  pass(1);
  expect(seen.slice(5)).toEqual([10]);
});
