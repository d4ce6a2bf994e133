import { copyTable } from '#core/tables/t_copy';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import {
  CMD_COMPLETE_PLAYER_MISSION,
  CMD_REMOVE_PLAYER_MISSIONS,
  CMD_SEND_PLAYER_MISSION_LIST,
  CMD_UPDATE_PLAYER_MISSION,
  SPlayerMissionList,
} from '#protocol/mission';
import { TPlayerMission } from '#protocol/playerrows';
import { SInts } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import {
  countIn,
  goalOf,
  isAboutNumber,
  MAIN_LINES,
  type MissionCondition,
  Period,
  readConditions,
} from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { type Family, Refusal, tell } from '../family';
import { canSettle } from '../fights/copies';
import { give, giveInPassing } from '../goods/bag';
import { earn, sendLeft } from '../goods/letters';
import { type Counters, countersOf, facts } from '../people/facts';
import type { Session } from '../Session';
import { dayOf, weekOf } from '../time/calendar';

interface Mission {
  id: number;
  status: MissionStatus;
  /** Day on which it was taken. */
  day?: number;
}
interface State {
  missions: Mission[];
}
/** The mission by which a player gets a name. */
export const NAMING = 10000;
/** Kinds about a copy that is named by its number, and those about all copies of a type. */
const OF_COPY = [Deed.Copy, Deed.CopyToday, Deed.CopyEver];
const OF_COPY_TYPE: Record<number, CopyType> = {
  [Deed.TrailFloor]: CopyType.Trail,
  [Deed.DailyCopy]: CopyType.Daily,
  [Deed.TowerFloor]: CopyType.TrialTower,
};
/** Missions that lapse when nobody claims them: daily tasks, and those of teams, of which one a day counts. */
export const LAPSE = [MissionType.Daily, MissionType.CrossTeam];

declare module '../family' {
  interface Family<Own, Shared> {
    /** The missions that a player has from it now, without the page asking for them. */
    missions?(session: Session): readonly MissionRow[];
    /** The player has taken the reward of a mission. */
    missionClaimed?(session: Session, row: MissionRow): void;
  }
}
const given = (session: Session): MissionRow[] =>
  session.world.families.flatMap((family) => family.missions?.(session) ?? []);
/** What a claimed mission of a type brings besides its reward, such as points. */
export const brings = new Map<number, (session: Session, row: MissionRow) => void>();

type Task = Pick<MissionRow, 'type' | 'period' | 'conditions' | 'completeAnyOf'>;
/** Counters that were read while all missions are checked, since many ask for the same. */
let found: Map<string, unknown> | undefined;
function once<T>(key: string, find: () => T): T {
  if (!found) return find();
  if (!found.has(key)) found.set(key, find());
  return found.get(key) as T;
}
/** The counter of a condition as the page reads it. */
function counterOf(session: Session, row: Task, condition: MissionCondition): Record<number, number> {
  const { type, num, target } = condition;
  const tell = facts.get(type);
  // most facts are the same whatever number a mission asks for
  const key = tell && tell.length > 1 ? `${type}#${num}#${target}` : `${type}`;
  const fact = tell && once(key, () => tell(session, condition));
  const counted = once(`${row.type} ${row.period}`, () => countersOf(session, row))[type] ?? {};
  if (fact === undefined && !isAboutNumber(condition)) return counted;
  const count = fact ?? counted[num] ?? 0;
  return { 0: count, [num]: count };
}
function isDone(session: Session, row: Task): boolean {
  const met = readConditions(row.conditions).map((condition) => {
    const goal = goalOf(condition);
    return goal > 0 && countIn(counterOf(session, row, condition), condition) >= goal;
  });
  return row.completeAnyOf ? met.includes(true) : met.every(Boolean);
}
/** Whether a player has ever done what is asked for in the words of missions. */
export const hasDone = (session: Session, conditions: string): boolean =>
  isDone(session, { type: MissionType.MainLine, period: 0, conditions, completeAnyOf: 0 });
/** What must be so before a mission can be taken. Kinds that only the page knows count as met. */
export function canTake(session: Session, row: MissionRow): boolean {
  const met = readConditions(row.requestConditions).map((condition) => {
    if (condition.type === Deed.NeedsMission) return statusOf(session, condition.num) === MissionStatus.Committed;
    const fact = facts.get(condition.type)?.(session, condition);
    return fact === undefined || fact >= condition.num;
  });
  return !met.length || row.ignore === 1 || (row.requestAnyOf === 1 ? met.includes(true) : met.every(Boolean));
}
/**
 * Whether the sandbox has what the mission asks for. On the main line it would else block all that follow: so it counts
 * as done.
 */
