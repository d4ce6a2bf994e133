/*
 * Holds the two shops whose goods change with a refresh. ChangingShopPanel reads the goods from
 * the player's shop state and leaves buttons, count and countdown to a ShopRefresh, which is
 * brought up to date after each redraw. The subclasses give code and words as fields, so initOptUI
 * must not run before construction is complete.
 */
import type { GTextField } from '#engine/interface/GTextField';
import { ShopCode } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import { type RefreshWords, ShopRefresh } from '#widgets/shops/ShopRefresh';
import { type ShopFields, ShopPanel } from './ShopPanel';

interface Fields extends ShopFields {
  btn_ok: GButton;
  btn_refrsh: GButton;
  free_num: GTextField;
  free_time: GTextField;
}

/** A shop whose goods change with each refresh; some refreshes are free. */
class ChangingShopPanel extends ShopPanel<Fields> {
  private refreshes!: ShopRefresh;
  protected readonly words?: RefreshWords;

  override initOptUI(): void {
    super.initOptUI();
    const { btn_ok: free, btn_refrsh: paid, free_num: used, free_time: time } = this.view;
    const refreshed = (isFree: boolean): void => {
      // A paid refresh brings no animation from here; the skill shop still gets one through
      // comesAnew when its new state arrives.
      if (isFree) this.comeIn();
    };
    // The code is handed over once, so a panel of this kind can't switch to another shop later.
    this.refreshes = new ShopRefresh(this.shopCode, { free, paid, used, time }, refreshed, this.words);
  }
  protected override get goods(): readonly ShopGoods[] {
    return ShopMarketUtil.getShopCellByShopCode(this.shopCode);
  }
  protected override redraw(): void {
    super.redraw();
    // Needs the object made in initOptUI, so nothing may redraw before that.
    this.refreshes.show();
  }
}

export class SkillShopPanel extends ChangingShopPanel {
  protected override shopCode = ShopCode.Skills;
  protected override readonly comesAnew = true;
}
export class SpriteShopPanel extends ChangingShopPanel {
  protected override shopCode = ShopCode.Lucky;
  protected override readonly words = { used: '刷新次数: ', time: '免费刷新' };

  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('shop_top_bg.jpg', 'bg_top');
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    this.keepStill(this.view.shop_list);
  }
}
