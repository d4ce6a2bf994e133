/*
 * Plays out lessons and recommended line-ups in the sandbox's fights and judges them by how often
 * they are won. Ids, stars, levels and places from the tables become fighters in recruit, and each
 * pairing is fought once for each seed of a fixed series. The own side stands first among the
 * forces, so a winner of 0 is its victory. The tables have to be loaded before either test runs.
 */
import { beforeAll, expect, test } from 'vitest';
import { arrangeReferralTable } from '#core/tables/t_arrange_referral';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { heroTable } from '#core/tables/t_hero';
import { type TrainRow, trainTable } from '#core/tables/t_train';
import { skillsOf, stageOf } from '../../sandbox/game/fights/battle';
import type { Recruit } from '../../sandbox/game/fights/Fighter';
import { Fight } from '../../sandbox/game/fights/fight';
import { loadTables } from '../../sandbox/game/loadTables';
import { attributesOf } from '../../sandbox/game/people/heroes';

const FIGHTS = 16;

beforeAll(loadTables);

function recruit([heroId = 0, star = 0, level = 0, place = 0]: number[]): Recruit {
  const one = { heroId, star, level, place };
  const stage = stageOf(one);
  return { heroId, place, attributes: attributesOf({ ...one, stage }), skills: skillsOf(one, stage) };
}
const read = (text: string): number[][] => text.split('&').map((entry) => entry.split('#').map(Number));

/** How often the lesson is won with each of the heroes to choose from, on the first free place. */
function wins({ fixedHeroes, selectableHeroes, closedPositions, copyMonsterId }: TrainRow): number[] {
  const fixed = read(fixedHeroes);
  // The fourth field of a fixed hero is the place, which makes it unavailable just like the closed
  // ones.
  const taken = [...fixed.map(([, , , place]) => place), ...closedPositions.split('#').map(Number)];
  const free = [1, 2, 3, 4, 5].find((place) => !taken.includes(place))!;
  const foes = { fighters: read(copyMonsterTable.get(copyMonsterId)!.monsters).map(recruit) };
  return read(selectableHeroes).map((chosen) => {
    const own = { fighters: [...fixed, [...chosen, free]].map(recruit) };
    // The seeds are 1, 7920, 15839 and so on, the same for each hero to choose from, so the
    // choices are compared under equal conditions.
    const seeds = Array.from({ length: FIGHTS }, (_, i) => i * 7919 + 1);
    return seeds.filter((seed) => new Fight({ seed, forces: [own, foes], seconds: 180 }).run().winner === 0).length;
  });
}

test('each lesson of the training is won by one of the heroes to choose from', () => {
  const known = trainTable.all().map((row) => [row.name, wins(row).toSorted((a, b) => b - a)] as const);
  // Of 16 fights the best choice has to win at least 12 and the second best at most 4, so one
  // answer stands out. A lone choice has a second of 0.
  const open = known.filter(([, [first = 0, second = 0]]) => first < FIGHTS * 0.75 || second > FIGHTS * 0.25);
  expect(open).toEqual([]);
});

test('each recommended line-up is a match for the others', () => {
  const grown = arrangeReferralTable
    .all()
    .filter(({ heroIdsList }) => heroTable.pick(heroIdsList).every(({ star }) => star > 3));
  // All get star 8 and level 100, so line-ups differ by their heroes and by the places, which
  // follow the order of the list.
  const parties = grown.map(({ heroIdsList }) => heroIdsList.map((heroId, i) => recruit([heroId, 8, 100, i + 1])));
  const rates = parties.map((own) => {
    const fights = parties
      .filter((party) => party !== own)
      .flatMap((party) => Array.from({ length: FIGHTS }, (_, i) => [party, i * 7919 + 1] as const));
    const won = fights.filter(([party, seed]) => {
      const forces = [{ fighters: own }, { fighters: party }] as const;
      return new Fight({ seed, forces, seconds: 180, byLife: true }).run().winner === 0;
    });
    // The share is taken over the fights against all other line-ups together, so one bad match can
    // be made up for elsewhere.
    return won.length / fights.length;
  });
  expect(grown.map(({ name }, i) => [name, rates[i]!] as const).filter(([, rate]) => rate < 0.15)).toEqual([]);
});
