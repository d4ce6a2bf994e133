/*
 * Checks the skill rules in the tables against the texts of the skills, then plays battles and
 * compares what happens with what the rules promise. Battles start from given seeds, so their
 * results repeat exactly. With a time limit of 0, `run` readies both sides and stops before the
 * first turn, so a test can then call `effects`, `targetsOf` or `blowOf` by hand on prepared
 * fighters. Other tests plan steps with `at` or wrap entries of `effects` before `run`, which
 * works because the engine looks an effect up only when a rule is applied.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { buffTable } from '#core/tables/t_buff';
import { heroTable } from '#core/tables/t_hero';
import { heroCampAttrTable } from '#core/tables/t_hero_camp_attr';
import { skillTable } from '#core/tables/t_skill';
import { skillRuleTable } from '#core/tables/t_skill_rule';
import { SFightActionHurt, type SFightSide, type SMapFightEntity } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { loadTables } from '../loadTables';
import { attributesOf, onTop } from '../people/heroes';
import { play, sideOf } from './battle';
import { Buff, type Fighter, UNCHANGED } from './Fighter';
import { Fight, type Force } from './fight';
import { blowOf, Kind } from './fightDamage';
import { growths, MOMENTS, type Rule, rulesOf } from './fightRules';
import { otherSide, ownSide, targetsOf } from './fightTargets';

// Tables are filled only when the tests begin, so code at the top level of the module must not
// read them; `party` is a function that the tests call.
beforeAll(loadTables);

/** Tank, fighter, two shooters, healer: each with all skills of its slots at level 1. */
const party = (level = 60): Force => ({
  fighters: [10502, 10505, 10510, 30510, 40508].map((heroId, i) => {
    const { basicSkill, skills } = heroTable.get(heroId)!;
    const attributes = attributesOf({ heroId, level, star: 6 });
    // The basic skill must come first: the fight falls back on `skills[0]` whenever no other skill
    // is ready.
    return { heroId, attributes, skills: [basicSkill, ...skills.split('&').map(Number)], place: i + 1 };
  }),
});

test('what a skill does has the numbers that its text tells', () => {
  const outside = ['天降好运', '回春雨']; // shop prices, and healing between battles
  const numbers = (text: string): number[] => (text.match(/\d+(\.\d+)?/g) ?? []).map(Number);
  const wrong = skillTable.all().filter(({ name, series, level, desc }) => {
    const known = skillRuleTable.where({ series }).flatMap((rule) => {
      // A list shorter than the skill's level falls back on its first entry, so a value that is
      // the same at each level needs to be written only once.
      const ofLevel = [rule.values, rule.seconds, rule.chance].map((list) => Number(list[level - 1] ?? list[0]));
      // Signs are dropped because a text tells a loss as a plain number. Numbers inside the words
      // of a rule, such as its condition, count as known too.
      return [...ofLevel.map(Math.abs), rule.most, rule.wait, ...numbers(rule.on + rule.who + rule.when + rule.per)];
    });
    // Placeholders like {0} go first, or their digits would be taken for numbers that the text
    // tells.
    const told = numbers(desc.replace(/\{\d\}|1点生命/g, ''));
    return !outside.includes(name) && told.some((number) => !known.includes(number));
  });
  expect(wrong.map(({ id, desc }) => `${id}: ${desc}`)).toEqual([]);
  expect(skillRuleTable.all().filter(({ buffId }) => buffId && !buffTable.get(buffId))).toEqual([]);
});

/**
 * Built while the tests are being collected, before the tables are loaded, so its sides are empty.
 * It is never run; it only lends the keys of `effects`, which exist per instance.
 */
const { effects } = new Fight({ seed: 7, forces: [{ fighters: [] }, { fighters: [] }], seconds: 0 });
test.each([
  ['on', MOMENTS],
  ['who', ['same', ...Object.keys({ ...ownSide, ...otherSide })]],
  ['does', ['cover', ...Object.keys({ ...effects, ...UNCHANGED })]],
  ['per', ['', ...Object.keys(growths)]],
] as const)('the fight knows what "%s" says in the rules of skills', (column, words: readonly string[]) => {
  // A word may carry an argument after #, and only the part before it has to be known.
  const unknown = skillRuleTable.all().filter((rule) => !words.includes(rule[column].split('#')[0]!));
  expect(unknown.map((rule) => `${rule.series}: ${rule[column]}`)).toEqual([]);
});

