/*
 * Passes shop messages from the server on to the shared shop cache, and ties the red dot of the
 * lucky shop's tab to ShopMarketUtil. The query fills the cache for the shops together, and later
 * messages change it one shop at a time. Nothing is drawn from here: the pages listen for the
 * cache events and redraw themselves.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_SHOP, CMD_SHOPS_INFO } from '#protocol/shop';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { BaseController } from '#ui/controllers/BaseController';

/** Keeps the shops in step with the server. */
export class ShopMarketController extends BaseController {
  protected override readonly takesEmpty = false;
  protected override redRegList: BaseController['redRegList'] = {
    // players with a free refresh are led to this tab
    [PanelType.SpriteShopPanel]: [
      { caller: ShopMarketUtil, judge: ShopMarketUtil.isShopRed },
      [LocalEventName.initShopMarkInfo, LocalEventName.updateShopMarkInfo, NetEventName.PlayerLevelUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_SHOPS_INFO, (shops) => Cache.shopMarket.initDateShopInfo(shops));
    // The message names its shop by shopCode, so the others keep their state.
    this.addMsg(CMD_PLAYER_SHOP, (shop) => Cache.shopMarket.updateShopInfo(shop));
  }
}
