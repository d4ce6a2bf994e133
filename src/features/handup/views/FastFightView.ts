/*
 * Offers quick battles and starts them, without cost while one is free and otherwise for diamonds
 * after a question. `updateAll` turns the counts in the cache into one of three states, which
 * choose the button's title and icon, and it runs again when the count changes while the window is
 * open. `fight` reads the cache anew and not the drawn state, so a press acts on the counts of
 * that moment. A loop of one second keeps the bonus countdown going until the bonus ends or the
 * window hides.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Seconds } from '#core/time/units';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { QUICK_PRIVILEGE } from '#rules/campaign/quickBattles';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { FastFight as Fields, FastFightItem as ItemFields } from '#ui/fields/FastFight';
import { guide } from '#ui/hooks/guide';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';

/**
 * The numbers are used as page index of the `buy` controller and as index into the titles in
 * `updateAll`, so their order has to match both.
 */
enum Buy {
  Free,
  Diamonds,
  None,
}

export class FastFightItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
  }
}

/** Quick battles: each brings the income of two hours at once. */
export class FastFightView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.FastFight, 'FastFight');
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.view.list_rates.animateType = ListAnimation.ScaleIn;
    this.view.btn_fight.onClick(this, this.fight);
    this.view.btn_help.onClick(this, () => openHelp(ModuleType.Handup, PanelType.FastFight));
    this.view.btn_buyPrivilege.onClick(this, () => {
      ViewManager.showView(ModuleType.Recharge, PanelType.RechargePrivilegeShopView);
      this.close();
    });
  }
  override onShow(data?: unknown): void {
    // Records whether a tutorial was running at the moment of opening, before the base class goes
    // on with showing the window.
    Cache.handup.isToGuide = guide.isRunning();
    super.onShow(data);
    this.addAutoNetEvent(NetEventName.HandupQuickCount, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { handup } = Cache;
    const { isFreeQuickHandup, isCanQuickHandup, leftQuickHandupCount, quickDiamond, tcheckpoint } = handup;
    // A free battle comes before a paid one, so diamonds are offered only when nothing is free.
    const buy = isFreeQuickHandup ? Buy.Free : isCanQuickHandup ? Buy.Diamonds : Buy.None;
    view.buy.selectedIndex = buy;
    const start = Lang.get('快速作战');
    const isPrivileged = Cache.recharge.getPrivilege(QUICK_PRIVILEGE);
    // Nobody is promised more battles who already has the privilege for them; others get a title
    // that invites them to press.
    const end = Lang.get(isPrivileged ? '今日次数已用完' : '更多挑战次数');
    // Picked by the number of the state: at a price of 50, `Buy.Diamonds` is 1 and gives the price
    // followed by the name of the action.
    view.btn_fight.title = [start, `${quickDiamond} ${start}`, end][buy]!;
    view.btn_fight.icon = buy === Buy.Diamonds ? new ItemData(MoneyId.diamond).getIconRes() : '';
    // A remainder below zero is shown as 0.
    view.txt_left.text =
      buy === Buy.Free ? Lang.get('本次免费') : Lang.get('今日剩余:{0}次', Math.max(0, leftQuickHandupCount));
    view.txt_chapterCheckpoint.text = `${Lang.get('作战地点：')}${tcheckpoint?.chapter}-${tcheckpoint?.checkpoint}`;
    // The setting is in minutes and the formatter gets seconds: 120 minutes become 7200.
    const seconds = ConstConfig.getValue('QuickFinishHangup') * Seconds.minute;
    view.txt_duration.text = `${Lang.get('搜寻时长：')}${DateUtil.formatTime4(seconds)}`;
    const active = isPrivileged
      ? `<font color='${Color.LightGreen}'>${Lang.get('(已激活)')}</font>`
      : `<font color='${Color.Color_16}'>${Lang.get('(未激活)')}</font>`;
    const { havePrivilegeQuickHandupFreeCount: free, havePrivilegeQuickHandupBuyCount: bought } = handup;
    view.txt_privilege.text = Lang.get('激活快速作战特权：\n每天免费{0}次，额外购买{1}次{2}', free, bought, active);
    view.btn_buyPrivilege.visible = !isPrivileged;
    // The loop is set before the direct call, which fills in the time at once and clears the loop
    // again if no bonus is running. The other way round, the loop would tick once more for
    // nothing.
    timer.loop(1000, this, this.showBonus);
    this.showBonus();
    view.list_rates.data = [...handup.handupRewards, ...handup.dropRewards];
    view.list_rates.doAnimateShow();
  }

  /**
   * Gives `undefined` while a battle is free and `null` when none is, so a caller has to tell the
   * two apart.
   */
  override guideTarget(): null | undefined {
    return Cache.handup.isFreeQuickHandup ? undefined : null;
  }
  private fight(): void {
    const { isFreeQuickHandup, isCanQuickHandup, quickDiamond } = Cache.handup;
    // This test comes before the free case, so a free battle, too, needs `isCanQuickHandup` to be
    // true.
    if (!isCanQuickHandup) {
      notices.roll(Lang.get('你今天的挑战次数已经用完'));
      // With the privilege the notice is all there is; without it the player is also shown how to
      // get more battles, as the button's title promised.
      if (!Cache.recharge.getPrivilege(QUICK_PRIVILEGE))
        ViewManager.showView(ModuleType.Handup, PanelType.FastFightTipView);
      return;
    }
    // Shared by the free and the paid way. The window closes right after the request is sent and
    // does not wait for the answer.
    const start = (): void => {
      GameProxy.handup.quickFinishHandup();
      this.close();
    };
    const again = (): void => ViewManager.showView(ModuleType.Handup, PanelType.FastFight);
    // For a paid battle the diamonds are checked first, with `again` handed over as the way back
    // to this window. The question about the price follows only if there are enough, and `start`
    // runs on consent.
    if (isFreeQuickHandup) start();
    else if (MoneyUtil.checkDiamondEnough(quickDiamond, true, again))
      ask(Lang.get('本次快速作战花费{0}钻石', quickDiamond), start);
  }
  /** Shows the time left of temporary income bonuses. */
  private showBonus(): void {
    const seconds = (Cache.handup.bufferEndTime - ClockManager.inst.nowMillisecond) / 1000;
    const { btn_bonusBuff } = this.view;
    btn_bonusBuff.visible = seconds > 0;
    // Rounded up, so that the last moment does not read as zero while the button is still visible:
    // 1500 milliseconds left show as 2 seconds.
    if (seconds > 0) btn_bonusBuff.title = DateUtil.formatTime(Math.ceil(seconds));
    else timer.clear(this, this.showBonus);
  }
  override onHide(): void {
    // `showBonus` ends the loop only when the bonus runs out; without this line it would go on
    // working for a hidden window until then.
    timer.clear(this, this.showBonus);
    super.onHide();
  }
}
