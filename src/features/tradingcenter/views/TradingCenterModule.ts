/*
 * Shows the market's orders by race, or the player's own, and leads from an order to the window
 * that handles it. The full set is kept in orders; list events replace it, and add and remove
 * events change it by id. Tabs and events go through showOrders, which filters the set and passes
 * the result to list, while a search passes its own matches to list directly. When the market is
 * closed, the set is emptied and the next trading days are shown. A change of day runs the same
 * update again and, if the market is then closed, hides windows used for trading.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMarketOperInfo, SMarketPlaceInfo, SMarketPlaceInfos } from '#protocol/market';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { Main as Fields } from '#ui/fields/TradingCenter';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';

const PAUSE = 5;
/**
 * The index of a tab is its race number, which lets selectedIndex be used as the race; 0 is the
 * tab for all.
 */
const RACES = [0, 1, 2, 3, 4, 5];
/**
 * Both parts are needed to open a shared order; with one missing the list is requested from the
 * server.
 */
export interface FromChat {
  tradeInfo?: SMarketPlaceInfo;
  tradeList?: SMarketPlaceInfos;
}
const isOwn = ({ entity }: SMarketPlaceInfo): boolean => EntityUtils.isMySelf(entity.entityId);
/**
 * 0 also means that the hero isn't in the table, and such orders are kept out of the list.
 */
const raceOf = ({ sellHero }: SMarketPlaceInfo): number => HeroConfig.getById(sellHero)?.phyle ?? 0;

/** All orders of the market, and the player's own. */
export class TradingCenterModule extends BaseWindow<Fields> {
  private orders: SMarketPlaceInfo[] = [];
  /** Seconds until the list can be refreshed again. */
  private curSurplusTime = 0;

