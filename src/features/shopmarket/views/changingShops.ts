import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { DateUtil } from '#core/time/DateUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { ShopCode } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { countDown } from '#ui/parts/countDown';
import type { GButton } from '#ui/parts/GButton';
import { type ShopFields, ShopPanel } from './ShopPanel';

interface Fields extends ShopFields {
  btn_ok: GButton;
  btn_refrsh: GButton;
  free_num: GTextField;
  free_time: GTextField;
}

/** A shop whose goods change with each refresh; some are free. */
class ChangingShopPanel extends ShopPanel<Fields> {
  override initOptUI(): void {
    super.initOptUI();
    const { btn_ok, btn_refrsh } = this.view;
    const refreshed = (): void => this.comeIn();
    this.showCost(btn_refrsh);
    btn_ok.onClick(this, () => this.mayRefresh() && GameProxy.shopMarket.refresh(this.shopCode, refreshed));
    btn_refrsh.onClick(this, () => this.mayRefresh() && this.payRefresh(refreshed));
  }
  protected override get goods(): readonly ShopGoods[] {
    return ShopMarketUtil.getShopCellByShopCode(this.shopCode);
  }
  private get bounds(): [free: number, most: number] {
    const [free = 0, most = 0] = (this.shop?.refreshes ?? '').split('#').map(Number);
    return [free, most];
  }
  private mayRefresh(): boolean {
    const info = ShopMarketUtil.getShopInfoByShopCode(this.shopCode);
    const isLeft = !!info && info.refresh_times < this.bounds[1];
    if (info && !isLeft) notices.roll(Lang.get('当前刷新次数已上限'));
    return isLeft;
  }

  protected override redraw(): void {
    super.redraw();
    const { btn_ok, btn_refrsh, free_num, free_time } = this.view;
    const info = ShopMarketUtil.getShopInfoByShopCode(this.shopCode);
    if (!info) return;
    const [free, most] = this.bounds;
    btn_ok.visible = info.refresh_free > 0;
    btn_refrsh.visible = !btn_ok.visible;
    btn_ok.title = `${Lang.get('免费刷新')}(${info.refresh_free}/${free})`;
    free_num.text = `${Lang.get('刷新次数:')}${info.refresh_times}/${most}`;
    const show = (left: number): void => {
      free_time.text = Lang.get('免费刷新:') + DateUtil.formatTime(left);
    };
    timer.clearAll(free_time);
    if (info.refresh_free < free) countDown(free_time, info.next_free_time, show);
    else show(0);
  }
  override onHide(): void {
    timer.clearAll(this.view.free_time);
    super.onHide();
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
    // the red dot of the shops has been looked at
    Dispatcher.event(LocalEventName.initShopMarkInfo);
  }
}
