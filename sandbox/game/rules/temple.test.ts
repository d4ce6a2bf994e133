/*
 * Plays the fight for the temple's seats through the calls a client would make, and checks
 * refusals by their numbers, where 0 means that the call went through. The tests share one world
 * and run in order: anna wins her seat in the first and is used again in the third, after the
 * clock has moved. Bert and cora join later, with a place in the arena given to them directly. The
 * last test compares two tables and needs no player.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { copyStarwarTable } from '#core/tables/t_copy_starwar';
import { moduleHelpTable } from '#core/tables/t_module_help';
import { CMD_COMPLETE_STARWARCOPY } from '#protocol/copyresult';
import { CMD_PLAYER_COMBAT_CHANGE } from '#protocol/player';
import { DressType } from '#rules/player/DressType';
import { SEATS } from '#rules/starwar';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { heroes, heroesChanged } from '../people/heroes';
import { miniOf } from '../people/people';
import { identityOf } from '../people/player';
import { joinArena } from '../ranks/arenaRanks';
import { growTo } from '../stages';
import { DAY, HOUR, weekOf } from '../time/calendar';
import { temple } from './temple';

let place: TestWorld;
let anna: Caller;
beforeAll(async () => {
  place = await testWorld();
  anna = place.grown('anna', 60);
});
afterAll(() => place.close());
const challenge = (pos: number): number => anna.refusal('RPC_Copy_Proxy.async_challengeStarWar', pos, 1);

test('a good place in the arena opens the seats, and the title of one strengthens its holder', () => {
  expect(challenge(4)).toBe(1304);
  const power = place.world.act(() => heroes.power(anna.session));
  // Anna climbs by beating the first opponent offered. When a challenge is refused, the clock
  // jumps a day ahead and the loop tries again; forty rounds are the limit for reaching rank 200.
  for (let i = 0; i < 40; i++) {
    const [{ fights }] = anna.call('RPC_Arena_Proxy.async_getArenaInfo');
    if (anna.refusal('RPC_Arena_Proxy.async_challenge', fights[0]!.entityId)) place.conditions.clockAhead += 24 * HOUR;
    else anna.call('RPC_Copy_Proxy.async_finishCopy', 401);
    if (anna.call('RPC_Arena_Proxy.async_getArenaInfo')[0].rank <= 200) break;
  }
  expect(challenge(4)).toBe(0);
  anna.call('RPC_Copy_Proxy.async_finishCopy', 601);
  expect(anna.last(CMD_COMPLETE_STARWARCOPY)).toMatchObject({ failed: false, pos: 4, advanceCount: 1 });
  expect(place.world.act(() => heroes.power(anna.session))).toBeGreaterThan(power);
  const [{ posVec }] = anna.call('RPC_Copy_Proxy.async_getStarWarCopy');
  // Seats are numbered from 1, so seat 4 stands at index 3.
  expect(posVec[3]!.ownerId.sign).toBe(identityOf(anna.session).sign);
  const { titleId } = anna.last(CMD_COMPLETE_STARWARCOPY)!;
  expect(miniOf(anna.session).dressShows[DressType.Title], 'worn by whoever has chosen no other').toBe(titleId);
  // Seat 5 is refused because her rest after the fight for seat 4 is still running.
  expect(challenge(5)).toBe(1009);
});

test('nobody can begin to fight for a seat while somebody else does: both would win it', () => {
  const [bert, cora] = ['bert', 'cora'].map((name) => place.join(name)) as [Caller, Caller];
  for (const { session } of [bert, cora])
    place.world.act(() => {
      joinArena(session, 9999);
      growTo(session, 60);
    });
  const refusal = (who: Caller): number => who.refusal('RPC_Copy_Proxy.async_challengeStarWar', 5, 1);
  expect([refusal(bert), refusal(cora)]).toEqual([0, 1302]);
  bert.finish(601, CMD_COMPLETE_STARWARCOPY);
  // Once bert's battle is settled the seat is open again at once, though its time limit has not
  // run out.
  expect(refusal(cora)).toBe(0);
});

test('a page that is open on Monday hears that the title has become weaker', () => {
  const { session } = anna;
  // Moves the clock to one hour before the next week begins, so that the wait below crosses that
  // midnight.
  anna.wait(weekOf(session.now) + 7 * DAY - HOUR - session.now);
  place.world.act(() => {
    // The seats are emptied first so that anna holds seat 1 and no other. Its count of 11 is
    // halved to 5 at midnight, which has to lead to a weaker title.
    for (const seat of Object.values(session.shared(temple).seats)) seat.owner = undefined;
    session.shared(temple).seats[1] = { owner: identityOf(session).sign, count: 11 };
    heroesChanged(session);
  });
  const told = (): number => anna.last(CMD_PLAYER_COMBAT_CHANGE)!.combat;
  const before = told();
  anna.wait(HOUR);
  expect(told()).toBeLessThan(before);
});

test.each(SEATS)('the help tells when the title of seat %i becomes stronger', (location) => {
  const rows = copyStarwarTable.where({ location });
  // Keeps the counts at which the title differs from the row before. The first row has nothing
  // before it, so i being 0 leaves it out.
  const steps = rows.filter(({ title }, i) => i && title !== rows[i - 1]!.title).map(({ countFirst }) => countFirst);
  expect(moduleHelpTable.where({ module: 'Temple' })[0]!.text).toContain(`累计进化满${steps.join('次、')}次时`);
});
