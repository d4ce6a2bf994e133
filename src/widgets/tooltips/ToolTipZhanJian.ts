/*
 * Shows a warship item with its header, description and attributes. The attributes don't come from
 * the item: its subtype picks the row with star 1 in the fashion table, and that row's attributes
 * fill the list.
 */
import { Lang } from '#core/config/Lang';
import { zhanJianFashionTable } from '#core/tables/t_zhan_jian_fashion';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { ItemData } from '#rules/items/ItemData';
import type { ToolTipZhanJian as Fields } from '#ui/fields/Common';
import { ToolTipBase2 } from './ToolTipBase';
import type { ToolTipData } from './ToolTipManager';

/** About a warship: what its first look gives the fleet. */
export class ToolTipZhanJian extends ToolTipBase2<Fields> {
  constructor() {
    super('ToolTipZhanJian');
  }
  override setToolTipData({ data }: ToolTipData): void {
    const ship = data as ItemData;
    // If no row fits, look is undefined and the parser gets undefined.
    const [look] = zhanJianFashionTable.where({ type: ship.subtype, star: 1 });
    this.showHeader(ship, Lang.get('战舰'));
    this.view.typeTxt.text = ship.desc;
    this.view.baseAttrList.data = AttrUtil.parseByAttributes(look?.attributes);
  }
}
