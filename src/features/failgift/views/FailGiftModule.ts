/*
 * Shows the content and price of the pack and puts a question before either answer takes effect.
 * Declining and a completed purchase both end in answer(), while leaving to buy diamonds is
 * handled by the controller. The row is looked up anew at each use, so it follows the current
 * giftId.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type FailureGiftRow, failureGiftTable } from '#core/tables/t_failure_gift';
import { GameProxy } from '#net/GameProxy';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { Main } from '#ui/fields/FailGift';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';

/** Offers a pack for diamonds after a lost battle. It stays open until the player has answered. */
export class FailGiftModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.FailGift, 'Main', ModuleType.FailGift, LayerManager.UI_Message);
    this.isPopup = false;
    this.isShowCloseObj = false;
  }
  private get row(): FailureGiftRow | undefined {
    return failureGiftTable.get(Cache.failGift.giftId);
  }
  override initOptUI(): void {
    const { view } = this;
    view.btn_back.onClick(this, this.decline);
    view.btn_get.onClick(this, this.decline);
    view.btn_buy.onClick(this, this.buy);
  }
  override updateAll(): void {
    const { view, row } = this;
    view.list.data = RewardUtil.parseConsumeToItemDatas(row?.rewards);
    view.c_buy.selectedPage = Cache.failGift.hasBuy ? 'bought' : 'onSale';
    // The price is written as an item string, id#amount, so that the parser yields the diamond's
    // icon. Without a row the amount is 0 and the button's title stays empty.
    const [price] = RewardUtil.parseConsumeToItemDatas(`${MoneyId.diamond}#${row?.price ?? 0}`);
    view.btn_buy.icon = price?.getIconRes() ?? '';
    view.btn_buy.title = String(row?.price ?? '');
    GameProxy.failGift.setIsOpenViewToday();
  }
  private answer(): void {
    // The flag comes first, as the controller doesn't hide a visible offer without it.
    Cache.failGift.touched = true;
    this.close();
  }
  private decline(): void {
    ask(Lang.get('限时礼包每天只会出现一次\n关闭界面后将会消失哦'), () => this.answer());
  }
  private buy(): void {
    const { row } = this;
    if (!row) return;
    if (!MoneyUtil.checkDiamondEnough(row.price)) return;
    ask(Lang.get('确定要花{0}钻石购买礼包吗?', row.price), () => {
      // Checked after the question too, because an earlier purchase may have succeeded while it
      // stood open.
      if (Cache.failGift.hasBuy) return;
      GameProxy.failGift.buyGift(row.id, () => {
        Cache.failGift.hasBuy = true;
        this.answer();
      });
    });
  }
}
