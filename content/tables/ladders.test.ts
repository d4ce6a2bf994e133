/** Checks what players raise step by step: each step has its price, so it must make something better and nothing worse. */
import { expect, test } from 'vitest';
import { readGroups } from '#core/config/lists';
import { Rows } from '../../tools/tables/Rows';
import { type Cell, type RowData, readTables } from '../../tools/tables/schema';

const rows = new Rows(readTables());

/** Each step of a table with the one before; columns tell its ladders apart, and the last one counts. */
function stepsOf(table: string, columns: string): [before: RowData, after: RowData][] {
  const [step = '', ...apart] = columns.split(' ').toReversed();
  const ladderOf = (row: RowData): string => apart.map((column) => row[column]).join();
  const sorted = rows
    .of(table)
    .toSorted((a, b) => ladderOf(a).localeCompare(ladderOf(b)) || Number(a[step]) - Number(b[step]));
  return sorted.flatMap((row, i) => {
    const before = sorted[i - 1];
    return before && ladderOf(before) === ladderOf(row) ? [[before, row]] : [];
  });
}
/** Numbers by name: attributes have one for each group and code. With "-" before its column less is better. */
function gainsOf(row: RowData, columns: string): Record<string, number> {
  const gains = columns.split(' ').flatMap((column) => {
    const cell = row[column.replace('-', '')];
    if (typeof cell === 'number') return [[column, column.startsWith('-') ? -cell : cell] as const];
    const triples = (Array.isArray(cell) ? cell : readGroups(String(cell ?? ''))) as number[][];
    return triples.map(([group, code, value = 0]) => [`${group} ${code}`, value] as const);
  });
  return Object.fromEntries(gains);
}

test.each([
  ['t_hero_level', 'level', 'life attack defence'],
  ['t_hero_star', 'heroId star', 'lifeGrowth attackGrowth defenceGrowth'],
  ['t_mo_neng_equip_upgrade', 'level', 'attributes'],
  ['t_mech_attr', 'quality star', 'attributes'],
  ['t_guild_skill', 'career level', 'attributes'],
  ['t_guild_activity', 'level', 'attributes'],
  ['t_digital_brain', 'type level', 'attributes'],
  ['t_stele_sacred_squad', 'level', 'attributes maxPut -seconds -experience'],
  ['t_zhan_jian_upgrade', 'type level', 'attributes'],
  ['t_zhan_jian_skill', 'type level', 'damage'],
  ['t_zhan_jian_jing_lian', 'type level', 'skillDamage'],
  ['t_zhan_jian_star', 'type star', 'attributeBonus damageBonus'],
  ['t_zhan_jian_fashion', 'type star', 'attributes'],
  ['t_army_corps', 'corps stage', 'effectValues'],
  ['t_army_group', 'group need generation', 'effectValues'],
  ['t_assistant', 'type level', 'attributes1 attributes2 attributes3 attributes4'],
])('each step of %s is worth its price', (table, columns, gains) => {
  const vain = stepsOf(table, columns).filter((step) => {
    const [before, after] = step.map((row) => gainsOf(row, gains));
    const changes = Object.keys({ ...before, ...after }).map((name) => (after![name] ?? 0) - (before![name] ?? 0));
    return Math.max(...changes) <= 0 || Math.min(...changes) < 0;
  });
  expect(vain).toEqual([]);
});

test('each level of a skill promises something else than the one before, and does it', () => {
  const at = (cell: Cell, level: Cell): unknown =>
    Array.isArray(cell) && cell[Math.min(cell.length, Number(level)) - 1];
  const vain = stepsOf('t_skill', 'series level').filter(([before, after]) => {
    const rules = rows.of('t_skill_rule').filter(({ series }) => series === after.series);
    // the damage of ships stands in their own table, a lower price in the rules of the shop
    if (!rules.length || String(after.desc).includes('{0}')) return false;
    const [old, now] = [before, after].map(({ desc, cooldown, level }) => [
      `${desc} ${cooldown}`,
      `${rules.flatMap(({ values, seconds, chance }) => [values, seconds, chance].map((cell) => at(cell, level)))} ${cooldown}`,
    ]);
    return old!.some((fact, i) => fact === now![i]);
  });
  expect(vain.map(([, { id, name }]) => `${id} ${name}`)).toEqual([]);
});
