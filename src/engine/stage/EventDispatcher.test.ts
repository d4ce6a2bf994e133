/*
 * Pins down which subscriptions count as the same and what a running event does when its listeners
 * change. Calls are collected in `heard`, which also serves as a caller.
 */
import { expect, test } from 'vitest';
import { EventDispatcher } from './EventDispatcher';

test('the same type, caller and function count as one listener', () => {
  const dispatcher = new EventDispatcher();
  const heard: string[] = [];
  const hear = (...words: string[]): void => void heard.push(words.join(' '));
  dispatcher.on('call', heard, hear, ['old']);
  dispatcher.on('call', heard, hear, ['new']);
  dispatcher.once('call', dispatcher, hear);
  dispatcher.event('call', 'a');
  dispatcher.event('call', 'b');
  // The `once` listener has another caller, so it stands beside the first and is gone by the
  // second event.
  expect(heard).toEqual(['new a', 'a', 'new b']);
  dispatcher.offAllCaller(heard);
  expect(dispatcher.event('call')).toBe(false);
});

test('who is dropped while an event runs hears it no more; who joins hears the next', () => {
  const dispatcher = new EventDispatcher();
  const heard: string[] = [];
  const late = (): void => void heard.push('late');
  const dropped = (): void => void heard.push('dropped');
  dispatcher.on('call', heard, () => {
    // Still in the list being run, but marked `gone` and therefore skipped.
    dispatcher.off('call', heard, dropped);
    dispatcher.on('call', heard, late);
  });
  dispatcher.on('call', heard, dropped);
  dispatcher.event('call');
  expect(heard).toEqual([]);
  // Subscribing `late` again puts a new entry in a new list; the running one still calls it once.
  dispatcher.event('call');
  expect(heard).toEqual(['late']);
});
