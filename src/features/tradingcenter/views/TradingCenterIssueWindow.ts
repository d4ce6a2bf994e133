/*
 * Publishes an order for one of the player's heroes, or shows an own order and withdraws it.
 * Whether an order was passed in decides the mode: it locks the inputs, changes the button's title
 * and action, and shows the share button. For a new order the offered hero comes first, since it
 * determines the slots; the open ones then get a hero id or a race from the chooser. Publishing
 * checks the right to trade, the offered hero, the slots and the password in turn before it sends
 * the request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { GameProxy } from '#net/GameProxy';
import type { SMarketPlaceInfo } from '#protocol/market';
import { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { DIGITS, isFixed, readWanted, slotsFor, TRADED_STAR } from '#rules/trading/tradeRules';
import type { TradingCenterIssueWindow as Fields } from '#ui/fields/TradingCenter';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { OrderWindow } from './OrderWindow';

/**
 * Creates an order: a hero, and what the player wants for it. Also shows an existing own order, which can be withdrawn.
 */
export class TradingCenterIssueWindow extends OrderWindow<Fields> {
  private offered?: TPlayerRole;
  /**
   * Slot rules that follow from the offered hero; empty while an existing order is shown.
   */
  private limits: number[] = [];
  /**
   * What is asked for in each place: a hero id, a race, or 0 for any hero. Undefined means not
   * decided yet, so 0 counts as filled.
   */
  private wants: (number | undefined)[] = [];

  constructor() {
    super(PackNameEnum.TradingCenter, 'TradingCenterIssueWindow');
  }
  override initOptUI(): void {
    super.initOptUI();
    const { onlyNoFullCheck, issueBtn, c_password } = this.view;
    this.card.onClick(this, this.onHeroItemClick);
    onlyNoFullCheck.on('changed', this, () => {
      c_password.selectedPage = onlyNoFullCheck.selected ? 'yes' : 'no';
    });
    issueBtn.onClick(this, () => (this.trade ? this.askToCancel() : this.publish()));
  }
  override updateAll(trade?: SMarketPlaceInfo | null): void {
    const { view } = this;
    const isProtected = !!trade?.password;
    this.trade = trade ?? undefined;
    this.share.order = this.trade;
    this.offered = undefined;
    this.limits = [];
    this.wants = [undefined];
    this.card.setData((trade ?? undefined) as SMarketPlaceInfo);
    // Before a hero is offered, one grey slot stands for those to come, and wants holds one
    // undefined to match. An existing order's slots are settled and therefore not grey.
    this.showSlots(trade ? readWanted(trade.exchangeHero) : [0], () => !trade);
    view.onlyNoFullCheck.selected = isProtected;
    view.onlyNoFullCheck.touchable = !trade;
    view.onlyNoFullCheck.visible = view.group_passwordHint.visible = !trade || isProtected;
    view.c_password.selectedPage = isProtected ? 'yes' : 'no';
    view.passwordTxt.text = '';
    view.passwordTxt.touchable = !trade;
    view.issueBtn.title = Lang.get(trade ? '取消发布' : '发 布');
    view.shareBtn.visible = !!trade;
  }

  private onHeroItemClick(): void {
    if (this.trade) return;
    const roleList = Cache.tradingCenter.tradable;
    if (!roleList.length) {
      notices.roll(Lang.get('没有符合条件的英雄'));
      return;
    }
    ViewManager.showView(ModuleType.TradingCenter, PanelType.TradingCenterChooseHeroWindow, {
      limitRule: 0,
      roleList,
      isNeedChooseRole: true,
      callBack: (_phyle, role) => role instanceof TPlayerRole && this.offer(role),
    });
  }
  private offer(role: TPlayerRole): void {
    this.offered = role;
    this.card.setData(HeroConfig.getById(role.heroId)!);
    const limits = slotsFor(role.heroId);
    if (!limits.length) return;
    this.limits = limits;
    // A fixed slot is its own answer and counts as filled from the start; if the rules were one
    // fixed id and race 3, wants would begin as that id and undefined.
    this.wants = this.limits.map((limit) => (isFixed(limit) ? limit : undefined));
    this.showSlots(this.limits, (limit) => !isFixed(limit));
  }
  protected override clickSmallHeroItem(place: number): void {
    const { offered } = this;
    if (this.trade) return;
    if (!offered) {
      notices.roll(Lang.get('请先选择用于交换的英雄'));
      return;
    }
    const limitRule = this.limits[place];
    if (limitRule === undefined || isFixed(limitRule)) return;
    ViewManager.showView(ModuleType.TradingCenter, PanelType.TradingCenterChooseHeroWindow, {
      limitRule,
      roleList: heroTable.all().filter(({ id, star }) => star === TRADED_STAR && id !== offered.heroId),
      callBack: (phyle, hero) => {
        // A chosen hero gives its id; without one the race tab is the wish, so tab 2 alone asks
        // for a hero of race 2 and tab 0 for any.
        const wanted = hero && !(hero instanceof TPlayerRole) ? hero.id : phyle;
        this.wants[place] = wanted;
        this.slot(place).setData(wanted);
        this.slot(place).setGray(false);
      },
    });
  }

  private publish(): void {
    if (!this.mayTrade()) return;
    const { offered, wants, view } = this;
    if (!offered) {
      notices.roll(Lang.get('请先选择用于交换的英雄'));
      return;
    }
    if (!this.isComplete(wants, '请选择想获得的英雄', '请选择第{0}个想获得的英雄')) return;
    const password = view.c_password.selectedPage === 'yes' ? view.passwordTxt.text : '';
    if (view.c_password.selectedPage === 'yes' && password.length !== DIGITS) {
      notices.roll(Lang.get('密码需为4位数字'));
      return;
    }
    const issue = (): void =>
      GameProxy.tradingCenter.issueTrade(offered.roleId, wants as number[], password, () => {
        this.close();
        notices.roll(Lang.get('发布成功'));
      });
    // a slot for any hero looks like one that nobody has filled
    if (wants.includes(0)) ask(Lang.get('未指定英雄的位置，对方可以放入任意五星英雄，是否发布？'), issue);
    else issue();
  }
  private askToCancel(): void {
    const { id } = this.trade!;
    const done = (): void => {
      this.close();
      notices.roll(Lang.get('取消订单成功，英雄将以邮件形式返回，请注意查收'));
    };
    // The outer ask puts the question, while this.ask wraps the request: news that the order ended
    // is held back until the answer, and isn't shown if the window is closed by then.
    ask(Lang.get('是否确定取消该订单？'), () => this.ask(() => GameProxy.tradingCenter.cancelTrade(id, done)));
  }
}
