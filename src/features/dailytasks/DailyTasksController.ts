/*
 * Stores the server's daily activity in the daily cache, ties three red dots to that cache's
 * judgements, and announces finished missions with a banner. A mission's record passes a filter,
 * then a settling delay, then a wait for a moment at which the previous banner has had its time.
 * The controller itself holds two facts: whether the home screen has opened, and when a banner was
 * last shown.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { missionTable } from '#core/tables/t_mission';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { CMD_DAILY_ACTIVITY_INFO } from '#protocol/daily';
import { CMD_COMPLETE_PLAYER_MISSION } from '#protocol/mission';
import type { TPlayerMission } from '#protocol/playerrows';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { afterMoment } from '#widgets/whenFree';
import { DailyTasksUtil } from './DailyTasksUtil';

const EVENTS = [
  NetEventName.DailyAcitivetyInfo,
  NetEventName.PlayerMissionList,
  NetEventName.CommitMission,
  LocalEventName.MissionStatusUpdate,
];

/**
 * Milliseconds between the news of a finished mission and the search for a free moment, which give
 * a screen opened by the same event time to come up first.
 */
const SETTLE = 600;
/** Milliseconds for which a banner can be read before the next one replaces it. */
const READ = 1500;

export class DailyTasksController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.DailyTasksActivity]: [{ caller: Cache.daily, judge: Cache.daily.activityRed }, EVENTS],
    [RedTip.DailyTasksAchieveView]: [{ caller: Cache.daily, judge: Cache.daily.achieveViewRed }, EVENTS],
    [RedTip.DailyTasksExperience]: [{ caller: Cache.daily, judge: Cache.daily.experiencerRed }, EVENTS],
  };
  private isInit = false;
  /** When the last banner was shown. */
  private told = 0;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_DAILY_ACTIVITY_INFO, (info) =>
      Cache.daily.hear('SDailyActivity', info, NetEventName.DailyAcitivetyInfo),
    );
    this.addQueryMsg(CMD_COMPLETE_PLAYER_MISSION, this.missFinishTip);
  }
  override onHomeInitComplete(): void {
    this.isInit = true;
  }
  /** Announces a finished mission; those finished before the home screen opened aren't announced. */
  private missFinishTip(record: TPlayerMission | null): void {
    // The chain stops before the table lookup if the home screen isn't ready, the record is null
    // or the status isn't Completed. The next line drops those cases, a mission that the table
    // lacks, and types without a name.
    const row = this.isInit && record?.status === MissionStatus.Completed && missionTable.get(record.missionId);
    if (!row || !DailyTasksUtil.getDailyMissionName(row.type)) return;
    const now = (): number => ClockManager.inst.nowMillisecond;
    const tell = (): void => {
      // The time is noted at the showing, not when the news arrives. After a banner at 10000 the
      // condition below holds from 11500 on.
      this.told = now();
      ViewManager.showView(ModuleType.DailyTasks, PanelType.DailyTaskFinishedTipWindow, row);
    };
    // what finished the mission may open a screen of its own, such as the entrance of a hero
    timer.once(SETTLE, row, () => afterMoment(row, tell, () => now() - this.told >= READ));
  }
}
