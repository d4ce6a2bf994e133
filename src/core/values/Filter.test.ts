/*
 * Checks the Filter first with a small list, then with the game's own list against its names and
 * goods; both tests share one filter, and loading a list replaces the words before it.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Filter } from './Filter';
import { firstNames, secondMan0, secondMan1, secondWoman0, secondWoman1 } from './randomNameWords';

const filter = new Filter();

test('contacts are masked before any list has come, and words of the list sign by sign', () => {
  expect(filter.filter('Hey you', '*', false)).toBe('He* *ou');
  expect(filter.filter('Hey you', '*')).toBe('He***ou');
  filter.onfilterChatLoaded('卖号\r\n\r\nabc\r\na.c+(\r\n𠮷单');
  // The dot of `a.c+(` is taken literally, so `axc` stays.
  expect(filter.filter('便宜卖号 ABC axc a.c+(', '*', false)).toBe('便宜** *** axc *****');
  // The first sign takes two UTF-16 units, hence three stars for two signs.
  expect(filter.filter('便宜𠮷单', '*', false)).toBe('便宜***');
  expect(filter.filter('便宜卖号')).toBe('便宜');
  expect(filter.filter(undefined)).toBe('');
});

test('the real list lets names and goods pass', () => {
  filter.onfilterChatLoaded(readFileSync('content/txt/filterChat.txt', 'utf8'));
  const names = [firstNames, secondMan0, secondMan1, secondWoman0, secondWoman1].flat();
  expect(names.filter((name) => !filter.isClean(name))).toEqual([]);
  const items = ['t_item', 't_item_equip', 't_item_gift', 't_item_money', 't_hero'].flatMap((table) =>
    (JSON.parse(readFileSync(`content/tables/${table}.json`, 'utf8')) as { rows: { name: string }[] }).rows.map(
      ({ name }) => name,
    ),
  );
  // Spaces and punctuation marks are allowed in goods, unlike in the names above.
  expect(items.filter((name) => name && !filter.isClean(name, false))).toEqual([]);
});
