/*
 * Checks how the played neighbours look to real players: their strength over the months, their
 * line-ups, rankings, letters and talk. The tests mostly share one world, and its clock is moved
 * on by adding to `clockAhead`, so time passed in one test is still there in the next. After each
 * jump `live` lets the server catch up before anything is read. Tests that need a server's first
 * week or a certain weekday make a world of their own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { neighbourLineTable } from '#core/tables/t_neighbour_line';
import { CMD_COMPLETE_ENDLESS } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { Toplist } from '#rules/ranks/Toplist';
import { Caller, type TestWorld, testWorld } from '../../testWorld';
import { mail } from '../rules/mail';
import { trail } from '../rules/trail';
import { DAY, dayOf, HOUR, weekOf } from '../time/calendar';
import { heroes } from './heroes';
import { lineUpOf } from './lineUps';
import { lineOf, neighboursOf, wantsFriends } from './neighbours';
import { SEVERAL_TEAMS } from './pace';

const [YOUNG, NEWEST] = [2, 3];

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/** How many neighbours are then ahead of somebody with that power. */
function aheadOn(day: number, own: number): number {
  const { world, conditions } = place;
  // Adding the difference to `now` lands on the given day whatever earlier tests added: on day 8,
  // asking for 11 adds three days.
  conditions.clockAhead += world.server(YOUNG).opened + day * DAY - world.now;
  world.live(YOUNG);
  return neighboursOf(world, YOUNG).filter((each) => heroes.power(each) > own).length;
}
test.each([
  [11, 76_000],
  [60, 230_000],
])('after day %i some neighbours are ahead of whoever plays everything without paying', (day, own) => {
  const ahead = aheadOn(day, own);
  // Together the two limits allow 3 to 14 neighbours.
  expect(ahead).toBeGreaterThan(2);
  expect(ahead).toBeLessThan(15);
});

test('neighbours are as strong in the evening as in the morning', () => {
  const { world, conditions } = place;
  const power = (): number[] => neighboursOf(world, NEWEST).map(heroes.power);
  world.live(NEWEST);
  // Goes to 01:00 three days on, and 22 hours later it is 23:00 of that same day. Levels and gear
  // change only at midnight, so no growth may fall between the two readings.
  conditions.clockAhead += 3 * DAY + HOUR - (world.now - dayOf(world.now));
  world.live(NEWEST);
  const morning = power();
  conditions.clockAhead += 22 * HOUR;
  world.live(NEWEST);
  expect(power()).toEqual(morning);
});

test('neighbours from earlier worlds, who only had heroes that begin with five stars, soon have the usual ones', () => {
  const { world, conditions } = place;
  const all = neighboursOf(world, YOUNG);
  const [rare] = heroTable.where({ star: 5 });
  world.act(() => {
    // Nothing needs resetting afterwards, since the next growth writes every `heroId` anew.
    for (const each of all) for (const hero of each.of(heroes).heroes) hero.heroId = rare!.id;
  });
  conditions.clockAhead += DAY;
  world.live(YOUNG);
  // they fight better than their power says
  const first = all.flatMap((each) => lineUpOf(each, CopyType.Arena)).map(({ heroId }) => heroTable.get(heroId)!.star);
  expect(first.filter((star) => star > 4).length / first.length).toBeLessThan(0.5);
});

test('an old server has grown neighbours, and they go on growing while nobody is there', () => {
  const { world, conditions } = place;
  world.live(1);
  const all = neighboursOf(world, 1);
  expect(new Set(all.map(({ player }) => player.name)).size).toBe(40);
  // A sum, because a neighbour beyond the last row of the pace table gains no more levels.
  const power = (): number => all.reduce((sum, each) => sum + heroes.power(each), 0);
  // else a cup with them is decided before all have fought
  for (const each of all.filter(({ player }) => player.level >= SEVERAL_TEAMS))
    expect([0, 1, 2].map((team) => lineUpOf(each, CopyType.PeakCup, team).length)).toEqual([5, 5, 5]);
  const before = power();
  expect(Math.min(...all.map(({ player }) => player.level))).toBeGreaterThan(30);
  conditions.clockAhead += 20 * DAY;
  world.live(1);
  expect(power()).toBeGreaterThan(before);
  expect(neighboursOf(world, 1)).toHaveLength(40);
});

