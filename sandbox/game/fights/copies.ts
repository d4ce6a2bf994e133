import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { type Command, record } from '#net/records';
import {
  CMD_PLAYER_COPY_DATA_LIST,
  CMD_PLAYER_COPY_DATA_UPDATE,
  type SCompleteCopy,
  SPlayerCopyDataList,
} from '#protocol/copyresult';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO, SFightActionList } from '#protocol/fight';
import { TPlayerCopyData } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { pay } from '../goods/bag';
import { attributesOf, codedAttributes } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { dayOf, MINUTE } from '../time/calendar';
import {
  type Battle,
  type Challenger,
  type Foe,
  fight,
  helpers,
  readFoes,
  skillsOf,
  stageOf,
  type Terms,
} from './battle';
import { keepVideo } from './videos';

/** Fights between players, floors of the tower, Valhalla. */
const FILMED = [
  CopyType.Arena,
  CopyType.Temple,
  CopyType.Champion,
  CopyType.TrialTower,
  CopyType.GuildWar,
  CopyType.SkyLadder,
  CopyType.Duel,
  CopyType.Valhalla,
  CopyType.WeekCup,
  CopyType.CrossArena,
  CopyType.GradeMatch,
  CopyType.PeakCup,
];
const NOT_FOUGHT = 'FightInvalid';

type Counts = Pick<
  TPlayerCopyData,
  'copyGroup' | 'enterNum' | 'payNum' | 'enterTime' | 'totalEnterCount' | 'todayEnterCount'
>;
/** A battle that was fought at once and is being watched. */
export interface Fought<Goal = unknown> extends Battle {
  copyId: number;
  copyType: number;
  /** What the family wants to remember until the battle is settled. */
  goal: Goal;
  /** Its replay, once it is settled; 0 where none is kept. */
  videoId: number;
  /** The record of the outcome waits for a page that lost its line. */
  record?: SCompleteCopy;
  /** When the page was told of it. */
  told?: number;
}
interface Entry<Goal> extends Terms {
  foe: Foe;
  /** The heroes who fight, if it isn't the saved line-up of the copy type. */
  own?: readonly Challenger[];
  goal?: Goal;
  /** Counts no entry, such as the next floor. */
  isFree?: boolean;
  /** Counts as an entry, but the copy has limits of its own. */
  isUnlimited?: boolean;
}
type Settler = { command: Command<SCompleteCopy>; bring: (session: Session, fought: Fought) => SCompleteCopy };

const settlers = new Map<number, Settler>();
/**
 * Battles that players watch now, by copy. Only the outcome matters when the page goes: the course is too long to be
 * kept.
 */
const watched = new WeakMap<Session, Map<number, Fought>>();
const battlesOf = (session: Session): Map<number, Fought> => {
  let own = watched.get(session);
  if (!own) watched.set(session, (own = new Map()));
  return own;
};

/** What a battle of a kind brings. Runs once: when it was watched to its end, or when its page has gone. */
export function settle<R extends SCompleteCopy, Goal>(
  copyType: number,
  command: Command<R>,
  bring: (session: Session, fought: Fought<Goal>) => R,
): void {
  settlers.set(copyType, { command, bring } as unknown as Settler);
}

/** Outcomes that families keep themselves, such as those of whole matches, or of what a restart cut short, by copy type. */
export const recalls = new Map<number, (session: Session) => SCompleteCopy | undefined>();

/** Whether a family handles battles of this type. */
export const canSettle = (copyType: number): boolean => settlers.has(copyType);

