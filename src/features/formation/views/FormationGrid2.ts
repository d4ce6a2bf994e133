import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Drag } from '#engine/interface/Drag';
import type { GObject } from '#engine/interface/GObject';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { cellOf, type Placement } from '#rules/formation/grid';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { FormationGrid2 as Fields, FormationItem2 as ItemFields } from '#ui/fields/Formation';
import { BaseComponent } from '#ui/parts/BaseComponent';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** A hero who has left the places. */
    [LocalEventName.FormationPopRole]: [hero: HeroItemData];
    /** A hero was dragged to a free place. */
    [LocalEventName.FormationMoveItem]: [drag: { from: Place; to: Place }];
    /** A hero was dragged to another one. */
    [LocalEventName.FormationSwapItem]: [cells: { index1: number; index2: number }];
  }
}

export interface Place extends GObject {
  index: number;
  readonly isOpen: boolean;
  heroItemData: HeroItemData | undefined;
  /** The part that is moved while it is dragged. */
  readonly figure: GObject;
  /** The part by which it is taken. */
  readonly handle: GObject;
}

/** Heroes on places: a press removes a hero; where one was dragged is told, and whoever shows the grid decides. */
export abstract class PlaceGrid<F extends object> extends BaseComponent<F> {
  private placed: Placement = new Map();

  abstract get items(): Place[];

  override initOptUI(): void {
    this.items.forEach((item, i) => {
      item.index = i + 1;
      item.on('click', this, () => item.heroItemData && this.popRole(item.heroItemData));
      this.letDrag(item);
    });
  }
  private letDrag(item: Place): void {
    const { figure, handle } = item;
    let home = { x: 0, y: 0 };
    Drag.enable(handle);
    handle.on('dragStart', this, (event: PointerEvent2D) => {
      if (!item.heroItemData) {
        Drag.stop();
        return;
      }
      home = { x: figure.x, y: figure.y };
      if (handle !== figure) Drag.start(figure, event);
      // the dragged hero is drawn above the others
      const { parent } = item;
      parent?.setChildIndex(item, parent.numChildren - 1);
    });
    figure.on('dragEnd', this, ({ stageX, stageY }: PointerEvent2D) => {
      figure.setXY(home.x, home.y);
      const target = this.items.find((each) => {
        const { x, y } = each.globalToLocal(stageX, stageY);
        return x >= 0 && y >= 0 && x <= each.width && y <= each.height;
      });
      if (!target?.isOpen || target === item) return;
      if (target.heroItemData)
        Dispatcher.raise(LocalEventName.FormationSwapItem, { index1: item.index, index2: target.index });
      else Dispatcher.raise(LocalEventName.FormationMoveItem, { from: item, to: target });
    });
  }
  /** Returns whether the hero stood here. */
  popRole(hero: HeroItemData): boolean {
    const cell = cellOf(this.placed, hero);
    if (!cell) return false;
    this.placed.delete(cell);
    this.items[cell - 1]!.heroItemData = undefined;
    Dispatcher.raise(LocalEventName.FormationPopRole, hero);
    return true;
  }
  updateGrid(placed: Placement): void {
    this.placed = placed;
    for (const item of this.items) item.heroItemData = item.isOpen ? placed.get(item.index) : undefined;
  }
}

/** A place of the party. */
export class FormationItem2 extends BaseComponent<ItemFields> implements Place {
  index = 0;
  readonly isOpen = true;
  private shown?: HeroItemData;

  get figure(): GObject {
    return this.view.group_hero;
  }
  get handle(): GObject {
    return this;
  }
  get heroItemData(): HeroItemData | undefined {
    return this.shown;
  }
  set heroItemData(data: HeroItemData | undefined) {
    this.shown = data;
    const { view } = this;
    view.c_blank.selectedIndex = data?.role ? 0 : 1;
    if (!data?.hero) return;
    view.heroModel.role = data.role;
    view.txt_heroName.text = data.hero.name;
    view.txt_level.text = `Lv${data.level}`;
    view.loader_raceIcon.url = HeroUtil.getPhyleIconUrl(data.hero.phyle, true);
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(data.hero.career);
    view.stars.star = data.star;
  }
}

/** The party on its five places. */
export class FormationGrid2 extends PlaceGrid<Fields> {
  get items(): FormationItem2[] {
    const { item_1, item_2, item_3, item_4, item_5 } = this.view;
    return [item_1, item_2, item_3, item_4, item_5];
  }
}
