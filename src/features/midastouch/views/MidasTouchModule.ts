/*
 * Lists the exchanges as cells and carries one out at a tap. A cell works out its look anew at
 * each draw from the cache, the config table and the player's data, so the window redraws the
 * whole list when one of these changes. A tap compares the diamonds with the price, sends the
 * request and plays an effect after the answer. Meanwhile a countdown runs to the next renewal; it
 * starts when the window is filled and has to be stopped when it hides.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { stoneChangeGlodTable } from '#core/tables/t_stone_change_glod';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { coinsOf, EXCHANGES, RENEWALS } from '#rules/welfare/midasTouch';
import type { MidasTouchCell as CellFields, Main } from '#ui/fields/MidasTouch';
import { countDown, stopCount } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { REST } from '#ui/parts/secondTap';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { offerDiamonds } from '#widgets/tellShort';

const SHOWER = { name: 'UI_ysqs_01', time: 2000, y: 450 };

export class MidasTouchCell extends ListRenderer<number, CellFields> {
  override initOptUI(): void {
    const { fc_btn_get } = this.view;
    // the coins show a moment after the answer: a tap that was meant to hurry them would buy more
    fc_btn_get.pause = REST;
    fc_btn_get.onClick(this, this.take);
  }
  override setData(type: number): void {
    super.setData(type);
    const row = stoneChangeGlodTable.get(type);
    if (!row) return;
    const { view } = this;
    // Kept at 0 or above: if 3 exchanges were used and only 2 are permitted now, the cell shows 0,
    // not -1.
    const left = Math.max(0, Cache.midasTouch.getMidasTouchTimes(type) - Cache.midasTouch.getUsedTimes(type));
    const chest = left ? 'baoXiang' : 'baoXiangOpen';
    view.bgImg.url = URLManager.getImgUrl(`bg${type}.png`, PackNameEnum.MidasTouch);
    view.titleImg.url = URLManager.getImgUrl(`titleImg${type}.png`, PackNameEnum.MidasTouch);
    view.baoXiangImg.url = URLManager.getImgUrl(`${chest}${type}.png`, PackNameEnum.MidasTouch);
    view.refreshTime.text = HtmlUtil.color(`${type}.0`, Color.LightGreen) + Lang.get('小时收益');
    view.coinTxt.text = String(coinsOf(type, Cache.handup.id, Cache.role.vipLevel));
    view.haveTimes.text = Lang.get('剩余:') + left;
    view.fc_btn_get.visible = left > 0;
    view.getImg.visible = !left;
    // A price of 0 shows the free caption, any other price the group with the cost.
    view.fc_btn_get.freeTxt.visible = !row.price;
    view.fc_btn_get.costGrop.visible = !!row.price;
    view.fc_btn_get.huoQuTxt.text = row.price + Lang.get('获取');
  }
  private take(): void {
    const type = this.getData()!;
    // A free exchange gets through even without diamonds, since 0 isn't less than a price of 0.
    if (Cache.role.money.diamond < stoneChangeGlodTable.get(type)!.price) {
      offerDiamonds();
      return;
    }
    // The effect belongs to the list, not to the cell; if the cell has no list when the answer
    // arrives, it is skipped.
    GameProxy.midasTouch.takeDianShiCoin(type, () =>
      this.benloneList?.ui3dEffect.addEffect3d2(SHOWER.name, this.view.cnt, this, SHOWER.time, 0, SHOWER.y),
    );
  }
}

/** Gives the campaign's coins of some hours at once, for diamonds or for free. */
export class MidasTouchModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.MidasTouch, 'Main', ModuleType.MidasTouch);
  }
  override initOptUI(): void {
    this.loadBg('midasTouchBg.png', 'bgImg');
    this.view.btn_desc.onClick(this, () => openHelp(ModuleType.MidasTouch));
  }
  override addListenerOnShow(): void {
    const redraw = (): void => this.view.typeList.redraw();
    const { DianShiCoinData, HandupInfoUpdate, PlayerVipUpdate, ExclusivePrivilegeInfo } = NetEventName;
    // Together these cover what a cell reads: the used times, the handup id and VIP level behind
    // the coins, and the privilege behind the permitted times.
    for (const event of [DianShiCoinData, HandupInfoUpdate, PlayerVipUpdate, ExclusivePrivilegeInfo])
      this.addAutoNetEvent(event, this, redraw);
  }
  override updateAll(): void {
    this.view.typeList.data = EXCHANGES;
    this.countToRenewal();
  }
  /**
   * Calls itself at the end of each count, so a window that stays open goes on to the following
   * renewal.
   */
  private countToRenewal(): void {
    const { timeTxt } = this.view;
    const { inst } = ClockManager;
    const now = inst.nowMillisecond;
    // Finds the first renewal still ahead, which needs RENEWALS in rising order. With hours 12 and
    // 24, for example, 13:00 skips 12 and takes 24, the coming midnight. The last hour has to be
    // at least 24, or late in the day nothing would be found. A renewal at exactly this moment
    // counts as past, so the restart doesn't pick the same one again.
    const next = RENEWALS.map((hour) => inst.getDayStart(now) + hour * Milliseconds.hour).find((time) => time > now)!;
    countDown(
      timeTxt,
      next,
      (left) => {
        timeTxt.text = DateUtil.formatTime(left);
      },
      () => this.countToRenewal(),
    );
  }
  override onHide(): void {
    // Without this the count would run on, and restart itself, behind a hidden window.
    stopCount(this.view.timeTxt);
    super.onHide();
  }
}
