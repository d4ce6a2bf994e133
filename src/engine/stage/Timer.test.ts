/*
 * Checks when and in which order a timer runs its calls. Each test has a timer of its own and
 * moves it by hand with `advance`, so no real time passes.
 */
import { expect, test, vi } from 'vitest';
import { Timer } from './Timer';

function logged(): { timer: Timer; log: string[]; write: (what: string) => void } {
  const log: string[] = [];
  return { timer: new Timer(), log, write: (what) => void log.push(what) };
}

test('calls come when they are due, by time or by frames, and stop when cleared', () => {
  const { timer, log, write } = logged();
  // All three calls share `write`, and a timer knows a call by its caller and function: with one
  // common caller, only the last would be left.
  const [a, b, c] = [{}, {}, {}];
  timer.once(100, a, write, ['once']);
  timer.loop(60, b, write, ['loop']);
  timer.frameOnce(2, c, write, ['frame']);
  timer.advance(50);
  expect(log.splice(0)).toEqual([]);
  timer.advance(50);
  // Due calls run in the order they were added, not by due time. The loop was due at 60 and is
  // next due at 120, so the step to 150 runs it again.
  expect(log.splice(0)).toEqual(['once', 'loop', 'frame']);
  timer.advance(50);
  expect(log.splice(0)).toEqual(['loop']);
  timer.clearAll(b);
  timer.advance(1000);
  expect(log).toEqual([]);
});

test('the same caller and function again takes the place of the first', () => {
  const { timer, log, write } = logged();
  timer.once(10, log, write, ['first']);
  timer.once(30, log, write, ['second']);
  timer.advance(20);
  timer.advance(20);
  expect(log).toEqual(['second']);
});

test('a battle clock runs at its own speed and can stand still', () => {
  const { timer, log, write } = logged();
  timer.once(100, log, write, ['blow']);
  timer.scale = 0;
  timer.advance(500);
  timer.scale = 2;
  // At speed 2 these 49 ms count as 98, just short of 100; one more makes it 100.
  timer.advance(49);
  expect(log).toEqual([]);
  timer.advance(1);
  expect(log).toEqual(['blow']);
});

test('what is put off runs once at the end of the frame, in order', () => {
  const { timer, log, write } = logged();
  const late = (): void => void log.push('later');
  timer.once(0, log, () => {
    timer.callLater(log, late);
    timer.callLater(log, late);
    write('now');
  });
  timer.advance(16);
  expect(log).toEqual(['now', 'later']);
});

test('a call that fails costs neither those behind it nor its own next turn', () => {
  vi.useFakeTimers();
  const { timer, log, write } = logged();
  // Its next turn is set before it runs, so the error can't cost it that.
  timer.frameLoop(1, {}, () => {
    write('fails');
    throw new Error('told later');
  });
  timer.frameLoop(1, {}, write, ['next']);
  for (let i = 0; i < 2; i++) timer.advance(16);
  expect(log).toEqual(['fails', 'next', 'fails', 'next']);
  expect(() => vi.runAllTimers()).toThrow('told later');
  vi.clearAllTimers();
  vi.useRealTimers();
});
