import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { HeroShopPanel as HeroFields } from '#ui/fields/ShopMarket';
import { payRefresh, showRefreshCost } from '#widgets/shops/ShopRefresh';
import { ShopPanel } from './ShopPanel';

/** A shop whose goods never change. */
export class PropertyShopPanel extends ShopPanel {
  protected override shopCode = ShopCode.Items;
}
export class HeroSkinShopPanel extends ShopPanel {
  protected override shopCode = ShopCode.Skins;
}
/** Hero fragments; a refresh resets the limits of all goods. */
export class HeroShopPanel extends ShopPanel<HeroFields> {
  protected override shopCode = ShopCode.Heroes;

  override initOptUI(): void {
    super.initOptUI();
    showRefreshCost(this.shopCode, this.view.resetBtn, Lang.get('重置'));
    this.view.resetBtn.onClick(this, () => {
      const isFresh = ShopConfig.getSellsByCode(this.shopCode).every(
        (row) => ShopMarketUtil.getLeft(row) === row.limit,
      );
      if (isFresh) notices.roll(Lang.get('限购次数都还在，不用重置'));
      else payRefresh(this.shopCode, () => notices.roll(Lang.get('重置成功')));
    });
  }
}
