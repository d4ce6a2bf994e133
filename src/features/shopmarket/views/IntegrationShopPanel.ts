/*
 * Shows several points shops in one tab, one at a time. Opening data and taps on the list both end
 * in choose, which checks the level, sets shopCode and lets ShopPanel draw. That drawing comes
 * back here through the currency, goods and redraw overrides, so they depend on shopCode and coin
 * being set first. A coin given on opening steers balance and order until the player taps a shop.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { ShopRow } from '#core/tables/t_shop';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { IntegrationShopPanel as Fields } from '#ui/fields/ShopMarket';
import { stopCount } from '#ui/parts/countDown';
import { payRefresh, showFreeTime, showRefreshCost } from '#widgets/shops/ShopRefresh';
import { ShopPanel } from './ShopPanel';

const POINTS = 2;
const GAP = 10;
/**
 * The itemId of these goods is looked up as a sell id. A missing row or an order of 0 gives NaN,
 * which the sort in goods turns into 0, a tie.
 */
const orderOf = ({ info }: ShopGoods): number =>
  ShopConfig.getShopSellById((info as { itemId: number }).itemId)?.displayOrder || Number.NaN;

/** The shops that take the points of single features. Features open their shop by its number in the list. */
export class IntegrationShopPanel extends ShopPanel<Fields> {
  protected override readonly comesAnew = true;
  private shops: readonly ShopRow[] = [];
  /**
   * Place in shops, or -1 before the first shop was entered. It survives hiding, so a locked shop
   * can lead back to it.
   */
  private chosen = -1;
  private coin = 0;

  override initOptUI(): void {
    super.initOptUI();
    const { shop_type_list, resetBtn } = this.view;
    this.shops = ShopConfig.getShopCfgByType2(POINTS);
    shop_type_list.data = this.shops.map(({ name }) => ({ text: name }));
    shop_type_list.on('clickItem', this, () => {
      this.coin = 0;
      this.choose(shop_type_list.selectedIndex);
    });
    resetBtn.onClick(this, () => payRefresh(this.shopCode));
  }
  override updateAll(data?: { index?: number; coin?: number } | null): void {
    this.coin = data?.coin ?? 0;
    // If no shop is within reach, findIndex gives -1 and place 0 is tried, whose notice then names
    // the level needed.
    const reached = this.shops.findIndex(({ level }) => Cache.role.level >= level);
    this.choose(data?.index ?? Math.max(0, reached));
  }

  private choose(place: number): void {
    const shop = this.shops[place];
    // A place outside the list changes nothing, not even the drawing.
    if (!shop) return;
    if (Cache.role.level < shop.level)
      notices.roll(`${shop.name}${Lang.get('商店角色等级达到')}${shop.level}${Lang.get('开启')}`);
    else this.chosen = place;
    const { shop_type_list: list } = this.view;
    list.setSelectedIndex(this.chosen);
    if (this.chosen >= 0) list.scrollToView(this.chosen, true);
    this.shopCode = this.shops[this.chosen]?.code ?? 0;
    // Must be the method of the base class: the override here would call choose again, without
    // end.
    super.updateAll();
  }
  protected override get currency(): number {
    return this.coin || super.currency;
  }
  /** What the player's coin buys stands first. */
  private isWanted({ info }: ShopGoods): number {
    return Number(!!this.coin && 'currency' in info && info.currency === this.coin);
  }
  protected override get goods(): readonly ShopGoods[] {
    // toSorted leaves the list of the base class as it is, and being stable keeps the table's
    // order among goods that are equally wanted.
    if (!this.shop?.refreshCost) return super.goods.toSorted((a, b) => this.isWanted(b) - this.isWanted(a));
    const goods = ShopMarketUtil.getShopCellByShopCode(this.shopCode);
    return this.shopCode === ShopCode.TreasureSeeking ? goods.sort((a, b) => orderOf(a) - orderOf(b) || 0) : goods;
  }
  protected override redraw(): void {
    super.redraw();
    const { resetBtn, free_time, shop_list, group_refresh } = this.view;
    const info = ShopMarketUtil.getShopInfoByShopCode(this.shopCode);
    const changes = !!this.shop?.refreshCost;
    resetBtn.visible = changes;
    free_time.visible = changes;
    // without refreshes the goods take their room, too
    shop_list.height = group_refresh.y - shop_list.y + (changes ? -GAP : group_refresh.height);
    // Stops the countdown of the shop shown before, which would otherwise go on in a field that
    // this shop may not use.
    stopCount(free_time);
    if (!changes) return;
    showRefreshCost(this.shopCode, resetBtn, Lang.get('刷新'));
    if (info) showFreeTime(free_time, info.next_free_time);
  }
}
