/*
 * Shows gifts whose two items the player picks himself, and lets him buy or claim them. A cell
 * derives its state from the cache: a bought gift shows what the server recorded, any other shows
 * the choice made so far. Empty slots and the change button open the selection window, and a
 * changed choice raises an event on which the view redraws its list. Paying or claiming is
 * possible only with both slots filled.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type GrowUpGiftRow, growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  NewServerExclusiveCustomGiftView as Fields,
  NewServerExclusiveCustomGiftItem as ItemFields,
} from '#ui/fields/NewServerExclusive';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showTimeLeft } from '#widgets/cells/timers';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

export class NewServerExclusiveCustomGiftItem extends ListRenderer<GrowUpGiftRow, ItemFields> {
  /** The items of the gift: what was bought, or what the player has chosen so far. */
  private get parts(): (ItemData | undefined)[] {
    const { id, choice1, choice2 } = this.getData()!;
    // An entry in buyGift means bought, and then the player's local choice no longer counts.
    const taken = Cache.recharge.sCustomGift?.buyGift[id];
    if (!taken) return Cache.recharge.customDatas.find((each) => each.id === id)?.datas ?? [];
    // The order matters: index 0 belongs to choice1 and index 1 to choice2, as the slots are read
    // by index. An id that is not in its list gives undefined, and the slot appears empty.
    return [[choice1, taken.first] as const, [choice2, taken.second] as const].map(([list, item]) =>
      RewardUtil.parseConsumeToItemDatas(list).find((each) => each.id === item),
    );
  }
  override initOptUI(): void {
    const { view } = this;
    for (const [i, slot] of [view.btn_goadd1, view.btn_goadd2].entries())
      slot.onClick(this, () => {
        // Only an empty slot reacts; a filled one is changed through the other button. Slots count
        // from 1 in the selection window, so index 0 becomes slot 1.
        if (!this.parts[i]) this.choose(i + 1);
      });
    view.btn_change.onClick(this, this.choose, [1]);
    view.btn_ok.onClick(this, this.take);
  }
  override setData(row: GrowUpGiftRow): void {
    super.setData(row);
    if (!row) return;
    // parts is a getter that searches and parses anew on each read, so it is read once here for
    // the whole cell.
    const { view, parts } = this;
    // Tests for the key, not its value. Before the gift data has arrived the empty object makes
    // every gift count as not bought.
    const isTaken = row.id in (Cache.recharge.sCustomGift?.buyGift ?? {});
    for (const [i, slot] of [view.btn_goadd1, view.btn_goadd2].entries()) {
      slot.baseItem.itemData = parts[i];
      slot.c_has.selectedPage = parts[i] ? 'filled' : 'empty';
    }
    const isReady = !!parts[0] && !!parts[1];
    view.txt_title.text = row.title;
    view.txt_price.text = row.price ? Lang.get('￥{0}', row.price) : Lang.get('免费');
    view.baseItem.itemData = RewardUtil.parseConsumeToItemDatas(row.rewards)[0]!;
    // the slots tell what they hold, and the other button pays
    view.btn_change.visible = isReady && !isTaken;
    view.btn_ok.title = isReady ? Lang.get('{0}元购买', row.price) : Lang.get('前往自选');
    view.c_sell.selectedPage = isTaken ? 'taken' : 'onSale';
    // A bought gift takes no more presses, which also keeps its slots and buttons from opening the
    // selection.
    this.touchable = !isTaken;
    RedTipUtil.setCompRedTip(view.btn_ok, !row.price && !isTaken);
  }
  private updateSellState(): void {
    // Sets the same row again so that the cell reads its state anew from the cache; it is handed
    // to the purchase as callback.
    this.setData(this.getData()!);
  }
  private choose(slot: number): void {
    ViewManager.showView(ModuleType.Recharge, PanelType.CustomGIftSelectWindow, [this.getData()!, slot]);
  }
  private take(): void {
    const row = this.getData()!;
    const activeId = ActiveTemplateConfig.getIdBy(ActivityType.CustomGifts);
    const [first, second] = this.parts;
    // While a slot is empty the button leads to the selection instead of paying. After that the
    // price decides: anything but 0 goes through the recharge, and 0 is claimed directly.
    if (!first || !second) this.choose(1);
    else if (row.price) GameProxy.recharge.buyCustomGift(row, activeId, this, this.updateSellState);
    else GameProxy.NewServerExclusive.getFreeGift(row.id, activeId);
  }
}

/** Gifts for which the player chooses two of the items. */
export class NewServerExclusiveCustomGiftView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.loadBg('topImg_customGift.jpg', 'topImg', PackNameEnum.NewServerExclusive);
  }
  override addListenerOnShow(): void {
    // The rows stay the same when a choice changes; only what the cells read from the cache
    // differs, so a redraw is enough.
    this.addAutoLocalEvent(LocalEventName.CustomListUpadte, this, () => this.view.itemList.redraw());
  }
  override updateAll(): void {
    // Without the server's data it is unknown what was bought, so the list is not filled and the
    // player gets a notice.
    if (!Cache.recharge.sCustomGift) {
      notices.roll(Lang.get('未查询到该活动信息！'));
      return;
    }
    showTimeLeft(this.view.timerText, ActivityType.CustomGifts);
    this.view.itemList.data = growUpGiftTable.where({ type: ActivityType.CustomGifts });
  }
}
