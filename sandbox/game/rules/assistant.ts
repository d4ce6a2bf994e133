/*
 * Lets a player raise companions by paid steps, work through a chain of tasks and fetch a daily
 * gift. The calls check the request, pay or earn, change the state and then push the whole of it
 * to the client, so the client never has to work out a change itself. Levels also act on the
 * heroes through `common`, which is why a new level has to be reported with `heroesChanged`. The
 * first level of the first assistant starts the round of gifts.
 */
import { assistantTable } from '#core/tables/t_assistant';
import { assistantDailyRewardsTable } from '#core/tables/t_assistant_daily_rewards';
import { assistantMissionTable } from '#core/tables/t_assistant_mission';
import { record } from '#net/records';
import { CMD_PLAYER_ASSISTANT_INFO, SAssistantInfo, SPlayerAssistantInfo } from '#protocol/assistant';
import { AssistantTaskType, DONE, GIFTS_A_DAY, Operate } from '#rules/player/assistants';
import { type Family, Refusal, tell } from '../family';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { paid } from '../goods/purchases';
import { heroesChanged } from '../people/heroes';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';
import { period } from '../time/periods';

/** What each step brings an assistant closer. */
const STEP = 20;
/** Time between a reward and the next task. */
const PAUSE = 12 * HOUR;
/** The first task is the welcome: it doesn't come again. */
const AGAIN_FROM = 2;

interface State {
  /**
   * By type. An entry can stand at level 0, after steps that haven't filled the first level, so
   * having an entry doesn't yet mean having the assistant.
   */
  types: Record<number, { experience: number; level: number }>;
  /**
   * `from` is the moment from which the task can be done; 0 means at once. `status` is 0 until the
   * task is done and waits to be claimed.
   */
  task: { id: number; status: number; from: number };
  used: number;
  /** The day on which the first assistant came. */
  since: number;
}
/**
 * Starts again at 0 each day, so gifts that weren't taken don't add up.
 */
const gifts = period({ name: 'assistantGifts', start: ({ now }) => dayOf(now), first: () => ({ taken: 0 }) });

/** Each day the next one, from the first assistant on. */
function giftOf(session: Session): number {
  const { since } = session.of(assistant);
  const rows = assistantDailyRewardsTable.all();
  // Day 0 gives the first row, and after the last one the round begins again: with 7 rows, day 8
  // gives index 1. The result is 0 while there is no assistant.
  return since ? rows[Math.round((dayOf(session.now) - since) / DAY) % rows.length]!.id : 0;
}
function infoOf(session: Session): SPlayerAssistantInfo {
  const { types, task, used } = session.of(assistant);
  return record(SPlayerAssistantInfo, {
    assistants: Object.fromEntries(Object.entries(types).map(([type, own]) => [type, record(SAssistantInfo, own)])),
    missionId: task.id,
    missionStatus: task.status,
    nextMissionTime: task.from,
    useAssistant: used,
    dailyRewardStatus: gifts(session).taken,
    dailyRewardId: giftOf(session),
  });
}
const tellInfo = (session: Session): void => session.push(CMD_PLAYER_ASSISTANT_INFO, infoOf(session));

/** Companions who hand out tasks and gifts, and strengthen every hero as they come closer. */
export const assistant: Family<State> = {
  name: 'assistant',
  start: () => ({ types: {}, task: { id: assistantMissionTable.all()[0]!.id, status: 0, from: 0 }, used: 0, since: 0 }),
  data: [tell(CMD_PLAYER_ASSISTANT_INFO, infoOf)],
  day: tellInfo,
  // Only the row of the present level counts; those of lower levels aren't added. Without a row,
  // as can be at level 0, the lists are empty. The keys of `types` are texts and must become
  // numbers for the search.
  common: (session) =>
    Object.entries(session.of(assistant).types).flatMap(([type, { level }]) => {
      const row = assistantTable.where({ type: Number(type), level })[0];
      const { attributes1 = [], attributes2 = [], attributes3 = [], attributes4 = [] } = row ?? {};
      return [attributes4, attributes3, attributes2, attributes1].flat();
    }),
  calls: {
    'RPC_Assistant_Proxy.async_upgradeAssistant': (session, type) => {
      const state = session.of(assistant);
      // A new entry isn't stored until the step is paid, so a refused payment leaves nothing
      // behind.
      const own = state.types[type] ?? { experience: 0, level: 0 };
      const next = assistantTable.where({ type, level: own.level + 1 })[0];
      // Also the end of the road: at the highest level there is no next row, and nothing is paid.
      if (!next) throw new Refusal('BadParameter');
      pay(session, next.cost);
      own.experience += STEP;
      state.types[type] = own;
      if (own.experience >= next.experience) {
        // The rest is kept: 90 and a step of 20 make 110, so a level that takes 100 leaves 10.
        own.experience -= next.experience;
        own.level++;
        // Set once and then kept, as is the assistant in use. A later level must not restart the
        // round of gifts.
        state.since ||= dayOf(session.now);
        state.used ||= type;
        // Attributes depend on the level alone, so steps within a level don't need this.
        heroesChanged(session);
      }
      tellInfo(session);
    },
    'RPC_Assistant_Proxy.async_completeMission': (session, id, operate) => {
      const { task } = session.of(assistant);
      const row = assistantMissionTable.get(id);
      const isDone = task.status === DONE;
      // The last condition ties the two operations to the state: claiming needs a finished task,
      // anything else an unfinished one. This keeps a reward from being claimed twice.
      if (!row || task.id !== id || task.from > session.now || isDone !== (operate === Operate.Claim))
        throw new Refusal('BadParameter');
      if (operate === Operate.Complete) {
        // Only this kind takes items. Others are completed without a payment.
        if (row.kind === AssistantTaskType.Commit) pay(session, row.items);
        task.status = DONE;
      } else {
        const rows = assistantMissionTable.all();
        // The next higher id, or after the last one the first that may come again: with ids 1 to
        // 3, task 3 is followed by 2. This relies on the rows being in order of id.
        const next = rows.find((each) => each.id > id) ?? rows.find((each) => each.id >= AGAIN_FROM)!;
        earn(session, 'BagFull', row.rewards);
        // The pause runs from the claim, not from the completion.
        Object.assign(task, { id: next.id, status: 0, from: session.now + PAUSE });
      }
      tellInfo(session);
    },
    'RPC_Assistant_Proxy.async_getDailyRewards': (session, id) => {
      const day = gifts(session);
      // The check for an empty id matters: without an assistant the gift is 0, and a request for 0
      // would match it.
      if (!id || id !== giftOf(session)) throw new Refusal('BadParameter');
      if (day.taken >= GIFTS_A_DAY) throw new Refusal('RewardTaken');
      // the second gift of a day is for players who have paid on it
      if (day.taken && !paid(session).today) throw new Refusal('ConditionNotMet');
      day.taken++;
      earn(session, 'BagFull', assistantDailyRewardsTable.get(id)!.rewards);
      tellInfo(session);
    },
    'RPC_Assistant_Proxy.async_changeAssistant': (session, type) => {
      const state = session.of(assistant);
      // Asks for the level, because an entry at level 0 is only begun.
      if (!state.types[type]?.level) throw new Refusal('BadParameter');
      state.used = type;
      tellInfo(session);
    },
  },
};