test('a skill that puts out fires leaves other states alone', () => {
  const fight = new Fight({ seed: 7, forces: [party(), party()], seconds: 0 });
  const [one] = fight.all as [Fighter];
  const [burning, poisoned, skill] = [1109, 1110, 4040311];
  for (const buffId of [burning, poisoned]) one.keep(buffId, { buffId, seconds: 9, from: one });
  const rule = rulesOf(skill).find(({ does }) => does === 'clear')!;
  // `clear` is called directly, without `run`. A rule with a buffId drops only states of that
  // buff, so the poison has to stay.
  fight.effects.clear!(one, one, rule, { targets: [], attackId: 0 });
  expect([...one.states.keys()]).toEqual([poisoned]);
});

test('a state that a skill promises is among its rules', () => {
  const states = buffTable.all().filter(({ id }) => id > 1100 && id < 1200);
  const missing = skillTable.all().flatMap(({ id, series, desc }) => {
    const rules = skillRuleTable.where({ series });
    // A state counts as covered if its id turns up as the buff of a rule, in its effect or in its
    // condition.
    return states
      .filter((state) => desc.includes(state.name))
      .filter(
        (state) => !rules.some(({ buffId, does, when }) => `${buffId} ${does} ${when}`.includes(String(state.id))),
      )
      .map((state) => `${id}: ${state.name}`);
  });
  expect(missing).toEqual([]);
});

test('the same terms give the same battle, and the client is told every life', () => {
  const terms = { seed: 7, forces: [party(), party()], seconds: 180 } as const;
  const told = new Fight({ ...terms, told: true }).run();
  const { actions, ...silent } = new Fight(terms).run();
  expect(actions).toEqual([]);
  // Winner, clock and tallies must match, so writing actions may not draw a random number: one
  // extra draw would shift all later chance.
  expect(told).toMatchObject(silent);
  expect(told.actions.every(({ clock }) => Number.isInteger(clock))).toBe(true);
  // Later entries replace earlier ones in a Map, so what remains is the life told with each
  // fighter's last hurt.
  const lives = new Map(
    told.actions.filter((each) => each instanceof SFightActionHurt).map((e) => [e.key.sign, e.life]),
  );
  // The result holds no keys, so they come from a second fight with the same terms; `all` and the
  // flattened tallies share one order.
  const keys = new Fight(terms).all.map(({ key }) => key.sign);
  // A fighter who was never told as hurt has no entry and is compared with himself.
  for (const [i, { life }] of told.tallies.flat().entries()) expect(lives.get(keys[i]!) ?? life).toBe(life);
});

test('even sides have even chances, and five levels are felt', () => {
  const wins = (own: Force): number =>
    Array.from({ length: 1000 }, (_, seed) =>
      new Fight({ seed, forces: [own, party()], seconds: 180, byLife: true }).run(),
    ).filter(({ winner }) => winner === 0).length;
  // For 1000 even battles the standard deviation is about 16 wins, so 60 leaves room for nearly
  // four. The seeds are fixed, hence the count changes only when the rules or numbers do.
  expect(Math.abs(wins(party()) - 500)).toBeLessThan(60);
  expect(wins(party(65))).toBeGreaterThan(650);
});

test('a critical blow hurts half as much again', () => {
  const blow = (critRate: number): { amount: number; kind: Kind } => {
    // Without skills, nothing but `critRate` differs between the two blows, and both fights start
    // from the same seed.
    const own = party().fighters.map((one) => ({ ...one, skills: [], attributes: { ...one.attributes, critRate } }));
    const fight = new Fight({ seed: 7, forces: [{ fighters: own }, party()], seconds: 0 });
    return blowOf(fight, fight.forces[0]![0]!, fight.forces[1]![0]!, false);
  };
  const [plain, critical] = [blow(0), blow(10_000)];
  expect([plain.kind, critical.kind]).toEqual([Kind.Plain, Kind.Critical]);
  expect(critical.amount / plain.amount).toBeCloseTo(1.5);
});