test('a day begins once for whoever is in the game', () => {
  const { world, conditions } = place;
  const anna = place.join('anna');
  world.wake(anna.session);
  const first = anna.session.player.day!;
  world.live(1);
  expect(anna.session.player.day).toBe(first);
  conditions.clockAhead += 3 * DAY;
  world.live(1);
  // The day is a time, not a counter, and three days passed at once lead straight to the present
  // one.
  expect(anna.session.player.day).toBe(first + 3 * DAY);
});

test('in the first week neighbours stand in the ranking of 无尽试炼 with about as many floors as they can climb', async () => {
  // The shared clock is already weeks ahead by now.
  const young = await testWorld();
  young.world.live(NEWEST);
  const anna = young.join('anna', NEWEST);
  anna.wait(3 * DAY);
  const [{ records }] = anna.call('RPC_Toplist_Proxy.async_getToplist', Toplist.Trail);
  // Every fourth of the 40, so ten have to climb.
  const some = neighboursOf(young.world, NEWEST).filter((_, i) => i % 4 === 0);
  let [listed, climbed] = [0, 0];
  for (const each of some) {
    // Whoever is missing from the ranking counts as 0 floors and pulls the quotient down.
    listed += Number(records.find(({ entityId }) => entityId === each.player.id)?.value ?? 0);
    const climber = new Caller(each);
    const isWon = (): boolean => {
      climber.call('RPC_Endless_Proxy.async_enterCopy', 0, 0);
      return !climber.finish(301, CMD_COMPLETE_ENDLESS).failed;
    };
    // The condition itself plays a floor, and the first defeat ends the climb.
    while (isWon()) climbed++;
  }
  // If the ten win 200 floors, the ranking must show more than 120 and fewer than 300. Without any
  // win the quotient is NaN or Infinity, which fails one of the checks.
  expect(listed / climbed).toBeGreaterThan(0.6);
  expect(listed / climbed).toBeLessThan(1.5);
});

test('a week ends with the places that its ranking has shown until then', async () => {
  const young = await testWorld(weekOf(Date.now()) + 4.5 * DAY);
  // there neighbours go far in a day
  const anna = young.join('anna', NEWEST);
  young.world.act(() => Object.assign(anna.session.of(trail), { best: 9 }));
  // 4.5 and 2.5 days make a full week, so this stops an hour before its end; the next wait crosses
  // it.
  anna.wait(2.5 * DAY - HOUR);
  const [{ records }] = anna.call('RPC_Toplist_Proxy.async_getToplist', Toplist.Trail);
  const { rank } = records.find(({ entityId }) => entityId === anna.session.player.id)!;
  anna.wait(HOUR);
  const letter = anna.session.of(mail).letters.find(({ title }) => title === '上周排名奖励');
  // The characters on both sides of the number keep rank 1 from matching rank 11.
  expect(letter?.content).toContain(`第${rank}名`);
});

test('whoever wants no friends invites nobody', () => {
  const loner = neighboursOf(place.world, 1).find((each) => !wantsFriends(each))!;
  const said = new Set<string>();
  // `lineOf` adds each line it returns to `said`, so this runs until none is left for the speaker.
  while (lineOf(loner, 'board', said));
  const left = neighbourLineTable.where({ place: 'board' }).filter(({ text }) => !said.has(text));
  // Lines above the speaker's level would remain too, hence a neighbour from the old server.
  expect(left.map(({ invites }) => invites)).toEqual([1]);
});

test('in his fourth month somebody is still ahead of whoever plays everything without paying, or few modes', () => {
  expect(aheadOn(100, 365_000)).toBeGreaterThan(2);
  // The difference is the number of neighbours between the two powers, so at least three must
  // stand there.
  expect(aheadOn(100, 220_000) - aheadOn(100, 240_000)).toBeGreaterThan(2);
});
