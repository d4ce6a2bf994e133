/*
 * Judges missions from three sources: the table rows, the records and series places in
 * Cache.mission, and what the client itself knows. Questions about progress run through countOf,
 * which picks a client count or the server's counters and is compared with goalOf. The search for
 * new missions runs through judge and is more than a question: it prunes the cache's row lists,
 * notes what was asked for, moves series places and raises a request for each find. MissionCache
 * starts that search after a new list or a claim, so its records and series places must be up to
 * date by then.
 */
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { ClockManager } from '#core/time/ClockManager';
import { StageState, stageOf } from '../activities/stages';
import { countIn, getCompleteCondition, goalOf, type MissionCondition, PLAYED, readConditions } from './conditions';
import { Deed } from './Deed';
import { type MissionRecord, MissionStatus } from './MissionRecord';
import { MissionType } from './MissionType';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.MissionRequest]: [mission: number];
  }
}

/**
 * An id is looked up in the cache; a record is judged as it stands, even if the cache holds
 * another one.
 */
type Given = number | MissionRecord | null | undefined;
type Count = (condition: MissionCondition, record?: MissionRecord) => number;

/** Series places from here on are a range of their own. */
const SECOND_RANGE = 10_000;
/** The order in which lists show missions. */
const ORDER = [StageState.Claimable, StageState.Going, StageState.Claimed];
/**
 * The checkpoint in progress isn't passed yet: at checkpoint 12 this gives 11.
 */
const passed = (): number => OpenConfig.progress.checkpoint() - 1;

/** How far a condition is, where the client knows better than the server's counters. Families add theirs. */
export const missionCounts = new Map<number, Count>([
  [Deed.Plot, ({ num }) => (MissionUtil.isCommitted(num) ? 1 : 0)],
  [Deed.SidePlot, ({ num }) => (MissionUtil.isCommitted(num) ? 1 : 0)],
  // only the server knows when a lesson is over
  [Deed.Guide, () => 0],
  [Deed.Checkpoint, passed],
  [Deed.Nothing, () => 1],
  [Deed.Level, () => Cache.role.level],
  [Deed.NeedsLevel, () => Cache.role.level],
  [Deed.HeroesOfLevel, ({ target }) => Cache.player.getHeroLevelCount(target)],
  [Deed.Power, () => Math.max(Cache.role.playerInfo?.maxCombat ?? 0, Cache.role.playerInfo?.combat ?? 0)],
  [Deed.HeroesOfStar, ({ target }) => Cache.player.getHeroStarCount(target)],
  [Deed.StarHeroes, ({ target }) => Cache.player.getHeroStarCount(target)],
  [Deed.NeedsServerDay, () => ClockManager.inst.serverOpenDateNum],
  [Deed.NeedsVip, () => Cache.role.vipLevel],
  [Deed.OwnHero, ({ num, target }) => Cache.player.getHeroStar(num, target)],
]);

/** Judges missions: what can be taken, what is done, how far the rest is. */
export class MissionUtil {
  private static recordOf(given: Given): MissionRecord | undefined {
    return typeof given === 'number' ? Cache.mission.getMissionById(given) : (given ?? undefined);
  }
  /**
   * Asks for a record that says so. Unlike hasCommited, neither an ignored row nor a series that
   * has moved on counts here.
   */
  static isCommitted(id: number): boolean {
    return Cache.mission.getMissionById(id)?.status === MissionStatus.Committed;
  }
  /**
   * None is 0, so a missing record and one that was only asked for give the same answer.
   */
  static notTake(record?: MissionRecord): boolean {
    return !record?.status;
  }
  static hasTaken(record?: MissionRecord): boolean {
    return record?.status === MissionStatus.Taken;
  }
  /**
   * Looks at status and conditions only. The place in the series, autoTake and earlier requests
   * are up to judge.
   */
  static canTake(id: number): boolean {
    return MissionUtil.notTake(Cache.mission.getMissionById(id)) && MissionUtil.checkCondition(id);
  }
  /**
   * Goes by the server's status alone, whereas hasCompleted also accepts goals that the counts
   * show as reached.
   */
  static canCommit(id: number): boolean {
    return Cache.mission.getMissionById(id)?.status === MissionStatus.Completed;
  }

