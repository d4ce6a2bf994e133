/*
 * Runs NxDocumentEvent.init against stubbed documents: one that can dispatch by itself, and an
 * empty one where only the installed methods exist. findEnvironment has to follow a stub of
 * `nativeShell`, since init does nothing unless the environment counts as native.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { NxDocumentEvent } from './NxDocumentEvent';

afterEach(() => {
  vi.unstubAllGlobals();
  findEnvironment();
});

test("the shell's own events reach the game", () => {
  const shell = new EventTarget();
  // Kept before init replaces `dispatchEvent`, so that the event takes the shell's own way.
  const own = shell.dispatchEvent.bind(shell);
  vi.stubGlobal('document', shell);
  vi.stubGlobal('nativeShell', {});
  findEnvironment();
  NxDocumentEvent.init();
  const left = vi.fn();
  document.addEventListener('visibilitychange', left);
  own(new Event('visibilitychange'));
  document.removeEventListener('visibilitychange', left);
  own(new Event('visibilitychange'));
  expect(left).toHaveBeenCalledOnce();
});

test('only the native shell gets events by name, and each listener hears them once', () => {
  vi.stubGlobal('document', {});
  NxDocumentEvent.init();
  expect(document).toEqual({});

  vi.stubGlobal('nativeShell', {});
  findEnvironment();
  NxDocumentEvent.init();
  const heard: string[] = [];
  const first = (): unknown => heard.push('first');
  const second = (): unknown => heard.push('second');
  // `first` is added twice but the Set holds it once; after its removal the second dispatch
  // reaches `second` alone, hence three entries.
  for (const listener of [first, second, first]) document.addEventListener('told', listener);
  const event = document.createEvent('HTMLEvents');
  event.initEvent('told', false, false);
  document.dispatchEvent(event);
  document.removeEventListener('told', first);
  document.dispatchEvent(event);
  expect(heard).toEqual(['first', 'second', 'second']);

  const alert = vi.fn();
  vi.stubGlobal('alert', alert);
  expect(document.createEvent('MouseEvents')).toBeUndefined();
  expect(alert).toHaveBeenCalledWith('还没有注册的事件：MouseEvents');
});
