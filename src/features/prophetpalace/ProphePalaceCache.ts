import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import type { SConvertInfo } from '#protocol/prophet';
import type { HeroPlace } from '#rules/heroes/heroPlaces';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';

export const CRYSTAL = 318001;
/** Whoever is offered for a change waits for the answer. */
export const OFFERED: HeroPlace = {
  why: '先知正在等你答复，这位英雄暂时走不开',
  has: (roleId) => Cache.prophe.proposal?.oldHero.roleid === roleId,
};

export class ProphePalaceCache extends CacheBase {
  /** The item that the prophet's shop takes as money. */
  readonly money = 110210001;
  /** Whether the player has never drawn: the first draw is made without a question. */
  isFirst = false;
  /** Whether the player hasn't opened this screen since the page was loaded. */
  isLoginFirstIn = true;
  /** A hero and the one it would become. The server keeps the proposal until it is answered, also over a new login. */
  proposal?: SConvertInfo;
  /** Whether it is one from before this login. */
  isOldProposal = false;

  /** Stores the proposal; undefined when none waits. */
  setProposal(info?: SConvertInfo, isOld = false): void {
    this.proposal = info?.oldHero.roleid ? info : undefined;
    this.isOldProposal = isOld;
    Dispatcher.event(LocalEventName.PlayerHerosUpdated);
  }
  /** Goods for one race, or all of them. */
  getShopItems(phyle = 0): ShopSellRow[] {
    const rows = phyle ? ShopConfig.getShopSellProphe(phyle) : ShopConfig.getSellsByCode(ShopCode.Prophet);
    return rows.toSorted((a, b) => a.order - b.order);
  }
  isRedTip(): number {
    const isOpen = OpenConfig.isOpen('ProphetPalaceModuleView', false) && !!Cache.role.playerInfo;
    return Number(isOpen && this.isLoginFirstIn && ItemUtil.getItemCount(CRYSTAL) > 0);
  }
}
