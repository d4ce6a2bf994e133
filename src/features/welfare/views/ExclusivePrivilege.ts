/*
 * Offers a subscription in two terms and shows how long the current one still runs. Each button is
 * tied to its term once, at setup; everything that depends on the subscription is redrawn from the
 * cache on opening and on each push of its info. The countdown is the one thing that runs on
 * between redraws, so a redraw has to stop it first.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { exclusivePrivilegeTable } from '#core/tables/t_exclusive_privilege';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { ExclusivePrivilege as Fields } from '#ui/fields/Welfare';
import { countDown, stopCount } from '#ui/parts/countDown';
import type { GButton } from '#ui/parts/GButton';
import { BaseTabView } from '#ui/views/BaseTabView';

const termOf = (term: number) => RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.ExclusivePrivilege, term);

/** The subscription, for a month or a quarter. */
export class ExclusivePrivilege extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { btn_month, btn_jidu } = this.view;
    this.loadBg('ExclusivePrivilegeBg.jpg');
    this.loadBg('ExclusivePrivilegeHero.png', 'loader_hero', PackNameEnum.Welfare);
    this.offer(btn_month, 1, '月订阅');
    this.offer(btn_jidu, 2, '季度订阅');
  }
  /**
   * The term number links the button to its recharge entry and is also sent as productId: 1 for
   * the month, 2 for the quarter. Without an entry the button shows a price of 0.
   */
  private offer(button: GButton, term: number, name: string): void {
    button.title = `￥${(termOf(term)?.price ?? 0) / YUAN}\n${Lang.get(name)}`;
    // The entry is looked up again at the press, so the payment doesn't depend on what was found
    // when the title was made.
    button.onClick(this, () =>
      GameProxy.recharge.recharge(termOf(term), {
        payType: PayType.ExclusivePrivilege,
        payParams: { productId: term },
      }),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ExclusivePrivilegeInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { exclusivePrivilegeInfo, isSubscribed } = Cache.welfare;
    // The picture comes from the first reward of row 1, whichever term was bought.
    view.baseItem.itemData = RewardUtil.parseConsumeToItemDatas(exclusivePrivilegeTable.get(1)?.rewards)[0];
    view.c_hasBuy.selectedPage = isSubscribed ? 'subscribed' : 'notSubscribed';
    // This must stand before the early return, or a countdown from an earlier redraw would go on
    // writing to the text after the subscription has ended.
    stopCount(view.txt_time);
    if (!isSubscribed) return;
    // The field second is multiplied by a day, so it counts days from startClock: 30 puts the end
    // thirty days after it. The info is read without a check, which relies on isSubscribed being
    // true only when it is there.
    countDown(
      view.txt_time,
      ClockManager.inst.startClock + exclusivePrivilegeInfo!.second * Milliseconds.day,
      (left) => {
        view.txt_time.text = Lang.get('订阅倒计时：') + DateUtil.formatTime3(left);
      },
    );
  }
}
