/*
 * Lets the player tick stacks of props, sell them whole and buy back what was sold. Ticks holds
 * the uids of the chosen items and calls back to refresh the total, while the items on offer are
 * read afresh from the pack cache. A sale goes to the server first; its callback records the
 * items, sends their pictures flying and then redraws the buy-back list after a delay. Buying back
 * checks the price, asks the server and drops the record.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { PackPropSellWindow as Fields, PackPropSellItem as ItemFields } from '#ui/fields/Pack';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { lockWhile } from '#ui/parts/lockWhile';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { FlyUtil } from '#widgets/FlyUtil';
import { TickRow, Ticks } from './ticks';

/** Kinds of items that can't be sold. */
const NEVER: readonly number[] = [ItemType.Money, ItemType.Equipment, ItemType.Gift];
/**
 * Milliseconds between a pack update and the rebuilding of the sell list.
 */
const PAUSE = 200;
/** Milliseconds that sold items take to fly to the other list. */
const FLIGHT = 500;

export class PackPropSellItem extends TickRow<ItemData, ItemFields> {
  override setData(item: ItemData, index?: number): void {
    super.setData(item, index);
    this.view.baseItem.enableToolTip = false;
    this.view.baseItem.itemData = item;
  }
}

/** Sells the ticked items; what was sold since the window was opened can be bought back. */
export class PackPropSellWindow extends BaseWindow<Fields> {
  private ticks!: Ticks<number>;
  private items: ItemData[] = [];
  constructor() {
    super(PackNameEnum.Pack, 'PackPropSellWindow');
  }
  override initOptUI(): void {
    const { sellList, selledList, sellBtn } = this.view;
    // Keyed by uid, so a tick stays with its item when the list is rebuilt in another order. The
    // third argument lets even the last tick go, so nothing at all may be chosen.
    this.ticks = new Ticks(
      sellList,
      (item) => (item as ItemData).uid,
      () => true,
      () => this.showTotal(),
    );
    selledList.extData = { enableToolTip: false };
    selledList.on('clickItem', this, () =>
      lockWhile(selledList, () => this.buyBack(selledList.selectedData as ItemData)),
    );
    sellBtn.onClick(this, this.askToSell);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, () => timer.once(PAUSE, this, this.showItems));
  }
  override updateAll(): void {
    // The old ticks go before the items are read, so the window opens with a total of 0.
    this.ticks.reset();
    this.showItems();
    this.showSold();
  }

  private showItems(): void {
    this.items = Cache.pack.itemPack.getItemsByFun(
      (item) => ItemUtil.isProp(item) && item.sellMoneyNum > 0 && !NEVER.includes(item.type),
    );
    // Removes ticks of items that can no longer be sold from here. The loop runs over a copy
    // because the set shrinks on the way, and it comes before the list is drawn and the total
    // counted.
    const { chosen } = this.ticks;
    for (const uid of [...chosen]) if (!this.items.some((item) => item.uid === uid)) chosen.delete(uid);
    this.view.sellList.setVirtualData(this.items);
    this.showTotal();
  }
  private get ticked(): ItemData[] {
    return this.items.filter(({ uid }) => this.ticks.chosen.has(uid));
  }
  private showTotal(): void {
    // Whole stacks are sold: 3 items at 20 and 5 at 10 give 60 + 50 = 110.
    const total = this.ticked.reduce((sum, item) => sum + item.sellMoneyNum * item.itemAmount, 0);
    // The total is shown in one currency, that of the first listed item, ticked or not; an empty
    // list falls back to coins. A ticked item with another currency is logged.
    const money = this.items[0]?.sellMoneyId ?? MoneyId.coin;
    const other = this.ticked.find(({ sellMoneyId }) => sellMoneyId !== money);
    if (other) Framework.logError(`物品出售所获得的货币不统一：${other.sellMoneyId}`);
    this.view.moneyTxt.text = String(total);
    this.view.moneyIcon.url = new ItemData(money).getIconRes();
  }
  private showSold(): void {
    // Sorts a copy of the entries, which are keyed by item id: the latest sale first, and the
    // higher id first when two times are equal.
    const sold = [...Cache.pack.selledPropItemDatas].sort(
      ([a, { selledTime: at }], [b, { selledTime: bt }]) => bt - at || b - a,
    );
    this.view.selledList.data = sold.map(([id, { itemNum }]) => new ItemData(id, itemNum));
  }
  private askToSell(): void {
    // The getter is read once, so the items sold after the question are those ticked at the click,
    // even if the list changes meanwhile.
    const { ticked } = this;
    if (!ticked.length) notices.roll(Lang.get('请先选择要出售的物品'));
    else if (!ticked.some(ItemUtil.isRarityItem)) this.sell(ticked);
    else
      ask(Lang.get('当前已勾选准备出售的物品中含有较高品质的物品，请确认是否出售？'), () => this.sell(ticked), {
        noAlertType: 'PackPropSellWindow',
      });
  }
  private sell(items: readonly ItemData[]): void {
    // The request takes amounts by item id, so stacks with the same id are added up: stacks of 99
    // and 20 with id 7 become 119 under the key 7.
    const counts: Record<number, number> = {};
    for (const { id, itemAmount } of items) counts[id] = (counts[id] ?? 0) + itemAmount;
    GameProxy.shopProxy.sellItem(counts, () => {
      Cache.pack.addSelledItems(items);
      // The rows must still hold the sold items here. A pack update rebuilds the list only after
      // PAUSE, which leaves them in place for a moment.
      this.throwOver(items);
      // Waits until the pictures have arrived before the sold items appear in the other list.
      timer.once(FLIGHT, this, this.showSold);
    });
  }
  /** Lets the pictures of the sold items fly to the list of items that can be bought back. */
  private throwOver(items: readonly ItemData[]): void {
    const { sellList, selledList } = this.view;
    // Half the size is a point in the object's own coordinates, so a row of 100 by 80 starts the
    // flight from its local point (50, 40).
    const middleOf = (object: GObject) => object.localToGlobal(object.width / 2, object.height / 2);
    // Only rows that exist at the moment can send a picture. The test compares objects, not uids,
    // so a row holding a new ItemData for the same item would not match.
    for (const row of sellList.children as ListRenderer<ItemData>[]) {
      const item = row.getData();
      if (item && items.includes(item)) FlyUtil.popAndFly(item, this, middleOf(row), selledList, 1);
    }
  }
  private buyBack({ id, itemAmount, sellMoneyId, sellMoneyNum }: ItemData): void {
    // The whole amount is bought back at the selling price: 4 items at 25 need 100. Without enough
    // money nothing is sent.
    if (!ItemUtil.isEnough(sellMoneyId, sellMoneyNum * itemAmount, true)) return;
    GameProxy.shopProxy.repoItem(id, itemAmount, () => {
      Cache.pack.selledPropItemDatas.delete(id);
      this.showSold();
    });
  }
}
