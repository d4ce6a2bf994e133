/*
 * Checks the event bus, and the subscription list built on it, by letting named handlers record in
 * `seen` what reaches them and comparing that record with the expected calls.
 */
import { beforeEach, expect, test } from 'vitest';
import { Dispatcher } from './Dispatcher';
import { EventListener, ListenType } from './EventListener';

const TYPE = 1;
let seen: unknown[];
const listen =
  (name: string) =>
  (...data: unknown[]) =>
    void seen.push([name, ...data]);
// The bus is static and outlives a test, so the handlers of `TYPE` are dropped before the next
// one.
beforeEach(() => {
  seen = [];
  Dispatcher.off(TYPE);
});

test('handlers get their bound arguments, then the data; a list is spread', () => {
  Dispatcher.on(TYPE, null, listen('a'), ['bound']);
  Dispatcher.event('1', [1, 2]);
  // Zero is data: only null and undefined count as nothing to hand over.
  Dispatcher.event(String(TYPE), 0);
  Dispatcher.event(TYPE);
  expect(seen).toEqual([
    ['a', 'bound', 1, 2],
    ['a', 'bound', 0],
    ['a', 'bound'],
  ]);
});

test('while an event is raised, removed handlers are skipped and new ones wait', () => {
  const late = listen('late');
  const removed = listen('removed');
  const first = (): void => {
    // `removed` is still in the copy of the list that is being walked; its `gone` mark keeps it
    // from being called.
    Dispatcher.off(TYPE, null, removed);
    Dispatcher.off(TYPE, null, first);
    Dispatcher.on(TYPE, null, late);
  };
  Dispatcher.on(TYPE, null, first);
  Dispatcher.on(TYPE, null, removed);
  Dispatcher.event(TYPE);
  expect(seen).toEqual([]);
  Dispatcher.event(TYPE);
  expect(seen).toEqual([['late']]);
});

test('a view loses what it subscribed while shown, and keeps the rest', () => {
  const listener = new EventListener();
  listener.add(TYPE, null, listen('shown'));
  listener.add(TYPE, null, listen('always'), null, ListenType.Always);
  listener.removeOnHide();
  Dispatcher.event(TYPE);
  listener.clear();
  // Nobody listens after `clear`, so the record stays at the one call from before.
  Dispatcher.event(TYPE);
  expect(seen).toEqual([['always']]);
});
