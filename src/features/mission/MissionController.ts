import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { ModuleType } from '#core/screens/ModuleType';
import { missionTable } from '#core/tables/t_mission';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_INVALID_PLAYER_MISSIONS,
  CMD_REMOVE_PLAYER_MISSIONS,
  CMD_SEND_PLAYER_MISSION_LIST,
  CMD_UPDATE_PLAYER_MISSION,
  type SPlayerMissionList,
} from '#protocol/mission';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { goToWhere } from '#widgets/goToWhere';

const SHOW_DELAY = 300;
/** Milliseconds between looks whether the player can be led on. */
const LOOK = 300;
const FIRST_SCREENS = [ModuleType.Home, ModuleType.Handup];
/** After each sign-in the old screens are closed, then the first new one opens. */
enum Arrival {
  Done,
  Closing,
  Opening,
}

/** Keeps the missions in step with the server. Their first list is what lets the game show its screens. */
export class MissionController extends BaseController {
  /** Missions to which the player is still to be led. */
  private ways: number[] = [];
  private arrival = Arrival.Done;

  override initServer(): void {
    this.addQueryMsg(CMD_SEND_PLAYER_MISSION_LIST, this.missionListHandler);
    this.addMsg(CMD_UPDATE_PLAYER_MISSION, (record) => Cache.mission.updateStatus(record));
    this.addMsg(CMD_INVALID_PLAYER_MISSIONS, ({ values }) => Cache.setting.setDelMissionData(values));
    this.addMsg(CMD_REMOVE_PLAYER_MISSIONS, ({ values }) => {
      if (!values.length) return;
      Cache.mission.delMission(values);
      Cache.mission.checkCanGet();
    });
  }
  override addListenerOnInit(): void {
    const check = (): void => Cache.mission.checkCanGet();
    Dispatcher.on(LocalEventName.MissionRequest, this, this.requestMission);
    Dispatcher.on(LocalEventName.MissionCommited, this, this.commitMission);
    Dispatcher.on(LocalEventName.MissionTaken, this, this.onTaken);
    Dispatcher.on(LocalEventName.DateUpdate, this, () => {
      ClockManager.inst.calcServerOpenDateNum();
      check();
    });
    Dispatcher.on(NetEventName.PlayerLevelUpdate, this, check);
    Dispatcher.on(NetEventName.HandupInfoUpdate, this, check);
  }

  private missionListHandler({ missions }: SPlayerMissionList): void {
    Cache.mission.setList(missions);
    Dispatcher.event(NetEventName.PlayerMissionList);
    this.arrival = Arrival.Closing;
    timer.once(SHOW_DELAY, this, () => {
      // whoever comes back sees what was open until the home screen is there
      ViewManager.closeAll();
      // before the first plot no screen opens by itself
      this.arrival = Cache.mission.isBegun ? Arrival.Opening : Arrival.Done;
      page.game?.show();
    });
  }
  private onTaken(id: number): void {
    this.ways.push(id);
    timer.loop(LOOK, this, this.lead);
  }
  /** To where a new mission is done, as soon as nothing else is going on. */
  private lead(): void {
    const { handup, mission, story } = Cache;
    // what opened now would be closed with the old screens, or by the first new one
    if (this.arrival === Arrival.Closing) return;
    if (this.arrival === Arrival.Opening && !FIRST_SCREENS.some((screen) => ViewManager.isShow(screen))) return;
    this.arrival = Arrival.Done;
    if (!handup.isInit || !ViewManager.isShow(ModuleType.Navbar) || !story.isFree) return;
    const id = this.ways.shift();
    if (!id) timer.clear(this, this.lead);
    else if (mission.getMissionById(id)?.status === MissionStatus.Taken) goToWhere(id);
  }
  private requestMission(id: number): void {
    if ((Cache.mission.getMissionById(id)?.status ?? MissionStatus.None) === MissionStatus.None)
      // asked again at the next occasion, or one refusal would end the main line
      GameProxy.mission.requestMission(id, () => Cache.mission.takeMissionDic.delete(id));
  }
  private commitMission(id: number): void {
    if (!missionTable.get(id)) return;
    GameProxy.mission.commitMission(id);
    Dispatcher.event(NetEventName.CommitMission);
  }
}
