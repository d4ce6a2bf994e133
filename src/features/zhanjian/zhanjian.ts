/*
 * Connects the ship feature with the rest of the program at import. It declares the types of its
 * proxy, events and window arguments, fills the shared warship object with functions that read
 * Cache.zhanjian or send through GameProxy, and registers two mission counts, the cache, the
 * proxy, the controllers and the screens.
 */
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { NetEventName } from '#net/NetEventName';
import { warship } from '#rules/formation/companions';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { ZhanJianCache } from '#rules/warships/ZhanJianCache';
import { FIRST_SKIN, ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { contribute } from '#ui/contribute';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { ZhanJianController, ZhanJianFightController } from './ZhanJianController';
import { ZhanJianProxy } from './ZhanJianProxy';

/** The kind of battle, and the team, for which a ship is chosen. */
export interface TeamOfCopy {
  copyType: number;
  /** The number of the team, from 0. */
  teamId?: number;
  isTeam?: boolean;
}
declare module '#net/GameProxy' {
  interface Proxies {
    zhanjian: ZhanJianProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.ZhanJianInfoUpdate]: [];
    [NetEventName.ZhanJianReset]: [];
    [LocalEventName.ZhanjianUnlock]: [];
    [LocalEventName.ZhanJianUpSucceed]: [];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ZhanJianChangeWindow]: TeamOfCopy;
    [PanelType.ZhanJianAlertWindow]: number;
    [PanelType.ZhanJianRelationWindow]: number;
    [PanelType.ZhanJianRemouldWindow]: number;
    [PanelType.ZhanJianSkinWindow]: number;
  }
}

/** Whether the player has a ship or a skin with this number. */
const isOwned = (id: number): boolean =>
  id < FIRST_SKIN ? !!Cache.zhanjian.isUnLock(id) : Cache.zhanjian.getFashionStar(id) > 0;
// Assigned into the existing object, so modules that hold warship get these functions without
// importing this feature.
Object.assign(warship, {
  isOpen: () => ModuleUtil.isModuleOpen(ModuleType.ZhanJian),
  // Only undefined counts as no id and leads to isCanFight; 0 is looked up like any other number.
  isOwned: (id) => (id === undefined ? Cache.zhanjian.isCanFight() : isOwned(id)),
  chosen: (copyType, team) => Cache.zhanjian.getFightZhanJianId(copyType, team),
  choose: (copyType, id, team) => GameProxy.zhanjian.fightZhanJianFashion(copyType, id, team),
  skills(id) {
    // A ship without a skill row at its level gives an empty list, so callers needn't test for
    // undefined.
    const row = ZhanJianConfig.getSkillCfg(id, Cache.zhanjian.getSkillLevel(id));
    return row ? [new SkillInfo(row.skillId)] : [];
  },
} satisfies typeof warship);

missionCounts.set(Deed.Warships, () => Cache.zhanjian.getUnlockNum());
// Searches down from the target for the first level with a count. With a target of 30 and a first
// count at 27 it gives 27; with none it ends at 0.
missionCounts.set(Deed.WarshipLevel, ({ target }) => {
  let level = target;
  while (level > 0 && !Cache.zhanjian.getReachLvCount(level)) level--;
  return level;
});
// The screens stand behind functions, so registering them doesn't load them; both modules import
// the same file.
contribute({
  caches: { zhanjian: ZhanJianCache },
  proxies: { zhanjian: ZhanJianProxy },
  controllers: { ZhanJian: ZhanJianController },
  screens: { ZhanJian: () => import('./screens') },
});
contribute({
  controllers: { ZhanJianFight: ZhanJianFightController },
  screens: { ZhanJianFight: () => import('./screens') },
});
