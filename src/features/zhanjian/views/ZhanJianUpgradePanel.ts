/*
 * Buys upgrade steps for a ship, one at a press or in an automatic run. The run goes from run to
 * next through a timer, and next sets the timer again only after an answer, until the level rises,
 * a step is refused, the price is short or stop is called. level and values hold the state before
 * a step; showGain compares the new state with them and only then calls remember, so that order
 * must stay.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { ItemData } from '#rules/items/ItemData';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ZhanJianUpgradePanel as Fields } from '#ui/fields/ZhanJian';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { costOf, GAIN_Y, showCost, tellMissing } from './costs';
import { type ShipData, ShipPanel } from './ShipPanel';

/** Milliseconds between two automatic steps. */
const PAUSE = 100;

/** Each step fills a part of the bar; a full bar raises the ship's level. */
export class ZhanJianUpgradePanel extends ShipPanel<Fields> {
  private cost: ItemData[] = [];
  private isRunning = false;
  /** The level before the last step. */
  private level = 0;
  /**
   * The attributes before the last step, matched with the new ones by index.
   */
  private values: AttrInfo[] = [];

  override initOptUI(): void {
    this.view.btn_up.onClick(this, this.pressUp);
    this.view.btn_auto.onClick(this, () => (this.isRunning ? this.stop() : this.run()));
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    // refresh doesn't touch the bar, so a reset needs showBless.
    this.addAutoNetEvent(NetEventName.ZhanJianReset, this, this.showBless);
  }
  override updateAll(data?: ShipData): void {
    // Stops before the ship changes, so a waiting timer can't buy a step for the new ship.
    this.stop();
    super.updateAll(data);
    this.showBless();
  }
  override onHide(data?: unknown): void {
    this.stop();
    super.onHide(data);
  }

  private get row() {
    return ZhanJianConfig.getUpgradeCfg(this.ship, Cache.zhanjian.getUpgradeLevel(this.ship) ?? 0);
  }
  /**
   * Sets the bar from the cache and takes that state as the base for the next gain.
   */
  private showBless(): void {
    this.view.upBar.max = this.row?.bless ?? 1;
    this.view.upBar.value = Cache.zhanjian.getUpgradeBless(this.ship) ?? 0;
    this.remember();
  }
  private remember(): void {
    this.level = Cache.zhanjian.getUpgradeLevel(this.ship) ?? 0;
    this.values = Cache.zhanjian.getUpgradeAttr(this.ship) ?? [];
  }
  protected refresh(): void {
    const { row, view, ship } = this;
    if (!row) return;
    const isTop = row.level >= Cache.zhanjian.getMaxUpgradeLv(ship);
    view.fontNum.text = String(row.level);
    view.attrList.extData = {
      titleColor: Color.White,
      valueColor: Color.White,
      nextValueColor: Color.Color_12,
      show: !isTop,
    };
    view.attrList.data = ZhanJianUtil.getTotalAttr(Cache.zhanjian.info, ship);
    view.c_max.selectedPage = isTop ? 'topLevel' : 'belowTop';
    if (isTop) return;
    this.cost = costOf(row.cost, row.coins);
    showCost(this.cost, view.moneyItem1, view.moneyItem2);
    for (const button of [view.btn_up, view.btn_auto])
      RedTipUtil.setCompRedTip(button, Cache.zhanjian.isUpgradeZhanJian(ship));
  }

  /**
   * Reading this has effects: when the step can't be bought, it ends the run and, below the top
   * level, tells what is missing. At the top refresh leaves cost as it was, so the page is tested
   * first.
   */
  private get canPay(): boolean {
    if (Cache.zhanjian.isUpgradeZhanJian(this.ship)) return true;
    this.stop();
    if (this.view.c_max.selectedPage === 'belowTop') tellMissing(this.cost);
    return false;
  }
  private pressUp(): void {
    const { ship } = this;
    if (this.canPay) GameProxy.zhanjian.upgradeZhanJian(ship, 0, () => this.showGain(ship));
  }
  /** Goes on step by step until the level rises; each request waits for the answer to the one before. */
  private run(): void {
    this.isRunning = true;
    this.view.btn_auto.title = Lang.get('停 止');
    timer.once(PAUSE, this, this.next);
  }
  private stop(): void {
    this.isRunning = false;
    timer.clear(this, this.next);
    this.view.btn_auto.title = Lang.get('一键升级');
  }
  private next(): void {
    if (!this.canPay) return;
    const { level, ship } = this;
    // Stays true unless taken runs and finds the level unchanged. A refused step therefore ends
    // the run just as a raised level does.
    let isRaised = true;
    const taken = (): void => {
      isRaised = (Cache.zhanjian.getUpgradeLevel(ship) ?? 0) > level;
      this.showGain(ship);
    };
    whenAnswered(
      () => GameProxy.zhanjian.upgradeZhanJian(ship, 0, taken),
      () => {
        // While the answer was on its way the player may have stopped the run or gone to another
        // ship.
        if (!this.isRunning || ship !== this.ship) return;
        // the automatic steps also stop when the server refuses one
        if (isRaised) this.stop();
        else timer.once(PAUSE, this, this.next);
      },
    );
  }
  private showGain(ship: number): void {
    const { row, view, values } = this;
    // the page may show another ship by now
    if (!row || !this.isShow || ship !== this.ship) return;
    // this.level is still the one from before the step, as remember runs further down.
    const isRaised = row.level > this.level;
    const inc = Cache.zhanjian.zhanjianBlessInfo?.blessInc[0]?.first ?? 0;
    // After a rise the row of the new level gives the attributes, else the cache does. A value
    // that went from 120 to 135 shows +15; one without an old value counts from 0.
    const reached = isRaised
      ? AttrUtil.parseByAttributes(row.attributes)
      : (Cache.zhanjian.getUpgradeAttr(this.ship) ?? []);
    view.upBar.max = row.bless;
    // Within a level the bar adds the increase to what it shows, so 40 and 10 give 50. After a
    // rise it is read from the cache, since the old amount belongs to the level before.
    view.upBar.value = isRaised ? (Cache.zhanjian.getUpgradeBless(this.ship) ?? 0) : view.upBar.value + inc;
    const gains = reached.map(({ name, value }, i) => `${name}+${value - (values[i]?.value ?? 0)}    `);
    Tip.roll(gains.join(''), Color.Color_12, GAIN_Y);
    this.remember();
    Dispatcher.raise(LocalEventName.ZhanJianUpSucceed);
  }
}