  constructor() {
    super(PackNameEnum.TradingCenter, 'Main', ModuleType.TradingCenter);
  }
  override initOptUI(): void {
    const { view } = this;
    view.topTabBtnList.data = ['交换市场', '我要发布'].map((text) => ({ text: Lang.get(text) }));
    view.leftTabBtnList.data = RACES;
    view.topTabBtnList.on('clickItem', this, () => {
      view.c_state.selectedIndex = view.topTabBtnList.selectedIndex;
      view.leftTabBtnList.selectedIndex = 0;
    });
    view.leftTabBtnList.on('clickItem', this, this.showOrders);
    view.heroList.on('clickItem', this, () => this.showTrade(view.heroList.selectedData as SMarketPlaceInfo));
    view.btn_desc.onClick(this, () => openHelp(ModuleType.TradingCenter));
    view.serchBtn.onClick(this, this.search);
    view.refreshBtn.onClick(this, this.refreshList);
    view.issueBtn.onClick(this, () =>
      ViewManager.showView(ModuleType.TradingCenter, PanelType.TradingCenterIssueWindow, null),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.GetTradingCenterListSucc, this, this.onTradeList);
    this.addAutoLocalEvent(LocalEventName.TradingCenterAddTrade, this, this.addTrade);
    this.addAutoLocalEvent(LocalEventName.TradingCenterDelTrade, this, this.delTrade);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.onNewDay);
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, this.updateTxt);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateTxt);
  }
  override updateAll(shared?: FromChat | null): void {
    const { view } = this;
    const isOpen = Cache.tradingCenter.isOpen();
    view.topTabBtnList.selectedIndex = 0;
    view.c_isOpen.selectedPage = isOpen ? 'yes' : 'no';
    if (!isOpen) this.orders = [];
    else if (shared?.tradeInfo && shared.tradeList) {
      this.onTradeList(shared.tradeList);
      this.showTrade(shared.tradeInfo);
    } else GameProxy.tradingCenter.getTradeList();
    this.updateTxt();
    this.showOrders();
  }

  private updateTxt(): void {
    const { rechargeTxt, empty_tip } = this.view;
    rechargeTxt.text = Cache.recharge.sRechargeInfo?.weekRecharge
      ? Lang.get('每周仅限交易{0}次', StringUtil.getChineseNum(Cache.tradingCenter.maxTradeNum))
      : Lang.get('本周充值任意额度后才可进行交换');
    empty_tip.text = Cache.tradingCenter.isOpen() ? Lang.get('暂无订单') : nextWeekend();
  }
  private onNewDay(): void {
    // With no shared data this requests a fresh list while the market is open and empties the list
    // once it is closed.
    this.updateAll();
    if (Cache.tradingCenter.isOpen()) return;
    notices.roll(Lang.get('交换市场已关闭'));
    const { TradingCenterChooseHeroWindow, TradingCenterIssueWindow, TradingCenterExchangeWindow } = PanelType;
    for (const panel of [TradingCenterChooseHeroWindow, TradingCenterIssueWindow, TradingCenterExchangeWindow])
      ViewManager.hideView(ModuleType.TradingCenter, panel);
  }

  // ---- orders

  private onTradeList({ infos }: SMarketPlaceInfos): void {
    // Orders with unknown heroes are logged here and then dropped below, because raceOf gives 0
    // for them.
    for (const { id, sellHero } of infos)
      if (!HeroConfig.getById(sellHero)) Framework.logError('交易中心未找到英雄，heroId：', sellHero, '订单id：', id);
    this.orders = infos.filter(raceOf);
    this.showOrders();
  }
  private addTrade(order: SMarketPlaceInfo): void {
    if (!raceOf(order)) return;
    // An order that is announced again moves to the end instead of appearing twice.
    this.orders = [...this.orders.filter(({ id }) => id !== order.id), order];
    this.showOrders();
  }
  private delTrade({ info }: SMarketOperInfo): void {
    this.orders = this.orders.filter(({ id }) => id !== info.id);
    this.showOrders();
  }
  private showOrders(): void {
    const { leftTabBtnList, c_state } = this.view;
    // No selection is -1, which is treated as the tab for all races.
    const race = Math.max(0, leftTabBtnList.selectedIndex);
    const own = c_state.selectedPage === 'ownOrders';
    this.list(this.orders.filter((order) => (!own || isOwn(order)) && (!race || raceOf(order) === race)));
  }
  private list(orders: readonly SMarketPlaceInfo[]): void {
    // Sorts a copy to leave the caller's array as it is; orders of one race keep their sequence
    // because the sort is stable.
    this.view.heroList.data = [...orders].sort((a, b) => raceOf(a) - raceOf(b));
    this.view.emptyGroup.visible = !orders.length;
  }

  /** Opens an order: an own one can be withdrawn, a protected one asks for its digits first. */
  private showTrade(order: SMarketPlaceInfo): void {
    const { TradingCenter } = ModuleType;
    if (isOwn(order)) ViewManager.showView(TradingCenter, PanelType.TradingCenterIssueWindow, order);
    else if (order.password) ViewManager.showView(TradingCenter, PanelType.TradingCenterPasswordWindow, order);
    else ViewManager.showView(TradingCenter, PanelType.TradingCenterExchangeWindow, { tradeInfo: order, password: '' });
  }
  private search(): void {
    const text = this.view.serchTxt.text;
    if (!text) {
      notices.roll(Lang.get('请输入英雄名或玩家名'));
      return;
    }
    // Searches all loaded orders, not just those of the tab, which is why the tab is put back to
    // all races before the matches are shown.
    const found = this.orders.filter(
      ({ entity, sellHero }) => entity.name.includes(text) || HeroConfig.getById(sellHero)?.name.includes(text),
    );
    if (!found.length) {
      notices.roll(Lang.get('没有这个英雄或玩家'));
      return;
    }
    this.view.leftTabBtnList.selectedIndex = 0;
    this.list(found);
  }
  private refreshList(): void {
    GameProxy.tradingCenter.getTradeList(() => notices.roll(Lang.get('刷新成功')));
    // The update below runs at once and counts down first, so with a pause of 5 the counter goes
    // from 6 to 5 and the title starts at 5s; five more ticks bring it to 0, which enables the
    // button and stops the timer.
    this.curSurplusTime = PAUSE + 1;
    // it goes on while the market is closed and opened again
    timer.loop(1000, this, this.updateRefreshBtnStatus);
    this.updateRefreshBtnStatus();
  }
  private updateRefreshBtnStatus(): void {
    const { refreshBtn } = this.view;
    const left = --this.curSurplusTime;
    refreshBtn.enabled = !left;
    refreshBtn.title = left ? `${left}s` : Lang.get('刷新列表');
    if (!left) timer.clear(this, this.updateRefreshBtnStatus);
  }
  override dispose(): void {
    // A countdown still under way would otherwise go on and write to the button of a disposed
    // window.
    timer.clear(this, this.updateRefreshBtnStatus);
    super.dispose();
  }
}

function nextWeekend(): string {
  const { inst } = ClockManager;
  const today = inst.getDayStart(inst.nowMillisecond);
  // getDay gives 0 for Sunday; as 7 it stays in the week that began on Monday.
  const weekday = ClockManager.newDateInServer(today).getDay() || 7;
  const days = [6, 7].map((day) => {
    // On a Wednesday, weekday 3, the offsets are 3 and 4 days; on a Sunday they are -1 and 0, the
    // weekend that is under way.
    const date = ClockManager.newDateInServer(today + (day - weekday) * Milliseconds.day);
    // getMonth counts from 0.
    return [date.getMonth() + 1, date.getDate()];
  });
  return `${Lang.get('下次交易时间{0}月{1}日~{2}月{3}日', ...days.flat())}\n${Lang.get('（每周六、日）')}`;
}
