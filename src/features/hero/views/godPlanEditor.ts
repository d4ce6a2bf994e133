/*
 * Edits a saved plan of god equipment and, in a second window, shows the pieces of each suit. The
 * plan itself stays in the cache: the edit window keeps just which plan and slot are being edited,
 * and the filter. A press in the list of candidates raises HeroGodEquipSaveSlot, save answers it
 * by sending the whole plan to the server, and the success events redraw the window from the
 * cache.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { ItemRow } from '#core/tables/t_item';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type {
  HeroGodEquipSlotEditWindow as Fields,
  HeroGodEquipPicWindow as PicFields,
  HeroGodEquipPicItem as PicItemFields,
} from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ToolTipManager, ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';
import { type PieceOffer, showSuits } from './HeroGodEquipReplaceWindow';
import { PieceFilter, STARS } from './PieceFilter';

/**
 * Merges into the Events interface of the dispatcher, so that raise and the listeners agree on the
 * arguments.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    /** A piece that joins the plan being edited, or leaves it. */
    [LocalEventName.HeroGodEquipSaveSlot]: [piece: ItemData, isIn: boolean];
  }
}

export interface EditedPlan {
  role: TPlayerRole;
  /** The number of the plan. */
  slot: number;
  /** The slot of the hero that is chosen at first. */
  type: number;
}

/** Chooses the pieces of a plan, among all that the player has, worn ones too. */
export class HeroGodEquipSlotEditWindow extends BaseWindow<Fields> {
  private edited!: EditedPlan;
  private filter!: PieceFilter;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipSlotEditWindow');
  }
  /**
   * The order matters: the cell at index i stands for equipment slot i + 1 everywhere in this
   * class.
   */
  private get cells() {
    const { equipItem1, equipItem2, equipItem3, equipItem4 } = this.view;
    return [equipItem1, equipItem2, equipItem3, equipItem4];
  }
  override initOptUI(): void {
    const { view } = this;
    this.cells.forEach((cell, i) => {
      cell.type = i + 1;
      cell.onClick(this, () => {
        // A copy, so that the object handed in by the opener keeps its own type.
        this.edited = { ...this.edited, type: i + 1 };
        this.showPieces();
      });
    });
    this.filter = new PieceFilter(
      { button: view.btn_suit, text: view.txt_chosenSuitFilter, list: view.list_suit, sheet: view.grp_suit },
      { button: view.btn_level, text: view.txt_chosenLevelFilter, list: view.list_level, sheet: view.grp_level },
      STARS,
      () => this.showPieces(),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSaveSlot, this, this.save);
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSaveSuccess, this, this.showAll);
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSuccess, this, this.showAll);
  }
  override updateAll(edited: EditedPlan): void {
    this.edited = edited;
    this.role = edited.role;
    this.view.heroItem.visible = false;
    // The reset doesn't redraw the list; showAll does that next, already with the filter cleared.
    this.filter.reset();
    this.showAll();
  }
  /**
   * Read from the cache at each use, so a redraw after a save sees the new plan. The map goes from
   * slot to a pair of piece and bag; a plan that doesn't exist yet gives an empty list of pieces.
   */
  private get pieces(): ReturnType<typeof HeroGodEquipUtil.getSlotList> {
    return HeroGodEquipUtil.getSlotList(Cache.hero.roleMech?.plan[this.edited.slot] ?? []);
  }
  private showAll(): void {
    const { view, pieces } = this;
    this.cells.forEach((cell, i) => (cell.itemData = pieces.get(i + 1)?.[0]));
    // Drops the bag from each pair, as the suit bonus is worked out from slots and pieces alone.
    const chosen = new Map([...pieces].map(([slot, [piece]]) => [slot, piece]));
    showSuits([view.suitBonus1, view.suitBonus2], HeroGodEquipUtil.getSuit2(chosen));
    this.showPieces();
  }
  private showPieces(): void {
    const { role, type } = this.edited;
    const list = this.view.list_candidatePieces;
    // Undefined while the slot is empty, in which case no candidate is marked as part of the plan.
    const chosen = this.pieces.get(type)?.[0].uid;
    this.cells.forEach((cell, i) => (cell.alpha = i + 1 === type ? 1 : 0.6));
    const offer: PieceOffer = {
      role,
      title: Lang.get('装配'),
      has: ({ uid }) => uid === chosen,
      // Goes through the dispatcher instead of calling save, which listens for this event while
      // the window is shown.
      press: (piece, isIn) => Dispatcher.raise(LocalEventName.HeroGodEquipSaveSlot, piece, isIn),
      note: ({ uid }) => HeroGodEquipUtil.checkSlotName(uid)[0],
    };
    list.extData = offer;
    list.data = HeroGodEquipUtil.getSuitList(this.filter.suit, this.filter.star, type, true);
    list.scrollToView(0);
  }
  /**
   * The request carries the full plan, so the pieces of the other slots must be sent along or they
   * would be missing from it. With pieces in slots 1 and 2, adding another one for slot 2 sends
   * slot 1 and the new piece; taking out the piece of slot 2 sends slot 1 alone.
   */
  private save(piece: ItemData, isIn: boolean): void {
    const { slot: plan } = this.edited;
    const others = [...this.pieces.values()].filter(([{ subtype }]) => subtype !== piece.subtype);
    const chosen = isIn ? HeroGodEquipUtil.getSlotList([piece.uid]).values() : [];
    // Turns the pairs into an object from uid to bag.
    const bags = [...others, ...chosen].map(([{ uid }, bag]) => [uid, bag]);
    GameProxy.player.godEquipSaveSlot(Cache.hero.roleMech?.usingPlan[plan] ?? 0, plan, Object.fromEntries(bags));
  }
}