/** How often a copy was entered today and ever. */
export function copyData(session: Session, group: number): Counts {
  const { groups } = session.of(copies);
  const today = dayOf(session.now);
  const known = (groups[group] ??= {
    copyGroup: group,
    enterNum: 0,
    payNum: 0,
    enterTime: 0,
    totalEnterCount: 0,
    todayEnterCount: 0,
  });
  if (known.enterTime < today) Object.assign(known, { enterNum: 0, payNum: 0, todayEnterCount: 0, enterTime: today });
  return known;
}
/** What families tell beside the counts of a group, by copy type. */
export const extras = new Map<number, (session: Session, group: number) => object>();
function dataRecord(session: Session, counts: Counts): TPlayerCopyData {
  const { copyGroup } = counts;
  const own = extras.get(CopyConfig.getCfgByGroup(copyGroup)?.type ?? 0)?.(session, copyGroup);
  return record(TPlayerCopyData, { playerId: session.player.id, ...counts, extra: own ? JSON.stringify(own) : '' });
}
export function tellCopyData(session: Session, group: number): void {
  session.push(CMD_PLAYER_COPY_DATA_UPDATE, dataRecord(session, copyData(session, group)));
}
/** Missions that ask for visits to a certain copy, and to those of a kind; a sweep is a visit, too. */
const VISITS = [Deed.Copy, Deed.CopyToday, Deed.CopyEver];
function reportVisit(session: Session, { id, type }: CopyRow): void {
  for (const kind of VISITS) session.report(kind, id);
  session.report(Deed.CopyOfType, type);
  if (type === CopyType.Daily) session.report(Deed.DailyCopy);
}

/** Takes one of the day's entries: a free one, a bought one, or a ticket where the copy has one. */
export function useEntry(session: Session, row: CopyRow): void {
  const { freeEntries, costItem } = row;
  const data = copyData(session, row.group);
  if (freeEntries && data.enterNum >= freeEntries + data.payNum) {
    if (!costItem) throw new Refusal('TimesUsedUp');
    pay(session, [{ id: costItem, count: 1 }]);
  } else data.enterNum++;
  countEntry(session, row);
}
/** An entry of a copy that has limits of its own; a sweep is one, too. */
export function countEntry(session: Session, row: CopyRow): void {
  const data = copyData(session, row.group);
  data.todayEnterCount++;
  data.totalEnterCount++;
  data.enterTime = session.now;
  reportVisit(session, row);
  tellCopyData(session, row.group);
}

/** Seconds of a battle that is lost for certain. */
const TOO_SHORT = 2;
/** Fights to the end at once; the page plays it back and then asks for the outcome. */
export function enter<Goal>(session: Session, copyId: number, entry: Entry<Goal>): Fought<Goal> {
  const row = copyTable.get(copyId)!;
  const own = entry.own ?? lineUpOf(session, row.type);
  if (!own.length) throw new Refusal('FormationEmpty');
  if (entry.isFree) reportVisit(session, row);
  else if (entry.isUnlimited) countEntry(session, row);
  else useEntry(session, row);
  const terms = { seconds: session.conditions.lose ? TOO_SHORT : row.timeLimit, ...entry };
  const battle = fight(session, row.type, [...own, ...helpers(entry.foe, own)], entry.foe, terms);
  return showBattle(session, copyId, battle, entry.goal as Goal);
}
/** Lets the player's page play back what was fought; `settle` follows. */
export function showBattle<Goal>(
  session: Session,
  copyId: number,
  battle: Battle,
  goal: Goal,
  videoId = 0,
): Fought<Goal> {
  const own = battlesOf(session);
  const before = own.get(copyId);
  if (before) finish(session, before);
  const fought = { ...battle, copyId, copyType: battle.info.copyType, goal, videoId };
  own.set(copyId, fought);
  tellBattle(session, fought);
  return fought;
}
function tellBattle(session: Session, { info, actions }: Fought): void {
  session.push(CMD_FIGHT_INFO, info);
  session.push(CMD_FIGHT_ACTION_LIST, record(SFightActionList, { actions }));
}
/** Shows a battle once more that wasn't watched to its end; false without one. */
export function showAgain(session: Session, copyId: number): boolean {
  const fought = battlesOf(session).get(copyId);
  if (!fought || fought.record) return false;
  tellBattle(session, fought);
  return true;
}

