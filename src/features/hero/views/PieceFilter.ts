/*
 * Keeps the chosen suit and star of a god equipment list and runs the two drop-down lists that set
 * them. A pick stores the value, copies the name to the text and then calls changed, where the
 * owner reads suit and star to redraw.
 */
import { Lang } from '#core/config/Lang';
import type { GTextField } from '#engine/interface/GTextField';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';

export const STARS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

export class HeroGodEquipShowItem extends ListRenderer<string> {
  override setData(text: string): void {
    super.setData(text);
    this.title = text;
  }
}

interface DropDown {
  button: GButton;
  text: GTextField;
  list: GList;
  /** The panel around the list, which is shown and hidden. */
  sheet: { visible: boolean };
}
/** The arrow of an open list points up. */
function show({ button, sheet }: DropDown, isOpen: boolean): void {
  sheet.visible = isOpen;
  button.selected = isOpen;
}

/** Filters god equipment by suit and by star. */
export class PieceFilter {
  /** 0 for all. */
  suit = 0;
  star = 0;

  constructor(
    private readonly suits: DropDown,
    private readonly stars: DropDown,
    /** The stars in the order of their list. */
    order: readonly number[],
    private readonly changed: () => void,
    /** A button below the open list, which stays open until it is pressed. */
    private readonly beside?: GButton,
  ) {
    beside?.onClick(this, this.close);
    const suitNames = HeroGodEquipUtil.suits.map((suit) => HeroGodEquipUtil.nameOf(suit) + Lang.get('套装'));
    // Place 0 is the entry for all, so the values begin at place 1: in the list of stars, place 3
    // gives order[2]. Place 0 looks up index -1, finds nothing and becomes 0.
    this.fill(
      suits,
      [Lang.get('全部套装'), ...suitNames],
      (place) => (this.suit = HeroGodEquipUtil.suits[place - 1] ?? 0),
    );
    const starNames = order.map((star) => star + Lang.get('星'));
    this.fill(stars, [Lang.get('全部星级'), ...starNames], (place) => (this.star = order[place - 1] ?? 0));
  }
  private fill(of: DropDown, names: string[], choose: (place: number) => void): void {
    const { button, text, list, sheet } = of;
    list.data = names;
    list.on('clickItem', this, () => {
      choose(list.selectedIndex);
      text.text = names[list.selectedIndex]!;
      if (!this.beside) show(of, false);
      this.changed();
    });
    button.onClick(this, () => {
      // Read before close, which hides both sheets; read afterwards, it would be true each time
      // and a second press could not close the list.
      const isOpen = !sheet.visible;
      if (this.beside) this.close();
      show(of, isOpen);
      if (this.beside) this.beside.visible = isOpen;
    });
  }
  close(): void {
    for (const each of [this.suits, this.stars]) show(each, false);
    if (this.beside) this.beside.visible = false;
  }
  /**
   * Doesn't call changed, so the owner must redraw by itself. The texts are taken from the first
   * rendered item of each list, which therefore has to exist by now.
   */
  reset(): void {
    this.suit = 0;
    this.star = 0;
    for (const { list, text } of [this.suits, this.stars]) {
      list.setSelectedIndex(0);
      text.text = (list.getChildAt(0) as HeroGodEquipShowItem).title;
    }
    this.close();
  }
}
