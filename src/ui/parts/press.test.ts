import { expect, test, vi } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import type { PointerEvent2D } from '#engine/stage/Stage';
import type { ByteBuffer } from '#net/ByteBuffer';
import { apart, useSession } from '#net/calls';
import { NetProxy } from '#protocol/NetProxy';
import { GButton } from './GButton';
import { notePrice } from './lockWhile';

test('one press, one request, until answer, refusal or cut line', () => {
  const sent: { reply: (code: number, body: ByteBuffer | null) => void; lost?: () => void }[] = [];
  useSession({ send: (_m, _a, reply, lost) => void sent.push({ reply, lost }), showErrorMsg: () => {} });
  const button = new GButton();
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
  button.onClick(null, () => apart(() => NetProxy.pack.async_use(null, null, null, 1, 1, 1, 0)));
  button.event('click', {});
  button.event('click', {});
  expect(sent.length).toBe(2);
});

test('who taps on where it was free pays nothing, but can pay after a pause', () => {
  const now = vi.spyOn(performance, 'now');
  const button = new GButton();
  button.clickDelay = -1;
  let presses = 0;
  button.onClick(null, () => presses++);
  const press = (time: number, isPaid: boolean): number => {
    now.mockReturnValue(time);
    notePrice(button, isPaid);
    button.event('click', {});
    return presses;
  };
  expect([press(5000, false), press(5400, true), press(5900, true), press(6500, true)]).toEqual([1, 1, 1, 1]);
  expect([press(7600, true), press(8000, true)]).toEqual([2, 3]);
  now.mockRestore();
});

test('a double tap counts once, whatever happens to the clock of the device', () => {
  vi.useFakeTimers();
  const button = new GButton();
  const pressed = vi.fn();
  button.onClick(null, pressed);
  button.event('click', {});
  button.event('click', {});
  expect(pressed).toHaveBeenCalledTimes(1);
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
  expect([press(0), press(100), press(1000)]).toEqual(Array(3).fill([true, true]));
  replies[0]!(0, null);
  expect(press(1000)).toEqual([false, false]);
  vi.useRealTimers();
});

test('a second tap on the same place does only what the first has done', () => {
  const now = vi.spyOn(performance, 'now');
  const done: string[] = [];
  const [lock, unlock] = ['lock', 'unlock'].map((name) => {
    const button = Object.assign(new GButton(), { name });
    button.onClick(null, () => done.push(name));
    return button;
  }) as [GButton, GButton];
  const tap = (button: GButton, time: number, isAgain = true, isSecond = false): void => {
    now.mockReturnValue(time);
    button.event('click', { isAgain, isSecond });
  };
  tap(lock, 1000, false);
  tap(unlock, 1500);
  tap(lock, 1550);
  tap(unlock, 1600, false);
  tap(unlock, 2300);
  // a window has been closed with the first
  tap(lock, 4000, true, true);
  now.mockRestore();
  expect(done).toEqual(['lock', 'lock', 'unlock', 'unlock']);
});

test('a button whose title tells how far it has stepped takes every tap', () => {
  const now = vi.spyOn(performance, 'now');
  const button = Object.assign(new GButton(), { isStepped: true });
  const speeds = ['usual', 'x2', 'x3'];
  vi.spyOn(button, 'title', 'get').mockImplementation(() => speeds[0]!);
  button.onClick(null, () => speeds.push(speeds.shift()!));
  const shown = [1000, 1300, 1600].map((time, i) => {
    now.mockReturnValue(time);
    button.event('click', { isAgain: i > 0 });
    return button.title;
  });
  now.mockRestore();
  expect(shown).toEqual(['x2', 'x3', 'usual']);
});

test('the card on which a button lies hears nothing of a press that the button ignores', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const [card, button] = [new GComponent(), new GButton()];
  card.addChild(button);
  const opened = vi.fn();
  card.on('click', null, opened);
  const like = vi.fn((event: PointerEvent2D) => {
    event.stopped = true;
  });
  button.onClick(null, like);
  const tap = (): void => button.bubble({ type: 'click', target: button, stageX: 0, stageY: 0, touchId: 0 });
  tap();
  tap();
  now.mockRestore();
  expect([like.mock.calls.length, opened.mock.calls.length]).toEqual([1, 0]);
});
