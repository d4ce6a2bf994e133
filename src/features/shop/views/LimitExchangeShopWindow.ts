/*
 * Draws the goods of an activity's shop and opens the buy window for the one that is pressed. The
 * window gets an ExchangeShop, looks up the activity's run and keeps the shop only while there is
 * one. Every redraw reads the rows, the currency and the balance again, and hands the shop to the
 * cells through the list. The cells ask that shop how much was bought, so they hold no counts
 * themselves.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ShopSellActiveRow } from '#core/tables/t_shop_sell_active';
import { DateUtil } from '#core/time/DateUtil';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';
import { ShopSellActiveConfig } from '#rules/shops/ShopConfig';
import type { LimitExchangeShopCell as CellFields, LimitExchangeShopWindow as Fields } from '#ui/fields/Shop';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { ExchangeShop } from '../ExchangeShop';

export class LimitExchangeShopCell extends ListRenderer<ShopSellActiveRow, CellFields> {
  private shop?: ExchangeShop;

  override initOptUI(): void {
    this.view.clickBg.on('click', this, this.open);
  }
  /**
   * The shop arrives as the last parameter, from the list's extData. It is untyped there, hence
   * the cast.
   */
  override setData(row: ShopSellActiveRow, _index = 0, _length = 0, shop?: unknown): void {
    super.setData(row);
    this.shop = shop as ExchangeShop;
    const { view } = this;
    // Only the first entry of the goods and of the cost is used; both must be present.
    const [goods] = readRewards(row.goods);
    const [cost] = readRewards(row.cost);
    const item = new ItemData(goods!.id, goods!.count);
    view.shopCodeBg.url = URLManager.getImgUrl('1_1.png', PackNameEnum.Shop);
    view.baseItem.itemData = item;
    view.nameTxt.text = item.getName(false, true);
    view.money.text = String(cost!.count);
    view.moneyImg.url = new ItemData(cost!.id).getIconRes();
    const bought = this.shop.bought(row.id);
    view.limitCount.text = Lang.get('限购:{0}/{1}', bought, row.limit);
    // With a limit of 5 the sold-out mark appears at 5 bought, and the text then reads 5/5.
    view.lableGroup.visible = bought >= row.limit;
  }
  private open(): void {
    const { id, limit } = this.getData()!;
    // Worked out at the press, so it uses the current count: limit 5 with 2 bought lets the buy
    // window offer 3.
    const max = limit - this.shop!.bought(id);
    if (max <= 0) notices.roll(Lang.get('已售完！'));
    else
      ViewManager.showView(ModuleType.Shop, PanelType.LimitExchangeBuyWindow, { shop: this.shop!, goodsId: id, max });
  }
}

/** Sells goods for the currency of an activity while it runs. */
export class LimitExchangeShopWindow extends BaseTabView<Fields> {
  private shop?: ExchangeShop;
  /**
   * Item id of the money that the goods cost; 0 means that there is none to show.
   */
  private currency = 0;

  override initOptUI(): void {
    this.view.shopCodeList.animateType = ListAnimation.FadeIn;
    this.view.addBtn.onClick(this, () => showSources(this.currency));
  }
  /**
   * Can run again with another shop or with none, so the old countdown is stopped and the goods
   * are redrawn before the early return. Without a run this empties the list and the balance and
   * shows a time of zero.
   */
  override updateAll(shop?: ExchangeShop | null): void {
    const { view } = this;
    const run = shop?.activeId ? Cache.activeTemplate.getActivityInfo(shop.activeId) : undefined;
    stopCount(view.timeTxt);
    this.shop = run && shop ? shop : undefined;
    this.redraw();
    if (!run || !shop) {
      view.timeTxt.text = DateUtil.formatTime(0);
      notices.roll(Lang.get('活动未开启'));
      return;
    }
    // The event differs from shop to shop, so it can be bound only here, where the shop is known.
    this.addAutoNetEvent(shop.eventName, this, this.redraw);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.redraw);
    countDown(view.timeTxt, run.endDt, (left) => {
      view.timeTxt.text = DateUtil.formatTime(left);
    });
    view.shopCodeList.doAnimateShow();
  }
  private redraw(): void {
    const { view, shop } = this;
    const rows = shop ? ShopSellActiveConfig.getCfgByShopType(shop.shopType ?? 1) : [];
    // Set before the rows, since the cells need the shop as soon as they are filled.
    view.shopCodeList.extData = shop;
    view.shopCodeList.data = rows;
    // The first row decides for the whole shop, so its goods are expected to share one currency.
    this.currency = readRewards(rows[0]?.cost)[0]?.id ?? 0;
    view.moneyImg.url = this.currency ? new ItemData(this.currency).getIconRes() : '';
    view.moneyTxt.text = this.currency ? String(ItemUtil.getItemCount(this.currency)) : '';
  }
}
