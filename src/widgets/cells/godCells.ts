/*
 * Draws god equipment: one cell for a piece or its empty slot, another for the bonus of a suit.
 * gradeOf finds the word for a piece's grade, which the first cell prints. Both cells do their
 * drawing when itemData is assigned; the first also accepts its piece through setData.
 */
import { Lang } from '#core/config/Lang';
import { URLManager } from '#core/screens/URLManager';
import { mechSuitTable } from '#core/tables/t_mech_suit';
import { HeroGodEquipUtil, type SuitBonus } from '#rules/heroes/HeroGodEquipUtil';
import type { MechExtra } from '#rules/heroes/mechPieces';
import type { ItemData } from '#rules/items/ItemData';
import type { HeroGodAttrItem as AttrFields, HeroGodEquipItem as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';

export const GRADES = ['凡品', '良品', '极品'];
/** Each owned piece has a grade of its own. */
export function gradeOf(piece: ItemData): string {
  const { stage = 0 } = piece.getItemExtInfo() as MechExtra;
  // A piece with a uid goes by its stage, one without by its effect: stage 2 gives 极品. A number
  // outside 0 to 2 falls back to the first word.
  return Lang.get(GRADES[piece.uid ? stage : piece.effect] ?? GRADES[0]);
}

/** A piece of god equipment, or the empty slot for it. */
export class HeroGodEquipItem extends ListRenderer<ItemData | null, Fields> {
  private slot = 0;
  private piece?: ItemData | null;

  override setData(piece: ItemData | null): void {
    super.setData(piece);
    this.itemData = piece;
  }
  get itemData(): ItemData | null | undefined {
    return this.piece;
  }
  set itemData(piece: ItemData | null | undefined) {
    this.piece = piece;
    const { view } = this;
    view.loader_color.url = piece?.getItemColorRes() ?? '';
    view.loader_icon.url = piece?.getIconRes() ?? '';
    view.c_type.selectedIndex = piece ? 0 : this.slot;
    this.suit = piece?.suit ?? 0;
    this.star = piece?.itemLevel ?? 0;
    view.txt_qaulity.text = piece ? gradeOf(piece) : '';
  }
  /** The slot that it stands for: 1 to 4. */
  set type(slot: number) {
    // Remembered for when the piece is gone. The page turns at once, so for a filled slot this has
    // to come before itemData, which puts the page back to 0.
    this.slot = slot;
    this.view.c_type.selectedIndex = slot;
  }
  set suit(suit: number) {
    this.view.c_suit.selectedIndex = suit;
  }
  set star(star: number) {
    this.view.c_star.selectedIndex = star;
  }
}

/** What a suit gives. */
export class HeroGodAttrItem extends ListRenderer<SuitBonus, AttrFields> {
  /**
   * Stores and draws nothing; the bonus arrives through itemData.
   */
  override setData(): void {}

  set itemData(bonus: SuitBonus) {
    const [suitType, star, column] = bonus;
    const { loader_icon, txt_name, txt_value } = this.view;
    const [row] = mechSuitTable.where({ star, suitType });
    const skill = HeroGodEquipUtil.skillOf(bonus);
    loader_icon.url = skill ? URLManager.getCommonRes(`attr_${skill.attributeType}`) : '';
    txt_name.text = row ? (skill?.name ?? '') : Lang.get('当前无套装属性');
    // A bonus in column 3 is labelled with 2, any other with 4; without a table row the value
    // stays blank.
    txt_value.text = row ? `${star}${Lang.get('星套装(')}${column === 3 ? 2 : 4})` : '';
  }
  setColor(color: string): void {
    // An empty color gives the two texts their different defaults; any other is used for both.
    this.view.txt_name.color = color || '#313D55';
    this.view.txt_value.color = color || '#333333';
  }
}
