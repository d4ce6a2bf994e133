import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopCode } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { HeroShopPanel as HeroFields } from '#ui/fields/ShopMarket';
import { showHelp } from '#ui/views/help';
import { payRefresh, showRefreshCost } from '#widgets/shops/ShopRefresh';
import { ShopPanel } from './ShopPanel';

const HELP_HEIGHT = 200;

/** A shop whose goods never change. */
export class PropertyShopPanel extends ShopPanel {
  protected override shopCode = ShopCode.Items;
}
/** Looks of the warships, as long as the player can use one more of them. */
export class HeroSkinShopPanel extends ShopPanel {
  protected override shopCode = ShopCode.Skins;

  protected override get goods(): readonly ShopGoods[] {
    return super.goods.filter(({ info: { itemId } }) => {
      const { subtype } = new ItemData(itemId);
      return ZhanJianUtil.canUseSkinItem(Cache.zhanjian.info, subtype, ItemUtil.getItemCount(itemId));
    });
  }
}
/** Hero fragments; a refresh resets the limits of all goods. */
export class HeroShopPanel extends ShopPanel<HeroFields> {
  protected override shopCode = ShopCode.Heroes;
  protected override readonly comesAnew = true;

  override initOptUI(): void {
    super.initOptUI();
    showRefreshCost(this.shopCode, this.view.resetBtn, Lang.get('重置'));
    this.view.resetBtn.onClick(this, () => {
      const isUsed = ShopMarketUtil.getShopCellByShopCode(this.shopCode).some(({ info }) => info.bought);
      // else whoever lacks the diamonds is sent for them first, and refused then
      if (isUsed) payRefresh(this.shopCode, () => notices.roll(Lang.get('重置成功')));
      else notices.roll(Lang.get('还没有买过限购商品'));
    });
  }
  override clickDesc(): void {
    showHelp(this.helpCfg, HELP_HEIGHT);
  }
}
