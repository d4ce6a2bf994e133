import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { copyPlaces, missionPlaces, shopPlaces, windowsOver } from '#core/screens/missionPlaces';
import { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { missionTable } from '#core/tables/t_mission';
import { timer } from '#engine/stage/Timer';
import { type MissionCondition, readConditions } from '#rules/missions/conditions';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { toRecharge } from './toRecharge';

const BATTLE = new Set([3, 9, 38, 101, 320]);
/** Nobody gets there without a guild. */
const GUILD = new Set<ModuleType | PanelType>([
  ModuleType.GuildCopy,
  ModuleType.GuildSkill,
  ModuleType.AllianceParty,
  ModuleType.SecureAreaPack,
  ModuleType.SecureAreaCopy,
  PanelType.GuildSign,
]);
/** About one copy, and about all of a type. */
const COPY = new Set([4, 301, 309]);
const COPY_TYPE = 307;
const SHOP = 413;
const RECHARGE = new Set([416, 423]);
const NAMING = 7;
const DAILY_COPY = 306;
const NONE_CHOSEN = -1;
const UNTIL_THERE = 200;

const conditionOf = (missionId: number): MissionCondition | undefined =>
  readConditions(missionTable.get(missionId)?.conditions)[0];

function placeOf({ type, num }: MissionCondition): [module: ModuleType, panel?: PanelType] | undefined {
  if (type === SHOP) return [ModuleType.ShopMarket, shopPlaces.get(num)?.[0]];
  if (COPY.has(type)) return copyPlaces.get(copyTable.get(num)?.type ?? 0);
  return type === COPY_TYPE ? copyPlaces.get(num) : missionPlaces.get(type);
}
function goToBattle(): void {
  if (ViewManager.isShow(ModuleType.Handup)) ViewManager.closeWindows();
  else Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
}

/** Takes the player to the screen where a mission is done. */
export function goToWhere(missionId: number): void {
  const condition = conditionOf(missionId);
  if (!condition) return;
  const { type, num } = condition;
  if (type === NAMING) {
    if (Cache.player.renameInfo && !Cache.player.renameInfo.initName) ViewManager.showView(ModuleType.CreateRole);
  } else if (BATTLE.has(type)) goToBattle();
  else if (RECHARGE.has(type)) toRecharge();
  else {
    const place = placeOf(condition);
    if (!place) return;
    const [module, panel] = place;
    if (GUILD.has(panel ?? module) && !Cache.guild.myGuildInfo) {
      notices.roll(Lang.get('暂未加入联盟'));
      return;
    }
    if (panel && windowsOver.has(panel)) {
      if (ModuleUtil.goTo(module)) timer.once(UNTIL_THERE, ViewManager, ViewManager.showView, [module, panel]);
      return;
    }
    const index = type === DAILY_COPY ? NONE_CHOSEN : type === SHOP ? shopPlaces.get(num)?.[1] : undefined;
    ModuleUtil.goTo(module, panel, index === undefined ? undefined : { index });
  }
}