const BEST = 2;

export class HeroGodEquipPicItem extends ListRenderer<ItemRow, PicItemFields> {
  override initOptUI(): void {
    this.view.equipItem.onClick(this, () => {
      // Read at the press, not when the handler is set, so the tooltip belongs to the row that the
      // item shows now.
      const data = this.view.equipItem.itemData;
      ToolTipManager.show({ type: ToolTipTypeEnum.GodEquip, data, source: ToolTipSouceEnum.Pic });
    });
  }
  override setData(row: ItemRow): void {
    super.setData(row);
    const { view } = this;
    const suit = Number(row.suit);
    view.txt_pieceName.text = row.name;
    view.txt_suitName.text = HeroGodEquipUtil.nameOf(suit) + Lang.get('套装');
    view.loader_attr.url = URLManager.getCommonRes(`god_suit_${suit}`);
    view.equipItem.itemData = new ItemData(row.id);
  }
}

/** The best piece for each slot, suit by suit. */
export class HeroGodEquipPicWindow extends BaseWindow<PicFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipPicWindow');
  }
  override initOptUI(): void {
    const { list_tab, list_suitPieces } = this.view;
    const { suits } = HeroGodEquipUtil;
    // Gathered once for all tabs. Higher item levels come first, and pieces of equal level keep
    // the order of their slots, because the sort is stable.
    const pieces = [1, 2, 3, 4]
      .flatMap((slot) => ItemConfig.getItemsByType(ItemType.GodEquipment, slot))
      .filter(({ effect }) => effect === BEST)
      .sort((a, b) => b.itemLevel - a.itemLevel);
    list_tab.data = suits.map((suit) => ({ text: HeroGodEquipUtil.nameOf(suit) }));
    list_tab.on('clickItem', this, () => {
      const suit = suits[list_tab.selectedIndex];
      // The suit of a row is converted to a number first, since the comparison is strict.
      list_suitPieces.setVirtualData(pieces.filter((row) => Number(row.suit) === suit));
      list_suitPieces.scrollToView(0);
    });
  }
  override updateAll(): void {
    this.view.list_tab.selectedIndex = 0;
  }
}
