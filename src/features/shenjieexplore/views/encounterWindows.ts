/*
 * Shows what a cell holds when it is a talk with options or a chest with a price, and sends the
 * player's decision on. Both windows are opened with a cell number and work on the first content
 * the cache has for it. A cost is checked against the player's items before a request goes out.
 * The talk sends the number of the chosen option and closes after a pause; the chest sends 0 and
 * closes as soon as its callback runs.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import {
  type CopyShenjieExploreEventContentRow,
  copyShenjieExploreEventContentTable,
} from '#core/tables/t_copy_shenjie_explore_event_content';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { ShenJieEvent } from '#rules/copies/shenjie';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { type Reward, readRewards } from '#rules/items/rewardText';
import type {
  ShenJieExploreBoxWindow as BoxFields,
  ShenJieExploreNpcItem as OptionFields,
  ShenJieExploreNpcWindow as TalkFields,
} from '#ui/fields/ShenJieExplore';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Seconds for reading the last line before the window closes. */
const PARTING = 2;

interface Option {
  words: string;
  cost?: Reward;
}
function optionsOf({ optionsList, cost }: CopyShenjieExploreEventContentRow): Option[] {
  const costs = readRewards(cost);
  // Texts and costs are matched by position. With three texts and one cost, the first option has a
  // price and the other two are free. A cost whose id or count is 0 also makes its option free.
  return optionsList.map((words, i) => ({ words, cost: costs[i]?.id && costs[i].count ? costs[i] : undefined }));
}

export class ShenJieExploreNpcItem extends ListRenderer<Option, OptionFields> {
  override isDeed = true;

  override setData(option: Option): void {
    super.setData(option);
    const { words, cost } = option;
    const price = cost && `(${Lang.get('消耗')}${HtmlUtil.addItemImg(cost.id)}${cost.count})`;
    this.view.txt_option.text = price
      ? HtmlUtil.color(words, Color.Black) + HtmlUtil.color(price, Color.Orange)
      : words;
  }
}

/** A character on a cell who offers something. */
export class ShenJieExploreNpcWindow extends BaseWindow<TalkFields> {
  private cell = 0;
  private row?: CopyShenjieExploreEventContentRow;
  /**
   * Set while a choice is under way. The callback that closes the window leaves it set, so nothing
   * more can be chosen during the pause; the other callback and the next updateAll clear it.
   */
  private isWaiting = false;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreNpcWindow');
  }
  override initOptUI(): void {
    const { list_options } = this.view;
    list_options.on('clickItem', this, (item: ShenJieExploreNpcItem) => this.choose(item.getData()!, item.itemIndex));
  }
  override updateAll(cell: number): void {
    this.cell = cell;
    this.row = Cache.shenjieExplore.contentsAt(cell)[0]?.row;
    this.isWaiting = false;
    const { row } = this;
    // With nothing to offer, the view is left as it was. Without a row, choose answers a click
    // with a notice only.
    if (!row || Cache.shenjieExplore.eventAt(cell)?.used) return;
    const { txt_characterWords, loader_character, list_options } = this.view;
    txt_characterWords.text = row.question;
    loader_character.url = URLManager.getImgUrl(`${row.picture}.png`, PackNameEnum.ShenJieExplore);
    list_options.data = optionsOf(row);
  }
  private choose({ cost }: Option, place: number): void {
    if (this.isWaiting || !this.row) {
      notices.roll(Lang.get('请等待'));
      return;
    }
    if (cost && !ItemUtil.isEnough(cost.id, cost.count, true)) return;
    this.isWaiting = true;
    const told = (): void => this.closeIn(PARTING);
    // The request counts options from 1, so the row at index 0 is sent as 1.
    GameProxy.shenJieExplore.useOpenedGridEvent(this.cell, this.row.id, place + 1, told, () => {
      this.isWaiting = false;
    });
  }
}

/** A chest that has to be paid for. */
export class ShenJieExploreBoxWindow extends BaseWindow<BoxFields> {
  private cell = 0;
  private row?: CopyShenjieExploreEventContentRow;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreBoxWindow');
  }
  /**
   * Undefined if the row has no items or no cost; the price is then hidden and the button does
   * nothing. Just the first entry of the cost is used.
   */
  private get cost(): Reward | undefined {
    return this.row?.items ? readRewards(this.row.cost)[0] : undefined;
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      const { cost, row } = this;
      if (!row || !cost || !ItemUtil.isEnough(cost.id, cost.count, true)) return;
      GameProxy.shenJieExplore.useOpenedGridEvent(this.cell, row.id, 0, () => this.close());
    });
  }
  override updateAll(cell: number): void {
    this.cell = cell;
    this.row = Cache.shenjieExplore.contentsAt(cell)[0]?.row;
    const { cost } = this;
    const { costMoneyItem, list_possibleRewards } = this.view;
    costMoneyItem.visible = !!cost;
    if (cost) costMoneyItem.setData({ id: cost.id, needCount: cost.count });
    // Lists the items of every chest row in the table, not just of the row on this cell.
    const chests = copyShenjieExploreEventContentTable.where({ type: ShenJieEvent.Chest });
    list_possibleRewards.data = chests.flatMap(({ items }) => RewardUtil.parseConsumeToItemDatas(items));
  }
}
