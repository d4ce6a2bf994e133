import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { CopyRow } from '#core/tables/t_copy';
import type { CopyElementPalaceRow } from '#core/tables/t_copy_element_palace';
import { rechargePrivilegeShopTypeValueTable } from '#core/tables/t_recharge_privilege_shop_type_value';
import type { SPalaceInfos, SPlayerElementInfos } from '#protocol/palace';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { entriesForSale, nextEntryPrice } from '#rules/copies/entryPrices';
import { floorsOf, MORE_CHALLENGES, MORE_PURCHASES, TEMPLES } from '#rules/copies/temples';

/** Purchases that need a privilege, if no table says how many. */
const RESERVED = 6;
const worthOf = (privilege: number): number => rechargePrivilegeShopTypeValueTable.get(privilege)?.value ?? 0;

/** The open temples, the floor reached in each, and the challenges left today. */
export class ElementTempleCache extends CacheBase {
  elementPalaceInfo?: SPlayerElementInfos;
  /** The race whose temple was opened last; 0 for none. It may have closed since. */
  curType = 0;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByGroup(TEMPLES)!;
  }
  get curPalaceInfo(): SPalaceInfos | undefined {
    return this.elementPalaceInfo?.type_palaceInfo[this.curType];
  }
  get floors(): readonly CopyElementPalaceRow[] {
    return floorsOf(this.curType, this.curPalaceInfo?.groupId ?? 0);
  }

  get challenge(): number {
    return this.elementPalaceInfo?.challenge ?? 0;
  }
  get challBuy(): number {
    return this.elementPalaceInfo?.challBuy ?? 0;
  }
  get maxFreeChallengeNum(): number {
    const more = Cache.recharge.getPrivilege(MORE_CHALLENGES) ? worthOf(MORE_CHALLENGES) : 0;
    return this.copyCfg.freeEntries + more;
  }
  get privilegeBuyNum(): number {
    return worthOf(MORE_PURCHASES) || RESERVED;
  }
  /** How many challenges can be bought: the last ones on the price list need a privilege. */
  get maxBuyNum(): number {
    const reserved = Cache.recharge.getPrivilege(MORE_PURCHASES) ? 0 : this.privilegeBuyNum;
    return entriesForSale(this.copyCfg) - reserved;
  }
  get price(): number | undefined {
    return nextEntryPrice(this.copyCfg, this.challBuy, this.maxBuyNum);
  }
}
