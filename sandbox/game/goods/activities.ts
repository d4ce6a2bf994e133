import { type ActiveTemplateRow, activeTemplateTable } from '#core/tables/t_active_template';
import { type Command, record } from '#net/records';
import {
  CMD_ACTIVE_TEMPLATE_LIST,
  CMD_ACTIVE_TEMPLATE_UPDATE,
  SActiveTemplateInfo,
  SActiveTemplateList,
  SActiveTemplateUpdate,
} from '#protocol/activity';
import { Update } from '#rules/activities/ActiveTemplateCache';
import { FOREVER } from '#rules/activities/ActivityType';
import type { Reward } from '#rules/items/rewardText';
import { type Family, Refusal, tell } from '../family';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';
import { present } from './bag';

/** The day on which the present run of an activity began; some count from the role's first day, others the server's. */
function beginning({ serverDay, roleDay, again, every }: ActiveTemplateRow, day: number): number {
  if (!again || day < again) return Math.max(1, serverDay || roleDay);
  return every ? again + Math.floor((day - again) / every) * every : again;
}
function runAt(world: World, row: ActiveTemplateRow, server: number, since: number): SActiveTemplateInfo | undefined {
  const { now } = world;
  const { begun, ended } = world.shared(activities, server);
  const first = dayOf(since);
  const today = Math.floor((now - first) / DAY) + 1;
  const planned = first + (beginning(row, today) - 1) * DAY;
  for (const openDt of [begun[row.activeId] ?? Infinity, planned]) {
    const endDt = row.days >= FOREVER ? 0 : openDt + row.days * DAY;
    if (now >= openDt && (!endDt || now < endDt) && openDt >= (ended[row.activeId] ?? -Infinity))
      return record(SActiveTemplateInfo, { server_id: server, config_id: row.activeId, openDt, endDt });
  }
  return undefined;
}
const runOfRow = ({ world, player }: Session, row: ActiveTemplateRow): SActiveTemplateInfo | undefined =>
  runAt(world, row, player.server, row.serverDay ? world.server(player.server).opened : player.created);
/** What runs for a whole server, whoever plays there. */
export function runOn(world: World, server: number, type: number): SActiveTemplateInfo | undefined {
  const { opened } = world.server(server);
  for (const row of activeTemplateTable.where({ type })) {
    const run = row.serverDay ? runAt(world, row, server, opened) : undefined;
    if (run) return run;
  }
  return undefined;
}

/** What runs for a player. */
export const running = (session: Session): SActiveTemplateInfo[] =>
  activeTemplateTable.all().flatMap((row) => runOfRow(session, row) ?? []);
export function runOf(session: Session, activeId: number): SActiveTemplateInfo | undefined {
  const row = activeTemplateTable.get(activeId);
  return row && runOfRow(session, row);
}
export function findRun(session: Session, type: number): SActiveTemplateInfo | undefined {
  for (const row of activeTemplateTable.where({ type })) {
    const run = runOfRow(session, row);
    if (run) return run;
  }
  return undefined;
}
/** The running activity of a type, or a refusal. */
export function runOfType(session: Session, type: number): SActiveTemplateInfo {
  const run = findRun(session, type);
  if (!run) throw new Refusal('ActivityEnded');
  return run;
}

/**
 * What a player has done in the activities of a type. It begins anew with each run; `over` sends by letter what was
 * earned and not claimed.
 */
export function during<State extends object>(
  name: string,
  type: number,
  first: (session: Session) => State,
  over?: (session: Session, state: State, start: number) => void,
): (session: Session) => State {
  const start = (session: Session): number => findRun(session, type)?.openDt ?? 0;
  return period({ name, start, first, over });
}

const pages: { type: number; tellOf(session: Session): void }[] = [];
/** Tells open pages how an activity stands whenever developers begin or end it. */
export const tellAfterSwitch = (type: number, tellOf: (session: Session) => void): void =>
  void pages.push({ type, tellOf });
/** The state of an activity as pages hear it: at sign-in, each midnight, and whenever `tellOf` is called. */
export function page<R>(
  type: number,
  command: Command<R>,
  infoOf: (session: Session, activeId: number) => R,
): { tellOf(session: Session): void; page: Pick<Family<unknown>, 'data' | 'day'> } {
  const now = (session: Session): R | null => {
    const run = findRun(session, type);
    return run ? infoOf(session, run.config_id) : null;
  };
  const tellOf = (session: Session): void => {
    const info = now(session);
    if (info) session.push(command, info);
  };
  tellAfterSwitch(type, tellOf);
  return { tellOf, page: { data: [tell(command, now)], day: tellOf } };
}

/** Hands out one of an activity's rewards: once, and only when it was earned. */
export function claim(
  session: Session,
  claimed: number[],
  id: number,
  isEarned: boolean,
  rewards: string | readonly Reward[],
  isSilent = false,
): void {
  if (claimed.includes(id)) throw new Refusal('RewardTaken');
  if (!isEarned) throw new Refusal('ConditionNotMet');
  present(session, rewards, isSilent);
  claimed.push(id);
}

interface State {
  /** Activities that the player's page knows to run, with their openings. */
  told: Record<number, number>;
}
interface Shared {
  /** Activities that a developer has started or ended by hand, and when. */
  begun: Record<number, number>;
  ended: Record<number, number>;
}
const told = (runs: readonly SActiveTemplateInfo[]): State['told'] =>
  Object.fromEntries(runs.map(({ config_id, openDt }) => [config_id, openDt]));

export const activities: Family<State, Shared> = {
  name: 'activities',
  start: () => ({ told: {} }),
  share: () => ({ begun: {}, ended: {} }),
  data: [
    tell(CMD_ACTIVE_TEMPLATE_LIST, (session) => {
      const activeList = running(session);
      session.of(activities).told = told(activeList);
      return record(SActiveTemplateList, { activeList });
    }),
  ],
  calls: {
    'RPC_Active_Proxy.async_queryActiveTemplateData': (session, activeId) => {
      const asked = activeTemplateTable.get(activeId)?.type;
      for (const { type, tellOf } of pages) if (type === asked) tellOf(session);
    },
  },
  // after the families' own days: the page looks for an activity's data when it hears that one was added
  day(session) {
    const state = session.of(activities);
    const runs = running(session);
    const now = told(runs);
    const tellOf = (updateType: number, updateList: SActiveTemplateInfo[]): void => {
      if (updateList.length)
        session.push(CMD_ACTIVE_TEMPLATE_UPDATE, record(SActiveTemplateUpdate, { updateType, updateList }));
    };
    const gone = Object.keys(state.told).map(Number);
    tellOf(
      Update.Delete,
      gone.filter((id) => !(id in now)).map((config_id) => record(SActiveTemplateInfo, { config_id })),
    );
    tellOf(
      Update.Add,
      runs.filter(({ config_id, openDt }) => state.told[config_id] !== openDt),
    );
    state.told = now;
  },
};

/** Begins an activity today or ends it, for everybody on the player's server. */
export function switchActivity(session: Session, activeId: number, isOn: boolean): void {
  const row = activeTemplateTable.get(activeId);
  if (!row) throw new Refusal('RowMissing');
  const { begun, ended } = session.shared(activities);
  delete (isOn ? ended : begun)[activeId];
  if (isOn) begun[activeId] = dayOf(session.now);
  else ended[activeId] = session.now;
  for (const each of session.world.everyone(session.player.server).filter(({ isOnline }) => isOnline)) {
    for (const { tellOf } of pages.filter(({ type }) => type === row.type)) tellOf(each);
    activities.day!(each);
  }
}
