/*
 * Draws a grid of nine places, of which the layout opens some and closes the others. Numbering,
 * dragging and removing heroes come from PlaceGrid. The places need their index from initOptUI
 * before updateByPos can compare it, and updateByPos has to run before updateGrid, which puts
 * heroes only on open places.
 */
import type { GObject } from '#engine/interface/GObject';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import type { FormationGrid as Fields, FormationItem as ItemFields } from '#ui/fields/Formation';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { type Place, PlaceGrid } from './FormationGrid2';

/** A place that only exists in some layouts. */
export class FormationItem extends BaseComponent<ItemFields> implements Place {
  index = 0;
  private shown?: HeroItemData;

  get figure(): GObject {
    return this.view.heroItem;
  }
  get handle(): GObject {
    return this.figure;
  }
  get isOpen(): boolean {
    return this.view.c_open.selectedPage === 'open';
  }
  set isOpen(isOpen: boolean) {
    this.view.c_open.selectedPage = isOpen ? 'open' : 'closed';
  }
  get heroItemData(): HeroItemData | undefined {
    return this.shown;
  }
  set heroItemData(data: HeroItemData | undefined) {
    this.shown = data;
    this.view.c_role.selectedPage = data?.role ? 'holdsHero' : 'empty';
    // An emptied place only turns its page; heroItem keeps the last hero it was given, so ask
    // heroItemData who stands here.
    if (data?.role) this.view.heroItem.heroItemData = data;
  }
}

/** All places that any layout can have. */
export class FormationGrid extends PlaceGrid<Fields> {
  get items(): FormationItem[] {
    const { btn_1, btn_2, btn_3, btn_4, btn_5, btn_6, btn_7, btn_8, btn_9 } = this.view;
    return [btn_1, btn_2, btn_3, btn_4, btn_5, btn_6, btn_7, btn_8, btn_9];
  }
  /** Shows the places of this layout. */
  updateByPos(cells: readonly number[]): void {
    for (const item of this.items) item.isOpen = cells.includes(item.index);
  }
}
