/*
 * Sells from the pack in two ways: a number of items from one stack, or all equipment of the
 * ticked colours and stars. For the second, the filter window keeps two sets in step with its
 * check boxes, gathers the matching pieces and hands them to a confirm window, which adds up the
 * proceeds and sends the uids. Both windows that send a sale close without waiting for the server.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  PackEquipSellConfirmWindow as ConfirmFields,
  PackSellWindow as Fields,
  PackEquipSellWindow as FilterFields,
} from '#ui/fields/Pack';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * Each value is also the end of a check box's name, such as cb_2 here or cb_s_1 for the stars, so
 * a new value needs a box of that name in the view.
 */
const COLORS = [2, 3, 4, 5, 6];
const STARS = [1, 2, 3, 4, 5, 6, 7, 8];

/** How many of a stack to sell. */
export class PackSellWindow extends BaseWindow<Fields> {
  private item!: ItemData;
  constructor() {
    super(PackNameEnum.Pack, 'PackSellWindow');
  }
  override initOptUI(): void {
    this.view.numberInput.setChangeFun(this, this.showPrice);
    this.view.btn_sell.onClick(this, this.sell);
  }
  override updateAll(item: ItemData): void {
    this.item = item;
    this.view.baseItem.itemData = item;
    this.view.numberInput.max = item.itemAmount;
    // The whole stack is offered at first; the player can lower the number.
    this.view.numberInput.value = item.itemAmount;
    // Called here as well, so the price fits the new item without relying on the input to report a
    // value set by code. 12 items at 15 show 180.
    this.showPrice();
  }
  private showPrice(): void {
    this.view.txt_coin.text = String(this.item.sellMoneyNum * this.view.numberInput.value);
  }
  private sell(): void {
    const { item } = this;
    const count = this.view.numberInput.value;
    // Equipment has a request of its own and is not recorded for buying back.
    if (item.type === ItemType.Equipment) GameProxy.pack.sellEquip(item.id, count);
    else {
      // Made before the request and with the sold count only, so the record does not depend on
      // what is left of the stack when the reply comes.
      const sold = new ItemData(item.data, count);
      GameProxy.shopProxy.sellItem({ [item.id]: count }, () => {
        // Only props can be bought back, so other kinds are sold without a record.
        if (ItemUtil.isProp(sold)) Cache.pack.addSelledItems([sold]);
      });
    }
    this.close();
  }
}

/** Equipment of which colours and stars to sell. */
export class PackEquipSellWindow extends BaseWindow<FilterFields> {
  private readonly colors = new Set<number>();
  private readonly stars = new Set<number>();
  constructor() {
    super(PackNameEnum.Pack, 'PackEquipSellWindow');
  }
  override initOptUI(): void {
    this.watch(COLORS, 'cb_', this.colors, '至少选择一个装备品级');
    this.watch(STARS, 'cb_s_', this.stars, '至少选择一个装备星级');
    this.view.btn_ok.onClick(this, this.choose);
    this.view.btn_cancel.onClick(this, () => this.close());
  }
  private box(name: string): GButton {
    return this.getGObject<GButton>(name)!;
  }
  /**
   * Ties the boxes to their set and keeps at least one value in it; last is the notice shown when
   * the player tries to clear it. From 2 and 3, taking off 3 leaves 2, and taking off 2 after that
   * is refused.
   */
  private watch(values: readonly number[], name: string, chosen: Set<number>, last: string): void {
    for (const value of values) {
      const box = this.box(name + value);
      box.on('changed', this, () => {
        if (box.selected) chosen.add(value);
        else if (chosen.size > 1) chosen.delete(value);
        else if (chosen.has(value)) {
          // The box has already switched itself off by now, so it must be switched on again to
          // agree with the set.
          box.selected = true;
          notices.roll(Lang.get(last));
        }
      });
    }
  }
  override updateAll(): void {
    for (const [values, name, chosen, first] of [
      [COLORS, 'cb_', this.colors, 2],
      [STARS, 'cb_s_', this.stars, 1],
    ] as const) {
      // The set is renewed before the boxes are switched. Should that fire their changed event,
      // the handler finds a box going off no longer in the set and leaves it off without a notice.
      chosen.clear();
      chosen.add(first);
      for (const value of values) this.box(name + value).selected = value === first;
    }
  }
  private choose(): void {
    // A piece must match both sets: with colours 2 and 3 and star 1, colour 3 at itemLevel 1 is
    // taken, but colour 3 at itemLevel 2 is not. Pieces without a currency or a price are left
    // out.
    const items = Cache.pack.itemPack.getItemsByFun(
      (item) =>
        item.type === ItemType.Equipment &&
        !ItemUtil.isRune(item) &&
        item.sellMoneyId > 0 &&
        item.sellMoneyNum > 0 &&
        this.colors.has(item.color) &&
        this.stars.has(item.itemLevel),
    );
    if (!items.length) notices.roll(Lang.get('没有合适的装备可出售'));
    else ViewManager.showView(ModuleType.Pack, PanelType.PackEquipSellConfirmWindow, items);
  }
}

/**
 * Shows what the chosen equipment brings before it is sold.
 */
export class PackEquipSellConfirmWindow extends BaseWindow<ConfirmFields> {
  private items: readonly ItemData[] = [];
  constructor() {
    super(PackNameEnum.Pack, 'PackEquipSellConfirmWindow');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, () => {
      GameProxy.pack.sell(this.items.map(({ uid }) => uid));
      this.close();
      // The filter window is still open beneath and is closed along with this one.
      ViewManager.hideView(ModuleType.Pack, PanelType.PackEquipSellWindow);
    });
  }
  override updateAll(items: readonly ItemData[]): void {
    this.items = items;
    // Sums up by currency, since the pieces may differ in it: amounts of 2 at 30 and 1 at 50 in
    // one currency give 110.
    const money = new Map<number, number>();
    for (const { sellMoneyId, sellMoneyNum, itemAmount } of items)
      money.set(sellMoneyId, (money.get(sellMoneyId) ?? 0) + sellMoneyNum * itemAmount);
    // Counts pieces, not entries: amounts of 1 and 3 give 4.
    const count = items.reduce((sum, { itemAmount }) => sum + itemAmount, 0);
    this.view.txt_tip.text = Lang.get('本次出售包含{0}件装备，可获得如下奖励：', count);
    this.view.list_item.data = RewardUtil.server2ItemDatas(money);
  }
}
