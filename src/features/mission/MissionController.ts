import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { ModuleType } from '#core/screens/ModuleType';
import { missionTable } from '#core/tables/t_mission';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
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
import { MissionUtil } from '#rules/missions/MissionUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { goToWhere, isFought } from '#widgets/goToWhere';
import { isCovered } from '#widgets/isCovered';

const SHOW_DELAY = 300;
/** Milliseconds between two checks whether the next screen can open. */
const LOOK = 300;
/** Milliseconds in which the player reads what he has been given, before he is led on. The first battle begins at once. */
const WAY_DELAY = 1000;
const AT_ONCE = 102;
const FIRST_SCREENS = [ModuleType.Home, ModuleType.Handup];
/** After each login all screens are closed, then the first new one opens. */
enum Arrival {
  Done,
  Closing,
  Opening,
}

/** Lessons and the naming wait for their moment; nothing else may lead a player away later on. */
const isAwaited = (id: number): boolean => !!missionTable.get(id)?.guideId || MissionUtil.isStoryMission(id) !== 0;

/** Keeps the missions in step with the server. The game shows its first screen when their list has arrived. */
export class MissionController extends BaseController {
  /** Missions whose screens are still to be opened. */
  private ways: { id: number; from: number }[] = [];
  private arrival = Arrival.Done;

  override initServer(): void {
    this.addQueryMsg(CMD_SEND_PLAYER_MISSION_LIST, this.missionListHandler);
    this.addMsg(CMD_UPDATE_PLAYER_MISSION, (record) => {
      if (record) Cache.mission.updateStatus(record);
    });
    this.addMsg(CMD_INVALID_PLAYER_MISSIONS, (ids) => Cache.setting.setDelMissionData(ids?.values ?? []));
    this.addMsg(CMD_REMOVE_PLAYER_MISSIONS, (ids) => {
      if (!ids?.values.length) return;
      Cache.mission.delMission(ids.values);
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

  private missionListHandler(list: SPlayerMissionList | null): void {
    Cache.mission.setList(list?.missions ?? []);
    // on later visits only the march is opened: other screens would hide what waits for the player
    if (Cache.mission.isCompleteGuide) this.ways = this.ways.filter(({ id }) => isFought(id) || isAwaited(id));
    Dispatcher.event(NetEventName.PlayerMissionList);
    this.arrival = Arrival.Closing;
    timer.once(SHOW_DELAY, this, () => {
      // after a reconnect the old screens stay until the home screen is ready; what was pressed on them is late now
      press(ControllerManager.dropLate);
      ViewManager.closeAll();
      // before the first plot no screen opens
      this.arrival = Cache.mission.isBegun ? Arrival.Opening : Arrival.Done;
      page.game?.show();
    });
  }
  private onTaken(id: number): void {
    const isHurried = missionTable.get(id)?.guideId === AT_ONCE;
    if (!this.ways.some((way) => way.id === id)) this.ways.push({ id, from: timer.now + (isHurried ? 0 : WAY_DELAY) });
    timer.loop(LOOK, this, this.lead);
  }
  /** Opens the screen of a new mission as soon as nothing else is open. */
  private lead(): void {
    const { handup, mission, story } = Cache;
    // a screen opened now would be closed again
    if (this.arrival === Arrival.Closing) return;
    if (this.arrival === Arrival.Opening && !FIRST_SCREENS.some((screen) => ViewManager.isShow(screen))) return;
    this.arrival = Arrival.Done;
    // whoever leaves a battle for the home screen stays there, as does who is asked whether he goes to the march
    if (mission.isCompleteGuide && (story.isFighting || handup.isShowHandupAlert))
      this.ways = this.ways.filter(({ id }) => !isFought(id) || isAwaited(id));
    if (!handup.isInit || !ViewManager.isShow(ModuleType.Navbar) || !story.isFree) return;
    // a question may ask whether to go to the same place
    if (Alert.instance?.isShow) return;
    if (mission.isCompleteGuide && isCovered()) {
      // later on missions don't interrupt the player; lessons wait until the open screen is closed
      this.ways = this.ways.filter(({ id }) => isAwaited(id));
      return;
    }
    const [way] = this.ways;
    if (way && timer.now < way.from) return;
    const id = this.ways.shift()?.id;
    if (!id) timer.clear(this, this.lead);
    else if (MissionUtil.hasTaken(mission.getMissionById(id))) goToWhere(id);
  }
  private requestMission(id: number): void {
    if ((Cache.mission.getMissionById(id)?.status ?? MissionStatus.None) === MissionStatus.None)
      // sent again at the next occasion: otherwise one refusal would end the main missions
      GameProxy.mission.requestMission(id, () => Cache.mission.takeMissionDic.delete(id));
  }
  private commitMission(id: number): void {
    if (!missionTable.get(id)) return;
    GameProxy.mission.commitMission(id);
    Dispatcher.event(NetEventName.CommitMission);
  }
}
