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
import { NetProxy } from '#protocol/NetProxy';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { SecureAreaPackCache } from './SecureAreaPackCache';

declare module '#core/cache/Cache' {
  interface Caches {
    secureAreaPack: SecureAreaPackCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    secureAreaPack: SecureAreaPackProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SecureAreaPackBuyView]: SGuildItem;
    [PanelType.SecureAddDonateView]: ItemData;
  }
}

class SecureAreaPackProxy {
  getGuildWarehouse(): void {
    NetProxy.guild.async_getGuildWarehouse(
      this,
      (batches, log) => {
        Cache.secureAreaPack.addPackItem(batches);
        Cache.secureAreaPack.hear('record', log, NetEventName.updateGuildPackItem);
      },
      null,
    );
  }
  /** Gives items: their numbers by the uid of their stack. */
  donateGuildItem(items: Record<string, number>, done: () => void): void {
    NetProxy.guild.async_donateGuildItem(this, done, null, items);
  }
  /** Takes items: their numbers by the id of their batch. */
  exchangeGuildItem(batches: Record<number, number>, itemId: number, done: () => void): void {
    NetProxy.guild.async_exchangeGuildItem(this, () => done(), null, batches, itemId);
  }
}

class SecureAreaPackController extends BaseController {
  override initServer(): void {
    const { secureAreaPack } = Cache;
    this.addMsg(CMD_GUILD_WAREHOUSE_ADD, (donation) => {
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
  proxies: { secureAreaPack: SecureAreaPackProxy },
  controllers: { SecureAreaPack: SecureAreaPackController },
  screens: { SecureAreaCopy: () => import('./screens') },
});
