/*
 * Fills a plain window with the item's frame, picture, name, kind and description. It has no
 * buttons and ignores the source and extData of the request. The picture is made untouchable once,
 * when the window is set up.
 */
import type { ItemData } from '#rules/items/ItemData';
import type { ToolTipGodEquipItem as Fields } from '#ui/fields/Common';
import { typeNameOf } from './kindNames';
import { ToolTipBase } from './ToolTipBase';
import type { ToolTipData } from './ToolTipManager';

/** About a piece of god equipment that somebody offers. */
export class ToolTipGodEquipItem extends ToolTipBase<Fields> {
  constructor() {
    super('ToolTipGodEquipItem');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.baseItem.touchable = false;
  }
  override setToolTipData({ data }: ToolTipData): void {
    const item = data as ItemData;
    this.view.loader_color.url = item.getTipColorRes();
    this.view.txt_name.text = item.name;
    this.view.txt_type.text = typeNameOf(item);
    this.view.txt_desc.text = item.desc;
    this.view.baseItem.itemData = item;
  }
}
