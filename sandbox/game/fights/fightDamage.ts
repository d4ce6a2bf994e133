/*
 * Works out the damage of a single blow and adds the formation's bonus to a force. A blow that
 * lands weighs attack against defence, multiplies the result by bonuses, reductions, the heat of a
 * long battle and a random spread, and adds fixed damage last. Kept videos are fought again and
 * listed only while the same side wins, so a changed formula or order of rolls can make them
 * vanish. The bonus goes into the fighters' rates in place, so a second call for the same force
 * would count it twice.
 */
import { type HeroCampAttrRow, heroCampAttrTable } from '#core/tables/t_hero_camp_attr';
import { restrains } from '#rules/formation/restraint';
import { Buff, type Fighter } from './Fighter';
import type { Fight } from './fight';

/** What the number over a fighter says. */
export enum Kind {
  Plain = 1,
  Critical = 2,
  True = 4,
  Reflected = 5,
  Cursed = 6,
  Lasting = 7,
  Restrained = 8,
  Drained = 9,
  Dodged = 101,
  Healed = 102,
  Blocked = 107,
}
const MAGIC_RACES = [2, 4, 5];
/** How much a point of defence weighs against one of attack. */
const DEFENCE = 3;
const CRITICAL = 150;
const RESTRAINT = 40;
const LEAST_HIT = 20;
const MOST_SPARED = 75;
/** Blows get harder in a long battle, so that it ends. */
const HEAT = { from: 20, each: 0.05 };
/** Attributes that the formation's bonus changes, and its columns. */
const CAMP = [
  ['attack', 'attack'],
  ['maxLife', 'life'],
  ['critRate', 'critRate'],
  ['dmgInc', 'damageIncrease'],
  ['dmgDec', 'damageReduction'],
  ['ctrlRate', 'controlRate'],
  ['dodgeRate', 'dodgeRate'],
] as const;

/** What a blow of 100% does, and how it is told. */
export function blowOf(fight: Fight, one: Fighter, to: Fighter, isSkill: boolean): { amount: number; kind: Kind } {
  const hit = 100 + one.rate('hitRate', to) - to.rate('dodgeRate', one);
  // Evasion dodges without a roll. Otherwise a hit rate of 10 against a dodge rate of 120 gives
  // -10, which is raised to a chance of 20.
  if (to.states.has(Buff.Evasion) || !fight.chance(Math.max(LEAST_HIT, hit))) return { amount: 0, kind: Kind.Dodged };
  const isMagic = MAGIC_RACES.includes(one.race);
  const isRestraint = restrains(one.race, to.race);
  const isCritical = fight.chance(one.rate('critRate', to) - to.rate('critBreakRate', one));

  const attack = one.strength(to);
  // Enough pierce takes the defence to 0 but not below, and the blow then starts from the full
  // attack. An attack of 1000 against a defence of 500 starts from 1000 * 1000 / (1000 + 3 * 500)
  // = 400.
  const defence = to.defence * Math.max(0, 1 + (to.rate('defence', one) - one.rate('pierce', to)) / 100);
  let more = one.rate('dmgInc', to) + (isSkill ? one.rate('skillDmg', to) : 0);
  more += isMagic
    ? one.rate('mofaDmgInc', to) + to.rate('mofaBeDmgInc')
    : one.rate('wuliDmgInc', to) + to.rate('wuliBeDmgInc');
  if (isRestraint) more += Math.max(0, RESTRAINT + one.rate('phyleEffectInc') - to.rate('phyleEffectDec'));
  const less = to.rate('dmgDec', one) + to.rate('decDmgRate') + to.rate(isMagic ? 'mofaDmgDec' : 'wuliDmgDec');
  const critical = isCritical ? Math.max(100, CRITICAL + one.rate('critDmg', to) - to.rate('critDec', one)) / 100 : 1;

  const amount =
    ((attack * attack) / (attack + DEFENCE * defence)) *
    Math.max(0.2, 1 + more / 100) *
    (1 - Math.min(MOST_SPARED, less) / 100) *
    critical *
    (isCritical ? 1 - to.rate('critSpared', one) / 100 : 1) *
    (1 + Math.max(0, fight.clock / 1000 - HEAT.from) * HEAT.each) *
    (0.95 + fight.draw() * 0.1);
  const fixed = (one.recruit.attributes.fixDmgInc ?? 0) - (to.recruit.attributes.fixDmgDec ?? 0);
  return {
    amount: Math.max(1, amount + fixed),
    kind: isCritical ? Kind.Critical : isRestraint ? Kind.Restrained : Kind.Plain,
  };
}

/** Heroes of one race, or one of each race, make each other stronger. */
export function unite(force: readonly Fighter[]): void {
  const best = new Map<string, HeroCampAttrRow>();
  for (const row of heroCampAttrTable.all()) {
    const needs = row.conditionList;
    const isMet = needs.every(({ race, count }) => force.filter((one) => one.race === race).length >= count);
    // Rows that name the same races in the same order share a key: the last one that is met
    // replaces those before it, while bonuses under other keys add up.
    if (isMet) best.set(needs.map(({ race }) => race).join(), row);
  }
  for (const row of best.values())
    for (const one of force) for (const [name, column] of CAMP) one.rates[name]! += row[column] / 100;
}
