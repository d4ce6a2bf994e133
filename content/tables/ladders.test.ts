/** Checks what players raise step by step: each step has its price, so it must make something better and nothing worse. */
import { expect, test } from 'vitest';
import { readGroups } from '#core/config/lists';
import { Rows } from '../../tools/tables/Rows';
import { type Cell, type RowData, readTables } from '../../tools/tables/schema';

/**
 * Read once while the file loads and shared by all the tests below, which only read from it.
 */
const rows = new Rows(readTables());

/**
 * Each step of a table, or of one type in it, with the one before; columns tell its ladders apart, and the last one
 * counts.
 */
function stepsOf(table: string, columns: string, type?: number): [before: RowData, after: RowData][] {
  // The last word is the step and the others tell ladders apart: 'type level' gives the step level
  // and one ladder for each type. With 'level' alone nothing is left over, so all rows share the
  // ladder '' and the table is one ladder.
  const [step = '', ...apart] = columns.split(' ').toReversed();
  const ladderOf = (row: RowData): string => apart.map((column) => row[column]).join();
  // Sorting by ladder first puts the steps of a ladder side by side, which the pairing below
  // relies on. Steps are compared as numbers, so 10 comes after 9.
  const sorted = rows
    .of(table)
    .filter((row) => !type || row.type === type)
    .toSorted((a, b) => ladderOf(a).localeCompare(ladderOf(b)) || Number(a[step]) - Number(b[step]));
  // The first row of a ladder has no step before it and gives no pair, so a row that stands alone
  // isn't checked.
  return sorted.flatMap((row, i) => {
    const before = sorted[i - 1];
    return before && ladderOf(before) === ladderOf(row) ? [[before, row]] : [];
  });
}
/** Numbers by name: attributes have one for each group and code. With "-" before its column less is better. */
function gainsOf(row: RowData, columns: string): Record<string, number> {
  // Names from all the columns end up in one record, so a group and code that occur twice keep
  // their last value and aren't added up.
  const gains = columns.split(' ').flatMap((column) => {
    const cell = row[column.replace('-', '')];
    // '-seconds' reads the column seconds and turns 60 into -60, so a fall to 50 counts as a gain
    // of 10. The name keeps its minus.
    if (typeof cell === 'number') return [[column, column.startsWith('-') ? -cell : cell] as const];
    // Whatever is no number is taken as groups of group, code and value, either as a list or as
    // text that still has to be read. A group without a third field counts as 0.
    const triples = (Array.isArray(cell) ? cell : readGroups(String(cell ?? ''))) as number[][];
    return triples.map(([group, code, value = 0]) => [`${group} ${code}`, value] as const);
  });
  return Object.fromEntries(gains);
}

/** Steps that cost something and bring nothing, or make something worse. */
const vainOf = (steps: readonly (readonly [before: RowData, after: RowData])[], gains: string): unknown[] =>
  steps.filter((step) => {
    const [before, after] = step.map((row) => gainsOf(row, gains));
    // The names of both steps are joined and a missing one counts as 0: an attribute that
    // disappears is a loss, a new one a gain.
    const changes = Object.keys({ ...before, ...after }).map((name) => (after![name] ?? 0) - (before![name] ?? 0));
    // Changes of 5 and 0 pass, 5 and -1 fail, and so do 0 and 0. Without any names Math.max()
    // gives -Infinity, so a step that has nothing to show counts as vain too.
    return Math.max(...changes) <= 0 || Math.min(...changes) < 0;
  });

// A fourth entry limits the check to one type. The types of t_machine_advance need a line each,
// because they grow in different columns and for type 1 a smaller value is the better one.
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
  ['t_mo_neng_equip_star', 'star', 'needLevel'],
  ['t_guild_upgrade', 'level', 'maxMembers'],
  ['t_machine_advance', 'level', '-value', 1],
  ['t_machine_advance', 'level', 'attributes', 2],
  ['t_machine_advance', 'level', 'value', 3],
] as const)('each step of %s is worth its price', (table, columns, gains, type?: number) => {
  expect(vainOf(stepsOf(table, columns, type), gains)).toEqual([]);
});

test('whatever is forged is better than what it is made of', () => {
  // Number.parseInt stops at the first character that is no digit, so '41001#3' leads to piece
  // 41001.
  const pieceOf = (item: Cell): RowData => rows.get('t_item_equip', Number.parseInt(String(item), 10), 'id');
  const steps = rows.of('t_compound').map(({ input, output }) => [pieceOf(input!), pieceOf(output!)] as const);
  expect(vainOf(steps, 'attributes')).toEqual([]);
});

test('each VIP level brings more, and nothing less', () => {
  const privileges = rows.of('t_vip').filter(({ type }) => Number(type) > 1 && Number(type) < 1000 && type !== 8);
  // Takes what stands behind the last '#': '3#20' gives 20, and a cell without '#' is read whole.
  const numberIn = (cell?: Cell): number => Number(String(cell).split('#').at(-1));
  // Levels are columns here, so the table is turned: level0 to level10 become eleven rows, each
  // with its privileges as triples that gainsOf can read like attributes.
  const gains = Array.from({ length: 11 }, (_, level) => ({
    attributes: privileges.map((row) => [row.type!, row.order!, numberIn(row[`level${level}`])] as number[]),
  }));
  // After slice(1) the index lags by one, so gains[i] is the level before.
  const steps = gains.slice(1).map((after, i) => [gains[i]!, after] as const);
  expect(vainOf(steps, 'attributes')).toEqual([]);
});

test('each level of a skill promises something else than the one before, and does it', () => {
  // A list shorter than the levels goes on with its last entry: with three entries, level 5 reads
  // index 2.
  const at = (cell: Cell, level: Cell): unknown =>
    Array.isArray(cell) && cell[Math.min(cell.length, Number(level)) - 1];
  const vain = stepsOf('t_skill', 'series level').filter(([before, after]) => {
    const rules = rows.of('t_skill_rule').filter(({ series }) => series === after.series);
    // the damage of ships stands in their own table, a lower price in the rules of the shop
    if (!rules.length || String(after.desc).includes('{0}')) return false;
    // The first fact is what the skill says, the second what its rules do at that level. The
    // cooldown is part of both, so a new cooldown alone makes both of them differ.
    const [old, now] = [before, after].map(({ desc, cooldown, level }) => [
      `${desc} ${cooldown}`,
      `${rules.flatMap(({ values, seconds, chance }) => [values, seconds, chance].map((cell) => at(cell, level)))} ${cooldown}`,
    ]);
    // One unchanged fact is enough to fail: a new text over the same numbers, or new numbers under
    // the same text.
    return old!.some((fact, i) => fact === now![i]);
  });
  expect(vain.map(([, { id, name }]) => `${id} ${name}`)).toEqual([]);
});