  /**
   * The server's word comes first, then the conditions are counted.
   */
  static hasCompleted(given: Given): boolean {
    const record = MissionUtil.recordOf(given);
    const row = record && missionTable.get(record.missionId);
    if (record?.status === MissionStatus.Completed) return true;
    // a claimed mission isn't claimable again, whatever its conditions say
    if (!record || !row || record.status === MissionStatus.Committed) return false;
    const met = readConditions(row.conditions).map((condition) => MissionUtil.isMet(condition, record));
    // A mission without conditions, or with one of several alternatives met, is done even if it
    // isn't taken. Where all conditions are needed, it must be taken too: [true, false] passes
    // only with completeAnyOf.
    if (!met.length || (row.completeAnyOf && met.includes(true))) return true;
    return MissionUtil.hasTaken(record) && met.every(Boolean);
  }
  static hasCommited(given: Given): boolean {
    const id = typeof given === 'number' ? given : given?.missionId;
    if (!id) return false;
    // Ignored rows count as claimed before any record is looked at, so they hold nothing up.
    if (missionTable.get(id)?.ignore === 1) return true;
    const record = MissionUtil.recordOf(given);
    // Without a record the series place decides. A record with status None does exist, so it
    // answers no.
    return record ? record.status === MissionStatus.Committed : MissionUtil.isPreSeriesMission(id);
  }
  static stateOf(id: number): StageState {
    return stageOf(MissionUtil.hasCommited(id), MissionUtil.hasCompleted(id));
  }
  /** Claimable ones first, claimed ones last. */
  static inOrder(rows: readonly MissionRow[]): MissionRow[] {
    // States are worked out once for each row, not at each comparison. Equal states fall back to
    // the id, and the given list keeps its order.
    const places = new Map(rows.map(({ id }) => [id, ORDER.indexOf(MissionUtil.stateOf(id))]));
    return rows.toSorted((a, b) => places.get(a.id)! - places.get(b.id)! || a.id - b.id);
  }
  /** Whether its series has already gone beyond this mission. */
  static isPreSeriesMission(id: number): boolean {
    const row = missionTable.get(id);
    const reached = row && Cache.mission.curSeriesDic.get(row.series)?.seriesNum;
    // The product is positive only if both places lie on the same side of 10000. With 5 reached,
    // step 3 is behind; with 10002 reached, step 3 isn't, as it belongs to the other range.
    return !!reached && reached > row.step && (reached - SECOND_RANGE) * (row.step - SECOND_RANGE) > 0;
  }
  /** The plot that a mission plays; -1 for the naming, 0 for none. */
  static isStoryMission(id: number): number {
    // Only the first condition is looked at. MissionCache plays a story for numbers above 0, so
    // the -1 of a naming starts none.
    const [first] = getCompleteCondition(id);
    if (first?.type === Deed.Naming) return -1;
    return first?.type === Deed.Plot || first?.type === Deed.SidePlot ? first.num : 0;
  }

  // ---- taking

  static checkCondition(id: number): boolean {
    const row = missionTable.get(id);
    if (!row) return false;
    const needed = readConditions(row.requestConditions);
    const met = needed.filter((condition) => row.ignore === 1 || MissionUtil.conditionRequest(condition));
    // No conditions means free to take. With two of three met, the mission can be taken if any one
    // suffices, but not if all are needed.
    return !needed.length || (row.requestAnyOf === 1 ? met.length > 0 : met.length === needed.length);
  }
  /**
   * Compares with the client's own state, never with counters, since a mission that isn't taken
   * yet may have no record.
   */
  private static conditionRequest({ type, num, target }: MissionCondition): boolean {
    switch (type) {
      case Deed.Checkpoint:
      case Deed.NeedsCheckpoint:
        return passed() >= num;
      case Deed.NeedsMoreThanCheckpoint:
        // Strictly more: with 20 passed, a num of 20 meets the case above but not this one.
        return passed() > num;
      case Deed.CheckpointLost:
        // The number of failures is held against the target, not against num as in the other
        // cases.
        return OpenConfig.progress.failures() >= target;
      case Deed.NeedsLevel:
        // Until playerInfo is there the level counts as 0, which holds back missions that need a
        // higher one.
        return (Cache.role.playerInfo?.level ?? 0) >= num;
      case Deed.NeedsMission:
        return MissionUtil.isCommitted(num);
      case Deed.NeedsServerDay:
        return ClockManager.inst.serverOpenDateNum >= num;
      case Deed.NeedsVip:
        return Cache.role.vipLevel >= num;
      case Deed.NeedsPlayerDay:
        return ClockManager.inst.roleCreateDayNum >= num;
      default:
        // These kinds count as met without a check here. Any other kind without a case is refused,
        // which blocks a mission that needs all its conditions.
        return [Deed.TrailFloor, Deed.ArenaRank, Deed.ArenaPlace, Deed.Friends, 402].includes(type);
    }
  }

