/*
 * Lets the player accept another player's order by filling its slots with own heroes and sending
 * them to the server. A protected order passes through the password window first, which collects
 * the digits and opens the exchange window with them. The wanted heroes of the order become slots,
 * and a second array of the same length records what was put into each. The chooser fills that
 * array one place at a time, and the request goes out when no place is left undefined.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SMarketPlaceInfo } from '#protocol/market';
import { TPlayerRole } from '#protocol/playerrows';
import { DIGITS, fits, readWanted } from '#rules/trading/tradeRules';
import type {
  TradingCenterExchangeWindow as Fields,
  TradingCenterPasswordWindow as PasswordFields,
} from '#ui/fields/TradingCenter';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { OrderWindow } from './OrderWindow';

/** Accepts an order: the player gives heroes for the offered one. */
export class TradingCenterExchangeWindow extends OrderWindow<Fields> {
  private password = '';
  private slots: number[] = [];
  /**
   * Role ids by place, parallel to the slots; undefined marks a place still to be filled.
   */
  private given: (number | undefined)[] = [];

  constructor() {
    super(PackNameEnum.TradingCenter, 'TradingCenterExchangeWindow');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.exchangeBtn.onClick(this, this.onExchangeBtnClick);
  }
  override updateAll(data?: { tradeInfo: SMarketPlaceInfo; password: string }): void {
    if (!data) {
      this.close();
      return;
    }
    const { tradeInfo, password } = data;
    this.password = password;
    this.trade = tradeInfo;
    this.share.order = tradeInfo;
    this.slots = readWanted(tradeInfo.exchangeHero);
    this.given = this.slots.map(() => undefined);
    this.card.setData(tradeInfo);
    // setData locks the card of an order with a password; by now the digits were entered, so the
    // lock is taken off after it.
    this.card.isLock = false;
    this.showSlots(this.slots, () => true);
  }
  protected override clickSmallHeroItem(place: number): void {
    const limitRule = this.slots[place]!;
    // A hero given in another slot is left out, while the one in this slot may be chosen again:
    // with 11 and 12 given, a tap on place 0 excludes just 12.
    const others = this.given.filter((_, i) => i !== place);
    const roleList = Cache.tradingCenter.tradable.filter(
      ({ heroId, roleId }) => fits(limitRule, heroId) && !others.includes(roleId),
    );
    if (!roleList.length) {
      notices.roll(Lang.get('没有符合条件的英雄'));
      return;
    }
    ViewManager.showView(ModuleType.TradingCenter, PanelType.TradingCenterChooseHeroWindow, {
      limitRule,
      roleList,
      isNeedChooseRole: true,
      callBack: (_phyle, role) => {
        // The chooser's callback can also carry a table row, which has no role id to give.
        if (!(role instanceof TPlayerRole)) return;
        this.given[place] = role.roleId;
        this.slot(place).setData(role.heroId);
        this.slot(place).setGray(false);
      },
    });
  }
  private onExchangeBtnClick(): void {
    const { trade, given, password } = this;
    if (!trade || !this.mayTrade()) return;
    if (!this.isComplete(given, '请选择用于交换的英雄', '请选择第{0}个用于交换的英雄')) return;
    const done = (): void => {
      this.close();
      notices.roll(Lang.get('交易成功，英雄将以邮件形式送达，请注意查收'));
    };
    // The cast holds because isComplete found no undefined. Going through ask holds back news of
    // the order's end until the answer, so the player's own exchange isn't announced as somebody
    // else's.
    this.ask(() => GameProxy.tradingCenter.exchangeHero(trade.id, given as number[], password, done));
  }
}

/** Asks for the digits of a protected order; the server checks them. */
export class TradingCenterPasswordWindow extends BaseWindow<PasswordFields> {
  private trade!: SMarketPlaceInfo;

  constructor() {
    super(PackNameEnum.TradingCenter, 'TradingCenterPasswordWindow');
  }
  override initOptUI(): void {
    this.view.getBtn.onClick(this, this.onGetBtnClick);
  }
  override updateAll(trade?: SMarketPlaceInfo): void {
    if (!trade) {
      this.close();
      return;
    }
    this.trade = trade;
    this.view.heroItem.setData(trade);
    this.view.passwordTxt.text = '';
  }
  private onGetBtnClick(): void {
    const password = this.view.passwordTxt.text;
    if (password.length !== DIGITS) {
      notices.roll(Lang.get(password ? '密码需为4位数字' : '请输入密码'));
      return;
    }
    this.close();
    ViewManager.showView(ModuleType.TradingCenter, PanelType.TradingCenterExchangeWindow, {
      tradeInfo: this.trade,
      password,
    });
  }
}
