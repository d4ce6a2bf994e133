/*
 * Lets the player exchange items of the guild's store or donate to it, in two windows that share
 * one layout and one base class. Each updateAll first calls showItem, which loads the terms, then
 * works out how many groups are possible and passes that to showMost. The number input counts
 * groups, not single items; showTotal multiplies it by the worth of a group, and trade by the
 * group's size before sending. Limits from the cache are checked again or remembered as a refusal,
 * so that pressing the button can explain why nothing happens.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { SGuildItem } from '#protocol/guild';
import { COURAGE, LimitKind, type StoreTerms, termsOf } from '#rules/guild/guildStore';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import type { SecureAreaPackBuyView as Fields } from '#ui/fields/SecureAreaCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Asks how many units to give or to take. */
abstract class TradeWindow extends BaseWindow<Fields> {
  /**
   * Set by showItem. The group getters of both subclasses read it, so nothing may ask for the
   * group before showItem has run.
   */
  protected terms!: StoreTerms;

  constructor(private readonly page: 'exchange' | 'donation') {
    super(PackNameEnum.SecureAreaCopy, 'SecureAreaPackBuyView');
  }
  override initOptUI(): void {
    const { c_state, numberInput, btn_ok, btn_cancel, baseItem } = this.view;
    c_state.selectedPage = this.page;
    baseItem.enableToolTip = false;
    numberInput.addStep = 1;
    numberInput.setChangeFun(this, this.showTotal);
    btn_ok.onClick(this, this.trade);
    btn_cancel.onClick(this, () => this.close());
    // The texts below are for donations; the exchange page keeps the title it has.
    if (this.page === 'exchange') return;
    this.title = Lang.get('捐献物品');
    this.englishTitle = 'DONATE';
  }
  protected abstract trade(): void;
  protected abstract get group(): StoreTerms['sold'];

  /**
   * The terms have to be assigned before the first use of group, which picks the sold or the
   * donated side of them.
   */
  protected showItem(itemId: number): void {
    const { baseItem, itemName, itemPirece } = this.view;
    this.terms = termsOf(itemId);
    const item = new ItemData(itemId, this.group.size);
    baseItem.itemData = item;
    itemName.text = item.name;
    itemPirece.text = String(this.group.worth);
  }
  /**
   * Sets the range and starts at its lower end. With 5 possible groups the input runs from 1 to 5
   * and starts at 1; with 0 the minimum, maximum and value are all 0.
   */
  protected showMost(most: number): void {
    const { numberInput } = this.view;
    numberInput.min = Math.min(1, most);
    numberInput.max = most;
    numberInput.value = Math.min(1, most);
    // The number may be the same as for the item before while the worth differs, so the totals are
    // written here too.
    this.showTotal();
  }
  /**
   * Worth is counted per group: 3 groups worth 20 each show 60, whatever the size of a group.
   */
  private showTotal(): void {
    const { value } = this.view.numberInput;
    this.view.buyNum.text = String(value);
    this.view.buyPriece.text = String(value * this.group.worth);
  }
}

export class SecureAreaPackBuyView extends TradeWindow {
  private batch!: SGuildItem;

