import { Buff, CELLS, type Fighter } from './Fighter';
import type { Fight } from './fight';
import type { Rule } from './fightRules';

export const rows = (one: Fighter, other: Fighter): number => Math.abs(one.y - other.y);
const distance = (one: Fighter, other: Fighter): number => rows(one, other) * 2 + Math.abs(one.x - other.x);
export const share = ({ life, most }: Fighter): number => life / most;
export const isFront = ({ place }: Fighter): boolean => place < 3;
const isBeside = (one: Fighter, other: Fighter): boolean =>
  one !== other && Math.abs(CELLS[one.place - 1]![0] - CELLS[other.place - 1]![0]) < 3;
/** The first few by a measure, smallest first. */
export function first(list: readonly Fighter[], count: number, measure: (one: Fighter) => number): Fighter[] {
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

/** The rule that says whom a skill is aimed at. */
export const leadOf = (rules: readonly Rule[]): Rule => rules.find(({ who }) => who !== 'self') ?? rules[0]!;

/** The targets of a rule; `same` stands for those of the rule before. */
export function targetsOf(fight: Fight, by: Fighter, { who, count }: Rule, same: Fighter[] = []): Fighter[] {
  const mates = fight.up[by.side]!;
  switch (who) {
    case 'self':
      return [by];
    case 'same':
      return same;
    case 'team':
      return mates;
    case 'guard':
      return prefer(mates, isFront);
    case 'beside':
      return mates.filter((one) => isBeside(by, one));
    case 'worst':
      return first(mates, count, share);
    case 'best':
      return first(mates, count, (one) => -one.attack);
  }
  const others =
    by.states.has(Buff.Charm) && mates.length > 1 ? mates.filter((one) => one !== by) : fight.up[1 - by.side]!;
  const foes = prefer(others, (one) => !one.states.has(Buff.Stealth));
  if (!foes.length) return foes;
  switch (who) {
    case 'foes':
      return foes;
    case 'front':
      return prefer(foes, isFront);
    case 'rear':
      return prefer(foes, (one) => !isFront(one));
    case 'behind':
      return first(
        prefer(foes, (one) => !isFront(one)),
        1,
        (one) => distance(by, one),
      );
    case 'far':
      return first(foes, count, (one) => -distance(by, one));
    case 'weak':
      return first(foes, count, share);
    case 'strong':
      return first(foes, count, (one) => -one.attack);
    case 'tough':
      return first(foes, count, (one) => -one.life);
    case 'any':
      return first(foes, count, () => fight.draw());
    case 'each':
      return Array.from({ length: count }, () => foes[Math.floor(fight.draw() * foes.length)]!);
  }
  const taunter = by.states.get(Buff.Taunt)?.from;
  const near = taunter?.life ? [taunter] : first(foes, count, (one) => distance(by, one));
  const target = near[0]!;
  if (who === 'near') return near;
  // a line goes through to whoever stands behind, a circle takes in two neighbours
  const isLine = who === 'line';
  const beside = foes.filter((one) => isBeside(target, one) && !(isLine && isFront(one) === isFront(target)));
  return [target, ...first(beside, isLine ? 1 : 2, (one) => distance(target, one))];
}
