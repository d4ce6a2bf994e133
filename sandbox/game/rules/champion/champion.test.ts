/*
 * Plays one whole cup in a test world, from its first round to the opening of the next, through
 * the calls a player makes and the messages he is sent. The tests share the world, its clock and
 * the bets, and each goes on from the time the one before it reached, so they must run in this
 * order. Rolls aren't fixed, so expected values are worked out from what the world answers.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_BROADCAST_CONTENT } from '#protocol/notice';
import { CMD_CHAMPION_COIN_CHANGE, CMD_CHAMPION_GUESS_RESULT } from '#protocol/tournament';
import { payoutOf, ratesOf } from '#rules/cups/odds';
import { cupPushes } from '#rules/cups/pushes';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { joinArena } from '../../ranks/arenaRanks';
import { DAY, HOUR, weekOf } from '../../time/calendar';
import { champion } from './champion';

let place: TestWorld;
let player: Caller;
let monday: number;
const at = (time: number): void => {
  // Set from the real clock each time, so the argument counts from the start of the cup and not
  // from the last call.
  place.conditions.clockAhead = monday + time - Date.now();
  place.world.live(1);
};
const info = () => player.call('RPC_Champion_Proxy.async_getChampionInfo')[0];
const race = () => player.call('RPC_Champion_Proxy.async_getMyRace')[0];
const guess = () => player.call('RPC_Champion_Proxy.async_getGuessInfo');

beforeAll(async () => {
  place = await testWorld();
  player = place.join('Ann');
  // Done before at(0), because the entrants are taken once, when the cup opens.
  place.world.act(() => joinArena(player.session));
  // A week ahead, so that the clock moves forward and the cup is seen from its first stage.
  monday = weekOf(Date.now()) + 7 * DAY;
  at(0);
});
afterAll(() => place.close());

test('a player has a rival in the first round', () => {
  expect(info().round).toBe(0);
  expect(race()).toMatchObject({ round: 0, status: 0 });
  expect(race().force).toBeGreaterThan(0);
  expect(race().info.publicPlayer.name).not.toBe('');
});

test('a bet is taken once, in its stage, and pays the rate shown', () => {
  const [early] = guess();
  const other = place.join('Ben');
  const backed = early.fInfo.publicPlayer.entityId;
  // The first stage takes no bets yet, so even a small stake on the right side is refused.
  expect(player.refusal('RPC_Champion_Proxy.async_guess', 10, backed)).toBe(1306);
  at(2 * HOUR);
  expect(guess()[1]).toBe(60);
  // One more than the 60 coins of the round. The refusal must leave no bet behind, or the next
  // call would fail.
  expect(player.refusal('RPC_Champion_Proxy.async_guess', 61, backed)).toBe(1002);
  player.call('RPC_Champion_Proxy.async_guess', 60, backed);
  expect(player.refusal('RPC_Champion_Proxy.async_guess', 1, backed)).not.toBe(0);
  expect(guess().slice(1)).toEqual([0, { [backed.sign]: 60 }]);
  // one of the two wins
  other.call('RPC_Champion_Proxy.async_guess', 60, early.sInfo.publicPlayer.entityId);
  at(10 * HOUR);
  // The winner is already known in the fight stage, but the bet is paid only when that stage ends.
  const [{ odds, stauts, videoId, sInfo }] = guess();
  expect(videoId).toBeGreaterThan(0);
  // Worked out before the clock moves on: the next draw replaces these stakes.
  const rates = ratesOf(odds[backed.sign]!, odds[sInfo.publicPlayer.entityId.sign]!);
  at(12 * HOUR);
  // whoever has the tab for bets open needn't ask for the next match
  expect(player.last(cupPushes.champion.guess)).toEqual(guess()[0]);
  for (const [i, each] of [player, other].entries()) {
    // Ann backed the first side and Ben the second, so index 0 belongs to winner 1 and index 1 to
    // winner 2.
    const gain = stauts === i + 1 ? payoutOf(60, rates[i]!) : 0;
    expect(each.last(CMD_CHAMPION_GUESS_RESULT)).toMatchObject({ ret: gain ? 0 : 1, coin: gain });
    // Both staked all 60 coins and the next grant comes with the next betting stage, so the
    // balance is just the gain.
    expect(each.last(CMD_CHAMPION_COIN_CHANGE)?.coin).toBe(gain);
    expect(each.call('RPC_Champion_Proxy.async_getGuessRecord')[0][0]!.value).toBe(gain || -60);
  }
});

test('rates move while others bet, and stay worth a bet', () => {
  at(14 * HOUR);
  const ratesNow = (): string[] => {
    const [{ odds, fInfo, sInfo }] = guess();
    const [left, right] = [fInfo, sInfo].map(({ publicPlayer }) => odds[publicPlayer.entityId.sign]!);
    return ratesOf(left!, right!);
  };
  const seen = new Set<string>();
  // Neighbours act in about one of four calls, so some 100 bets are expected, enough to move the
  // rates and to fill the list of texts.
  for (let i = 0; i < 400; i++) {
    place.world.act(() => champion.now!(place.world, 1));
    seen.add(ratesNow().join());
  }
  expect(seen.size).toBeGreaterThan(1);
  // Holds after many bets because each goes to the side that has fallen below its favour.
  for (const rate of ratesNow().map(Number)) expect(rate > 1.2 && rate < 4).toBe(true);
  expect(player.call('RPC_Champion_Proxy.async_getText')[0]).toHaveLength(8);
});

test('the bracket fills until there is a champion', () => {
  at(3 * DAY);
  const rooms = () => player.call('RPC_Champion_Proxy.async_getThirtyTwoRoomInfo')[0].roomInfos;
  const told = () => player.last(cupPushes.champion.rooms)?.roomInfos;
  for (const roomInfos of [rooms(), told()!]) {
    // Round 6 is the first of the bracket: four rooms of 8 make 32 entrants, and nobody has
    // reached round 7 yet.
    expect(roomInfos.map(({ roomInfo }) => roomInfo[6]?.participant.length)).toEqual([8, 8, 8, 8]);
    expect(roomInfos[0]!.roomInfo[7]).toBeUndefined();
  }
  // fights that have begun can be watched there, too
  at(3 * DAY + 10 * HOUR);
  // Eight entrants in a room make four matches, each with its replay.
  expect(told()?.[0]?.videoId).toHaveLength(4);
  // whoever has the bracket open needn't ask, though the others have grown since it was told
  const shown = (roomInfos = rooms()) =>
    roomInfos.map(({ roomInfo, videoId }) => [
      videoId,
      Object.values(roomInfo).map(({ participant }) => participant.map(({ name }) => name)),
    ]);
  expect(shown(told())).toEqual(shown());
  at(5.5 * DAY);
  expect(info().round).toBe(11);
  const [final] = player.call('RPC_Champion_Proxy.async_getFourRoomInfo');
  // Four semi-finalists, two finalists and the champion: two matches and the final, hence the
  // three replays below.
  expect([9, 10, 11].map((round) => final.roomInfo[round]?.participant.length)).toEqual([4, 2, 1]);
  expect(final.videoId).toHaveLength(3);
  const [{ ranks }] = player.call('RPC_Champion_Proxy.async_getRankInfo');
  const { name } = final.roomInfo[11]!.participant[0]!;
  expect(ranks[0]!.miniPlayer.name).toBe(name);
  expect(player.last(CMD_BROADCAST_CONTENT)?.params[0]).toContain(name);
  at(7 * DAY);
  // The next cup has opened with an empty bracket, and players were told so without asking.
  expect(player.last(cupPushes.champion.rooms)?.roomInfos[0]?.roomInfo[6]).toBeUndefined();
});
