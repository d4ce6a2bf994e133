/*
 * Lets the player leaf through the prayer pools and pay for one prayer or ten. showPool sets the
 * current pool and draws what depends on it; the other methods read that pool, so it must have run
 * before them. A prayer goes from checkAndPrayer, which works out the cost and asks, to pray,
 * which checks the cost again and sends the request. The answer then renews the records and the
 * count to the guaranteed result.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type CopyTianJiePoolRow, copyTianJiePoolTable } from '#core/tables/t_copy_tian_jie_pool';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { pricesOf } from '#rules/copies/tianjie';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import type { TianJiePrayerWindow as Fields } from '#ui/fields/TianJie';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { TIANJIE_DATA } from '../TianJieCache';

/**
 * Pools are numbered from 1; past this id there is no next button, whatever the table holds.
 */
const LAST_POOL = 4;
/**
 * How many records the short list in this window asks for.
 */
const LATEST = 2;

/** Prayers for parts of mechs: paid in feathers, or in diamonds if there aren't enough feathers. */
export class TianJiePrayerWindow extends BaseWindow<Fields> {
  private pool!: CopyTianJiePoolRow;

  constructor() {
    super(PackNameEnum.TianJie, 'TianJiePrayerWindow');
  }
  override initOptUI(): void {
    this.loadBg('prayer_bg.jpg');
    this.loadBg('prayer_icon.png', 'loader_icon');
    const { view } = this;
    view.costItem.isShowCost = false;
    view.btn_prev.onClick(this, () => this.checkSwitch(-1));
    view.btn_next.onClick(this, () => this.checkSwitch(1));
    view.btn_record.onClick(this, () => ViewManager.showView(ModuleType.TianJie, PanelType.TianJieRecordWindow));
    view.btn_1.onClick(this, () => this.checkAndPrayer(1));
    view.btn_10.onClick(this, () => this.checkAndPrayer(10));
    // The pool is read at the click, so the window offers the feathers of the pool shown at that
    // moment.
    view.btn_add.onClick(this, () =>
      ViewManager.showView(
        ModuleType.Common,
        PanelType.ItemGetWindow,
        new ItemData(pricesOf(this.pool, 1)!.feathers.id),
      ),
    );
    view.btn_desc.onClick(this, () => openHelp(ModuleType.TianJie, PanelType.TianJiePrayerWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.updateOwned);
    // feathers are a currency, so they change with this event
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.updateOwned);
    // The count comes from the prayer totals in the server's record, so it must be drawn again
    // with each new one.
    this.addAutoNetEvent(TIANJIE_DATA, this, this.updateProtectedTimes);
  }
  override updateAll(): void {
    this.showPool(1);
  }
  private checkSwitch(step: number): void {
    // There is no range check here: showPool hides the button at either end, which keeps the id
    // valid.
    this.showPool(this.pool.id + step);
  }
  private showPool(poolId: number): void {
    // Must come first, since the update methods called below read this.pool.
    this.pool = copyTianJiePoolTable.get(poolId)!;
    const { name, heroId, showcaseList } = this.pool;
    const { view } = this;
    view.txt_name.text = name;
    view.heroModel.heroId = heroId;
    view.btn_prev.visible = poolId > 1;
    const next = copyTianJiePoolTable.get(poolId + 1);
    // The next pool can be reached only once the player's chapter is at least the one its row
    // names: a pool of chapter 3 stays out of reach in chapter 2.
    view.btn_next.visible = poolId < LAST_POOL && !!next && Cache.tianJie.chapter >= next.chapter;
    this.updateOwned();
    // The buttons name the price in diamonds even if feathers will be used; costOf decides that at
    // the click.
    view.txt_cost_1.text = String(pricesOf(this.pool, 1)!.diamonds.count);
    view.txt_cost_10.text = String(pricesOf(this.pool, 10)!.diamonds.count);
    view.list_item.data = showcaseList.map((id) => new ItemData(id));
    this.updateRecords();
    this.updateProtectedTimes();
  }
  private updateOwned(): void {
    const { id, count } = pricesOf(this.pool, 1)!.feathers;
    this.view.costItem.setData(new ItemData(id, count));
  }
  private updateRecords(): void {
    GameProxy.tianJie.getPrayerRecord(LATEST, (records) => {
      // The answer may come after the window has closed, and is dropped then.
      if (this.isShow) this.view.list_record.data = records;
    });
  }
  private updateProtectedTimes(): void {
    // With a cycle of 10, 23 prayers leave 10 - 3 = 7. After 20 the count is 10 again, never 0.
    const left = HtmlUtil.color(Cache.tianJie.getProtectLeftTimes(this.pool.id), Color.Color_12);
    const good = HtmlUtil.addColor(Lang.get('良品'), Color.Color_5);
    this.view.txt_protect.text = `${Lang.get('再抽')}${left}${Lang.get('次必出')}${good}${Lang.get('以上')}`;
  }

  private costOf(times: number): ItemData {
    const { feathers, diamonds } = pricesOf(this.pool, times)!;
    // Feathers must cover the whole price, and the two are never mixed: with 9 feathers for a
    // price of 10, the full price in diamonds is taken. Exactly 10 are enough.
    const { id, count } = ItemUtil.getItemCount(feathers.id) >= feathers.count ? feathers : diamonds;
    return new ItemData(id, count);
  }
  private checkAndPrayer(times: number): void {
    // Worked out before the question and handed to pray, which can then tell whether the kind of
    // payment has changed.
    const cost = this.costOf(times);
    const number = (value: number): string => HtmlUtil.color(value, Color.Color_12);
    const price = `${HtmlUtil.addItemImg(cost.id)}${number(cost.itemAmount)}`;
    const owned = `${Lang.get('拥有：')}(${number(ItemUtil.getItemCount(cost.id))})`;
    ask(`${Lang.get('是否使用')}${price}${owned}${Lang.get('祈祷')}${number(times)}${Lang.get('次')}`, () =>
      this.pray(times, cost),
    );
  }
  private pray(times: number, cost: ItemData): void {
    // if the price has changed from feathers to diamonds meanwhile, the player is asked again
    if (this.costOf(times).id !== cost.id) {
      this.checkAndPrayer(times);
      return;
    }
    const { diamonds } = pricesOf(this.pool, times)!;
    // Only diamonds need a check, because costOf has just found enough feathers if it chose them.
    // If the check fails, no request is sent.
    if (cost.id === diamonds.id && !MoneyUtil.checkDiamondEnough(cost.itemAmount)) return;
    GameProxy.tianJie.prayer(this.pool.id, times, () => {
      this.updateRecords();
      this.updateProtectedTimes();
    });
  }
}
