/*
 * Shows costs beside what the player owns. MoneyItem and CostItem1 look the owned amount up when
 * they are filled, so a later change appears only once they are filled again; EnoughItem is told
 * both numbers. Unless a caller chooses another colour, red marks what is short. A press on
 * CostItem1 or MoneyIcon opens the item's tool-tip.
 */
import { URLManager } from '#core/screens/URLManager';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { StringUtil } from '#core/values/StringUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { EnoughItem as EnoughFields, MoneyItem as Fields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { GButton } from '#ui/parts/GButton';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ToolTipManager } from '../tooltips/ToolTipManager';

/** Sizes of the sums. */
const SIZE = 26;
const SMALLEST = 14;

export interface MoneyCost {
  id?: number;
  /** A caption instead of the numbers. */
  text?: string;
  /**
   * Counts as 0 when left out.
   */
  needCount?: number;
}

/** What an action costs beside what the player has. */
export class MoneyItem extends ListRenderer<MoneyCost, Fields> {
  /** Of an amount that suffices. */
  protected get enoughColor(): string {
    return Color.White;
  }

  override setData(
    cost: MoneyCost,
    _index?: number,
    _length?: number,
    { width, height }: { width?: number; height?: number } = {},
  ): void {
    if (!cost) return;
    super.setData(cost);
    const { id, text, needCount = 0 } = cost;
    if (id) this.view.itemIcon.url = URLManager.getIconUrl(new ItemData(id).icon);
    // A caption wins over the numbers, while the icon still follows id. With neither, the old
    // title stays.
    if (text) this.title = text;
    else if (id) {
      const owned = ItemUtil.getItemCount(id);
      const color = owned >= needCount ? this.enoughColor : Color.Red;
      // Only the owned amount is wrapped in the colour. Owning 50 of a needed 100 is red; exactly
      // 100 is enough.
      this.title = `${HtmlUtil.addColor(StringUtil.formatNumber3(owned), color)}/${StringUtil.formatNumber3(needCount)}`;
    }
    this.fitTitle();
    if (width || height) this.setMoneyBgSize(width, height);
  }
  /** Shrinks long amounts until they fit into one line. */
  private fitTitle(): void {
    const title = this.getChild('title') as GTextField | null;
    if (!title) return;
    // Begins at full size again, or a cell filled anew would keep the small type of a longer
    // amount.
    title.fontSize = SIZE;
    // A height of more than two font sizes is taken as wrapped text. The size goes 26, 24 and so
    // on, and stops at 14 even if the text is still too high.
    while (title.textHeight > title.fontSize * 2 && title.fontSize > SMALLEST) title.fontSize -= 2;
  }
  /**
   * A width or height of 0 keeps the present one.
   */
  setMoneyBgSize(width = 0, height = 0): void {
    const { moneyBg } = this.view;
    moneyBg.setSize(width || moneyBg.width, height || moneyBg.height);
  }
}
/** For light ground: the colour of the title stands for "enough". */
export class MoneyItem2 extends MoneyItem {
  /**
   * Read while setData builds the title, so textColor has to be set before it; an amount already
   * coloured doesn't follow a later change.
   */
  protected override get enoughColor(): string {
    return this.titleColor;
  }
  set textColor(color: string) {
    this.titleColor = color;
  }
}

/** The cost of one item; with the owned amount where the list asks for it. */
export class CostItem1 extends ListRenderer<ItemData> {
  /**
   * When false, the owned amount stands alone. Only setData reads it, so a later change needs
   * refresh.
   */
  isShowCost = true;
  private isShowOwn = true;

  override initOptUI(): void {
    this.on('click', this, () => {
      const item = this.getData();
      if (item) ToolTipManager.showByItem(item);
    });
  }
  override setData(item: ItemData, _index?: number, _length?: number, isShowOwn = true): void {
    super.setData(item);
    if (!item) return;
    this.isShowOwn = isShowOwn;
    // own and isEnough read the stored item, so they work only after super.setData.
    const { own } = this;
    this.icon = ItemUtil.isMoney(item) ? URLManager.getCommonRes(`money_${item.subtype}`) : item.getIconRes();
    // Owning 3 of a cost of 5 shows the 5 alone without isShowOwn, the 3 alone without isShowCost,
    // and otherwise both, in red.
    if (!isShowOwn) this.title = String(item.itemAmount);
    else if (!this.isShowCost) this.title = MathUtil.formatNum(own);
    else {
      this.title = `${MathUtil.formatNum(own)}/${MathUtil.formatNum(item.itemAmount)}`;
      this.titleColor = this.isEnough ? Color.Color_2 : Color.Red;
    }
  }
  override refresh(): void {
    // Passes the remembered isShowOwn on; the default true would otherwise replace the list's
    // choice.
    this.setData(this.getData()!, 0, 0, this.isShowOwn);
  }
  get own(): number {
    return ItemUtil.getItemCount(this.getData()?.id ?? 0);
  }
  get isEnough(): boolean {
    return this.own >= (this.getData()?.itemAmount ?? 0);
  }
}
export class CostItem2 extends CostItem1 {}
export class CostItem3 extends CostItem1 {}

/** A currency's sign; a press tells more about it. */
export class MoneyIcon extends GButton {
  private item?: ItemData;

  set moneyId(id: number) {
    this.item = new ItemData(id);
    this.icon = this.item.getIconRes();
    // The press is hooked up here, so an icon that never got a moneyId has no tool-tip.
    this.onClick(this, this.showTip);
  }
  private showTip(): void {
    if (this.item) ToolTipManager.showByItem(this.item);
  }
}

interface Enough {
  preStr?: string;
  content: string;
  ownNum?: number;
  needNum?: number;
  enoughColor?: string;
  notEnoughColor?: string;
}
/** A text that turns red when something is short. */
export class EnoughItem extends BaseComponent<EnoughFields> {
  override set data(given: Enough) {
    const {
      preStr = '',
      content,
      ownNum = 0,
      needNum = 0,
      enoughColor = Color.Green,
      notEnoughColor = Color.Red,
    } = given;
    // preStr stays outside the colour. With both numbers left out, 0 >= 0 counts as enough.
    this.view.contentTxt.text = preStr + HtmlUtil.addColor(content, ownNum >= needNum ? enoughColor : notEnoughColor);
  }
  /**
   * The given values aren't kept, so there is nothing to read back.
   */
  override get data(): Enough | undefined {
    return undefined;
  }
}