function isPossible({ type: kind, conditions }: MissionRow): boolean {
  if (!MAIN_LINES.includes(kind)) return true;
  return readConditions(conditions).every(({ type, num }) => {
    const copyType = OF_COPY.includes(type) ? copyTable.get(num)?.type : OF_COPY_TYPE[type];
    return !copyType || canSettle(copyType);
  });
}
const find = (session: Session, id: number): Mission | undefined =>
  session.of(mission).missions.find((each) => each.id === id);
export const statusOf = (session: Session, id: number): MissionStatus =>
  missionTable.get(id)?.ignore === 1 ? MissionStatus.Committed : (find(session, id)?.status ?? MissionStatus.None);

function rowOf(session: Session, { id, status }: Mission): TPlayerMission {
  const row = missionTable.get(id);
  const counters: Counters = {};
  if (row && status !== MissionStatus.Committed)
    for (const condition of readConditions(row.conditions))
      counters[condition.type] = { ...counters[condition.type], ...counterOf(session, row, condition) };
  const extend = JSON.stringify({ counters });
  return record(TPlayerMission, { playerId: session.player.id, missionId: id, status, extend });
}
/** A short text that changes whenever the page would see a change of the mission. */
function signOf(session: Session, { id, status }: Mission): string {
  const row = status === MissionStatus.Committed ? undefined : missionTable.get(id);
  const signs = readConditions(row?.conditions).map((condition) => {
    const counter = counterOf(session, row!, condition);
    if (facts.has(condition.type) || isAboutNumber(condition)) return counter[0];
    return once(`all ${row!.type} ${row!.period} ${condition.type}`, () => JSON.stringify(counter));
  });
  return `${status} ${signs.join(' ')}`;
}
/** What the page knows of each mission, so that it hears only of changes. */
const told = new WeakMap<Session, Map<number, string>>();
function tellOf(session: Session, task: Mission): void {
  if (!session.isOnline) return;
  const known = told.get(session) ?? new Map<number, string>();
  told.set(session, known);
  const sign = signOf(session, task);
  if (known.get(task.id) === sign) return;
  known.set(task.id, sign);
  session.push(CMD_UPDATE_PLAYER_MISSION, rowOf(session, task));
}

/** Starts a mission for a player. The page asks for most of them; the others are started by their families. */
export function take(session: Session, id: number): void {
  const { missions } = session.of(mission);
  let task = find(session, id);
  if (!task) {
    const row = missionTable.get(id);
    missions.push((task = { id, status: MissionStatus.Taken, day: dayOf(session.now) }));
    // the page keeps a mission that it didn't ask for only when it hears of its beginning
    if (row?.autoTake) tellOf(session, task);
    // already done, or not possible here: nobody needs to be led there
    if (row && (isDone(session, row) || !isPossible(row))) task.status = MissionStatus.Completed;
  }
  tellOf(session, task);
}
/** Removes missions, so that they can be started anew. */
export function forget(session: Session, isOver: (row: MissionRow, task: Mission) => boolean): void {
  const state = session.of(mission);
  const gone = state.missions.filter((task) => isOver(missionTable.get(task.id)!, task)).map(({ id }) => id);
  if (!gone.length) return;
  state.missions = state.missions.filter(({ id }) => !gone.includes(id));
  for (const id of gone) told.get(session)?.delete(id);
  session.push(CMD_REMOVE_PLAYER_MISSIONS, record(SInts, { values: gone }));
}
/**
 * Marks all missions as claimed that were done and not claimed, and returns them: the caller must pay their rewards.
 */
export function collect(session: Session, fits: (row: MissionRow, task: Mission) => boolean): MissionRow[] {
  const rows: MissionRow[] = [];
  for (const task of session.of(mission).missions) {
    const row = missionTable.get(task.id);
    if (task.status !== MissionStatus.Completed || !row || !fits(row, task)) continue;
    task.status = MissionStatus.Committed;
    tellOf(session, task);
    rows.push(row);
  }
  return rows;
}
/** The end of an activity's run: what was done and not claimed comes by letter, and the missions can be taken anew. */
export function endMissions(session: Session, kind: number, activity: string): void {
  const late = collect(session, ({ type }) => type === kind);
  forget(session, (row) => row?.type === kind);
  sendLeft(
    session,
    'ActivityLeft',
    late.map(({ rewards }) => rewards),
    activity,
  );
}
/** Completes the missions that are done now. */
function finishDone(session: Session): void {
  found = new Map();
  try {
    for (const task of session.of(mission).missions) {
      const row = task.status === MissionStatus.Taken && missionTable.get(task.id);
      if (!row) continue;
      if (isDone(session, row)) task.status = MissionStatus.Completed;
      tellOf(session, task);
      if (task.status === MissionStatus.Completed) session.push(CMD_COMPLETE_PLAYER_MISSION, rowOf(session, task));
    }
  } finally {
    found = undefined;
  }
}
/** What a mission brings besides its reward: points, activity, a red packet. */
function count(session: Session, row: MissionRow): void {
  brings.get(row.type)?.(session, row);
  for (const family of session.world.families) family.missionClaimed?.(session, row);
}
/** Gives a mission's reward, once, to whoever has done it. */
export function commit(session: Session, id: number): void {
  const task = find(session, id);
  const row = missionTable.get(id);
  if (!task || !row) throw new Refusal('ConditionNotMet');
  if (task.status === MissionStatus.Committed) throw new Refusal('RewardTaken');
  if (task.status !== MissionStatus.Completed && !isDone(session, row)) throw new Refusal('ConditionNotMet');
  // the page claims those of the guild by itself, several in each round
  if (row.type === MissionType.Guild) giveInPassing(session, row.rewards);
  else give(session, row.rewards);
  task.status = MissionStatus.Committed;
  count(session, row);
  tellOf(session, task);
}

