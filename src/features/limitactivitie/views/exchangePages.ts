/*
 * Draws an exchange page and opens the matching shop window, for two activities that differ in
 * type, shop and banner. The goods and the currency come from the ShopSellActiveConfig rows of the
 * shop type and are read in initOptUI; the time left and the amount owned are refreshed by
 * updateAll, the amount also on MoneyUpdate. The shop window gets functions from openShop, through
 * which it reads the bought counts and sends exchanges without knowing which activity it serves.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { ShopSellActiveConfig } from '#rules/shops/ShopConfig';
import type { LimitexChangeView as Fields } from '#ui/fields/LimitActivitie';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { helpOf } from '#ui/views/help';
import { showTimeLeft } from '#widgets/cells/timers';
import { picture } from './picture';

const SHOWN = 4;

/** An activity's exchange: the best goods of its shop, and how much of its currency the player has. */
export class LimitexChangeView extends BaseTabView<Fields> {
  /**
   * The subclass replaces these three, and the rest of the class follows from them. Every branch
   * in openShop tests type, so a third activity would also need its own case there.
   */
  protected readonly type: ActivityType = ActivityType.Exchange;
  protected readonly shopType: number = 1;
  protected readonly banner: string = 'banner_exchange.jpg';

  /** Opens the shop of the present run; the next run may have another id. */
  private openShop(): void {
    const { limitActicitie } = Cache;
    const isHarbour = this.type === ActivityType.Exchange;
    const info = isHarbour ? limitActicitie.timeRedemption : limitActicitie.fireProtectInfo;
    // With || an id of 0 also falls back to the lookup by type, which ?? would let through.
    const activeId = info?.activeId || ActiveTemplateUtil.getActiveIdByType(this.type);
    ViewManager.showView(ModuleType.Shop, PanelType.LimitExchangeShopWindow, {
      shopType: this.shopType,
      activeId,
      eventName: isHarbour ? NetEventName.LimitedTimeRedemptio : NetEventName.FireProtectInfo,
      // Looks in the cache at each call and not in the info found above, so the window sees new
      // counts after an update. Goods without an entry count as bought 0 times.
      bought: (id) =>
        (isHarbour
          ? limitActicitie.timeRedemption?.LimitedTimeRedemptionNum[id]
          : limitActicitie.fireProtectInfo?.FireProtectionNum[id]) ?? 0,
      exchange: (run, id, count) =>
        isHarbour
          ? GameProxy.limitActivitie.redemptionLimitedTimeRedemptionItem(run, id, count)
          : GameProxy.limitActivitie.fireProtectionExchange(run, id, count),
    });
  }
  override initOptUI(): void {
    const { view } = this;
    const rows = ShopSellActiveConfig.getCfgByShopType(this.shopType);
    // Shop types count from 1, pages of the controller from 0.
    view.c_shop.selectedIndex = this.shopType - 1;
    view.exchangeImg.url = picture(this.banner);
    view.btn_goTo.onClick(this, this.openShop);
    const help = helpOf(ModuleType.LimitActivitie, this.tabType);
    if (help) view.descTxt.text = help.text;
    view.reworldList.extData = { isShowpiece: true };
    // The cut is made on shop rows, before they are split into items: a row that sells two items
    // adds two icons, so four rows can give more than four icons.
    view.reworldList.data = rows
      .slice(0, SHOWN)
      .flatMap(({ goods }) => readRewards(goods))
      .map(({ id, count }) => new ItemData(id, count));
    view.itemIcon.url = new ItemData(this.currency).getIconRes();
  }
  private get currency(): number {
    // The first item in the cost of the first row stands for the whole shop. The id is 0 if the
    // shop has no rows or the row has no cost.
    return readRewards(ShopSellActiveConfig.getCfgByShopType(this.shopType)[0]?.cost)[0]?.id ?? 0;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCurrency);
  }
  override updateAll(): void {
    showTimeLeft(this.view.timerText, this.type);
    this.showCurrency();
  }
  private showCurrency(): void {
    this.view.haveCountTxt.text = String(ItemUtil.getItemCount(this.currency));
  }
}
/**
 * Only the settings differ. Field overrides are assigned after the base constructor has finished,
 * so code in that constructor would still see the values for the other activity.
 */
export class LimitFireProtectView extends LimitexChangeView {
  protected override readonly type = ActivityType.FireProtection;
  protected override readonly shopType = 2;
  protected override readonly banner = 'banner_fireProtect.jpg';
}
