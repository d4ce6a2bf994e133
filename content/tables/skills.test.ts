/*
 * Compares what skills say about themselves with the rules they follow. A skill finds its rules by
 * series, and its buff has to be named by one of them or match a pattern in CHANGES. The other
 * test looks at the description alone.
 */
import { expect, test } from 'vitest';
import { Rows } from '../../tools/tables/Rows';
import { readTables } from '../../tools/tables/schema';

const rows = new Rows(readTables());
/** Which changes a buff stands for, beside the rules that name it. */
const CHANGES: Record<string, RegExp> = {
  1001: /^(attack|dmgInc|skillDmg|critDmg) /,
  1002: /^(dmgDec|decDmgRate|defence|critSpared|critDec|dotDec|wuliDmgDec|mofaDmgDec|cover) /,
  1003: /^attackSpeed /,
  1004: /^critRate /,
  1005: /^hitRate /,
  1006: /^dodgeRate /,
  1007: /^(energy|cooldown -)/,
  1008: /^heal.* (every|turn)/,
  1009: /^(shield|overheal)/,
  1012: /^reflect /,
  1014: /^attack .* lost/,
  1015: /^lifesteal /,
  1101: /^attack -/,
  1102: /^(defence -|pierce )/,
  1103: /^attackSpeed -/,
  1115: /^dmgDec -/,
};

test('what is explained below a skill is something that it does', () => {
  const wrong = rows.of('t_skill').filter(({ series, buffId }) => {
    const rules = rows.of('t_skill_rule').filter((rule) => rule.series === series);
    // The action comes first and its values next, since the patterns are anchored at the start:
    // attack with -10 becomes 'attack -10 …', which fits 1101. A list of values is joined by
    // commas.
    const does = rules.map((rule) => `${rule.does} ${rule.values ?? ''} ${rule.on} ${rule.per ?? ''}`);
    return (
      buffId && !rules.some((rule) => rule.buffId === buffId) && !does.some((each) => CHANGES[`${buffId}`]?.test(each))
    );
  });
  expect(wrong.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});

test('what works only while life is low is not said to last from then on', () => {
  const lasting = rows.of('t_skill').filter(({ desc }) => /生命低于\d+%后/.test(`${desc}`));
  expect(lasting.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});
