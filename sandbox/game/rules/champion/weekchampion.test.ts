/*
 * Plays one weekly cup from half an hour before its start to the champion, by moving the clock of
 * a test world. The tests share the world and the player and go forward in time, so they depend on
 * their order and can't run alone. What players see is checked through the same calls and pushes
 * that pages use.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_BROADCAST_CONTENT } from '#protocol/notice';
import {
  CMD_WEEK_CHAMPION_GUESS_NOTIFY,
  CMD_WEEK_CHAMPION_MY_RACE,
  CMD_WEEK_CHAMPION_START,
} from '#protocol/tournament';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { DAY, HOUR, MINUTE, weekOf } from '../../time/calendar';
import { crossladder } from '../crossladder';

let place: TestWorld;
let player: Caller;
let noon: number;
/**
 * Sets the clock to so many minutes from noon and lets the world catch up. The offset is worked
 * out anew from the real time, so the time that tests take doesn't add up.
 */
const at = (minute: number): void => {
  place.conditions.clockAhead = noon + minute * MINUTE - Date.now();
  place.world.live(1);
};
const info = () => player.call('RPC_WeekChampion_Proxy.async_getWeekChampionInfo')[0];

beforeAll(async () => {
  place = await testWorld();
  // 13 days after the start of this week is the Sunday of the next one, so noon lies ahead on
  // whatever day the tests run.
  noon = weekOf(Date.now()) + 13 * DAY + 12 * HOUR;
  at(-30);
  player = place.grown('Ann', 150);
  player.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo');
  // The cup takes its players from the ladder, so Ann is put among its holders before it starts.
  place.world.act(() => {
    place.world.shared(crossladder, 1).holders[7] = player.session.player.id;
  });
});
afterAll(() => place.close());

test('a cup that has yet to come shows the last one and says so', () => {
  expect(info()).toMatchObject({ round: 12, status: 0, fightTime: 0 });
  // players who sign in later aren't told
  expect(player.last(CMD_WEEK_CHAMPION_GUESS_NOTIFY)).toBeUndefined();
});

test('the ladder at noon on Sunday decides who is in; a round takes five minutes', () => {
  at(0);
  expect(player.last(CMD_WEEK_CHAMPION_START)).toBeDefined();
  expect(info()).toMatchObject({ round: 0, status: 1, prepareTime: (noon + MINUTE) / 1000 });
  const [{ ranks }] = player.call('RPC_WeekChampion_Proxy.async_getRankInfo');
  expect(ranks).toHaveLength(100);
  expect(player.call('RPC_WeekChampion_Proxy.async_getMyRace')[0]).toMatchObject({ round: 0, status: 0 });
  at(1);
  // One minute to prepare and two to bet: betting ends at minute 3.
  expect(player.last(CMD_WEEK_CHAMPION_GUESS_NOTIFY)?.endTime).toBe((noon + 3 * MINUTE) / 1000);
  expect(player.call('RPC_WeekChampion_Proxy.async_getGuessInfo')[1]).toBe(60);
  // With two more minutes for the fights the first round is over, and the next one has begun.
  at(5);
  expect(player.last(CMD_WEEK_CHAMPION_MY_RACE)?.force).toBeDefined();
  expect(info().round).toBe(1);
});

test('after an hour there is a champion, and everybody has a letter with the reward', () => {
  at(59);
  const [{ roomInfos }] = player.call('RPC_WeekChampion_Proxy.async_getSixtyFourRoomInfo');
  expect(roomInfos.map(({ roomInfo }) => roomInfo[6]!.participant.length)).toEqual(Array(8).fill(8));
  // A room of eight has 4 + 2 + 1 = 7 fights, and each must have its film.
  expect(roomInfos.every(({ videoId }) => videoId.length === 7 && videoId.every(Boolean))).toBe(true);
  at(60);
  const [final] = player.call('RPC_WeekChampion_Proxy.async_getEightRoomInfo');
  // The winners of the eight rooms meet here and halve until one is left.
  expect([9, 10, 11, 12].map((round) => final.roomInfo[round]?.participant.length)).toEqual([8, 4, 2, 1]);
  expect(player.last(CMD_BROADCAST_CONTENT)?.params[0]).toContain(final.roomInfo[12]!.participant[0]!.name);
  const { rank } = info();
  const [letters] = player.call('RPC_Mail_Proxy.async_getMailList');
  const { id } = letters.find(({ title }) => title === '本周成绩')!;
  expect(player.call('RPC_Mail_Proxy.async_getMail', id)[0].content).toContain(`第${rank}名`);
});
