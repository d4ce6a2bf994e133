import { skillTable } from '#core/tables/t_skill';
import { skillRuleTable } from '#core/tables/t_skill_rule';
import type { Fighter } from './Fighter';
import type { Fight } from './fight';

type Test = (fight: Fight, holder: Fighter, other?: Fighter) => boolean;
type Growth = (fight: Fight, holder: Fighter, other?: Fighter) => number;

/** When a rule works: as its skill is cast, always, or whenever something happens to its holder or around it. */
export const MOMENTS = [
  'cast',
  'always',
  'every',
  'turn',
  'start',
  'skill',
  'hit',
  'crit',
  'heal',
  'rearHit',
  'lost',
  'dying',
  'mateDying',
  'fallen',
  'kill',
  'mateFalls',
  'foeFalls',
  'anyFalls',
] as const;
export type Moment = (typeof MOMENTS)[number];

/** A row of `t_skill_rule` with the values of one skill level. */
export interface Rule {
  on: Moment;
  /** Every so many seconds, uses or percent of life. */
  nth: number;
  who: string;
  count: number;
  /** An attribute that changes, or something that is done. */
  does: string;
  /** Of what the value is a share: the caster's attack, or the target's `life`. */
  of: string;
  buffId: number;
  value: number;
  /** 0: for this cast only. */
  seconds: number;
  chance: number;
  when?: Test;
  per?: Growth;
  /** How often in a battle; 0: without end. */
  most: number;
  hits: number;
  /** Milliseconds that this rule and those after it come later. */
  wait: number;
}

const facts: Record<string, (fight: Fight, one: Fighter, number: number) => number | boolean> = {
  life: (_, { life, most }) => (life / most) * 100,
  // what falls due at the end of a second still belongs to it
  time: ({ clock }) => (clock - 1) / 1000,
  has: (_, { states }, buffId) => states.has(buffId),
  race: (_, { race }, number) => race === number,
  rear: (_, { place }) => place > 2,
  third: (_, { attacks }) => attacks % 3 === 0,
  melee: (_, { isMelee }) => isMelee,
};
/** Reads a condition such as "life<50", "target>80", "target has1110" or "race1"; `target` is the holder's opponent. */
function read(text: string): Test {
  const [, target, name, sign, number] = /^(target)? ?([a-z]*)([<>]?)(\d*)$/.exec(text)!;
  const fact = facts[name || 'life']!;
  const limit = Number(number);
  const isOther = !!target || name === 'melee';
  return (fight, holder, other) => {
    const one = isOther ? other : holder;
    if (!one) return false;
    const value = fact(fight, one, limit);
    return sign === '<' ? Number(value) < limit : sign === '>' ? Number(value) > limit : !!value;
  };
}

const isNear = (fight: Fight, one: Fighter): Fighter[] =>
  fight.living[1 - one.side]!.filter(({ y }) => Math.abs(y - one.y) < 2);
/** What a value grows with; the number is the step, or the most. */
export const growths: Record<
  string,
  (fight: Fight, holder: Fighter, other: Fighter | undefined, number: number) => number
> = {
  lost: (_, { life, most }, __, step) => Math.floor(((1 - life / most) * 100) / step),
  need: (_, __, other, most) => 1 + (1 - other!.life / other!.most) * (most / 100),
  again: (_, { last, repeats }, other, most) => (last === other ? Math.min(most, repeats) : 0),
  mates: (fight, { side }) => fight.living[side].length - 1,
  matesGone: (fight, { side }) => fight.forces[side].length - fight.living[side].length,
  foesGone: ({ living, forces }, { side }) =>
    1 - (living[1 - side]!.length - 1) / Math.max(1, forces[1 - side]!.length - 1),
  losses: ({ all }) => all.reduce((sum, one) => sum + one.losses.length, 0),
  around: (fight, one) => Math.min(3, isNear(fight, one).length) / 3,
  close: (fight, one) => (isNear(fight, one).length ? 1.2 : 1),
};

const known = new Map<number, Rule[]>();
/** What a skill does at its level. A buff has rules, too: those of 1109 say what burning means. */
export function rulesOf(id: number): Rule[] {
  let rules = known.get(id);
  if (rules) return rules;
  const skill = skillTable.get(id);
  const at = (values: unknown[], none = 0): number =>
    values.length ? Number(values[Math.min(values.length, skill?.level ?? 1) - 1]) : none;
  rules = skillRuleTable.where({ series: skill?.series ?? id }).map((row) => {
    const [on = { when: '' }] = row.onList;
    const [who = { whom: '' }] = row.whoList;
    const [does = { what: '' }] = row.doesList;
    const [per = { by: '' }] = row.perList;
    const growth = growths[per.by];
    return {
      on: on.when as Moment,
      nth: on.nth ?? 1,
      who: who.whom,
      count: who.count ?? 1,
      does: does.what,
      of: does.of ?? '',
      buffId: row.buffId,
      value: at(row.values),
      seconds: at(row.seconds, Infinity),
      chance: at(row.chance, 100),
      when: row.when ? read(row.when) : undefined,
      per: growth && ((fight, holder, other) => growth(fight, holder, other, per.number ?? Number.NaN)),
      most: row.most,
      hits: row.hits || 1,
      wait: row.wait * 1000,
    };
  });
  known.set(id, rules);
  return rules;
}
