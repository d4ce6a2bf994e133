/*
 * Runs the voyage screen: the task list, the energy bar, and the buttons for refreshing and
 * claiming. Drawing reads the cache, and actions go out through GameProxy, whose answers come back
 * as local events that redraw the parts concerned. Sending heroes takes a detour: the choosing
 * window raises an event, the pressed row slides away, and only then does the request leave. That
 * step relies on `itemIndex` in the cache still naming the pressed row.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { itemTable } from '#core/tables/t_item';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ENERGY, freeRefreshes, refreshPrice, VOUCHER } from '#rules/copies/voyages';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { Main as Fields } from '#ui/fields/Voyage';
import { FLIGHT, ListAnimation } from '#ui/parts/GList';
import { lockWhile } from '#ui/parts/lockWhile';
import { REST, viewChanges } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';

const SHINE = 'UI_sg_ty';
/**
 * The lowest color that makes a refresh ask first: an offered voyage of color 3 is given up
 * without a question, one of color 4 is not.
 */
const PURPLE = 4;
const SLIDE = 600;
const BACK_AFTER = 100;

/** Voyages on which the player sends heroes, for rewards. */
export class VoyageModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.Voyage, PackNameEnum.Voyage);
  }
  override initOptUI(): void {
    this.loadBg('bg.jpg');
    const { view } = this;
    view.list_tasks.animateType = ListAnimation.FlyUp;
    view.loader_voucher.url = URLManager.getIconUrl(itemTable.get(VOUCHER)!.icon);
    // Both buttons run the same method; what a refresh costs is worked out when it is sent, not by
    // which button was pressed.
    for (const button of [view.btn_freeRefresh, view.btn_paidRefresh]) {
      button.pause = REST;
      button.onClick(this, this.refresh);
    }
    view.btn_claimDoneTasks.onClick(this, this.claimAll);
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Voyage, panel);
    view.btn_privilegeTip.onClick(this, open(PanelType.VoyagePrivilegeTipWindow));
    view.btn_buyPrivilege.onClick(this, open(PanelType.VoyagePrivilegeBuyWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.updateEnergy);
    // the pack with the privilege brings vouchers
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.updateRefreshBtn);
    // A refresh changes the offer and the price, so everything is drawn again; the next two events
    // change only the tasks.
    this.addAutoLocalEvent(LocalEventName.VoyageRefreshSuccess, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.VoyageGetSuccess, this, this.updateTasks);
    this.addAutoLocalEvent(LocalEventName.VoyageRemoveItem, this, this.updateTasks);
    this.addAutoLocalEvent(LocalEventName.VoyageComleteTask, this, this.slideOut);
  }
  override updateAll(): void {
    this.updateTasks();
    this.updateEnergy();
    this.updateRefreshBtn();
    this.view.list_tasks.doAnimateShow();
    // prices come under the finger later than the screen
    timer.once(FLIGHT, this, () => viewChanges(this.view.list_tasks));
    for (const button of [this.view.btn_privilegeTip, this.view.btn_buyPrivilege]) {
      // The old effect is removed first, so that repeated updates don't pile up several on one
      // button.
      this.ui3dEffect.removeEffect3d(SHINE, button);
      this.ui3dEffect.addEffect3d(SHINE, button);
    }
  }
  override onHide(): void {
    this.view.list_tasks.data = [];
    super.onHide();
  }
  /** The lesson points at the easiest voyage: beginners have no heroes for the best ones, which come first. */
  override guideTarget(): number | null | undefined {
    const tasks = Cache.voyage.getShowTasks();
    // Offered voyages stand between finished and running ones, best first, so the last offered one
    // has the lowest color. In [done, color 5, color 2, running] that is place 2. The result is
    // null if there are tasks but none on offer, and undefined if there are no tasks.
    const place = tasks.findLastIndex(({ isGeted }) => !isGeted);
    return place >= 0 ? place : tasks.length ? null : undefined;
  }
  protected override goBack(): void {
    Dispatcher.event(LocalEventName.EnterHandUp);
  }

  private updateTasks(): void {
    const tasks = Cache.voyage.getShowTasks();
    this.view.list_tasks.data = tasks;
    this.view.c_hasTask.selectedPage = tasks.length ? 'tasks' : 'empty';
  }
  private updateEnergy(): void {
    const { bar_starShipEnergy } = this.view;
    bar_starShipEnergy.max = Cache.voyage.maxEnergy;
    bar_starShipEnergy.value = ItemUtil.getItemCount(ENERGY);
  }
  private get isFree(): boolean {
    // Before any info has come, the refreshes of the day count as 0.
    return (Cache.voyage.xingHangInfo?.todayRefresh ?? 0) < freeRefreshes();
  }
  private updateRefreshBtn(): void {
    const { c_refresh, txt_voucherCount, btn_paidRefresh } = this.view;
    const vouchers = ItemUtil.getItemCount(VOUCHER);
    c_refresh.selectedPage = this.isFree ? 'free' : 'paid';
    txt_voucherCount.text = String(vouchers);
    btn_paidRefresh.icon = URLManager.getIconUrl(itemTable.get(VOUCHER)!.icon);
    // Without vouchers the button shows diamonds and the price; with at least one it shows the
    // voucher and no number.
    if (!vouchers) btn_paidRefresh.icon = URLManager.getIconUrl(MoneyId.diamond);
    btn_paidRefresh.title = `${vouchers ? '' : refreshPrice()}${Lang.get('刷新')}`;
  }

  /** Asks for new voyages; if good ones would be lost, the player is asked first. */
  private refresh(): void {
    // Voyages that have begun don't count here, since they are no longer on offer.
    if (!Cache.voyage.getShowTasks().some(({ isGeted, color }) => !isGeted && color >= PURPLE)) {
      this.sendRefresh();
      return;
    }
    ask(Lang.get('有紫色及以上的星际探索任务未领取，是否继续刷新？'), () => this.sendRefresh());
  }
  private sendRefresh(): void {
    // A free refresh or a voucher skips the diamond check, so a player without diamonds can still
    // refresh.
    const costsNothing = this.isFree || ItemUtil.getItemCount(VOUCHER) > 0;
    if (costsNothing || MoneyUtil.checkDiamondEnough(refreshPrice())) GameProxy.voyage.refresh();
  }
  private claimAll(): void {
    const done = Cache.voyage.getShowTasks().filter(({ isDone }) => isDone);
    // The shown order follows quality, so the places can come as 2, 0, 1; they are sent as 0, 1,
    // 2.
    const indexes = done.map(({ index }) => index).sort((a, b) => a - b);
    if (indexes.length) lockWhile(this.view.list_tasks, () => GameProxy.voyage.completeTask(indexes));
    else notices.roll(Lang.get('当前没有可完成的任务!'));
  }
  /** The row slides out, then the heroes are sent. */
  private slideOut(index: number, roleIds: number[]): void {
    const { list_tasks } = this.view;
    const { itemIndex, xingHangInfo } = Cache.voyage;
    // The id is kept because the place may change during the slide. If voyage 13 is third in [11,
    // 12, 13] and 11 leaves, its place is 1 and no longer 2.
    const id = xingHangInfo!.refreshMission[index]!;
    const row = list_tasks.getChildAt(itemIndex)!;
    // Rows with an even number leave to the left, those with an odd one to the right, by their own
    // width.
    Tween.to(row, { x: itemIndex % 2 ? row.width : -row.width }, SLIDE, 'linear', () => {
      // another voyage may have left the list meanwhile, or new ones have replaced them all
      const place = Cache.voyage.getIndex(id, false);
      // A place of -1 means that the voyage is no longer on offer, so nothing is sent, but the row
      // still comes back.
      if (place >= 0) GameProxy.voyage.getTask(place, roleIds);
      // Without this the row would stay outside the list. The short wait gives the list time to
      // change before the row returns.
      timer.once(BACK_AFTER, this, () => {
        row.x = 0;
      });
    });
  }
}
