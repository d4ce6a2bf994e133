import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { whenAnswered } from '#net/calls';
import type { SMarketOperInfo, SMarketPlaceInfo } from '#protocol/market';
import { OrderNews } from '#rules/trading/tradeRules';
import type { TradingCenterExchangeWindow } from '#ui/fields/TradingCenter';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { TradingCenterHeroItem, TradingCenterSharePanel, TradingCenterSmallHeroItem } from './cells';

type Shared = Pick<TradingCenterExchangeWindow, 'heroItem' | 'heroList' | 'shareBtn' | 'sharePanel'>;

/** An offered hero, and the slots for the heroes given in exchange. */
export abstract class OrderWindow<Fields extends Shared> extends BaseWindow<Fields> {
  protected trade?: SMarketPlaceInfo;
  private isAsking = false;
  /** How the order ended while a request was under way. */
  private end?: SMarketOperInfo;

  protected get card(): TradingCenterHeroItem {
    return this.view.heroItem;
  }
  protected get share(): TradingCenterSharePanel {
    return this.view.sharePanel;
  }
  override initOptUI(): void {
    const { heroList, shareBtn } = this.view;
    heroList.on('clickItem', this, (item: TradingCenterSmallHeroItem) =>
      this.clickSmallHeroItem(heroList.getChildIndex(item)),
    );
    shareBtn.onClick(this, () => this.share.showView(shareBtn));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.TradingCenterDelTrade, this, this.onDelTrade);
  }
  protected abstract clickSmallHeroItem(place: number): void;

  protected showSlots(slots: readonly number[], isOpen: (slot: number) => boolean): void {
    this.view.heroList.data = slots;
    slots.forEach((slot, place) => this.slot(place).setGray(isOpen(slot)));
  }
  protected slot(place: number): TradingCenterSmallHeroItem {
    return this.view.heroList.getChildAt(place) as TradingCenterSmallHeroItem;
  }
  /** Whether the player may trade at all; if not, says why. */
  protected mayTrade(): boolean {
    const refuse = (text: string): boolean => {
      notices.roll(Lang.get(text));
      return false;
    };
    if (!Cache.recharge.sRechargeInfo?.weekRecharge) return refuse('充值任意金额后可进行交换');
    return Cache.tradingCenter.isHaveTradeNum || refuse('交易次数已用尽');
  }
  /** Whether all slots are filled; if not, says which one isn't. */
  protected isComplete(chosen: readonly unknown[], one: string, many: string): boolean {
    const missing = Array.from(chosen).indexOf(undefined);
    if (missing < 0) return true;
    notices.roll(chosen.length > 1 ? Lang.get(many, missing + 1) : Lang.get(one));
    return false;
  }

  /** Sends a request that may end the order. Only when it is refused does the player hear that somebody else ended it. */
  protected ask(run: () => void): void {
    this.isAsking = true;
    whenAnswered(run, () => {
      const { end } = this;
      this.isAsking = false;
      this.end = undefined;
      if (end && this.isShow) this.onDelTrade(end);
    });
  }
  /** Closes the window when the order was taken by another player or withdrawn. */
  private onDelTrade(change: SMarketOperInfo): void {
    const { type, info } = change;
    if (info.id !== this.trade?.id) return;
    if (this.isAsking) {
      this.end = change;
      return;
    }
    notices.roll(Lang.get(type === OrderNews.Done ? '该订单已完成' : '该订单已取消'));
    ViewManager.hideView(ModuleType.TradingCenter, PanelType.TradingCenterChooseHeroWindow);
    this.close();
  }
}
