/*
 * Connects the warehouse to the server and registers its cache and controller; the screens are
 * imported only on demand. Each message is first written to the cache and then announced by an
 * event without data.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import type { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_GUILD_WAREHOUSE_ADD,
  CMD_GUILD_WAREHOUSE_DEL,
  CMD_GUILD_WAREHOUSE_PLAYER_INFO,
  type SGuildItem,
} from '#protocol/guild';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { SecureAreaPackCache } from './SecureAreaPackCache';

/**
 * Adds the cache's type to the shared Caches, so that Cache.secureAreaPack is typed everywhere.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    secureAreaPack: SecureAreaPackCache;
  }
}
/**
 * Ties each window to the data it must be opened with, a batch to buy or an item to give.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SecureAreaPackBuyView]: SGuildItem;
    [PanelType.SecureAddDonateView]: ItemData;
  }
}

class SecureAreaPackController extends BaseController {
  protected override readonly takesEmpty = false;

  override initServer(): void {
    const { secureAreaPack } = Cache;
    this.addMsg(CMD_GUILD_WAREHOUSE_ADD, (donation) => {
      // The cache changes before the event goes out, because listeners such as SecureAreaPackView
      // read the cache and get nothing from the event.
      secureAreaPack.setDonateRecordInfo(donation);
      Dispatcher.event(NetEventName.updateGuildPackItem);
    });
    this.addMsg(CMD_GUILD_WAREHOUSE_DEL, (exchange) => {
      secureAreaPack.setBuyRecordInfo(exchange);
      Dispatcher.event(NetEventName.updateGuildPackItem);
    });
    this.addQueryMsg(CMD_GUILD_WAREHOUSE_PLAYER_INFO, (info) => {
      secureAreaPack.guildWareHousePlayerInfo = info;
      Dispatcher.event(NetEventName.updateGuildWareHouseInfo);
    });
  }
}

contribute({
  caches: { secureAreaPack: SecureAreaPackCache },
  controllers: { SecureAreaPack: SecureAreaPackController },
  screens: { SecureAreaCopy: () => import('./screens') },
});
