import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import type { SPlayerMarketPlaceInfo } from '#protocol/market';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { TRADED_STAR } from '#rules/trading/tradeRules';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Whether the market is open, and how often the player can still trade. Orders are loaded by the screen itself. */
export class TradingCenterCache extends CacheBase {
  tradeCenterInfo?: SPlayerMarketPlaceInfo;

  get maxTradeNum(): number {
    return VipConfig.getTimesByTypeLv(EPrivilege.Trades, Cache.role.vipLevel);
  }
  get isHaveTradeNum(): boolean {
    return !!this.tradeCenterInfo && this.tradeCenterInfo.exchangeNum < this.maxTradeNum;
  }
  /** The market opens on certain days, and for some time in the second week of a server. */
  isOpen(): boolean {
    if (ModuleUtil.isModuleOpen(ModuleType.TradingCenter, null, false)) return true;
    const { getValue, getValue2 } = ConstConfig;
    return ClockManager.inst.serverNumInterval(getValue('MarketPlace'), getValue2('MarketPlace'));
  }
  isHaveRed(): number {
    return Number(this.isOpen() && !!this.tradeCenterInfo && !this.tradeCenterInfo.clickRedPoint);
  }

  /** Heroes that can be traded: never developed, and in no formation. */
  get tradable(): TPlayerRole[] {
    return Cache.player.getRolesListByPhyleAndStar(0, TRADED_STAR).filter((role) => this.isClearRole(role));
  }
  isClearRole({ roleId, heroId, level, stage, star }: TPlayerRole): boolean {
    return (
      level <= 1 &&
      !stage &&
      star <= (HeroConfig.getById(heroId)?.star ?? 0) &&
      !Cache.pack.getPackRoleCache(roleId)?.getEquips().size &&
      !Cache.formation.isInAllArrange(roleId)
    );
  }
}
