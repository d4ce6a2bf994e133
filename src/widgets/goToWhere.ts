import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { timer } from '#engine/stage/Timer';
import { CopyType } from '#rules/copies/CopyType';
import { getCompleteCondition, type MissionCondition } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { copyPlaces, missionPlaces, shopPlaces, windowsOver } from './missionPlaces';
import { toRecharge } from './toRecharge';

const BATTLE = new Set<number>([Deed.Checkpoint, Deed.Level, Deed.IdleGains, Deed.NeedsLevel, 320]);
/** Deeds in copies; the number is the id of one, or a type. */
const COPY = new Set<number>([Deed.Copy, Deed.CopyToday, Deed.CopyEver, Deed.CopyOfType]);
const RECHARGE = new Set<number>([416, Deed.Recharge]);
/** Gains come from the march itself, which begins anew. */
const MARCH = new Set<number>([Deed.IdleGains, 320]);
const REALM_EXPLORED = 1012;
/** Bets on the weekly cup: there is nothing to show before its state has arrived. */
const WEEKLY_BET = 329;
/** Where pages begin: no daily copy is chosen, robots show their first page. */
const PAGES = new Map<number, number>([
  [Deed.DailyCopy, -1],
  [318, 0],
]);
const UNTIL_THERE = 200;

function placeOf({ type, num }: MissionCondition): [module: ModuleType, panel?: PanelType] | undefined {
  if (type === Deed.Purchase) return [ModuleType.ShopMarket, shopPlaces.get(num)?.[0]];
  // the realm that guilds explore is entered from their hall
  if (type === Deed.CopyToday && copyTable.get(num)?.type === CopyType.GuildRealm) return [ModuleType.Guild];
  return COPY.has(type) ? copyPlaces.get(copyTable.get(num)?.type ?? num) : missionPlaces.get(type);
}
function goToBattle(type: number): void {
  const isThere = ViewManager.isShow(ModuleType.Handup);
  // whoever fights the boss is there, too: nothing else would uncover the battle
  if (isThere || ViewManager.isShow(ModuleType.Copy)) ViewManager.closeWindows();
  if (!isThere || MARCH.has(type)) Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
}

export const isFought = (missionId: number): boolean => BATTLE.has(getCompleteCondition(missionId)[0]?.type ?? 0);
/** Some missions only ask to come again on other days. */
export function leadsSomewhere(missionId: number): boolean {
  const [condition] = getCompleteCondition(missionId);
  if (!condition) return false;
  const { type } = condition;
  return type === Deed.Naming || BATTLE.has(type) || RECHARGE.has(type) || !!placeOf(condition);
}
/** Takes the player to the screen where a mission is done, and closes the windows over it; if it is locked, they stay. */
export function goToWhere(missionId: number): void {
  const [condition] = getCompleteCondition(missionId);
  if (!condition) return;
  const { type, num } = condition;
  if (type === Deed.Naming) {
    if (Cache.player.renameInfo && !Cache.player.renameInfo.initName) ViewManager.showView(ModuleType.CreateRole);
  } else if (BATTLE.has(type)) goToBattle(type);
  else if (RECHARGE.has(type)) toRecharge();
  else {
    const place = placeOf(condition);
    // whoever has no guild is only told so
    const isInHall = type === REALM_EXPLORED && !!Cache.guild.myGuildInfo;
    if (!place || (isInHall && !ModuleUtil.goTo(ModuleType.Guild))) return;
    const [module, panel] = place;
    if (type === WEEKLY_BET && !Cache.weekChampion.championInfo && ModuleUtil.isModuleOpen(module, panel, false)) {
      notices.roll(Lang.get('每周日12点-13点开启'));
      return;
    }
    if (panel && windowsOver.has(panel)) {
      if (ModuleUtil.goTo(module)) timer.once(UNTIL_THERE, ViewManager, ViewManager.showView, [module, panel]);
      return;
    }
    const index = type === Deed.Purchase ? shopPlaces.get(num)?.[1] : PAGES.get(type);
    ModuleUtil.goTo(module, panel, index === undefined ? undefined : { index });
  }
}
