/** What players need must come from somewhere. */
import { expect, test } from 'vitest';
import { Rows } from '../../tools/tables/Rows';
import { type Cell, type Column, readTables } from '../../tools/tables/schema';

const tables = readTables();
const rows = new Rows(tables);

/** Columns with what players pay. */
const PAID = /cost|price|currency|input|moneyId/i;
/** Columns that only name things, or tell what becomes of those that one has. */
const TOLD = ['showcase', 'key', 'costItem', 'privilegeItem', 'itemId', 'contents', 'decomposes', 'output', 'refund'];
/** Given by rules of their own: points of the cube lottery. */
const BY_RULE = ['110180001'];

const things = ['t_item', 't_item_equip', 't_item_gift', 't_item_money'].flatMap((table) => rows.of(table));

function idsIn(cell: Cell, fields: number[] | 'all'): string[] {
  const groups = Array.isArray(cell) ? cell.map(String) : String(cell ?? '').split('&');
  const ids = groups.flatMap((group) => group.split('#').filter((_, i) => fields === 'all' || fields.includes(i)));
  return ids.filter((id) => Number(id) > 0);
}
const thingsOf = (keep: (column: Column) => boolean): string[] =>
  tables.flatMap(({ name, columns }) =>
    columns
      .filter((column) => column.refers?.items && keep(column))
      .flatMap((column) => rows.of(name).flatMap((row) => idsIn(row[column.name], column.refers!.items!))),
  );

test('what something costs can be had', () => {
  const had = new Set([...BY_RULE, ...thingsOf(({ name }) => !PAID.test(name) && !TOLD.includes(name))]);
  const add = (cell: Cell): void => idsIn(cell, [0]).forEach((id) => void had.add(id));
  // bought, forged, opened and broken up, until nothing new comes of it
  for (let before = 0; before < had.size; ) {
    before = had.size;
    for (const { itemId, currency } of rows.of('t_shop_sell')) if (had.has(String(currency))) add(itemId);
    for (const { input, output } of rows.of('t_compound'))
      if (idsIn(input, [0]).every((id) => had.has(id))) add(output);
    for (const { id, contents, decomposes } of things) if (had.has(String(id))) [contents, decomposes].forEach(add);
  }
  const skins = rows.of('t_zhan_jian_fashion').filter(({ type }) => Number(type) > 5);
  const needed = new Set([...thingsOf(({ name }) => PAID.test(name)), ...skins.map(({ itemId }) => String(itemId))]);
  const missing = things.filter(({ id }) => needed.has(String(id)) && !had.has(String(id)));
  expect(missing.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});

test('a shop that is named as the source of a thing sells it', () => {
  const packs = new Map(rows.of('t_item_gift').map(({ id, contents }) => [String(id), idsIn(contents, [0])]));
  const opened = (id: string): string[] => [id, ...(packs.get(id) ?? []).flatMap(opened)];
  const sold = new Map<unknown, Set<string>>();
  for (const { shopCode, itemId } of rows.of('t_shop_sell'))
    sold.set(shopCode, new Set([...(sold.get(shopCode) ?? []), ...opened(String(itemId))]));
  // a shop has the same name everywhere
  const shops = new Map(rows.of('t_shop').map(({ name, code }) => [name, code]));
  const wrong = things.flatMap(({ id, name, getSystem }) =>
    String(getSystem ?? '')
      .split('#')
      .map((source) => rows.of('t_item_get').find((row) => String(row.id) === source)?.name)
      .filter((source) => shops.has(source!) && !sold.get(shops.get(source!))?.has(String(id)))
      .map((source) => `${id} ${name}: ${source}`),
  );
  expect(wrong).toEqual([]);
});
