/*
 * Holds two windows around forging: one shows the cost and yield of a prepared plan and sends its
 * ids once confirmed, the other queries past forgings and lists them. The first needs its plan
 * through updateAll before anything else reads it; the second takes no data and asks the server
 * each time it updates.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { GameProxy } from '#net/GameProxy';
import { CMD_PLAYER_COMPOUND_INFO, type SPlayerCompound } from '#protocol/shop';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type {
  ForgeConfirmWindow as ConfirmFields,
  ForgeRecordItem as RecordFields,
  ForgeRecordWindow as RecordsFields,
} from '#ui/fields/Forge';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { ForgeCalcInfo } from '../ForgeCache';

/** Confirms forging everything possible for a slot. */
export class ForgeConfirmWindow extends BaseWindow<ConfirmFields> {
  private plan!: ForgeCalcInfo;
  constructor() {
    super(PackNameEnum.Forge, 'ForgeConfirmWindow');
  }
  /**
   * Worked out anew at each press, so coins gained or spent while the window is open count. The
   * plan must be set first, which is why updateAll stores it before it picks the colour.
   */
  private get isPayable(): boolean {
    return Cache.role.money.getMoney(MoneyId.coin) >= this.plan.consumeCoin;
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      if (!this.isPayable) {
        notices.roll(Lang.get('金币不足'));
        return;
      }
      GameProxy.shopProxy.compound(this.plan.ids);
      this.close();
    });
  }
  override updateAll(plan: ForgeCalcInfo): void {
    this.plan = plan;
    const { moneyNum, list_item } = this.view;
    moneyNum.text = MathUtil.formatNum(plan.consumeCoin);
    moneyNum.color = this.isPayable ? Color.Green : Color.Red;
    list_item.data = RewardUtil.server2ItemDatas(plan.outItems).filter(({ itemAmount }) => itemAmount > 0);
  }
}

export class ForgeRecordItem extends ListRenderer<SPlayerCompound, RecordFields> {
  override setData(forging: SPlayerCompound): void {
    super.setData(forging);
    const { view } = this;
    // Object keys are strings, so { '1001': 2 } becomes [1001, 2] before it goes into the map
    // keyed by number.
    const made = Object.entries(forging.outputItems).map(([id, count]) => [Number(id), count] as const);
    view.txt_coin.text = MathUtil.formatNum(forging.consumes[MoneyId.coin] ?? 0);
    view.txt_date.text = DateUtil.timeToDate(forging.updateTime);
    view.list_item.data = RewardUtil.server2ItemDatas(new Map(made));
  }
}
/** The player's last forged items, newest first. */
export class ForgeRecordWindow extends BaseWindow<RecordsFields> {
  constructor() {
    super(PackNameEnum.Forge, 'ForgeRecordWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => this.close());
  }
  override updateAll(): void {
    // Rows from an earlier showing go at once, so they don't stand there until the reply arrives.
    this.view.list_record.data = null;
    this.addQueryMsg(CMD_PLAYER_COMPOUND_INFO, (info) => {
      // Sorting works in place, so a copy is sorted; with update times 100 and 300, 300 comes
      // first. A missing reply gives an empty list.
      this.view.list_record.data = [...(info?.historyList ?? [])].sort((a, b) => b.updateTime - a.updateTime);
    });
  }
}