test('who takes a blow for a teammate gives a part of it back', () => {
  const covers = 1040141;
  const [cover, reflect] = rulesOf(covers).map(({ value }) => value / 100) as [number, number];
  const own = party().fighters.map((one, i) => ({ ...one, skills: [one.skills[0]!, ...(i === 4 ? [covers] : [])] }));
  const fight = new Fight({ seed: 7, forces: [{ fighters: own }, party()], seconds: 0 });
  // First turns come 300 to 900 ms after the start, so a limit of 0 ends the run before them, yet
  // covers, living fighters and life are set.
  fight.run();
  const [foe, mate, by] = [fight.forces[1]![0]!, fight.forces[0]![0]!, fight.forces[0]![4]!];
  // A cover steps in only for the most wounded of the others, so the mate must have the smallest
  // share of life.
  mate.life /= 2;
  fight.effects.hurt!(foe, mate, { value: 100, hits: 1 } as Rule, { targets: [mate], attackId: 1 });
  // With a cover of 30%, for example, a blow of 1000 would split into 300 and 700, and 300 / 1000
  // gives the share back.
  expect(by.tally.taken / (by.tally.taken + mate.tally.taken)).toBeCloseTo(cover, 2);
  expect(foe.tally.taken / by.tally.taken).toBeCloseTo(reflect, 1);
});

test.each([
  ['a blow wakes', Buff.Sleep, 'lose'],
  ['a cure frees', Buff.Stun, 'clear'],
])('whom %s acts again at once', (_, buffId, does) => {
  const fight = new Fight({ seed: 7, forces: [party(), party()], seconds: 3 });
  const [one, foe] = [fight.forces[0]![0]!, fight.forces[1]![0]!];
  // Held from 1 ms on, before any first turn. A held fighter's turn plans no next one, so he stays
  // idle until `release`, and 9 seconds outlast the whole fight.
  fight.at(1, () => one.keep(buffId, { buffId, seconds: 9, from: foe }));
  // Freed at 1500 ms, he gets a turn at most 600 ms later, by 2100 ms, which is within the limit
  // of 3 seconds.
  fight.at(1500, () => fight.effects[does]!(foe, one, { value: 9 } as Rule, { targets: [one], attackId: 0 }));
  fight.run();
  expect(one.attacks).toBeGreaterThan(0);
});

test.each([
  ['连锁反应 leaps to another than the foe who was hit', 230071],
  ['小钻 drills through to the back row', 280401],
])('%s', (_, series) => {
  // Attack falls from 900 to 896 by place, so a choice that goes by attack meets no ties.
  const foes = party().fighters.map((one, i) => ({ ...one, attributes: { ...one.attributes, attack: 900 - i } }));
  const fight = new Fight({ seed: 7, forces: [party(), { fighters: foes }], seconds: 0 });
  fight.run();
  const [[by], [front, , rear]] = fight.forces as [Fighter[], Fighter[]];
  // Stands in for a blow that has just landed: `strike` notes its target in `last`.
  by!.last = front;
  // The choice may be left to chance, so it is repeated 50 times and every foe ever chosen is
  // gathered.
  const reached = new Set(Array.from({ length: 50 }, () => targetsOf(fight, by!, rulesOf(series)[0]!)).flat());
  expect([reached.has(front!), reached.has(rear!)]).toEqual([false, true]);
});

test('a bullet that flies back hurts as much again, with all that strengthens skills', () => {
  const side = (skills: number[]): Force => ({
    fighters: party().fighters.map((one) => {
      // The huge life keeps fighters from falling during the minute, and the high `skillDmg` makes
      // a blow that has lost its tie to the skill stand out as far too weak.
      const attributes = { ...one.attributes, maxLife: 1e7, skillDmg: 50_000 };
      return { ...one, attributes, skills: [one.skills[0]!, ...skills] };
    }),
  });
  const fight = new Fight({ seed: 7, forces: [side([2030211]), side([])], seconds: 60 });
  const { hurt } = fight.effects;
  const sums = { there: 0, back: 0 };
  fight.effects.hurt = (one, to, rule, cast) => {
    const before = to.tally.taken;
    hurt!(one, to, rule, cast);
    // Values above 100 pick out the skill's blows. The first part carries the number of its
    // attack, while the part after the wait is applied with attackId 0.
    if (rule.value > 100) sums[cast.attackId ? 'there' : 'back'] += to.tally.taken - before;
  };
  fight.run();
  // Rounding to 1 accepts ratios from 0.5 up to 1.5, since each blow has its own chance.
  expect(Math.round(sums.back / sums.there)).toBe(1);
});

