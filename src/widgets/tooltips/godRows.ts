import { URLManager } from '#core/screens/URLManager';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { FULL, LEAST } from '#rules/heroes/mechPieces';
import type { ToolTipGodEquipAttrCell as CellFields, ToolTipGodEquipShowItem as ShowFields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';

const ATTACK_SPEED = 3;

/** One attribute of a piece of god equipment. */
export class ToolTipGodEquipAttrCell extends ListRenderer<AttrInfo | undefined, CellFields> {
  override setData(info?: AttrInfo): void {
    super.setData(info);
    this.itemData = info;
  }
  /** A sum over all pieces: plain amounts for the first four attributes, shares for the others. */
  set itemData(info: AttrInfo | undefined) {
    const isPlain = !!info && info.type <= ATTACK_SPEED;
    this.write(info, info ? (isPlain ? String(Math.floor(info.value)) : `${(info.value * 100).toFixed(1)}%`) : '');
  }
  /** The attribute of one piece. */
  show(info?: AttrInfo, value = info?.attrValue ?? ''): void {
    this.write(info, value);
  }
  private write(info: AttrInfo | undefined, value: string): void {
    this.view.loader_icon.url = info ? URLManager.getCommonRes(`attr_${info.type}`) : '';
    this.view.txt_name.text = info?.name ?? '???';
    this.view.txt_value.text = value;
  }
}

/** What refining can make of an attribute. */
export class ToolTipGodEquipShowItem extends ListRenderer<AttrInfo, ShowFields> {
  override setData(limit: AttrInfo): void {
    super.setData(limit);
    const { group, type, name, value } = limit;
    const isPlain = group <= 1 && type <= ATTACK_SPEED;
    const [most, sign] = isPlain ? [value, ''] : [value / 100, '%'];
    this.view.txt_name.text = `${name}: ${((most * LEAST) / FULL).toFixed(1)}${sign}-${most.toFixed(1)}${sign}`;
  }
}
