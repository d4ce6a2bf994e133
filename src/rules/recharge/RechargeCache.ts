import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { rechargePrivilegeShopTable } from '#core/tables/t_recharge_privilege_shop';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type { SCustomGift, SGrowUpGift, SNewbieGift, STimedGift } from '#protocol/giftpack';
import type { SRechargeInfo, SRechargePrivilegeShop, SRechargeRewardInfo } from '#protocol/recharge';
import type { SIntIntMap } from '#protocol/value';
import { isGateOpen } from '../gates';
import type { ItemData } from '../items/ItemData';
import { TabsCache } from '../TabsCache';
import { MonthCardStatus, SUPREME_CARD } from '../welfare/monthCards';
import { EPrivilege, VipConfig, type VipPrivilege } from './VipConfig';

declare module '#core/cache/Cache' {
  interface Caches {
    recharge: RechargeCache;
  }
}

/** What the server says about the player's purchases. Amounts are in tenths of a yuan. */
export class RechargeCache extends TabsCache {
  readonly moduleType = ModuleType.Recharge;
  sRechargeInfo?: SRechargeInfo;
  sRechargeRewardInfo?: SRechargeRewardInfo;
  sRechargePrivilegeShopInfo?: SRechargePrivilegeShop;
  sRechargeNewbieGiftInfo?: SNewbieGift;
  sRechargeSuperDiscountGiftInfo?: STimedGift;
  growUpOptionaInfo?: SIntIntMap;
  sCustomGift?: SCustomGift;
  sGrowUpGift?: SGrowUpGift;
  /** What was picked for custom gifts that aren't bought yet. */
  customDatas: { id: number; datas: (ItemData | undefined)[] }[] = [];
  /** VIP levels whose gift waits: 1 not looked at, 2 looked at. */
  vipLevelItemRed: Record<number, number> = {};
  /** The VIP screens show levels 0 to 10. */
  readonly vipMaxNum = 11;

  isGrowUpViewShow(): boolean {
    return isGateOpen('RechargeGrowUpView', this.moduleType);
  }

  /** Whether a privilege of the privilege shop is held now. */
  getPrivilege(type: number): boolean {
    const days = this.sRechargePrivilegeShopInfo?.privilegeTotalDays[type];
    if (days === undefined) return false;
    return days === 0 || ClockManager.inst.nowMillisecond < ClockManager.inst.startClock + days * Milliseconds.day;
  }

  /** What a VIP level has; above level 0 only the privileges that are more than at the level below. */
  getPrivilegText(vipLevel: number): VipPrivilege[] {
    const all = VipConfig.getVipDescTableAndCurLvExcept0(vipLevel);
    if (!vipLevel) return all;
    const { getTimesByTypeLv } = VipConfig;
    return all
      .filter(({ vipData: { type } }) => getTimesByTypeLv(type, vipLevel) > getTimesByTypeLv(type, vipLevel - 1))
      .reverse();
  }
  getIsNewPrivilegeDec(type: number, level: number): boolean {
    return VipConfig.getTimesByTypeLv(type, level - 1) === 0;
  }
  get vipLevelList(): { up: number; down: string }[] {
    return Array.from({ length: this.vipMaxNum }, (_, up) => ({
      up,
      down: VipConfig.getValueByTypeAndLv(EPrivilege.Label, up),
    }));
  }

  growUpOptionaCount(id: number): number | undefined {
    return this.growUpOptionaInfo?.maps[id];
  }
  isGetGrowUpGiftReward(id: number): boolean {
    return !!this.sGrowUpGift?.get.includes(id);
  }
  getActiveEndTime(activeType: number): number {
    return Cache.activeTemplate.getActivityInfoByType(activeType)?.endDt ?? 0;
  }

  isMonthCardRed(): number {
    return Number(Cache.welfare.getMonthCardStatus(SUPREME_CARD, true) === MonthCardStatus.CanGet);
  }
  isPrivilegeShopFreeGiftRed(): number {
    const bought = this.sRechargePrivilegeShopInfo?.buyState;
    const free = rechargePrivilegeShopTable.all().at(-1);
    return Number(OpenConfig.isOpen('Recharge', false) && !!bought && !!free && !(free.id in bought));
  }
}
