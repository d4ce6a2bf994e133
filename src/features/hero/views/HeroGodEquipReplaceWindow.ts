/*
 * Lets the player choose the piece that a hero wears in one of four slots. The window remembers a
 * role and a slot number; a click on a cell, a change of the filter or an event about equipment
 * leads to updateList, which puts the worn piece first and the sorted free pieces behind it. The
 * rows get a PieceOffer through the list's extData: they ask it what to show and report a press to
 * it, and the window turns that press into a request. A press changes nothing on the screen by
 * itself, as the redraw waits for the success or update event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroGodEquipUtil, type SuitSummary } from '#rules/heroes/HeroGodEquipUtil';
import { lineText, refinedLines } from '#rules/heroes/mechPieces';
import type { ItemData } from '#rules/items/ItemData';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { HeroGodEquipReplaceWindow as Fields, HeroGodEquipReplaceItem as ItemFields } from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroGodAttrItem, HeroGodEquipItem } from '#widgets/cells/godCells';
import { ToolTipManager, ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';
import { PieceFilter, STARS } from './PieceFilter';

export interface GodSlot {
  role: TPlayerRole;
  /**
   * The number of the slot, counted from 1 like the cells of the window.
   */
  type: number;
  itemData?: ItemData | null;
}
/** The buttons of a row. */
export interface PieceOffer {
  role: TPlayerRole;
  title: string;
  has(piece: ItemData): boolean;
  /** Called when the piece is put on or taken off. */
  press(piece: ItemData, isOn: boolean): void;
  note?(piece: ItemData): string;
}

export class HeroGodEquipReplaceItem extends ListRenderer<ItemData, ItemFields> {
  /**
   * Set anew by setData. The click handlers read it at the moment of the click, so a row that is
   * reused for another piece acts on the piece it shows now.
   */
  private offer!: PieceOffer;

  override initOptUI(): void {
    const { btn_dress, btn_undress, item } = this.view;
    btn_dress.onClick(this, () => this.offer.press(this.getData()!, true));
    btn_undress.onClick(this, () => this.offer.press(this.getData()!, false));
    item.onClick(this, () => {
      const data = this.getData()!;
      const extData = [this.offer.role, data.subtype, false, true];
      ToolTipManager.show({ type: ToolTipTypeEnum.GodEquip, data, source: ToolTipSouceEnum.Role, extData });
    });
  }
  override setData(piece: ItemData, _index?: number, _length?: number, offer?: unknown): void {
    super.setData(piece);
    // Stored before the view is filled, because the note, the button's title and the worn mark are
    // asked from it.
    this.offer = offer as PieceOffer;
    const { view } = this;
    // Just the first attribute is shown as the main one; a piece without attributes leaves main
    // undefined and its text empty.
    const [main] = AttrUtil.parseByAttributes(piece.attributes);
    const lines = refinedLines(piece).map((info) => `${info.name} ${lineText(info)}`);
    view.item.itemData = piece;
    view.txt_name.text = piece.name;
    view.txt_slot.text = this.offer.note?.(piece) ?? '';
    view.btn_dress.title = this.offer.title;
    view.c_dress.selectedIndex = this.offer.has(piece) ? 1 : 0;
    view.txt_attr_1.text = main ? `${main.name} ${main.attrValue}` : '';
    view.txt_attr_2.text = lines.join('   ');
    view.c_special.selectedIndex = lines.length ? 1 : 0;
  }
}

/** Lists the suits of some pieces in two rows; returns whether the second row is needed. */
export function showSuits(rows: readonly HeroGodAttrItem[], summary: SuitSummary): boolean {
  // Without any bonus the first row still gets a neutral entry, so it doesn't keep the data of an
  // earlier hero.
  const [first = [0, 0, 3] as [number, number, number], second] = HeroGodEquipUtil.bonusesOf(summary);
  rows[0]!.itemData = first;
  rows[1]!.visible = !!second;
  if (second) rows[1]!.itemData = second;
  return !!second;
}
/**
 * Sorts the highest colour first, then the highest item level, then the highest id; a later key
 * counts when the earlier ones are equal. A piece of colour 5 and level 1 comes before one of
 * colour 4 and level 9.
 */
