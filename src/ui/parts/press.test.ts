/*
 * Checks which presses of a button get through to its listeners. Most tests put in a session that
 * only keeps the reply callbacks, so the test itself decides when a request is answered, refused
 * or lost. Between those moments further clicks must have no effect. The others leave the network
 * out and look at the pause after a press, with a clock they control.
 */
import { expect, test, vi } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import type { PointerEvent2D } from '#engine/stage/Stage';
import type { ByteBuffer } from '#net/ByteBuffer';
import { apart, useSession } from '#net/calls';
import { NetProxy } from '#protocol/NetProxy';
import { GButton } from './GButton';

test('one press, one request, until answer, refusal or cut line', () => {
  const sent: { reply: (code: number, body: ByteBuffer | null) => void; lost?: () => void }[] = [];
  useSession({ send: (_m, _a, reply, lost) => void sent.push({ reply, lost }), showErrorMsg: () => {} });
  const button = new GButton();
  // Without this the presses right after a reply would fall into the pause that swallows a double
  // tap, and the test couldn't tell that from the lock.
  button.clickDelay = -1;
  let done = 0;
  button.onClick(null, () => NetProxy.pack.async_use(null, () => done++, null, 1, 1, 1, 0));
  const press = () => button.event('click', {});
  press();
  press();
  expect(sent.length).toBe(1);
  sent[0]!.reply(0, null);
  press();
  press();
  expect([sent.length, done]).toEqual([2, 1]);
  // A code other than 0 frees the button as well, but doesn't run the callback, so `done` stays 1.
  sent[1]!.reply(31, null);
  press();
  expect([sent.length, done]).toEqual([3, 1]);
  sent[2]!.lost!();
  press();
  expect(sent.length).toBe(4);
});

test('what follows an answer belongs to the press', () => {
  const sent: ((code: number, body: ByteBuffer | null) => void)[] = [];
  useSession({ send: (_m, _a, reply) => void sent.push(reply), showErrorMsg: () => {} });
  const button = new GButton();
  button.clickDelay = -1;
  const use = (done: () => void) => NetProxy.pack.async_use(null, done, null, 1, 1, 1, 0);
  button.onClick(null, () => use(() => use(() => {})));
  button.event('click', {});
  sent[0]!(0, null);
  // The first answer has already sent the second request from its callback, so the button is still
  // shut and the count stays at 2.
  button.event('click', {});
  expect(sent.length).toBe(2);
  sent[1]!(0, null);
  button.event('click', {});
  expect(sent.length).toBe(3);
});

test('what an opened screen asks for shuts no button', () => {
  const sent: unknown[] = [];
  useSession({ send: (_m, _a, reply) => void sent.push(reply), showErrorMsg: () => {} });
  const button = new GButton();
  button.clickDelay = -1;
  // `apart` keeps the request out of what the press waits for, so the second click sends one as
  // well.
  button.onClick(null, () => apart(() => NetProxy.pack.async_use(null, null, null, 1, 1, 1, 0)));
  button.event('click', {});
  button.event('click', {});
  expect(sent.length).toBe(2);
});

test('a double tap counts once, whatever happens to the clock of the device', () => {
  vi.useFakeTimers();
  const button = new GButton();
  const pressed = vi.fn();
  button.onClick(null, pressed);
  button.event('click', {});
  button.event('click', {});
  expect(pressed).toHaveBeenCalledTimes(1);
  // The date jumps back an hour while the timers run on by a second. A pause measured by the date
  // would keep the button shut for that hour.
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(1000);
  button.event('click', {});
  expect(pressed).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

test('a check box shows what was last heard, however fast it is pressed', () => {
  const replies: ((code: number, body: ByteBuffer | null) => void)[] = [];
  useSession({ send: (_m, _a, reply) => void replies.push(reply), showErrorMsg: () => {} });
  vi.useFakeTimers();
  const box = new GButton();
  box.mode = 'check';
  let heard = false;
  box.onClick(null, () => {
    heard = box.selected;
    NetProxy.pack.async_use(null, null, null, 1, 1, 1, 0);
  });
  const press = (pause: number): boolean[] => {
    vi.advanceTimersByTime(pause);
    box.event('click', {});
    return [heard, box.selected];
  };
  // Only the first press is heard. The second and third come before the answer, and the box must
  // not flip without its listener, or the two values would differ.
  expect([press(0), press(100), press(1000)]).toEqual(Array(3).fill([true, true]));
  replies[0]!(0, null);
  expect(press(1000)).toEqual([false, false]);
  vi.useRealTimers();
});

test('the card on which a button lies hears nothing of a press that the button ignores', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const [card, button] = [new GComponent(), new GButton()];
  card.addChild(button);
  const opened = vi.fn();
  card.on('click', null, opened);
  const like = vi.fn((event: PointerEvent2D) => {
    // Only a press that is heard gets here. The second tap never runs this line, and still it must
    // not reach the card.
    event.stopped = true;
  });
  button.onClick(null, like);
  const tap = (): void => button.bubble({ type: 'click', target: button, stageX: 0, stageY: 0, touchId: 0 });
  tap();
  tap();
  // Comes before the expectation, so that a failure doesn't leave the clock standing still for
  // later tests.
  now.mockRestore();
  expect([like.mock.calls.length, opened.mock.calls.length]).toEqual([1, 0]);
});
