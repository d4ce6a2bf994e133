/*
 * Draws the window of a limited sale, with the packs on offer and a clock that runs to the next
 * change. The work is done in updateAll: it marks the offer as seen, stops with a notice if data
 * is missing or the sale is over, and otherwise fills the list and starts the countdown. When the
 * countdown ends before the sale does, updateAll runs again and brings in the next packs. The
 * cells take their bought counts from the cache and are redrawn when the newServerLimitBuy event
 * arrives.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { LimitBuyRow } from '#core/tables/t_limit_buy';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { isRunning } from '#rules/activities/ActiveTemplateCache';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { changesAt, packsAt } from '#rules/recharge/limitBuy';
import { YUAN } from '#rules/recharge/PayType';
import type { NewServerLimitBuyCell as CellFields, Main } from '#ui/fields/NewServerLimitBuy';
import { countDown } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { rest } from '#ui/parts/lockWhile';
import { BaseWindow } from '#ui/views/BaseWindow';
import { closesWhenOver } from '#widgets/closesWhenOver';

export class NewServerLimitBuyCell extends ListRenderer<LimitBuyRow, CellFields> {
  override initOptUI(): void {
    const { btn_ok } = this.view;
    btn_ok.onClick(this, () => GameProxy.newServerLimitBuy.buyLimitGift(this.getData()!.id));
    // however long somebody goes on tapping, he buys once
    btn_ok.on('click', this, () => rest(btn_ok, btn_ok.clickDelay));
  }
  override setData(row: LimitBuyRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const bought = Cache.newServerLimitBuy.boughtOf(row);
    // A count above the limit is sold out as well, not only one that equals it. The button's state
    // and its text both follow from this value.
    const isSoldOut = bought >= row.limit;
    view.bgImage.url = URLManager.getImgUrl('itemBg.png', PackNameEnum.NewServerLimitBuy);
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.giftTitle.text = row.title;
    view.giftIntro.text = row.intro;
    view.oldPrice.text = row.oldPrice / YUAN + Lang.get('元');
    view.limit.text = Lang.get('限购：{0}/{1}', bought, row.limit);
    view.btn_ok.enabled = !isSoldOut;
    // The price is stored in the same small unit as the old price, so both are divided by YUAN
    // before they are shown.
    view.btn_ok.title = isSoldOut ? Lang.get('已售完') : Lang.get('{0}元领取', row.price / YUAN);
  }
}

/** The packs that are sold now, with the time until they end. */
export class NewServerLimitBuyModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.NewServerLimitBuy, 'Main', ModuleType.NewServerLimitBuy);
  }
  override initOptUI(): void {
    this.loadBg('viewBg.png', 'bgImage');
    this.view.closeBtn.onClick(this, this.close);
  }
  override addListenerOnShow(): void {
    closesWhenOver(this);
    this.addAutoNetEvent(NetEventName.newServerLimitBuy, this, () => this.view.itemList.redraw());
  }
  override updateAll(): void {
    const { view } = this;
    const run = Cache.activeTemplate.getActivityInfoByType(ActivityType.LimitBuy);
    // This comes before the checks, so a visit that ends in one of the notices below counts as
    // seen too.
    Cache.newServerLimitBuy.markSeen();
    // Without the server's data boughtOf answers 0 for each pack, and packs already bought would
    // look unsold. The list is therefore not filled before the data is there.
    if (!Cache.newServerLimitBuy.newServerLimitBuyInfo) {
      notices.roll(Lang.get('服务器未推送该活动奖励领取信息！'));
      return;
    }
    if (!run) {
      const id = ActiveTemplateConfig.getIdBy(ActivityType.LimitBuy);
      notices.roll(Lang.get('未找到相关活动id:') + id + Lang.get('的开启关闭时间数据！'));
      return;
    }
    // the server announces the end a moment later, so the end is checked here
    if (!isRunning(run)) {
      notices.roll(Lang.get('该活动已结束！'));
      // Closing waits until updateAll has returned, so the window isn't taken down in the middle
      // of its own update.
      timer.callLater(this, this.close);
      return;
    }
    // One reading of the clock serves both packsAt and changesAt. With two readings, the packs
    // could belong to one period and the countdown to the next.
    const now = ClockManager.inst.nowMillisecond;
    // an activity without an end has no last day
    const end = run.endDt || Number.POSITIVE_INFINITY;
    view.itemList.data = packsAt(end, now);
    view.time.visible = !!run.endDt;
    // Without an end the clock stays hidden, and no countdown is started.
    if (!run.endDt) return;
    const change = changesAt(end, now);
    const tell = (): void => {
      // A tick that comes 300 ms late would give -300, which rounds down to -1 second, so the time
      // left stops at 0. With 1999 ms left the clock shows 1 second.
      const left = Math.max(0, change - ClockManager.inst.nowMillisecond);
      view.time.text = DateUtil.formatTime(Math.floor(left / 1000));
    };
    // If the change comes before the end of the sale, updateAll picks the packs of the new period
    // and starts the next countdown. If the change is the end itself, nothing is drawn again.
    countDown(view.time, change, tell, () => {
      // the last packs end with the window
      if (change < end) this.updateAll();
    });
  }
}
