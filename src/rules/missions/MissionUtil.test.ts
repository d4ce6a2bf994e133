/*
 * Checks the judgements of MissionUtil together with a real MissionCache, on the game's own
 * tables. The first two tests stand alone. Those about the arena share one cache, which beforeAll
 * puts into the global Cache: they feed it server messages through setList and updateStatus, then
 * read the verdicts back. What one test leaves in that cache is still there for the next.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { TPlayerMission } from '#protocol/playerrows';
import { loadTables } from '../../../sandbox/game/loadTables';
import { goalOf, readConditions } from './conditions';
import { Deed } from './Deed';
import { MissionCache } from './MissionCache';
import { MissionStatus } from './MissionRecord';
import { MissionUtil, missionCounts } from './MissionUtil';

test('a list of missions begins with what can be claimed and ends with what was', () => {
  // By these answers 1 and 2 are claimed, 3 and 4 claimable, 6 and 7 still going. Ids 1 and 2
  // count as completed too, so the order also shows that claimed outranks claimable.
  vi.spyOn(MissionUtil, 'hasCompleted').mockImplementation((id) => Number(id) < 5);
  vi.spyOn(MissionUtil, 'hasCommited').mockImplementation((id) => Number(id) < 3);
  const rows = [7, 1, 4, 6, 2, 3].map((id) => ({ id }) as MissionRow);
  expect(MissionUtil.inOrder(rows).map(({ id }) => id)).toEqual([3, 4, 6, 7, 1, 2]);
  vi.restoreAllMocks();
});

test('a mission asks for the number in its words', async () => {
  await loadTables();
  const wrong = missionTable.all().filter(({ text, conditions }) => {
    // A Chinese numeral gives NaN as a number, so its place in the string is taken instead; the
    // leading space makes that place equal the value, as 三 is at 3.
    const numbers = [...text.matchAll(/\d+|[一二三四五]/g)].map(
      ([word]) => Number(word) || ' 一二三四五'.indexOf(word),
    );
    // A goal of 1 passes without being named in the text.
    return readConditions(conditions).some((each) => ![1, ...numbers].includes(goalOf(each)));
  });
  expect(wrong.map(({ id, text }) => `${id} ${text}`)).toEqual([]);
});

describe('five wins in the arena, after one', () => {
  const [FIRST, SECOND, WINS] = [301, 302, 5];
  // The counters travel as JSON in `extend`. Wins are kept under key 0, where countIn looks for
  // the sum.
  const told = (missionId: number, status: MissionStatus, wins = 0): TPlayerMission =>
    record(TPlayerMission, {
      missionId,
      status,
      extend: JSON.stringify({ counters: { [Deed.ArenaWin]: { 0: wins } } }),
    });

  beforeAll(async () => {
    await loadTables();
    Object.assign(Cache, {
      mission: new MissionCache(),
      role: { level: 60, playerInfo: { level: 60 } },
      setting: { getDelMissionData: () => false },
    });
  });

  test('the second mission is asked for when the first has been claimed', () => {
    const { mission } = Cache;
    const isAsked = (): boolean => mission.takeMissionDic.has(SECOND);
    mission.setList([told(FIRST, MissionStatus.Taken)]);
    mission.updateStatus(told(FIRST, MissionStatus.Completed, 1));
    // Completing isn't enough: updateStatus searches for new missions only when a changed status
    // is Committed.
    expect(isAsked()).toBe(false);
    mission.updateStatus(told(FIRST, MissionStatus.Committed, 1));
    expect(isAsked()).toBe(true);
  });
  test('what was done while the line was down is claimed once', () => {
    const { mission } = Cache;
    const [DONE, claimed] = [10002, [] as number[]];
    // init registers the listener that makes the cache wait for a new list after ConnectNetWork.
    // Without it the update below would claim as well, and the list a second time.
    mission.init();
    mission.setList([told(DONE, MissionStatus.Taken)]);
    Dispatcher.on(LocalEventName.MissionCommited, claimed, (id: number) => claimed.push(id));
    Dispatcher.event(LocalEventName.ConnectNetWork);
    mission.updateStatus(told(DONE, MissionStatus.Completed));
    mission.setList([told(DONE, MissionStatus.Completed)]);
    expect(claimed).toEqual([DONE]);
  });
  test.each([
    [WINS - 1, false],
    [WINS, true],
  ])('%i wins: done is %s', (wins, isDone) => {
    // The status is Taken in both rounds, so the counter alone decides: 4 of 5 isn't done, 5 of 5
    // is.
    Cache.mission.updateStatus(told(SECOND, MissionStatus.Taken, wins));
    expect(MissionUtil.hasCompleted(SECOND)).toBe(isDone);
  });
  test('a message without counters leaves them as they are', () => {
    Cache.mission.updateStatus(told(SECOND, MissionStatus.Taken, WINS));
    Cache.mission.updateStatus(record(TPlayerMission, { missionId: SECOND, status: MissionStatus.Taken }));
    expect(MissionUtil.getCurCompleteCount(SECOND)).toBe(WINS);
  });
  test("a weekly goal counts the whole week, also where the client knows today's number", () => {
    const [WEEKLY, DAILY] = [22021, 208];
    const extend = JSON.stringify({ counters: { [Deed.DailyCopy]: { 0: 3 } } });
    // Registers a client count of 1 against the server's 3, so that the results show which of the
    // two was read.
    missionCounts.set(Deed.DailyCopy, () => 1);
    for (const missionId of [WEEKLY, DAILY])
      Cache.mission.updateStatus(record(TPlayerMission, { missionId, status: MissionStatus.Taken, extend }));
    expect([WEEKLY, DAILY].map((id) => MissionUtil.getCurCompleteCount(id))).toEqual([3, 1]);
    expect([WEEKLY, DAILY].map((id) => MissionUtil.hasCompleted(id))).toEqual([true, false]);
    // The map is shared by the whole module; a count left here would change later verdicts.
    missionCounts.delete(Deed.DailyCopy);
  });
  test('what a new login no longer lists is over, and can be asked for again', () => {
    const { mission } = Cache;
    mission.setList([told(FIRST, MissionStatus.Completed, 1)]);
    mission.setList([]);
    // The search at the end of setList may have put the mission back with status None, so a
    // missing record and None are both right.
    expect(mission.getMissionById(FIRST)?.status ?? MissionStatus.None).toBe(MissionStatus.None);
    expect(mission.takeMissionDic.has(FIRST)).toBe(true);
  });
});
