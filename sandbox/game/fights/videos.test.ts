/*
 * Checks that fights can be kept, replayed and listed, both for the player who fought them and in
 * public lists filled with fights of neighbours. The first three tests share one world and its
 * store of videos, so each joins a player of its own. The last two need a set time and therefore
 * build worlds of their own, which they close at the end. Fights are kept directly inside act,
 * while the results are read through the remote calls.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_VIDEO } from '#protocol/video';
import { CopyType } from '#rules/copies/CopyType';
import { type TestWorld, testWorld } from '../../testWorld';
import { growing, heroes, partyOf } from '../people/heroes';
import { neighboursOf } from '../people/neighbours';
import { personOf } from '../people/people';
import { DAY, HOUR, weekdayOf, weekOf } from '../time/calendar';
import { fight, foeOf } from './battle';
import { keepMatch, keepVideo } from './videos';

const ARENA = CopyType.Arena;
let world: TestWorld;
beforeAll(async () => {
  world = await testWorld();
  world.world.live(1);
});
afterAll(() => world.close());

test('a replay ends as the fight did, also after heroes have grown', () => {
  const anna = world.join('anna');
  const { session } = anna;
  const battle = world.world.act(() => {
    const rival = neighboursOf(session.world, 1)[0]!;
    return fight(session, ARENA, partyOf(session, 2), foeOf(personOf(rival), ARENA), { byLife: true });
  });
  // Kept before the heroes grow: the film has to hold the forces as they were, or the replay would
  // run with heroes of level 90 and could end with other statistics.
  const id = world.world.act(() => keepVideo(session.world, battle));
  world.world.act(() => {
    for (const hero of session.of(heroes).heroes) growing(session, hero, () => Object.assign(hero, { level: 90 }));
  });
  const [video, data] = anna.call('RPC_Video_Proxy.async_displayVideo', id, ARENA);
  expect(video.victor).toBe(battle.won ? 1 : 2);
  expect(data.forceStatistics).toEqual(battle.statistics);
  expect(data.actionRecords).toHaveLength(battle.actions.length);
  expect(anna.call('RPC_Video_Proxy.async_getPersonalCopyVideoList', ARENA)[0].map((each) => each.id)).toEqual([id]);

  // One video serves as both rounds, since a match holds only ids. Each round is still told
  // separately, which gives two entries in data.
  world.world.act(() => keepMatch(session, 24, [id, id], { won: true, value: { 1: 7, 2: 0 } }));
  const [[match]] = anna.call('RPC_Video_Proxy.async_getPersonalCopySpecialVideoList', 24);
  expect(match).toMatchObject({ victor: 1, playerOther: { 1: { value: 7 }, 2: { value: 0 } } });
  expect(match!.data).toHaveLength(2);
});

test('many fights of one kind push out none of another', () => {
  const dora = world.join('dora');
  const { session } = dora;
  const keep = (copyType: number): number =>
    world.world.act(() => {
      const rival = foeOf(personOf(neighboursOf(session.world, 1)[0]!), copyType);
      const battle = fight(session, copyType, partyOf(session, 2), rival, { byLife: true, isUnseen: true });
      const id = keepVideo(session.world, battle);
      keepMatch(session, copyType, [id], battle);
      return id;
    });
  const own = (copyType: number) => dora.call('RPC_Video_Proxy.async_getPersonalCopyVideoList', copyType)[0];
  const matches = (copyType: number) => dora.call('RPC_Video_Proxy.async_getPersonalCopySpecialVideoList', copyType)[0];
  const rare = keep(CopyType.PeakCup);
  // 21 is one more than a kind may keep, so the first is dropped and the rest come back newest
  // first. The older PeakCup video stays because only videos of the same kind are counted against
  // each other.
  const many = Array.from({ length: 21 }, () => keep(ARENA));
  expect(own(CopyType.PeakCup).map(({ id }) => id)).toEqual([rare]);
  expect(own(ARENA).map(({ id }) => id)).toEqual(many.slice(1).reverse());
  expect([CopyType.PeakCup, ARENA].map((copyType) => matches(copyType).length)).toEqual([1, 20]);
  // The shelf now holds 1 + 20 videos, and this call cuts the list to 20.
  expect(dora.call('RPC_Video_Proxy.async_getPersonalVideoPlaybackList')[0]).toHaveLength(20);
});

test('lists hold fights of neighbours from the first day, each liked once and three a day', () => {
  const bela = world.join('bela');
  const list = (type: number) => bela.call('RPC_Video_Proxy.async_getVideoPlaybackList', type)[0];
  for (const type of [5, 11, 15, 18, 19, 20, 21, 1000]) expect(list(type).length).toBeGreaterThan(3);
  const [a, b, c, d] = list(1000).map(({ id }) => id);
  const like = (id = 0): number => bela.refusal('RPC_Video_Proxy.async_upvoteVideo', id);
  // The second like of a is refused and uses up nothing, so b and c still pass; d would be the
  // fourth and is refused.
  expect([like(a), like(a), like(b), like(c), like(d)].map(Boolean)).toEqual([false, true, false, false, true]);
  expect(bela.last(CMD_PLAYER_VIDEO)).toMatchObject({ thumbUp: 3, thumbUpLst: [a, b, c] });
  bela.call('RPC_Video_Proxy.async_collectVideo', d!);
  expect(bela.call('RPC_Video_Proxy.async_getPersonalCollectList')[0].map(({ id }) => id)).toEqual([d]);
  expect(bela.refusal('RPC_Video_Proxy.async_displayVideo', 987_654, 5)).toBeGreaterThan(0);
});

test('fights of neighbours are dated when their kind was open', async () => {
  // 7 + 4 days after the start of this week is the Friday of the next, so the weekdays below don't
  // depend on when the test runs.
  const friday = weekOf(Date.now()) + 11 * DAY + 9 * HOUR;
  const other = await testWorld(friday);
  other.world.live(1);
  const cora = other.join('cora');
  const dates = (type: number): string[] => {
    const [list] = cora.call('RPC_Video_Proxy.async_getVideoPlaybackList', type);
    return [...new Set(list.map(({ fightInfo, time }) => `${fightInfo.copyType} ${weekdayOf(time)}`))].sort();
  };
  // the guild war, the ladder, the weekly cup beside matches that are fought each day
  const first = [['15 5'], ['18 6', '18 7'], ['21 7', '24 4', '24 5']];
  // Seven fights of an everyday kind are spread over the last 24 hours, 3 hours apart: from
  // Thursday noon to Friday at 6, hence both 4 and 5.
  expect([15, 18, 20].map(dates)).toEqual(first);
  const [cups] = cora.call('RPC_Video_Proxy.async_getVideoPlaybackList', 20);
  const rounds = cups.flatMap(({ fightInfo, value }) => (fightInfo.copyType === 21 ? value[1]! : []));
  expect(rounds).toEqual([11, 10, 9, 8, 7, 6, 5]);
  // a day later there is nothing new of the cup
  cora.wait(DAY);
  // The new day fills the lists again, but only with occasions later than the last filling, and
  // the cup has had none.
  const [next] = cora.call('RPC_Video_Proxy.async_getVideoPlaybackList', 20);
  expect(next.filter(({ fightInfo }) => fightInfo.copyType === 21)).toHaveLength(rounds.length);
  other.close();
});

test('on a new server nobody is seen in a contest that is still closed to him', async () => {
  const other = await testWorld(weekOf(Date.now()) + 7 * DAY);
  const dan = other.join('dan', 3);
  dan.wait(20 * HOUR);
  const [list] = dan.call('RPC_Video_Proxy.async_getVideoPlaybackList', 1000);
  // The popular list draws on all public kinds, so a kind absent here had too few able neighbours
  // or no occasion since the server opened.
  expect([...new Set(list.map(({ fightInfo }) => fightInfo.copyType))].sort()).toEqual([CopyType.Duel, ARENA]);
  expect(Math.min(...list.map(({ time }) => time))).toBeGreaterThan(other.world.server(3).opened);
  other.close();
});
