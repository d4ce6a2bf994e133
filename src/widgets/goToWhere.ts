import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { missionPlaces } from '#core/screens/missionPlaces';
import { missionTable } from '#core/tables/t_mission';
import { type MissionCondition, readConditions } from '#rules/missions/conditions';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const BATTLE = new Set([3, 9, 38, 101, 320]);
const NAMING = 7;

const conditionOf = (missionId: number): MissionCondition | undefined =>
  readConditions(missionTable.get(missionId)?.conditions)[0];

/** Takes the player to the screen where a mission is done. */
export function goToWhere(missionId: number): void {
  const condition = conditionOf(missionId);
  if (!condition) return;
  if (condition.type === NAMING) {
    if (Cache.player.renameInfo && !Cache.player.renameInfo.initName) ViewManager.showView(ModuleType.CreateRole);
    return;
  }
  if (BATTLE.has(condition.type)) {
    if (!ViewManager.isShow(ModuleType.Handup)) Dispatcher.event(LocalEventName.EnterHandUp, [false, false]);
    return;
  }
  const place = missionPlaces.get(condition.type);
  if (!place || ViewManager.isShow(place[1] ?? place[0])) return;
  if (ModuleUtil.isModuleOpen(...place)) ViewManager.showView(...place);
}