const best = (a: ItemData, b: ItemData): number => b.color - a.color || b.itemLevel - a.itemLevel || b.id - a.id;

/** Chooses a piece for a slot. */
export class HeroGodEquipReplaceWindow extends BaseWindow<Fields> {
  declare protected role: TPlayerRole;
  private slot = 1;
  private filter!: PieceFilter;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipReplaceWindow');
  }
  private get cells(): HeroGodEquipItem[] {
    const { item_1, item_2, item_3, item_4 } = this.view;
    return [item_1, item_2, item_3, item_4];
  }
  override initOptUI(): void {
    const { view } = this;
    this.cells.forEach((cell, i) => {
      cell.type = i + 1;
      cell.onClick(this, () => {
        // Cells count from 0 and slots from 1, so the third cell selects slot 3.
        this.slot = i + 1;
        this.updateList();
      });
    });
    // Both choices of the filter end in updateList. The stars are offered in reverse order from a
    // copy, which leaves the shared STARS as it is.
    this.filter = new PieceFilter(
      { button: view.btn_suit, text: view.txt_suit, list: view.list_suit, sheet: view.grp_suit },
      { button: view.btn_level, text: view.txt_level, list: view.list_level, sheet: view.grp_level },
      STARS.toReversed(),
      () => this.updateList(),
      view.btn_grp,
    );
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSuccess, this, this.setRoleDatas);
    this.addAutoNetEvent(NetEventName.PackHeroGodEquipUpdate, this, this.setRoleDatas);
  }
  override updateAll({ role, type }: GodSlot): void {
    // Role and slot are set before the filter is reset and the lists are drawn, since updateList
    // reads both.
    this.role = role;
    this.slot = type;
    this.filter.reset();
    this.setRoleDatas();
  }
  private setRoleDatas(): void {
    const { view } = this;
    const { roleId } = this.role;
    const worn = HeroGodEquipUtil.wornBy(roleId);
    // A slot without a piece gives undefined, which clears its cell.
    this.cells.forEach((cell, i) => (cell.itemData = worn.get(i + 1)));
    const isTwo = showSuits([view.suit_1, view.suit_2], HeroGodEquipUtil.getSuit(roleId));
    view.c_suit.selectedIndex = isTwo ? 1 : 0;
    view.hero.setData(Cache.player.getRole(roleId) ?? this.role);
    this.updateList();
  }
  /**
   * Draws the rows for the selected slot. The offer keeps the role and slot of this very draw, so
   * a press goes to the slot for which its row was listed.
   */
  private updateList(): void {
    const { view, slot, role, filter } = this;
    const worn = HeroGodEquipUtil.wornBy(role.roleId).get(slot);
    const free = HeroGodEquipUtil.getSuitList(filter.suit, filter.star, slot).sort(best);
    const pieces = worn ? [worn, ...free] : free;
    const offer: PieceOffer = {
      role,
      title: Lang.get('装备'),
      // With an empty slot worn is undefined, and no piece counts as put on.
      has: ({ uid }) => uid === worn?.uid,
      // The request maps the slot to a uid, and 0 takes the piece off: undressing slot 2 sends {
      // 2: 0 }.
      press: ({ uid }, isOn) => GameProxy.player.godEquipDress(role.roleId, { [slot]: isOn ? uid : 0 }),
    };
    view.c_pos.selectedIndex = slot - 1;
    view.c_hasEquip.selectedIndex = pieces.length ? 0 : 1;
    view.list_item.extData = offer;
    view.list_item.data = pieces;
    // Goes back to the top, where the worn piece stands, after a change of slot or filter.
    view.list_item.scrollToView(0);
  }
}
