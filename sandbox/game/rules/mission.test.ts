/*
 * Follows tasks from being taken through completion to payment in one test world, by remote calls,
 * by direct changes and by moving the clock. Time only goes forward: each test that adds days to
 * `clockAhead` leaves them to those after it. After a jump `wake` brings the player's session up
 * to the new day before anything is checked. The last test plays nothing, but searches the
 * sandbox's source for the deeds that tasks ask for.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { missionTable } from '#core/tables/t_mission';
import { CMD_COMPLETE_PLAYER_MISSION, CMD_UPDATE_PLAYER_MISSION } from '#protocol/mission';
import { CMD_PLAYER_COMBAT_DATA, CMD_PLAYER_PLAYER } from '#protocol/player';
import type { TPlayerMission } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { readConditions } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { type TestWorld, testWorld } from '../../testWorld';
import { give, owned } from '../goods/bag';
import { facts } from '../people/facts';
import { heroes } from '../people/heroes';
import { DAY } from '../time/calendar';
import { complete, mission, take } from './mission';

const SUMMON_ONCE = 203;
const SUMMON_TEN = 1301;
const PASS_LOGIN = 7001;
const GUILD_WEEK = 9005;
const GUILD_BOSSES = 9002;
const CONTRIBUTION = 110070001;
const TICKET = 301001;

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('only what was done can be claimed, once; deeds count from before a mission was taken, and daily ones anew each day', () => {
  const anna = place.join('anna');
  const { session } = anna;
  session.player.level = 10;
  const code = (id: number): number => anna.refusal('RPC_Mission_Proxy.async_commit', id);
  const statusOf = (id: number): number | undefined =>
    session.of(mission).missions.find((task) => task.id === id)?.status;

  anna.call('RPC_Mission_Proxy.async_request', SUMMON_ONCE);
  // Taken but not yet done: the claim is refused with 1007, while a second claim after payment
  // gives 1006.
  expect(code(SUMMON_ONCE)).toBe(1007);
  place.world.act(() => give(session, [{ id: TICKET, count: 20 }]));
  anna.call('RPC_Summon_Proxy.async_lottery', 100, 3);
  expect(anna.last(CMD_COMPLETE_PLAYER_MISSION)).toMatchObject({
    missionId: SUMMON_ONCE,
    status: MissionStatus.Completed,
  });
  // Asked for only after the draw, and complete at once, so the earlier draw was counted.
  anna.call('RPC_Mission_Proxy.async_request', SUMMON_TEN);
  expect(statusOf(SUMMON_TEN)).toBe(MissionStatus.Completed);
  expect([code(SUMMON_ONCE), code(SUMMON_ONCE)]).toEqual([0, 1006]);

  place.conditions.clockAhead += DAY;
  place.world.wake(session);
  // The daily task is gone after a day, the other keeps its status. Taken again, the daily one
  // starts from nothing and can't be claimed.
  expect([statusOf(SUMMON_ONCE), statusOf(SUMMON_TEN)]).toEqual([undefined, MissionStatus.Completed]);
  anna.call('RPC_Mission_Proxy.async_request', SUMMON_ONCE);
  expect(code(SUMMON_ONCE)).toBe(1007);
});

test('each level pays what its window shows', () => {
  const ben = place.join('ben');
  const before = owned(ben.session, 110010001);
  place.world.act(() => give(ben.session, '120010001#400'));
  expect(ben.session.player.level).toBeGreaterThan(2);
  // Level 1 was there from the start and pays nothing: someone who reaches level 4 gets 3 times
  // 20.
  expect(owned(ben.session, 110010001) - before).toBe(20 * (ben.session.player.level - 1));
});

test('what the page never asked for begins at its level, and the page hears of that though it was done before', () => {
  const { session } = place.join('carl');
  const told: number[] = [];
  // Listens in place of the page and notes just the statuses of one task. It must be set before
  // the levels change, or the messages would be missed.
  session.send = (command, record) => {
    const { missionId, status } = record as unknown as TPlayerMission;
    if (command === CMD_UPDATE_PLAYER_MISSION && missionId === PASS_LOGIN) told.push(status);
  };
  place.world.wake(session);
  // The check at the head of the loop runs before each step, so it also proves that level 9
  // brought no message. Level 10 then brings both, taken before completed.
  for (const level of [9, 10]) {
    expect(told).toEqual([]);
    place.world.act(() => Object.assign(session.touch(), { level }));
  }
  expect(told).toEqual([MissionStatus.Taken, MissionStatus.Completed]);
});

test('a task that was completed by a battle whose page had gone is paid at midnight', () => {
  const emma = place.grown('emma', 60);
  emma.come();
  const { session } = emma;
  place.world.act(() => take(session, GUILD_BOSSES));
  emma.leave();
  const before = owned(session, CONTRIBUTION);
  // Reported after the player has left, so no page is there to claim the reward.
  for (let boss = 0; boss < 2; boss++) place.world.act(() => session.report(Deed.GuildBoss));
  place.conditions.clockAhead += DAY;
  place.world.live(1);
  place.world.wake(session);
  // Nobody calls for the payment here; the change of day alone brings the 75.
  expect(owned(session, CONTRIBUTION) - before).toBe(75);
});

test('a week of work for the guild brings its red packet also when nobody claimed it', () => {
  const dora = place.grown('dora', 60);
  // Completes the task directly and leaves it unclaimed. Seven days later the packet must be there
  // all the same, as the player's own and bearing the task's id.
  place.world.act(() => complete(dora.session, [GUILD_WEEK], MissionStatus.Completed));
  place.conditions.clockAhead += 7 * DAY;
  place.world.wake(dora.session);
  const [packets] = dora.call('RPC_Guild_Proxy.async_getMyRedBag');
  expect(packets.filter(({ status }) => status === PacketStatus.Own).map(({ taskId }) => taskId)).toEqual([GUILD_WEEK]);
});

test('tasks count the highest power, as the page does', () => {
  const dora = place.grown('dora', 20);
  const { session } = dora;
  dora.ask(CMD_PLAYER_COMBAT_DATA);
  const most = heroes.power(session);
  const { roleId, pos } = session.of(heroes).arranges[0]!;
  // Leaves a single hero in the line-up, so the present power falls below the one noted before.
  // Both the task's count and the player's record must still show the higher one.
  dora.call('RPC_Role_Proxy.async_setArrange', CopyType.MainLine, 1, { 0: { [roleId]: pos } });
  expect(heroes.power(session)).toBeLessThan(most);
  const counted = facts.get(Deed.Power)!(session, { type: Deed.Power, num: most, target: 0 });
  expect([counted, place.current(CMD_PLAYER_PLAYER, session).maxCombat]).toEqual([most, most]);
});

test('each kind of task is one that the sandbox counts', () => {
  // The path is relative, so the tests have to run from the directory that holds `sandbox`.
  const files = readdirSync('sandbox/game', { recursive: true, encoding: 'utf8' });
  const code = files
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .map((file) => readFileSync(`sandbox/game/${file}`, 'utf8'));
  // Collects the names that follow `Deed.` in the code, such as `GuildBoss` from `Deed.GuildBoss`.
  // Tests are left out above, or a deed named only in a test would count.
  const counted = new Set(code.join().match(/(?<=\bDeed\.)\w+/g));
  const kinds = missionTable.all().flatMap(({ conditions }) => readConditions(conditions).map(({ type }) => type));
  // A kind passes if a fact answers for it or the code names its deed; `Deed[kind]` turns the
  // number back into the name. What is left over is shown in the failure.
  expect([...new Set(kinds)].filter((kind) => !facts.has(kind) && !counted.has(Deed[kind]!))).toEqual([]);
});