/** Completes or claims missions for a developer, whatever was done. */
export function complete(session: Session, ids: readonly number[], status: MissionStatus): void {
  for (const id of ids) {
    if (!missionTable.get(id)) throw new Refusal('RowMissing');
    take(session, id);
    const task = find(session, id)!;
    if (task.status >= status) continue;
    task.status = MissionStatus.Completed;
    if (status === MissionStatus.Committed) commit(session, id);
    else tellOf(session, task);
  }
}

/** The state after the main line, with only the naming left. */
export const settledMissions = (): Mission[] =>
  missionTable
    .all()
    .filter(({ type }) => MAIN_LINES.includes(type))
    .map(({ id }) => ({ id, status: id === NAMING ? MissionStatus.Taken : MissionStatus.Committed }));

/** What the player is asked to do, and what it brings. */
export const mission: Family<State> = {
  name: 'missions',
  // the page asks for the first mission of the story
  start: ({ conditions }) => ({ missions: conditions.settled ? settledMissions() : [] }),
  data: [
    tell(CMD_SEND_PLAYER_MISSION_LIST, (session) => {
      const state = session.of(mission);
      state.missions = state.missions.filter(({ id }) => missionTable.get(id));
      const missions = state.missions.map((task) => rowOf(session, task));
      told.set(session, new Map(state.missions.map((task) => [task.id, signOf(session, task)])));
      return record(SPlayerMissionList, { missions });
    }),
    // this push announces a moment, so there is nothing to answer
    tell(CMD_COMPLETE_PLAYER_MISSION, () => null),
  ],
  day(session) {
    const [today, monday] = [dayOf(session.now), weekOf(session.now)];
    const isOver = ({ period }: MissionRow, { day = 0 }: Mission): boolean =>
      (period === Period.Daily && day < today) || (period === Period.Weekly && day < monday);
    // activities that have ended settle their missions first
    given(session);
    for (const row of collect(session, (row, task) => !LAPSE.includes(row.type) && isOver(row, task))) {
      earn(session, 'BagFull', row.rewards, true);
      count(session, row);
    }
    forget(session, (row, task) => !!row && isOver(row, task));
  },
  /** The last deeds of a day count, too, such as a battle that ended after its page had gone. */
  closing(world, server) {
    const today = dayOf(world.now);
    if (dayOf(world.now + 1) === today) return;
    const played = world.everyone(server).filter(({ player }) => player.day === today);
    for (const session of played) finishDone(session);
  },
  after(session) {
    const known = new Set(session.of(mission).missions.map(({ id }) => id));
    for (const row of given(session)) if (!known.has(row.id) && canTake(session, row)) take(session, row.id);
    finishDone(session);
  },
  calls: {
    'RPC_Mission_Proxy.async_request': (session, id) => {
      const row = missionTable.get(id);
      if (!row) throw new Refusal('RowMissing');
      if (!canTake(session, row)) throw new Refusal('ConditionNotMet');
      take(session, id);
    },
    'RPC_Mission_Proxy.async_commit': commit,
    // missions complete by themselves: the answer only says whether this one has
    'RPC_Mission_Proxy.async_complete': (session, id) => {
      if (statusOf(session, id) < MissionStatus.Completed) throw new Refusal('ConditionNotMet');
    },
    'RPC_Mission_Proxy.async_drama': (session, plot) => {
      session.report(Deed.Plot, plot);
      session.report(Deed.SidePlot, plot);
    },
    'RPC_Mission_Proxy.async_compelteGuide': (session, guide) => session.report(Deed.Guide, guide),
  },
};
