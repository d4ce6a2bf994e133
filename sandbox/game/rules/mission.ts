import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { CMD_SEND_PLAYER_MISSION_LIST, CMD_UPDATE_PLAYER_MISSION, SPlayerMissionList } from '#protocol/mission';
import { TPlayerMission } from '#protocol/playerrows';
import { readConditions } from '#rules/missions/conditions';
import { give } from '../bag';
import { type Family, Refusal, tell } from '../family';
import { Session } from '../Session';

enum Status {
  Taken = 1,
  Completed,
  Failed,
  Committed,
}
interface Mission {
  id: number;
  status: Status;
  counters: Record<number, Record<number, number>>;
}
interface State {
  missions: Mission[];
}
const NOT_POSSIBLE = 31;
/** The opening is told in battles; until they can be played a new player stands behind it. */
const OPENING = [10001, 10002, 10003, 10004, 10005];
const FIRST = 10000;

const rowOf = (session: Session, { id, status, counters }: Mission): TPlayerMission =>
  record(TPlayerMission, {
    playerId: session.player.id,
    missionId: id,
    status,
    extend: JSON.stringify({ counters }),
  });

/** What the player is asked to do, and what it brings. */
export const mission: Family<State> = {
  name: 'missions',
  start: () => ({
    missions: [
      ...OPENING.map((id) => ({ id, status: Status.Committed, counters: {} })),
      { id: FIRST, status: Status.Taken, counters: {} },
    ],
  }),
  data: [
    tell(CMD_SEND_PLAYER_MISSION_LIST, (session) =>
      record(SPlayerMissionList, {
        missions: session.of(mission).missions.map((mission) => rowOf(session, mission)),
      }),
    ),
  ],
  calls: {
    'RPC_Mission_Proxy.async_request': (session, id) => {
      const state = session.of(mission);
      if (!missionTable.get(id) || state.missions.some((task) => task.id === id)) throw new Refusal(NOT_POSSIBLE);
      const task: Mission = { id, status: Status.Taken, counters: {} };
      state.missions.push(task);
      session.push(CMD_UPDATE_PLAYER_MISSION, rowOf(session, task));
    },
    'RPC_Mission_Proxy.async_commit': (session, id) => {
      const task = session.of(mission).missions.find((each) => each.id === id);
      if (!task || task.status === Status.Committed) throw new Refusal(NOT_POSSIBLE);
      task.status = Status.Committed;
      session.push(CMD_UPDATE_PLAYER_MISSION, rowOf(session, task));
      give(session, missionTable.get(id)!.rewards);
    },
    'RPC_Mission_Proxy.async_drama': (session, plot) => {
      session.report(1, plot);
      session.report(2, plot);
    },
    'RPC_Mission_Proxy.async_compelteGuide': (session, guide) => session.report(41, guide),
  },
};

Session.listeners.push(count);

/** Something happened that missions may count. */
function count(session: Session, type: number, num: number, by: number): void {
  for (const task of session.of(mission).missions) {
    if (task.status !== Status.Taken) continue;
    const wanted = readConditions(missionTable.get(task.id)?.conditions).find((condition) => condition.type === type);
    if (!wanted) continue;
    const counter = (task.counters[type] ??= {});
    counter[0] = (counter[0] ?? 0) + by;
    if (num) counter[num] = (counter[num] ?? 0) + by;
    const isPlot = (type === 1 || type === 2 || type === 41) && wanted.num === num;
    if (type === 7 || isPlot || (counter[0] >= wanted.num && ![1, 2, 41].includes(type)))
      task.status = Status.Completed;
    session.push(CMD_UPDATE_PLAYER_MISSION, rowOf(session, task));
  }
}