/** Whether a battle is still being watched, or goes on behind another screen. */
export function isFighting(session: Session, copyId: number): boolean {
  const fought = battlesOf(session).get(copyId);
  return !!fought && !fought.record;
}

/** Ends a battle without a reward, however it would have ended. */
export function abandon(session: Session, copyId: number): void {
  battlesOf(session).delete(copyId);
}

function finish(session: Session, fought: Fought): void {
  const settler = settlers.get(fought.copyType);
  if (!settler || fought.record) return;
  const { copyId, statistics } = fought;
  if (FILMED.includes(fought.copyType) && !fought.videoId) fought.videoId = keepVideo(session.world, fought);
  // a family may hold another outcome for a victory, such as a boss that was hurt
  const brought = settler.bring(session, fought);
  fought.record = Object.assign(brought, {
    copyCode: copyId,
    failed: !fought.won,
    forceStatistics: statistics,
  });
}

/** What a battle counts for is about to end: it has been fought, though it is still being watched. */
export function conclude(session: Session, copyId: number): void {
  const fought = battlesOf(session).get(copyId);
  if (fought) finish(session, fought);
}

interface State {
  groups: Record<number, Counts>;
}
export const copies: Family<State> = {
  name: 'copies',
  start: () => ({ groups: {} }),
  data: [
    tell(CMD_PLAYER_COPY_DATA_LIST, (session) => {
      const groups = Object.keys(session.of(copies).groups).map(Number);
      return record(SPlayerCopyDataList, {
        copyDatas: groups.map((group) => dataRecord(session, copyData(session, group))),
      });
    }),
  ],
  day(session) {
    for (const group of Object.keys(session.of(copies).groups)) tellCopyData(session, Number(group));
  },
  /** What is still being watched has been fought. The page hears of it when it asks. */
  closing(world, server) {
    // the campaign never ends, and news of a beaten boss would lead beginners away from the fight
    for (const session of world.everyone(server))
      for (const fought of watched.get(session)?.values() ?? [])
        if (fought.copyType !== CopyType.MainLine) finish(session, fought);
  },
  left(session) {
    const own = battlesOf(session);
    for (const [copyId, fought] of own) {
      finish(session, fought);
      // what was told just now may have been lost with the line
      if (fought.told && session.now - fought.told > MINUTE) own.delete(copyId);
      else fought.told = undefined;
    }
  },
  calls: {
    'RPC_Copy_Proxy.async_finishCopy': (session, copyId) => {
      const own = battlesOf(session);
      const known = own.get(copyId);
      const fought = known?.told ? undefined : known;
      const copyType = copyTable.get(copyId)?.type ?? 0;
      const settler = settlers.get(copyType);
      if (fought) {
        finish(session, fought);
        Object.assign(fought, { told: session.now, actions: [] });
      }
      const outcome = fought ? fought.record : recalls.get(copyType)?.(session);
      if (!fought && !outcome) throw new Refusal(NOT_FOUGHT);
      if (settler) session.push(settler.command, outcome!);
    },
    'RPC_Role_Proxy.async_getMonsterInfo': (_session, monsterId, star, level) => {
      const [foe] = readFoes([{ id: monsterId, star, level }]);
      const stage = stageOf(foe!);
      return [codedAttributes(attributesOf({ ...foe!, stage })), skillsOf(foe!, stage).filter(Boolean)];
    },
    'RPC_Copy_Proxy.async_buyCopyNum': (session, copyCode, num) => {
      const row = copyTable.all().find(({ code }) => code === copyCode);
      const tier = row && CopyConfig.getBuyTier(row, vipOf(session));
      if (!tier || num < 1) throw new Refusal('TimesUsedUp');
      const data = copyData(session, row.group);
      if (data.payNum + num > tier.most) throw new Refusal('TimesUsedUp');
      pay(session, [{ id: MoneyId.diamond, count: tier.price * num }]);
      data.payNum += num;
      tellCopyData(session, row.group);
    },
  },
};
