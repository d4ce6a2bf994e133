/*
 * Lets the player pick a number of pieces of one item and sends them off to be dissolved. Opening
 * fills the view and remembers the item; the button then reads that item and the number input, and
 * the window closes once the request has succeeded.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { ResolveWindow as Fields } from '#ui/fields/Common';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Takes some pieces of an item apart. */
export class ResolveWindow extends BaseWindow<Fields> {
  private item?: ItemData;

  constructor() {
    super(PackNameEnum.Common, 'ResolveWindow');
  }
  override initOptUI(): void {
    this.view.btn_dissolve.onClick(this, this.dissolve);
  }
  override updateAll(item: ItemData): void {
    const { view } = this;
    this.item = item;
    view.baseItem.itemData = item;
    view.txt_itemName.text = item.name;
    const owned = Cache.pack.itemPack.getItemCountById(item.id);
    // With none owned the range is 0 to 0, with five it is 1 to 5. Both ends are set before the
    // value, so that it meets the range of the current item.
    view.numberInput.min = Math.min(1, owned);
    view.numberInput.max = owned;
    view.numberInput.value = 1;
    // Just the first product is shown; an item without products hides the cell and gets no
    // warning.
    const [part] = item.decomposes;
    view.moneyItem.visible = !!part;
    if (part) view.moneyItem.setData({ id: part.id, text: String(part.itemAmount) }, 0, 0, { width: 210 });
    const gone = HtmlUtil.addColor(Lang.get('消失'), Color.Color_16);
    view.txt_warningRobots.text =
      part && ItemUtil.isRobot(item)
        ? Lang.get('精灵羽化后将') + gone + Lang.get('，您将得到相应数量的') + part.name
        : '';
  }
  private dissolve(): void {
    const { item } = this;
    const count = this.view.numberInput.value;
    if (!item || count <= 0) return;
    // The request is keyed by the uid of the piece, while the owned number above is counted by
    // item id.
    GameProxy.shopProxy.resycle({ [item.uid]: count }, () => {
      this.close();
      Dispatcher.event(LocalEventName.PackDecomposeSuccess);
    });
  }
}