/** A battle of plain attacks; only the first fighter has one skill more. */
const stage = (skill?: number, seconds = 0, plan?: (fight: Fight) => void): Fight => {
  const plain = party().fighters.map((one) => ({ ...one, skills: [one.skills[0]!] }));
  const own = plain.map((one, i) => (skill && !i ? { ...one, skills: [...one.skills, skill] } : one));
  const fight = new Fight({ seed: 7, forces: [{ fighters: own }, { fighters: plain }], seconds });
  // Runs before `run`, so a plan can wrap effects and book events, but life is not set yet and
  // nobody is listed as living.
  plan?.(fight);
  fight.run();
  return fight;
};
test.each(['near', 'weak', 'behind', 'line'])('who is taunted goes for the taunter, whatever it aims at: %s', (who) => {
  const fight = stage();
  const [[, , , , taunter], [by]] = fight.forces as [Fighter[], [Fighter]];
  by.keep(Buff.Taunt, { buffId: Buff.Taunt, seconds: 3, from: taunter! });
  // Only the first target is checked, because some aims may return more than one.
  expect(targetsOf(fight, by, { who, count: 1 } as Rule)[0]).toBe(taunter);
});

test('a foe who is dragged out is hit before the front row, which stands as near', () => {
  const fight = stage();
  const [[tank], [front, , , , healer]] = fight.forces as [Fighter[], Fighter[]];
  // Puts the front fighter at the distance where a pulled foe lands, one row before the tank. The
  // tie is then broken by the order in `living`, where `pull` moves the healer to the front.
  front!.y = tank!.y + 1;
  fight.effects.pull!(tank!, healer!, {} as Rule, { targets: [], attackId: 0 });
  expect(targetsOf(fight, tank!, { who: 'near', count: 1 } as Rule)).toEqual([healer]);
});

test('whoever is stunned after the first half of 九分之一 strikes when the stun is over', () => {
  const times: number[] = [];
  stage(3050221, 30, (fight) => {
    const [[one]] = fight.forces as [[Fighter]];
    const { state, hurt } = fight.effects;
    fight.effects.state = (...all) => {
      state!(...all);
      times.push(fight.clock);
      // The stun begins while the second half of the skill is still waiting. That half tries again
      // every 600 ms as long as its owner is held.
      one.keep(Buff.Stun, { buffId: Buff.Stun, seconds: 5, from: one });
    };
    fight.effects.hurt = (by, to, rule, how) => {
      if (by === one && rule.value > 100) times.push(fight.clock);
      hurt!(by, to, rule, how);
    };
  });
  // If either event is missing, the default of 0 keeps the difference from passing the lower
  // bound.
  const [begun = 0, struck = 0] = times;
  expect(struck - begun).toBeGreaterThan(5000);
  // 5000 ms of stun, up to 600 until the next try and the time the blow takes to land stay below
  // 7000.
  expect(struck - begun).toBeLessThan(7000);
});

