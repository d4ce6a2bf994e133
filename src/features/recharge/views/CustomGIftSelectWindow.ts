/*
 * Lets the player pick one item for each of the two slots of a custom gift. The window works on
 * its own copy of the picks, and a press on a slot changes which choices the list offers.
 * Confirming stores the copy in the recharge cache, tells the server if both slots are filled, and
 * announces the change. Cancelling only closes the window, so the cache keeps the earlier picks.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GrowUpGiftRow } from '#core/tables/t_grow_up_gift';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { CustomGIftSelectWindow as Fields, CustomSelectItem as ItemFields } from '#ui/fields/Recharge';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

export class CustomSelectItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.enableToolTip = false;
    this.view.baseItem.itemData = item;
    this.view.txt_name.text = item.name;
  }
}

/** Chooses the two items of a custom gift. */
export class CustomGIftSelectWindow extends BaseWindow<Fields> {
  private gift?: GrowUpGiftRow;
  /**
   * Counted from 0, unlike the slot number given when the window is opened, which starts at 1.
   */
  private slot = 0;
  /**
   * The position is the slot; an undefined or missing entry means that nothing has been picked for
   * it.
   */
  private picked: (ItemData | undefined)[] = [];

  constructor() {
    super(PackNameEnum.Recharge, 'CustomGIftSelectWindow');
  }
  private get slots() {
    return [this.view.btn_add1, this.view.btn_add2];
  }
  override initOptUI(): void {
    const { view } = this;
    for (const [i, slot] of this.slots.entries()) {
      slot.baseItem.enableToolTip = false;
      slot.onClick(this, this.choose, [i]);
    }
    view.list_gift.on('clickItem', this, () => {
      // The list was filled from `offered` for this same slot, so the selected index fits both.
      this.picked[this.slot] = this.offered[view.list_gift.selectedIndex];
      this.showPicks();
    });
    view.btn_cancel.onClick(this, this.close);
    view.btn_ok.onClick(this, this.sendResult);
  }
  /**
   * Parsed anew at each access from the current gift and slot: slot 0 reads choice1, slot 1 reads
   * choice2.
   */
  private get offered(): ItemData[] {
    return RewardUtil.parseConsumeToItemDatas(this.slot ? this.gift?.choice2 : this.gift?.choice1);
  }
  override updateAll([gift, slot]: [GrowUpGiftRow, number]): void {
    this.gift = gift;
    // Copied, because a click writes into the array and would otherwise change the cached picks
    // before the player confirms.
    this.picked = [...(Cache.recharge.customDatas.find(({ id }) => id === gift.id)?.datas ?? [])];
    this.choose(slot - 1);
  }
  private choose(slot: number): void {
    const { list_gift } = this.view;
    // Must come first, since showPicks and `offered` both read the slot.
    this.slot = slot;
    this.showPicks();
    for (const [i, button] of this.slots.entries()) button.selected = i === slot;
    list_gift.data = this.offered;
    // Matched by id, because parsing yields new objects each time. Without a pick the index is -1,
    // which is no entry of the list.
    list_gift.setSelectedIndex(this.offered.findIndex(({ id }) => id === this.picked[slot]?.id));
  }
  private showPicks(): void {
    // whoever pays for it wants to know what it is good for
    this.view.txt_about.text = this.picked[this.slot]?.desc ?? '';
    for (const [i, slot] of this.slots.entries()) {
      slot.baseItem.itemData = this.picked[i];
      slot.c_has.selectedPage = this.picked[i] ? 'filled' : 'empty';
    }
  }
  private sendResult(): void {
    const { id } = this.gift!;
    const [first, second] = this.picked;
    const { recharge } = Cache;
    // Replaces any older entry of this gift, so each gift has at most one. It is stored even when
    // only one slot is filled, and reopening the window then shows that half.
    recharge.customDatas = [...recharge.customDatas.filter((each) => each.id !== id), { id, datas: this.picked }];
    if (first && second)
      GameProxy.recharge.chooseCustomGiftReward(
        ActiveTemplateConfig.getIdBy(ActivityType.CustomGifts),
        id,
        first.id,
        second.id,
      );
    this.close();
    // Sent after the cache has been updated, so that listeners read the new picks.
    Dispatcher.event(LocalEventName.CustomListUpadte);
  }
}
