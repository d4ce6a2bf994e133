/*
 * Ties the red dots of hero development to the things that can change them, and takes two server
 * messages into the hero cache. Each dot gets a check from the hero cache, then the events, bags
 * and currencies after which it has to be judged again. A check that comes to depend on something
 * new therefore needs that source added here too, or its dot may go stale.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_GET_ROLE_MECH_DATA } from '#protocol/mech';
import { CMD_HERO_REBRITH } from '#protocol/player';
import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';
import { type Judge, RedTipManager } from '#widgets/reddots/RedTipManager';

/** Development of single heroes. */
export class HeroController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addRedOnInit(): void {
    const { hero } = Cache;
    // The filters are taken off their object here, so register hands ItemUtil over beside them.
    const { isCommonEquip, isGodEquip, isRune, isUpStageItem } = ItemUtil;
    const bagAndHeroes = [BagKey.items, BagKey.heroEquip];
    const dots = RedTipManager.instance;
    // Every dot registered here follows formation changes; the bags are extra. The filter goes
    // along with each bag, so it has no effect when no bag is given.
    const register = (id: RedTip, check: Judge, bags: readonly number[] = [], fits?: (item: ItemData) => boolean) => {
      dots.regCheckHandler(id, hero, check).subscribeEventUpdate(id, [NetEventName.FormationUpdate]);
      for (const bag of bags) dots.subscribeItemUpdate(id, bag, ItemUtil, fits);
    };
    register(RedTip.HeroUpLevelBtn, hero.checkUpLevelRedTip);
    register(RedTip.HeroUpStageBtn, hero.checkUpStageRedTip, [BagKey.items], isUpStageItem);
    register(RedTip.HeroDressBtn, hero.checkEquipRedTip, bagAndHeroes, isCommonEquip);
    register(RedTip.HeroGodEquipRise, hero.checkGodEquipRedTip, [BagKey.items], isGodEquip);
    // Both rune dots share one check, so what sets them apart has to come through the check's
    // parameters.
    register(RedTip.HeroRuneLeft, hero.checkRuneRedTip, bagAndHeroes, isRune);
    register(RedTip.HeroRuneRight, hero.checkRuneRedTip, bagAndHeroes, isRune);
    register(RedTip.HeroEquipRise, hero.checkEquipRiseRedTip, bagAndHeroes, isCommonEquip);
    // No bag is named for the star dot, because it listens to updates of the whole pack further
    // down.
    register(RedTip.HeroStarBtn, hero.checkStarRedTip);
    // until the screen of a hero says whom they are about
    dots.injectCheckParams(RedTip.HeroRuneRight, [undefined, false]);
    dots
      .subscribeMoneyUpdate(RedTip.HeroUpLevelBtn, [MoneyId.coin, MoneyId.heroExp])
      .subscribeMoneyUpdate(RedTip.HeroUpStageBtn, [MoneyId.coin])
      .subscribeMoneyUpdate(RedTip.HeroStarBtn, [MoneyId.coin])
      // whoever leaves the stele has his own level again
      .subscribeEventUpdate(RedTip.HeroUpLevelBtn, [LocalEventName.PlayerHerosUpdated, NetEventName.SteleSlotUpdate])
      .subscribeEventUpdate(RedTip.HeroUpStageBtn, [LocalEventName.PlayerHerosUpdated, NetEventName.SteleSlotUpdate])
      // stars and weapons are paid with items of many kinds
      .subscribeEventUpdate(RedTip.HeroStarBtn, [LocalEventName.PlayerHerosUpdated, NetEventName.PackItemsUpdate])
      .subscribeEventUpdate(RedTip.HeroEquipRise, [NetEventName.PackItemsUpdate]);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_HERO_REBRITH, ({ value }) => {
      // The value replaces the count and is not added to it, so a repeated message does no harm.
      Cache.hero.todayRebirthNum = value;
    });
    // The plans go in through hear together with the name of an event, unlike the plain assignment
    // above.
    this.addQueryMsg(CMD_GET_ROLE_MECH_DATA, (plans) =>
      Cache.hero.hear('roleMech', plans, LocalEventName.HeroGodEquipSuccess),
    );
  }
}
