import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { GTextField } from '#engine/interface/GTextField';
import { ShopCode } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import { ShopRefresh } from '#widgets/shops/ShopRefresh';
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

  override initOptUI(): void {
    super.initOptUI();
    const { btn_ok: free, btn_refrsh: paid, free_num: used, free_time: time } = this.view;
    this.refreshes = new ShopRefresh(this.shopCode, { free, paid, used, time }, () => this.comeIn());
  }
  protected override get goods(): readonly ShopGoods[] {
    return ShopMarketUtil.getShopCellByShopCode(this.shopCode);
  }
  protected override redraw(): void {
    super.redraw();
    this.refreshes.show();
  }
}

export class SkillShopPanel extends ChangingShopPanel {
  protected override shopCode = ShopCode.Skills;
}
export class SpriteShopPanel extends ChangingShopPanel {
  protected override shopCode = ShopCode.Lucky;

  override updateAll(data?: unknown): void {
    super.updateAll(data);
    if (!ShopMarketUtil.isFirst) return;
    ShopMarketUtil.isFirst = false;
    Dispatcher.event(LocalEventName.LuckyShopSeen);
  }
}
