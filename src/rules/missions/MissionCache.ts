import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import type { TPlayerMission } from '#protocol/playerrows';
import { MissionType } from '#rules/missions/MissionType';
import { MAIN_LINES } from './conditions';
import { type MissionRecord, MissionStatus } from './MissionRecord';
import { MissionUtil } from './MissionUtil';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.MissionCommited]: [mission: number];
    [LocalEventName.MissionTaken]: [mission: number];
    [LocalEventName.MissionGuideUpdate]: [guide: { guideId: number; missionId: number }];
    [LocalEventName.StoryPlay]: [plot: number];
    [LocalEventName.MissionStatusUpdate]: [mission?: TPlayerMission];
  }
}
declare module '#core/cache/Cache' {
  interface Caches {
    mission: MissionCache;
  }
}

/** The first and the last mission of the opening. */
const OPENING = 10001;
const OPENING_END = 10005;

interface Series {
  seriesNum: number;
  status: MissionStatus;
}

/** The player's missions, and how far each series of them has come. */
export class MissionCache extends CacheBase {
  readonly missions = new Map<number, MissionRecord>();
  readonly curSeriesDic = new Map<number, Series>();
  /** Asked for since the page was opened. */
  readonly takeMissionDic = new Set<number>();
  checkMissionList: MissionRow[] = [];
  private byType?: Map<number, MissionRow[]>;
  /** Whether the list has come since the page has connected. */
  private isListed = false;

  override init(): void {
    Dispatcher.on(LocalEventName.ConnectNetWork, this, () => {
      this.isListed = false;
    });
  }

  /** Rows by kind. The search for new missions takes out what can never be taken again. */
  get requestAllMission(): Map<number, MissionRow[]> {
    if (!this.byType) {
      this.byType = new Map();
      for (const row of missionTable.all()) this.byType.set(row.type, [...(this.byType.get(row.type) ?? []), row]);
    }
    return this.byType;
  }
  getMissionById(id: number): MissionRecord | undefined {
    return this.missions.get(id);
  }
  getMissionByType(type: number): MissionRow[] | undefined {
    return this.requestAllMission.get(type);
  }

  /** The list is whole: what was taken back while the line was down, such as yesterday's tasks, isn't in it. */
  setList(list: readonly TPlayerMission[]): void {
    this.missions.clear();
    this.curSeriesDic.clear();
    this.byType = undefined;
    // requests of the lost connection may never have arrived
    this.takeMissionDic.clear();
    this.isListed = true;
    for (const told of list) {
      const record = read(told);
      this.missions.set(record.missionId, record);
      this.addToDic(record);
      this.autoCommit(record);
    }
    this.checkCanGet();
  }
  updateStatus(told: TPlayerMission): void {
    const record = read(told);
    const held = this.missions.get(record.missionId);
    this.addToDic(record);
    if (!held) {
      if (MissionUtil.hasTaken(record)) this.missions.set(record.missionId, record);
    } else if (held.status === record.status) {
      // a message without counters leaves them as they are
      if (told.extend) held.counters = record.counters;
    } else {
      this.missions.set(record.missionId, record);
      // the list that is on its way tells it again: a reward would be claimed twice
      if (this.isListed) this.autoCommit(record);
      if (MissionUtil.hasCommited(record)) this.checkCanGet();
    }
    Dispatcher.raise(LocalEventName.MissionStatusUpdate, told);
  }

  /** The place in a series only moves forward. */
  private addToDic({ missionId, status }: MissionRecord): void {
    const row = missionTable.get(missionId);
    if (!row?.series) return;
    const known = this.curSeriesDic.get(row.series);
    if (!known || known.seriesNum <= row.step) this.curSeriesDic.set(row.series, { seriesNum: row.step, status });
  }
  private autoCommit({ missionId, status }: MissionRecord): void {
    const row = missionTable.get(missionId);
    if (!row || ![...MAIN_LINES, MissionType.Guild].includes(row.type)) return;
    if (status === MissionStatus.Completed) Dispatcher.raise(LocalEventName.MissionCommited, missionId);
    if (status !== MissionStatus.Taken || row.type === MissionType.Guild) return;
    // some ask for more than their lesson has shown: at later visits players go there when they like
    if (row.guideId && this.isCompleteGuide && Cache.setting.getIsDone(missionId)) return;
    Dispatcher.raise(LocalEventName.MissionTaken, missionId);
    if (row.guideId) Dispatcher.raise(LocalEventName.MissionGuideUpdate, { guideId: row.guideId, missionId });
    const story = MissionUtil.isStoryMission(missionId);
    if (story > 0) Dispatcher.raise(LocalEventName.StoryPlay, story);
  }

  /** The player has been through the lesson of a mission that may ask for more. */
  setTaught(id: number): void {
    if (this.isCompleteGuide) Cache.setting.setIsDone(id, true);
  }

  /** Asks for missions that have become possible. */
  checkCanGet(): void {
    this.checkMissionList = MissionUtil.getCanGetMissions();
    for (const { id } of this.checkMissionList) {
      this.missions.set(id, { missionId: id, status: MissionStatus.None, counters: {} });
    }
  }
  /** Removes missions and the earlier ones of their series: they can be offered again. */
  delMission(ids: readonly number[]): void {
    for (const id of ids) {
      const row = missionTable.get(id);
      // one that the player doesn't have takes no others along
      for (const held of this.missions.has(id) ? [...this.missions.keys()] : [id]) {
        const other = missionTable.get(held);
        if (held !== id && !(row?.series && other?.series === row.series && other.step < row.step)) continue;
        this.missions.delete(held);
        this.takeMissionDic.delete(held);
      }
      if (row?.series) this.curSeriesDic.delete(row.series);
    }
    this.byType = undefined;
  }

  /** Whether the first plot has been played. */
  get isBegun(): boolean {
    return MissionUtil.hasCommited(OPENING);
  }
  /** Whether the opening of the story has been played. */
  get isCompleteGuide(): boolean {
    const last = missionTable.get(OPENING_END);
    return !!last && (this.curSeriesDic.get(last.series)?.seriesNum ?? 0) > last.step;
  }
  isInvalid(id: number): boolean {
    return Cache.setting.getDelMissionData(id);
  }
}

function read({ missionId, status, extend }: TPlayerMission): MissionRecord {
  try {
    const { counters = {} } = (extend ? JSON.parse(extend) : {}) as Partial<MissionRecord>;
    return { missionId, status, counters };
  } catch {
    Framework.logError(`任务附加信息有误：${missionId}`);
    return { missionId, status, counters: {} };
  }
}