  /** Asks the server for every mission that has become possible, and returns them. */
  static getCanGetMissions(): MissionRow[] {
    const found: MissionRow[] = [];
    for (const rows of Cache.mission.requestAllMission.values()) {
      // Walks a copy, because removing a row from the list in use would make the loop pass over
      // the next one.
      for (const row of [...rows]) {
        const verdict = MissionUtil.judge(row);
        // This is the cache's own list, so getMissionByType loses the row as well, until setList
        // or delMission has the lists built anew.
        if (verdict === 'gone') rows.splice(rows.indexOf(row), 1);
        else if (verdict === 'take') {
          // Noted before the event goes out: a listener that leads back into this search must not
          // ask a second time.
          Cache.mission.takeMissionDic.add(row.id);
          Dispatcher.raise(LocalEventName.MissionRequest, row.id);
          found.push(row);
        }
      }
    }
    return found;
  }
  /**
   * 'skip' leaves the row for a later search, 'gone' takes it out of the lists, 'take' asks for
   * it. Judging an ignored row can move its series forward.
   */
  private static judge(row: MissionRow): 'skip' | 'gone' | 'take' {
    const { mission } = Cache;
    const status = mission.getMissionById(row.id)?.status;
    // None falls through to the checks below; a mission that is taken, completed or failed stays
    // in the list.
    if (status) return status === MissionStatus.Committed ? 'gone' : 'skip';
    if (mission.isInvalid(row.id)) return 'gone';
    const series = row.series ? mission.curSeriesDic.get(row.series) : undefined;
    if (series?.seriesNum) {
      const isNext = row.step === series.seriesNum + 1;
      const isDone = series.status === MissionStatus.Committed;
      if (series.seriesNum > row.step) return 'gone';
      if (row.ignore === 1) {
        if (!isDone || !isNext) return 'skip';
        // Steps over the ignored row in the shared series entry, whose status stays Committed.
        // From place 4, an ignored step 5 moves it to 5, and step 6 is then the next. If step 6
        // was judged before step 5, it has to wait for another search.
        series.seriesNum++;
        return 'gone';
      }
      // the search goes on: rows needn't lie in the order of their series, and other series don't wait for it
      if (series.status === MissionStatus.Taken || (isDone && !isNext)) return 'skip';
    }
    // Rows with another autoTake aren't requested from here. An id is asked for once, until
    // setList or delMission forgets the request.
    const isNew = row.autoTake === 0 && !mission.takeMissionDic.has(row.id);
    return isNew && MissionUtil.canTake(row.id) ? 'take' : 'skip';
  }

  // ---- progress

  private static conditionOf(id: number, condition?: MissionCondition, index = 0): MissionCondition | undefined {
    // A given condition wins over the index; an index past the end gives undefined, which the
    // callers turn into 0.
    return condition ?? getCompleteCondition(id)[index];
  }
  static getCurCompleteCount(id: number, given?: MissionCondition, index = 0): number {
    const condition = MissionUtil.conditionOf(id, given, index);
    return condition ? MissionUtil.countOf(id, condition, Cache.mission.getMissionById(id)) : 0;
  }
  /**
   * Five wins give 5. A plot gives its own count, so it reads 0 of 0 before it is committed and 1
   * of 1 afterwards.
   */
  static getTargetCompleteCount(id: number, given?: MissionCondition, index = 0): number {
    const condition = MissionUtil.conditionOf(id, given, index);
    if (!condition) return 0;
    // what is played has no number to reach
    return PLAYED.has(condition.type) ? MissionUtil.getCurCompleteCount(id, condition) : goalOf(condition);
  }
  /** The count as lists show it: a claimed mission has reached its goal, even if nobody counts any more. */
  static getShownCount(id: number): number {
    const count = MissionUtil.getCurCompleteCount(id);
    // With a goal of 5, a claimed mission whose counter is gone shows 5 instead of 0; a count of 7
    // stays 7.
    return MissionUtil.hasCommited(id) ? Math.max(count, MissionUtil.getTargetCompleteCount(id)) : count;
  }
  private static isMet(condition: MissionCondition, record: MissionRecord): boolean {
    const goal = goalOf(condition);
    // A goal of 0 is never met, or every count would reach it. A missing target is NaN, and no
    // count reaches that either.
    return goal !== 0 && MissionUtil.countOf(record.missionId, condition, record) >= goal;
  }
  private static countOf(id: number, condition: MissionCondition, record?: MissionRecord): number {
    // the goals of a week add up all its days, of which the client knows only today
    const isWeekly = missionTable.get(id)?.type === MissionType.Target;
    // Read at each call, so counts that families add later take effect at once. A count found here
    // replaces the server's counter, even if it is lower.
    const own = isWeekly ? undefined : missionCounts.get(condition.type);
    // A deed without a counter is read as an empty one and counts 0.
    return own ? own(condition, record) : countIn(record?.counters[condition.type] ?? {}, condition);
  }
}
