/*
 * Joins the robot feature to the rest of the game. The declarations extend shared interfaces with
 * its types, and `contribute` at the end registers the matching cache, proxy, controller and
 * screens. At run time the controller puts server messages into `Cache.robot` and then informs the
 * listeners, while the functions assigned to `robots` let formation code reach plans without
 * importing this feature.
 */
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { MachineCoreRow } from '#core/tables/t_machine_core';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_MACHINE_CORE_INFO, CMD_MACHINE_INFO, type SMachineCore, type SMachineFactory } from '#protocol/robot';
import { robots } from '#rules/formation/companions';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import type { TabData } from '#ui/views/BaseTabModule';
import { RobotCache } from './RobotCache';
import { RobotProxy } from './RobotProxy';
import { ResolveWindow } from './views/ResolveWindow';

/**
 * Types only: the object behind `Cache.robot` comes from `contribute` below, so the name has to be
 * the same in both places.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    robot: RobotCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    robot: RobotProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** Whether the hatched robot has already been asked for. */
    [NetEventName.RobotCoreInfoUpdate]: [isBroken: boolean];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.RobotCoreFastTipWindow]: MachineCoreRow;
    [PanelType.RobotCoreSucceedWindow]: { id: number };
    [PanelType.RobotStarWindow]: { item: ItemData; pos?: number };
    [PanelType.RobotSelectWindow]: { pos: number; isWear: boolean };
    [PanelType.RobotPlanWindow]: { copyType: number; teamId: number };
    [PanelType.RobotAdjustWindow]: number;
    [PanelType.RobotRenameWindow]: number;
    [PanelType.ResolveWindow]: ItemData;
    /** The number of the tab. */
    [PanelType.Robot]: { index: number };
  }
}

/** The robots are a page among the heroes: ways to them, or to one of their tabs, lead there. */
class RobotController extends BaseController {
  override readonly leadsOn = true;

  override initServer(): void {
    this.addQueryMsg(CMD_MACHINE_CORE_INFO, this.robotCoreInfo);
    this.addQueryMsg(CMD_MACHINE_INFO, this.robotFactoryInfo);
  }
  private robotCoreInfo(core: SMachineCore): void {
    Cache.robot.coreInfo = core;
    // An egg id of 0 means that nothing is hatching. A time equal to now already counts as
    // hatched, and the robot is then requested at once.
    const isHatched = core.eggId > 0 && core.dt <= ClockManager.inst.nowMillisecond;
    if (isHatched) GameProxy.robot.reqBreakHatchEgg();
    // Raised after the cache is written, so listeners read the new core.
    Dispatcher.raise(NetEventName.RobotCoreInfoUpdate, isHatched);
  }
  private robotFactoryInfo(factory: SMachineFactory): void {
    Cache.robot.factoryInfo = factory;
    // The factory message carries the core as well, which is passed on under the cache's own key
    // `coreInfo`.
    Cache.robot.hear('coreInfo', factory.core, NetEventName.RobotFactoryInfoUpdate);
  }
  override show(data?: TabData | null): void {
    // True becomes 1, the factory's tab; any other tab type, or no data, opens tab 0.
    const index = Number(data?.tabType === PanelType.RobotFactoryPanel);
    ViewManager.showView(ModuleType.Player, PanelType.Robot, { index });
  }
}

// Fills the shared object in place, so modules that imported it earlier see these functions too.
Object.assign(robots, {
  isOpen: () => OpenConfig.isOpen('Robot', false),
  isOwned: () => Cache.pack.robotPack.itemDatas.length > 0,
  chosen: (copyType, team) => Cache.robot.getRobotCopyPlanId(copyType, team),
  choose: (copyType, plan, team) => GameProxy.robot.reqAssembleMachinePos(copyType, plan, team),
  places: (plan) => Cache.robot.placesOf(plan),
  // Free places are dropped here but kept by `places`: a plan with A, a gap and B gives A and B.
  skills: (plan) => Cache.robot.placesOf(plan).flatMap((skill) => skill ?? []),
} satisfies typeof robots);

// The screens load on first use through the dynamic import, whereas `ResolveWindow` is imported
// above and is there from the start.
contribute({
  caches: { robot: RobotCache },
  proxies: { robot: RobotProxy },
  controllers: { Robot: RobotController },
  screens: { Robot: () => import('./screens') },
  tabs: { Robot: 'Robot' },
  views: { ResolveWindow },
});
