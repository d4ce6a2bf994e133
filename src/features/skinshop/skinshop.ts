import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { CMD_COMPLETE_SKIN } from '#protocol/copyresult';
import { CMD_PLAYER_SKIN_SHOP_INFO, RPC_ShopSkin_Proxy, type SSkinShopInfo } from '#protocol/shop';
import { CopyType } from '#rules/copies/CopyType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { contribute } from '#ui/contribute';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/cache/Cache' {
  interface Caches {
    skinShop: SkinShopCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    skinShop: SkinShopProxy;
  }
}

/** Which skins are sold, and which of them the player has. */
class SkinShopCache extends CacheBase {
  skinShopInfo?: SSkinShopInfo;
  /** The skin that was tried in a battle last, until the shop opens again. */
  tried?: number;
}

class SkinShopProxy {
  /** Buys a skin; free ones are delivered without a payment. */
  buySkin(id: number): void {
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.skinShop, id), {
      payType: PayType.SkinShop,
      payParams: { productId: id },
    });
  }
  skinFight(id: number): void {
    RPC_ShopSkin_Proxy.async_heroSkillFight(this, null, requestFail, id);
  }
}
enterBy(CopyType.SkinTrial, (_copy, { id }: { id: number }) => GameProxy.skinShop.skinFight(id));

class SkinShopController extends CopyControllerBase {
  static readonly startsAfter = ModuleType.HugeDiscountGift;

  readonly copyType = CopyType.SkinTrial;

  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_SKIN_SHOP_INFO, (info) =>
      Cache.skinShop.hear('skinShopInfo', info, NetEventName.SkinShopInfo),
    );
    this.addCopyCompleteMsg(CMD_COMPLETE_SKIN, () => {
      // nothing was at stake: whoever has gone elsewhere stays there
      if (!this.isWatched) return;
      const callBack = (): void => ViewManager.showView(ModuleType.LimitActivitie, PanelType.LimitSkinShopView);
      // the shop lies over others and doesn't close the field
      ViewManager.showView(ModuleType.Home, null, { callBack });
    });
  }
}

contribute({
  caches: { skinShop: SkinShopCache },
  proxies: { skinShop: SkinShopProxy },
  screenless: [SkinShopController],
  screens: { LimitActivitie: () => import('./screens') },
  tabs: { LimitSkinShopView: 'LimitActivitie' },
});
