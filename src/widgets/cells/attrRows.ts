/*
 * Draws one attribute per list cell, in layouts that differ in which of name, sign, value, next
 * value and gain they show. The value comes as a ready text, while nextValue and addValue go
 * through the info's own textOf. Some cells take a look as fourth argument; what it leaves out is
 * treated differently from cell to cell, which matters when a cell is filled again.
 */
import { URLManager } from '#core/screens/URLManager';
import { Color } from '#core/values/Color';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import type {
  AttrItem as Fields,
  AttrItem1 as Fields1,
  AttrItem2 as Fields2,
  AttrItem3 as Fields3,
  AttrItem5 as Fields5,
} from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';

const iconOf = (code: number): string => URLManager.getCommonRes(`attr_${code}`);

/** Name, value and next value. */
export class AttrItem extends ListRenderer<AttrInfo, Fields> {
  override setData(info: AttrInfo): void {
    super.setData(info);
    this.attrInfo = info;
  }
  /**
   * Can be assigned without setData, but then the info isn't stored for getData. A layout may lack
   * some of the three texts.
   */
  set attrInfo(info: AttrInfo) {
    const { txt_name, txt_value, txt_valueNext } = this.view;
    if (txt_name) txt_name.text = info.name;
    if (txt_value) txt_value.text = info.attrValue;
    if (txt_valueNext) txt_valueNext.text = info.textOf(info.nextValue);
  }
}

/** Name and value in a line. */
export class AttrItem1 extends ListRenderer<AttrInfo, Fields1> {
  override setData(
    info: AttrInfo,
    _index?: number,
    _length?: number,
    colors: { color?: string; nameColor?: string; valueColor?: string } = {},
  ): void {
    super.setData(info);
    const { txt_name, txt_value } = this.view;
    txt_name.text = `${info.name} : `;
    txt_value.text = info.attrValue;
    // color wins for both texts. Without it nameColor and valueColor count only as a pair: if just
    // one is given, neither text is recoloured.
    const name = colors.color ?? (colors.valueColor && colors.nameColor);
    const value = colors.color ?? (colors.nameColor && colors.valueColor);
    if (name) txt_name.color = name;
    if (value) txt_value.color = value;
  }
}

interface Look2 {
  titleColor?: string;
  valueColor?: string;
  nextValueColor?: string;
  show?: boolean;
}
/** With the attribute's sign. */
export class AttrItem2 extends ListRenderer<AttrInfo, Fields2> {
  override setData(info: AttrInfo, _index?: number, _length?: number, look: Look2 = {}): void {
    super.setData(info);
    const { loader_icon, txt_name, txt_value, txt_valueNext, c_show } = this.view;
    loader_icon.url = iconOf(info.type);
    txt_name.text = info.name;
    txt_value.text = info.attrValue;
    if (txt_valueNext) txt_valueNext.text = info.textOf(info.nextValue);
    // A colour left out isn't reset, so a cell filled again keeps the one from before.
    if (look.titleColor) txt_name.color = look.titleColor;
    if (look.valueColor) txt_value.color = look.valueColor;
    if (look.nextValueColor && txt_valueNext) txt_valueNext.color = look.nextValueColor;
    // Only an explicit false chooses page 1; leaving show out means page 0.
    if (c_show) c_show.selectedIndex = look.show === false ? 1 : 0;
  }
}

interface Look3 {
  nameColor?: string;
  valueColor?: string;
  newValueColor?: string;
  addValueColor?: string;
  isShowAddValue?: boolean;
}
/** With what the next step brings. */
export class AttrItem3 extends ListRenderer<AttrInfo, Fields3> {
  override setData(info: AttrInfo, _index?: number, _length?: number, look: Look3 = {}): void {
    super.setData(info);
    const { txt_name, txt_value, txt_newValue, txt_addValue } = this.view;
    // With an addValue of 0 or less both the next value and the gain are blank; the gain also
    // needs isShowAddValue.
    const grows = info.addValue > 0;
    txt_name.text = `${info.name} : `;
    txt_value.text = info.attrValue;
    txt_newValue.text = grows ? info.textOf(info.nextValue) : '';
    txt_addValue.text = grows && look.isShowAddValue ? info.textOf(info.addValue) : '';
    // Unlike in AttrItem2, defaults are written each time, so no colour remains from an earlier
    // fill.
    txt_name.color = look.nameColor ?? Color.White;
    txt_value.color = look.valueColor ?? Color.White;
    txt_newValue.color = look.newValueColor ?? Color.Green;
    txt_addValue.color = look.addValueColor ?? Color.Green;
  }
}

interface LineLook {
  width?: number;
  fontSize?: number;
  fontColor?: string;
  show?: boolean;
}
/** Everything in one text. */
export class AttrTxtItem extends ListRenderer<AttrInfo | null> {
  override setData(info: AttrInfo | null, _index?: number, _length?: number, look: LineLook = {}): void {
    super.setData(info);
    // Null empties the text, so a cell can stand without an attribute.
    this.title = info ? `${info.name}: ${info.attrValue}` : '';
    if (look.width) this.width = look.width;
    if (look.fontSize) this.titleFontSize = look.fontSize;
    if (look.fontColor) this.titleColor = look.fontColor;
  }
}
export class AttrItem4 extends AttrTxtItem {
  override setData(info: AttrInfo | null, index?: number, length?: number, look: LineLook = {}): void {
    super.setData(info, index, length, look);
    // The last three digits of the type choose the picture: 2003 gives attr_3, as does 3.
    this.icon = info ? iconOf(info.type % 1000) : '';
    const shown = this.getController('c_show');
    // Here page 1 needs show to be true; in AttrItem2 it needs false.
    if (shown) shown.selectedIndex = look.show ? 1 : 0;
  }
}
/** Sign and value. */
export class AttrItem5 extends ListRenderer<AttrInfo, Fields5> {
  override setData(info: AttrInfo): void {
    // Returns before anything is stored, so the former sign, value and data stay.
    if (!info) return;
    super.setData(info);
    this.view.img_icon.url = iconOf(info.type);
    this.view.txt_attr.text = info.attrValue;
  }
}