  constructor() {
    super('exchange');
  }
  protected get group(): StoreTerms['sold'] {
    return this.terms.sold;
  }
  private get period(): string {
    return Lang.get(this.terms.limitKind === LimitKind.Day ? '本日' : '本周');
  }
  override updateAll(batch: SGuildItem): void {
    this.batch = batch;
    this.showItem(batch.itemId);
    const { outTime, limitNum } = this.view;
    const seconds = Math.floor((batch.effectDt - ClockManager.inst.nowMillisecond) / 1000);
    const time = HtmlUtil.color(DateUtil.formatTime3(seconds), Color.Color_12);
    outTime.text = `${batch.num}${Lang.get('个物品')}${time}${Lang.get('后过期')}`;
    // Undefined means that there is no limit and 0 that it is used up. Both are falsy, so the test
    // for undefined has to come first.
    const left = Cache.secureAreaPack.leftOf(batch.itemId, this.terms);
    if (left === undefined) limitNum.text = Lang.get('不限购');
    else if (!left) limitNum.text = this.period + Lang.get('已售罄');
    else limitNum.text = Lang.get(this.terms.limitKind === LimitKind.Day ? '每日限购' : '每周限购') + left;
    // Only whole groups can be taken: 25 items in groups of 10 make 2, and a batch smaller than
    // one group disables the button.
    const groups = Math.floor(batch.num / this.group.size);
    this.view.btn_ok.enabled = groups > 0;
    // Both undefined and 0 become infinity here, so only the batch bounds the input. When the
    // limit is used up a number can still be chosen, and trade answers with the notice.
    this.showMost(Math.min(groups, left || Number.POSITIVE_INFINITY));
  }
  /**
   * The limit is read again at the press, since the cache may have changed while the window was
   * open. Limits are tested before the money, so the player hears of only one obstacle. The
   * request names the batch by its id and counts single items: 2 groups of 10 are sent as 20.
   */
  protected trade(): void {
    const { value } = this.view.numberInput;
    const { id, itemId } = this.batch;
    const left = Cache.secureAreaPack.leftOf(itemId, this.terms);
    if (left === 0) notices.roll(this.period + Lang.get('已售罄'));
    else if (left !== undefined && left < value) notices.roll(Lang.get('已超兑换上限'));
    else if (!MoneyUtil.checkEnough(COURAGE, value * this.group.worth, false))
      notices.roll(MoneyUtil.getMoneyName(COURAGE) + Lang.get('不足'));
    else
      GameProxy.secureArea.exchangeGuildItem({ [id]: value * this.group.size }, itemId, () => {
        notices.roll(Lang.get('兑换成功'));
        this.close();
      });
  }
}

export class SecureAddDonateView extends TradeWindow {
  private item!: ItemData;
  /** Why nothing can be given now; empty if it is possible. */
  private refusal = '';

  constructor() {
    super('donation');
  }
  protected get group(): StoreTerms['sold'] {
    return this.terms.donated;
  }
  /**
   * Finds the first obstacle in a fixed order: no room in the store, less than one group in hand,
   * no donations left today. Each gives a short text for the window and a text for the notice at a
   * press. 30 items in groups of 50 make 0 groups, so the second applies if there is room.
   */
  override updateAll(item: ItemData): void {
    this.item = item;
    this.showItem(item.id);
    const { secureAreaPack } = Cache;
    const { size } = this.group;
    const groups = Math.floor(item.itemAmount / size);
    const left = secureAreaPack.donationsLeft;
    const isFull = this.terms.room <= secureAreaPack.getItemNumByItemId(item.id);
    const [shown, refusal] = isFull
      ? ['中心无捐献空间', '中心无该物品捐献空间']
      : !groups
        ? ['捐献物品不足', Lang.get('{0}只能以{1}一组捐献', item.name, size)]
        : !left
          ? ['今日捐献次数已达上限', '今日捐献次数已达上限']
          : ['', ''];
    this.refusal = refusal;
    this.view.limitNum.text = shown ? Lang.get(shown) : Lang.get('可捐献数量:') + left;
    // The smallest bound wins: with 7 groups in hand, at most 5 by the terms and 3 donations left,
    // the input ends at 3. A refusal fixes it at 0.
    this.showMost(refusal ? 0 : Math.min(groups, this.terms.most, left));
  }
  protected trade(): void {
    // The button stays usable during a refusal so that a press can give the reason; returning here
    // keeps a count of 0 from being sent.
    if (this.refusal) {
      notices.roll(Lang.get(this.refusal));
      return;
    }
    const count = this.view.numberInput.value * this.group.size;
    GameProxy.secureArea.donateGuildItem({ [this.item.uid]: count }, () => {
      notices.roll(Lang.get('捐献成功'));
      this.close();
    });
  }
}