const cast = { targets: [], attackId: 0 };
/** The holder of the skill and a foe, after `percent` of the holder's life is gone. */
const wound = (fight: Fight, percent: number): [Fighter, Fighter] => {
  const [[one], [foe]] = fight.forces as [[Fighter], [Fighter]];
  // The loss is measured by the holder's own full life, as `of` says. With 0 percent nothing is
  // lost and the call merely hands out the two fighters.
  fight.effects.lose!(foe, one, { of: 'life', value: percent } as Rule, cast);
  return [one, foe];
};
/** What 1000 critical blows at a fighter do. */
const blows = (fight: Fight): number => {
  const [[one], [foe]] = fight.forces as [[Fighter], [Fighter]];
  foe.rates.critRate = 1000;
  // `blowOf` only works out the damage, so the fighter loses no life over the 1000 blows.
  return Array.from({ length: 1000 }, () => blowOf(fight, foe, one, false).amount).reduce((sum, each) => sum + each);
};
const share = ({ forces }: Fight): number => forces[0]![0]!.life / forces[0]![0]!.most;
// Worked out: losing 50% passes two steps of 25%, so 50% + 2 × 5% = 0.6; five seconds of poison
// turned into healing give 50% + 5 × 1% = 0.55; halving 40% of the blows leaves 0.6 + 0.4 × 0.5 =
// 0.8.
test.each<[number, string, number, (fight: Fight) => void, (fight: Fight) => number]>([
  [3040241, 'shoots every 2 s for 8 s', 4, () => {}, ({ effects }) => vi.mocked(effects.hurt!).mock.calls.length],
  [3050141, 'heals 5% for each 25% of life lost', 0.6, (fight) => wound(fight, 50), share],
  [
    5040141,
    'heals 1% each second instead of poison',
    0.55,
    (fight) => {
      const [one, foe] = wound(fight, 50);
      fight.effects.state!(foe, one, { buffId: Buff.Poison, seconds: 4.8, chance: 100 } as Rule, cast);
    },
    share,
  ],
  [5040241, 'halves 40% of critical blows', 0.8, () => {}, (fight) => blows(fight) / blows(stage())],
  [
    3050221,
    'dodges every blow',
    0,
    (fight) => {
      const [one] = wound(fight, 0);
      // Stretched to 60 seconds because the blows are read after the fight, which lasts 20.
      fight.effects.state!(one, one, { ...rulesOf(3050221)[0]!, seconds: 60 }, cast);
    },
    blows,
  ],
])('skill %i %s', (skill, _, expected, plan, read) => {
  const fight = stage(skill, 20, (coming) => {
    vi.spyOn(coming.effects, 'hurt');
    // nobody else does anything
    for (const one of coming.all) one.keep(Buff.Petrify, { buffId: Buff.Petrify, seconds: 99, from: one });
    // By 200 ms `run` has set life and living fighters; a wound dealt before that would be
    // overwritten.
    coming.at(200, () => plan(coming));
  });
  // A precision of 1.5 digits allows a difference of about 0.016.
  expect(read(fight)).toBeCloseTo(expected, 1.5);
});

test('three of a race live longer than three who are no camp', () => {
  const life = (): number => {
    const fight = new Fight({ seed: 7, forces: [party(), party()], seconds: 0 });
    fight.run();
    return fight.forces[0]![0]!.most;
  };
  // Has to be measured before the table is emptied below.
  const united = life();
  const rows = vi.spyOn(heroCampAttrTable, 'all').mockReturnValue([]);
  expect(united / life()).toBeCloseTo(1.1, 2);
  // The spy would otherwise leave the later tests without camp bonuses.
  rows.mockRestore();
});

test('a lent hero is told from those whom the player owns, whatever their numbers', () => {
  // The third hero is lent and has no roleId. His place, 3, equals the roleId of the second, so a
  // key made from that bare number would clash.
  const force = [{ roleId: 1 }, { roleId: 3 }, {}].map((whose, i) => ({
    ...whose,
    heroId: [10502, 10505, 10503][i]!,
    star: 5,
    level: 30,
    place: i + 1,
  }));
  const side = sideOf({ name: '星海', force });
  const { info } = play({
    copyType: CopyType.SkinTrial,
    seed: 1,
    seconds: 60,
    sides: [side, sideOf({ name: '', force })],
  });
  const [own] = info.sides as SFightSide[];
  const signs = (own!.entities as SMapFightEntity[]).map(({ entityKey }) => entityKey.sign);
  expect(new Set(signs).size).toBe(force.length);
});

test('what is added for one fight raises the values that the page shows', () => {
  const hero = { heroId: 10101, level: 100, star: 5 };
  const gear = [[2, 1, 15_000]] as const;
  // The extra 1000 must lift the finished attack by a tenth. Pooled with the 15,000 as parts of
  // ten thousand, it would give only 2.6 / 2.5 = 1.04.
  const [usual, raised] = [gear, onTop(gear, [[2, 1, 1000]])].map(
    (bonuses) => attributesOf({ ...hero, bonuses }).attack,
  );
  expect(raised! / usual!).toBeCloseTo(1.1, 2);
});
