/*
 * Pins down how repeated subscriptions merge and how often handlers are called for one batch of
 * changes. Entries live in static lists that outlast a test, so each test brings a handler of its
 * own.
 */
import { expect, test, vi } from 'vitest';
import type { ItemData } from '#rules/items/ItemData';
import { MoneySubscriber, PackSubscriber } from './subscribers';

const changed = (...bags: number[]): void => PackSubscriber.dealwith(bags.map((bagType) => ({ bagType }) as ItemData));
const any = (): boolean => true;

test('a handler hears once of everything that matters to it', () => {
  const heard = vi.fn();
  PackSubscriber.subscribe(1000, null, any, null, null, heard, ['heroes']);
  // A single parameter and a list of one are stored alike, so this replaces the entry before it.
  PackSubscriber.subscribe(1000, null, any, null, null, heard, 'heroes');
  PackSubscriber.subscribe(2000, null, any, null, null, heard, ['god equipment']);
  PackSubscriber.subscribe(1, null, ({ bagType }, wanted) => bagType === wanted, [2], null, heard);
  // 1023 and 1024 both fit the first entry but give one call; 2005 isn't 2000, and the judge for
  // bag 1 wants 2.
  changed(1023, 1024, 2005, 1);
  expect(heard.mock.calls).toEqual([['heroes']]);
});

test('the latest subscription to a balance counts, in the place of the first; lower balances are told first', () => {
  const heard = vi.fn();
  MoneySubscriber.subscribe([3], null, heard, 'third');
  MoneySubscriber.subscribe([1, 2], null, heard, 'old');
  MoneySubscriber.subscribe([2], null, heard, 'second');
  MoneySubscriber.subscribe([1, 2], null, heard, 'new');
  // Integer keys are listed in ascending order however they are written, so balance 1 is looked up
  // first.
  MoneySubscriber.dealwith({ 3: 0, 2: 50, 1: 700 });
  expect(heard.mock.calls).toEqual([['new'], ['second'], ['third']]);
});
