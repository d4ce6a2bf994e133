/*
 * Registers the forge's cache, rune proxy and controller, and leaves its views to be imported on
 * demand. The controller's work is the red dots: for each dot it registers a check on the forge
 * cache and the events that repeat it. Changes in equipment, money or formation re-check the four
 * slots, and entering the forge re-checks the dot on the forge itself.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { BagKey } from '#rules/items/BagKey';
import { ItemUtil } from '#rules/items/ItemUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { ForgeCache, type ForgeCalcInfo } from './ForgeCache';
import { RuneProxy } from './RuneProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    forge: ForgeCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    rune: RuneProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ForgeConfirmWindow]: ForgeCalcInfo;
  }
}

const BAGS = [BagKey.items, BagKey.heroEquip];
/**
 * The same pairs of dot and subtype stand in ForgeEquipPanel's SLOTS. Keep both in step, or a tab
 * shows the dot of another slot.
 */
const SLOTS = [
  [RedTip.ForgeEquipWuqi, 1],
  [RedTip.ForgeEquipKaijia, 3],
  [RedTip.ForgeEquipToukui, 2],
  [RedTip.ForgeEquipXiezi, 4],
] as const;

class ForgeController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    const { forge } = Cache;
    const dots = RedTipManager.instance;
    for (const [dot, subtype] of SLOTS) {
      // The method is passed unbound, so forge goes along as its caller and the subtype as its
      // argument.
      dots.regCheckHandler(dot, forge, forge.checkEquipTabRedTip, [subtype]);
      for (const bag of BAGS) dots.subscribeItemUpdate(dot, bag, ItemUtil, ItemUtil.isCommonEquip);
      dots.subscribeEventUpdate(dot, [NetEventName.FormationUpdate, NetEventName.MoneyUpdate]);
    }
    dots
      .regCheckHandler(RedTip.ForgeRuneRonglian, forge, forge.checkForgeRuneRed)
      .subscribeEventUpdate(RedTip.ForgeRuneRonglian, [NetEventName.MoneyUpdate])
      // like all dots, not before the door is open
      .regCheckHandler(RedTip.Forge, forge, () =>
        ModuleUtil.isModuleOpen(ModuleType.Forge, null, false) ? forge.isHomeForgeBtnNeedRedPoint() : 0,
      )
      .subscribeEventUpdate(RedTip.Forge, [LocalEventName.EnterForge, NetEventName.MoneyUpdate]);
    // The Forge dot sums up all four slots, so it needs the same bag updates as they do.
    for (const bag of BAGS) dots.subscribeItemUpdate(RedTip.Forge, bag, ItemUtil, ItemUtil.isCommonEquip);
  }
}

contribute({
  caches: { forge: ForgeCache },
  proxies: { rune: RuneProxy },
  controllers: { Forge: ForgeController },
  screens: { Forge: () => import('./screens') },
});
