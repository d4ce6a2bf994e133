/*
 * Leads the player from a mission to the screen where its first condition is fulfilled. The type
 * of that condition decides the way: naming opens the role screen, battles raise an event, and the
 * other types are looked up in a table of modules and panels. If the type is not in the table, or
 * the place is already shown or not yet open to the player, nothing happens and nothing is
 * reported.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { missionTable } from '#core/tables/t_mission';
import { type MissionCondition, readConditions } from '#rules/missions/conditions';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Where each kind of condition is done: a module, and its panel. */
const PLACES: Record<number, [module: M, panel?: P]> = {
  8: [M.Friend, P.MyFriend],
  401: [M.Friend, P.MyFriend],
  402: [M.Friend, P.MyFriend],
  10: [M.Player, P.PlayerHero],
  18: [M.Player, P.PlayerHero],
  19: [M.Player, P.PlayerHero],
  408: [M.Player],
  409: [M.Player],
  11: [M.EvocationMainView],
  405: [M.EvocationMainView],
  421: [M.EvocationMainView],
  426: [M.EvocationMainView],
  1018: [M.EvocationMainView],
  13: [M.Voyage],
  303: [M.Voyage],
  308: [M.Voyage],
  1001: [M.Voyage],
  1013: [M.Voyage],
  1601: [M.Voyage],
  14: [M.Handup, P.FastFight],
  302: [M.Handup, P.FastFight],
  15: [M.ShopMarket, P.SpriteShopPanel],
  413: [M.ShopMarket],
  1015: [M.ShopMarket, P.PropertyShopPanel],
  312: [M.TrialTower],
  323: [M.TrialTower],
  304: [M.Trail],
  1002: [M.Trail],
  12: [M.Arena, P.ArenaEntence1Panel],
  24: [M.Arena, P.ArenaEntence1Panel],
  305: [M.Arena, P.ArenaEntence1Panel],
  310: [M.Arena, P.ArenaEntence1Panel],
  311: [M.Arena, P.ArenaEntence1Panel],
  306: [M.CopyHall, P.DailyCopy],
  321: [M.Thunder],
  322: [M.Thunder],
  404: [M.Forge, P.ForgeEquip],
  411: [M.Forge, P.ForgeEquip],
  406: [M.Forge, P.ForgeRune],
  403: [M.Guild],
  49: [M.DailyTasks],
  107: [M.MidasTouch],
  316: [M.ZhanJian],
  324: [M.ZhanJian],
  417: [M.ElementTemple],
  418: [M.Video],
  419: [M.TreasuresSeeking, P.TresuresSeekLuck],
  428: [M.TreasuresSeeking, P.TresuresSeekLuck],
  415: [M.TianJie],
  412: [M.HeroPalaceModuleView, P.HeroFsionPanel],
  427: [M.HeroPalaceModuleView, P.HeroFsionPanel],
  422: [M.HeroPalaceModuleView, P.HeroDecomposPanel],
  23: [M.ProphetPalaceModuleView, P.ProphetPalacePanel],
};
/**
 * These types are handled before the table is read, so an entry for one of them in PLACES would
 * have no effect.
 */
const BATTLE = new Set([3, 9, 38, 101, 320]);
const NAMING = 7;

/**
 * Only the first condition counts: a mission with several leads to the place of its first.
 */
const conditionOf = (missionId: number): MissionCondition | undefined =>
  readConditions(missionTable.get(missionId)?.conditions)[0];

export const isNaming = (missionId: number): boolean => conditionOf(missionId)?.type === NAMING;

/** Takes the player to the screen where a mission is done. */
export function goToWhere(missionId: number): void {
  const condition = conditionOf(missionId);
  if (!condition) return;
  if (condition.type === NAMING) {
    // Opens only once the rename data is there and says that no first name was given. Otherwise
    // the call ends here without trying another place.
    if (Cache.player.renameInfo && !Cache.player.renameInfo.initName) ViewManager.showView(M.CreateRole);
    return;
  }
  if (BATTLE.has(condition.type)) {
    if (!ViewManager.isShow(M.Handup)) Dispatcher.event(LocalEventName.EnterHandUp, [false, false]);
    return;
  }
  const place = PLACES[condition.type];
  // With a panel in the entry the panel is checked, not the module: type 8 still leads on if
  // Friend is open at a panel other than MyFriend. Type 13 names no panel, so Voyage itself is
  // checked.
  if (!place || ViewManager.isShow(place[1] ?? place[0])) return;
  if (ModuleUtil.isModuleOpen(...place)) ViewManager.showView(...place);
}
