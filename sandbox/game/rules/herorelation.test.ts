/*
 * Checks bonds between heroes, the pages of hero stories, and comments and votes on heroes.
 * Players join a shared world under names of their own, so what one has unlocked does not show for
 * another. Refusals are compared as numbers, where 0 means that the call went through. Several
 * tests gather a run of calls into one array, which works because its elements are evaluated from
 * left to right.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_NEW_HERO_STORY_AWARD } from '#protocol/heromark';
import { CMD_UPDATE_HERORELATION_INFO } from '#protocol/misc';
import { MoneyId } from '#rules/player/MoneyId';
import { type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { combatOf, giveHero, grown, heroes } from '../people/heroes';
import { herorelation } from './herorelation';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('a bond waits until each of its heroes once had the star, pays once, and strengthens all heroes', () => {
  const anna = place.join('anna');
  const { session } = anna;
  // Two of the three heroes that bond 1 needs. The third comes only after the first attempt has
  // been refused.
  const [first, second] = [10505, 10401].map((id) => place.world.act(() => giveHero(session, id, 5)));
  const unlock = (): number => anna.refusal('RPC_HeroRelation_Proxy.async_completeRelationStory', 1);
  expect(unlock()).not.toBe(0);
  place.world.act(() => giveHero(session, 10402, 5));
  // The bond moves to the waiting list by itself once the third hero arrives, but is not active
  // before the player completes it.
  expect(anna.last(CMD_UPDATE_HERORELATION_INFO)).toMatchObject({ relationGroups: [], wait_activateGroups: [1] });
  // Diamonds and the strength of the first hero are noted before the bond is completed, to compare
  // with afterwards.
  const before = [owned(session, MoneyId.diamond), combatOf(grown(session, first!))] as const;
  expect([unlock(), owned(session, MoneyId.diamond) - before[0]]).toEqual([0, 100]);
  expect(unlock()).not.toBe(0);
  expect(combatOf(grown(session, session.of(heroes).heroes.at(-3)!))).toBeGreaterThan(before[1]);
  const roles = [first!.roleId, second!.roleId];
  // The bond is active, but only two of its heroes are named, so the list is empty. The outer
  // brackets hold the results of the call, of which this list is the only one.
  expect(anna.call('RPC_HeroRelation_Proxy.async_getHeroRelationGroup', roles)).toEqual([[]]);
});

// The last list counts the extra skills of each hero. Bond 2 gives one to all three, and none to
// anybody once 50503 is missing; bond 3 reaches its own two heroes but not the third who stands
// with them.
test.each([
  [2, [10201, 50503, 10301], [1, 1, 1]],
  [2, [10201, 10301], [0, 0]],
  [3, [30510, 30402, 10301], [1, 1, 0]],
  [15, [10301, 10302], [1, 1]],
])('the skill of bond %i reaches whom its text names in the party %j', (bond, heroIds, skills) => {
  const { session } = place.join(`bond${bond}-${heroIds.length}`);
  // The bond is entered directly as active, so that its story and the stars it needs play no part
  // here.
  session.of(herorelation).active.push(bond);
  const party = heroIds.map((id) => place.world.act(() => giveHero(session, id)));
  expect(party.map((hero) => grown(session, hero, party).extras.length)).toEqual(skills);
});

test('pages of a story open one after another and pay once', () => {
  const bert = place.join('bert');
  const { heroId } = bert.session.of(heroes).heroes[0]!;
  const open = (page: number): number => bert.refusal('RPC_HeroStory_Proxy.async_isUnlockStory', heroId, page);
  const claim = (): number => bert.refusal('RPC_HeroStory_Proxy.async_getHeroIdReward', heroId, 1);
  // Claiming before opening and opening page 2 before page 1 both fail. Then page 1 opens, pays
  // once, and refuses the second claim.
  expect([claim() > 0, open(2) > 0, open(1), claim(), claim() > 0]).toEqual([true, true, 0, 0, true]);
  expect(bert.last(CMD_NEW_HERO_STORY_AWARD)?.heroId_HasGetAward).toEqual({ [heroId]: { 1: true } });
});

test('a hero is commented on once a day, by those who own it, among what neighbours said', () => {
  const cora = place.join('cora');
  const { heroId } = cora.session.of(heroes).heroes[0]!;
  const say = (id: number): number => cora.refusal('RPC_Role_Proxy.async_heroComment', id, '真好用');
  // The second comment on the same day is refused, and so is one on a hero that the player does
  // not own.
  expect([say(heroId), say(heroId) > 0, say(50503) > 0]).toEqual([0, true, true]);
  const [own, sums, list] = cora.call('RPC_Role_Proxy.async_getHeroCommentInfo', heroId);
  expect([own.todayCmt, sums.cmtNum === list.length, list.some(({ content }) => content === '真好用')]).toEqual([
    1,
    true,
    true,
  ]);
  // The first vote goes through call and must succeed; only then does the refusal of the second
  // one mean that it was a repeat.
  cora.call('RPC_Role_Proxy.async_upvoteHero', heroId);
  expect(cora.refusal('RPC_Role_Proxy.async_upvoteHero', heroId)).not.toBe(0);
});
