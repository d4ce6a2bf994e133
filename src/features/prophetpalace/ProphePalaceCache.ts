import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import type { SConvertInfo } from '#protocol/prophet';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';

export const CRYSTAL = 318001;

export class ProphePalaceCache extends CacheBase {
  /** What pays in the prophet's shop. */
  readonly money = 110210001;
  /** The first draw of all asks nothing. */
  isFirst = false;
  /** The player hasn't been here since the page was opened. */
  isLoginFirstIn = true;
  /** A hero and who is to take its place; the prophet waits for the answer, also over a new login. */
  proposal?: SConvertInfo;

  /** The server tells of nobody while nothing waits. */
  setProposal(info?: SConvertInfo): void {
    this.proposal = info?.oldHero.roleid ? info : undefined;
  }
  /** Of one race, or of all. */
  getShopItems(phyle = 0): ShopSellRow[] {
    const rows = phyle ? ShopConfig.getShopSellProphe(phyle) : ShopConfig.getSellsByCode(ShopCode.Prophet);
    return rows.toSorted((a, b) => a.order - b.order);
  }
  isRedTip(): number {
    const isOpen = OpenConfig.isOpen('ProphetPalaceModuleView', false) && !!Cache.role.playerInfo;
    return Number(isOpen && this.isLoginFirstIn && ItemUtil.getItemCount(CRYSTAL) > 0);
  }
}
