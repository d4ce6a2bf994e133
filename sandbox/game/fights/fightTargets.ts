/*
 * Turns the word in a rule, such as `weak` or `round`, into the fighters it means. Own-side words
 * are answered from the living mates; for the others, charm, stealth and taunts are settled before
 * a choice from the second table gets the list. Many choices rank that list by some measure, and
 * some draw random numbers from the fight, so the number of draws is part of how a fight unfolds.
 * Choices for the other side may take the first entry unasked, which is why they are called only
 * with a list that isn't empty.
 */
import { Buff, CELLS, type Fighter } from './Fighter';
import type { Fight } from './fight';
import type { Rule } from './fightRules';

export const rows = (one: Fighter, other: Fighter): number => Math.abs(one.y - other.y);
/**
 * A row weighs twice as much as a column: one row and one column apart is 1 * 2 + 1 = 3.
 */
const distance = (one: Fighter, other: Fighter): number => rows(one, other) * 2 + Math.abs(one.x - other.x);
export const share = ({ life, most }: Fighter): number => life / most;
export const isFront = ({ place }: Fighter): boolean => place < 3;
const isRear = (one: Fighter): boolean => !isFront(one);
const isTaunting = (one: Fighter, by: Fighter): boolean => by.states.get(Buff.Taunt)?.from === one;
const isBeside = (one: Fighter, other: Fighter): boolean =>
  one !== other && Math.abs(CELLS[one.place - 1]![0] - CELLS[other.place - 1]![0]) < 3;
/** The first few by a measure, smallest first. */
export function first(list: readonly Fighter[], count: number, measure: (one: Fighter) => number): Fighter[] {
  // Each fighter is measured once before sorting, because the measure may be a random draw that
  // would differ from one comparison to the next. Equal values keep the order of the list.
  if (count > 1) {
    const measured = list.map((one) => ({ one, value: measure(one) })).sort((a, b) => a.value - b.value);
    return measured.slice(0, count).map(({ one }) => one);
  }
  let best: Fighter | undefined;
  let least = Infinity;
  for (const one of list) {
    const value = measure(one);
    if (value < least) [best, least] = [one, value];
  }
  return best ? [best] : [];
}
/** The fighters that meet a condition, or all if none does. */
function prefer(list: Fighter[], holds: (one: Fighter) => boolean): Fighter[] {
  const some = list.filter(holds);
  return some.length ? some : list;
}

/**
 * No distance is below 0, so -1 puts whoever taunts in front of everybody else.
 */
const nearest = (foes: Fighter[], by: Fighter, count = 1): Fighter[] =>
  first(foes, count, (one) => (isTaunting(one, by) ? -1 : distance(by, one)));

/** The rule that says whom a skill is aimed at. */
export const leadOf = (rules: readonly Rule[]): Rule => rules.find(({ who }) => who !== 'self') ?? rules[0]!;

type Choice = (list: Fighter[], by: Fighter, count: number, fight: Fight) => Fighter[];

/** Whom a rule means on the own side, by its word, */
export const ownSide: Record<string, Choice> = {
  self: (_, by) => [by],
  team: (mates) => mates,
  others: (mates, by) => mates.filter((one) => one !== by),
  guard: (mates) => prefer(mates, isFront),
  beside: (mates, by) => mates.filter((one) => isBeside(by, one)),
  worst: (mates, _, count) => first(mates, count, share),
  best: (mates, _, count) => first(mates, count, (one) => -one.attack),
};
/** and on the other one. */
export const otherSide: Record<string, Choice> = {
  foes: (foes) => foes,
  near: nearest,
  far: (foes, by, count) => first(foes, count, (one) => -distance(by, one)),
  front: (foes) => prefer(foes, isFront),
  rear: (foes) => prefer(foes, isRear),
  behind: (foes, by) => first(prefer(foes, isRear), 1, (one) => distance(by, one)),
  weak: (foes, _, count) => first(foes, count, share),
  strong: (foes, _, count) => first(foes, count, (one) => -one.attack),
  // whoever attacks best from behind
  strongRear: (foes, by, count, fight) => otherSide.strong!(prefer(foes, isRear), by, count, fight),
  tough: (foes, _, count) => first(foes, count, (one) => -one.life),
  any: (foes, _, count, fight) => first(foes, count, () => fight.draw()),
  // than the last one that was hit
  other: (foes, { last }, count, fight) =>
    first(
      foes.filter((one) => one !== last),
      count,
      () => fight.draw(),
    ),
  // Draws anew for each hit, so one foe can be taken repeatedly, unlike with `any`. Among 3 foes a
  // draw of 0.7 gives floor(2.1) = 2, the third.
  each: (foes, _, count, fight) => Array.from({ length: count }, () => foes[Math.floor(fight.draw() * foes.length)]!),
  // through the nearest to whoever stands behind
  line(foes, by) {
    const target = nearest(foes, by)[0]!;
    const behind = foes.filter((one) => isBeside(target, one) && isFront(one) !== isFront(target));
    return [target, ...first(behind, 1, (one) => distance(target, one))];
  },
  round(foes, by) {
    const target = nearest(foes, by)[0]!;
    const beside = foes.filter((one) => isBeside(target, one));
    return [target, ...first(beside, 2, (one) => distance(target, one))];
  },
};

/** Skills that pick out one foe pick whoever taunts. */
const AIMED = ['far', 'behind', 'weak', 'strong', 'tough', 'any'];
/** The targets of a rule; `same` stands for those of the rule before. */
export function targetsOf(fight: Fight, by: Fighter, { who, count }: Rule, same: Fighter[] = []): Fighter[] {
  if (who === 'same') return same;
  const mates = fight.living[by.side]!;
  if (who in ownSide) return ownSide[who]!(mates, by, count, fight);
  // A charmed fighter turns on its mates but not on itself. As the last one alive it has no mates
  // left and fights the foes as usual.
  const isCharmed = by.states.has(Buff.Charm) && mates.length > 1;
  const others = isCharmed ? mates.filter((one) => one !== by) : fight.living[1 - by.side]!;
  // Stealth hides a fighter only while another can be seen; when all have it, all can be targeted.
  const foes = prefer(others, (one) => !one.states.has(Buff.Stealth));
  // `near`, `line` and `round` heed a taunt through nearest, so they need no entry in AIMED.
  const taunter = count === 1 && AIMED.includes(who) && foes.find((one) => isTaunting(one, by));
  if (taunter) return [taunter];
  return foes.length ? otherSide[who]!(foes, by, count, fight) : foes;
}
