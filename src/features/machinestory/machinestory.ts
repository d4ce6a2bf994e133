/*
 * Keeps the stages of the player's corps and derives from them and from the bag which items are
 * needed, which are spare and which groups get a red dot. The controller takes in each
 * CMD_ARMY_GROUP_DATA message, and the views read the cache again on MachineStoryInfo. The proxy
 * only sends the request for an upgrade and leaves the cache as it is. Importing the module is
 * enough to register its parts, because contribute runs at the end.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_ARMY_GROUP_DATA, type SArmyGroupData } from '#protocol/robot';
import { type Corps, corpsOf, energyCap, GROUPS, getCorpsStageByType } from '#rules/army/corps';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';

/**
 * These declarations add types only. The objects come from contribute below, so the names there
 * have to match.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    machineStory: MachineStoryCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    machineStory: MachineStoryProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.MachineDetailView]: { groupType: number; corpsType: number };
    [PanelType.MachineSuitWindow]: number;
  }
}

/** The player's mechanical corps. */
class MachineStoryCache extends CacheBase {
  machineStoryInfo?: SArmyGroupData;

  /**
   * Before the first message this is an empty record, so callers need no check of their own.
   */
  get corps(): Corps {
    return this.machineStoryInfo?.corps ?? {};
  }
  /** Whether an item is the one that its corps needs for the next stage. */
  isItemCanActiveCorps(item: ItemData): boolean {
    const { subtype: group, effect: corps, itemLevel } = item;
    // With stage 2 reached only an item of level 3 passes; one of level 4 has to wait for its
    // turn.
    return ItemUtil.isCorpsItem(item) && itemLevel === getCorpsStageByType(this.corps, group, corps) + 1;
  }
  /** Whether an item of a corps would be of no use: its stage is reached, or one for it lies in the bag. */
  isSpare(item: ItemData): boolean {
    const { id, subtype: group, effect: corps, itemLevel } = item;
    if (!ItemUtil.isCorpsItem(item)) return false;
    // With stage 3 reached, levels up to 3 are spare at once. A level 4 item is spare only if the
    // bag already holds one with the same id.
    return itemLevel <= getCorpsStageByType(this.corps, group, corps) || ItemUtil.getItemCount(id) > 0;
  }
  /** Whether the bag holds what the next stage of a corps needs. */
  isCorpsHaveRed(group: number, corps: number): boolean {
    const isOf = ({ subtype, effect }: ItemData): boolean => subtype === group && effect === corps;
    return Cache.pack.itemPack.itemDatas.some((item) => isOf(item) && this.isItemCanActiveCorps(item));
  }
  isGroupHaveRed(group: number): number {
    // While the feature is closed there is no dot, whatever the bag holds.
    if (!OpenConfig.isOpen('MachineStory', false)) return 0;
    // The result is 0 or 1, not the number of corps that could rise.
    return Number(corpsOf(group).some(({ corps }) => this.isCorpsHaveRed(group, corps)));
  }
}

class MachineStoryProxy {
  activeCorps(group: number, corps: number, done: () => void): void {
    NetProxy.machineStory.async_upgradeCorps(this, done, requestFail, group, corps);
  }
}

/**
 * Paired by index with GROUPS in addRedOnInit, so the order has to be the same, and a further
 * group needs a further entry.
 */
const DOTS = [
  RedTip.MachineStoryGroup1,
  RedTip.MachineStoryGroup2,
  RedTip.MachineStoryGroup3,
  RedTip.MachineStoryGroup4,
  RedTip.MachineStoryGroup5,
];
class MachineStoryController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addRedOnInit(): void {
    const { machineStory } = Cache;
    const events = [NetEventName.HandupInfoUpdate, NetEventName.MachineStoryInfo, NetEventName.PackItemsUpdate];
    for (const [i, group] of GROUPS.entries())
      this.redRegList[DOTS[i]!] = [{ caller: machineStory, judge: () => machineStory.isGroupHaveRed(group) }, events];
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ARMY_GROUP_DATA, (info) => {
      // The energy cap depends on the stages. It is set before the cache hears the news, so
      // whoever reacts to MachineStoryInfo finds the new cap.
      Cache.voyage.maxEnergy = energyCap(info.corps);
      Cache.machineStory.hear('machineStoryInfo', info, NetEventName.MachineStoryInfo);
    });
  }
}

// The views sit behind a dynamic import, which loads them only when this function is called.
contribute({
  caches: { machineStory: MachineStoryCache },
  proxies: { machineStory: MachineStoryProxy },
  controllers: { MachineStory: MachineStoryController },
  screens: { MachineStory: () => import('./screens') },
});
