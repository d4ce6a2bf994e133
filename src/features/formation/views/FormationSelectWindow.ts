/*
 * Lets the player pick a layout from the whole table and reports its id through the
 * FormationSelect event. The caller opens the window with the id in use, which goes to the rows as
 * extra data and decides the first selection. Rows above the player's level stay visible but can't
 * be kept selected, so the OK button only has to check that something is selected. Cancelling
 * closes the window without an event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type HeroArrangeRow, heroArrangeTable } from '#core/tables/t_hero_arrange';
import type {
  FormationSelectWindow as Fields,
  FormationIcon as IconFields,
  FormationArrangeItem as ItemFields,
} from '#ui/fields/Formation';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** A small picture of a layout's places. */
export class FormationIcon extends BaseComponent<IconFields> {
  set pos(cells: readonly number[]) {
    // Places are numbered from 1 to 9, and each has its own image. Each one is set on every call,
    // so a reused icon keeps nothing of its former layout: [1, 5] shows two images and hides
    // seven.
    for (let cell = 1; cell <= 9; cell++) this.view[`img_${cell}` as keyof IconFields].visible = cells.includes(cell);
  }
}

const isLocked = ({ level }: HeroArrangeRow): boolean => Cache.role.level < level;

export class FormationArrangeItem extends ListRenderer<HeroArrangeRow, ItemFields> {
  get isLocked(): boolean {
    return isLocked(this.getData()!);
  }
  override setData(row: HeroArrangeRow, _index?: number, _length?: number, used?: number): void {
    super.setData(row);
    // The getter reads the row through getData, so super.setData has to come first.
    const { view, isLocked } = this;
    view.txt_name.text = row.name;
    view.formationIcon.pos = row.cellsList;
    view.c_lock.selectedPage = isLocked ? 'locked' : 'unlocked';
    view.txt_level.text = isLocked ? Lang.get('{0}级解锁', row.level) : '';
    view.c_using.selectedPage = row.id === used ? 'use' : 'notUse';
  }
}

/** Chooses one of the layouts; the caller gets the choice. */
export class FormationSelectWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Formation, 'FormationSelectWindow');
  }
  override initOptUI(): void {
    const { list_arrange: list, btn_ok, btn_cancel } = this.view;
    list.on('clickItem', this, () => {
      const item = list.selectedItem as FormationArrangeItem | null;
      // An unlocked row keeps the selection that the click made.
      if (!item?.isLocked) return;
      // Clearing the selection leaves the OK button without a row, so a locked layout can't be
      // confirmed.
      list.selectedIndex = -1;
      notices.roll(Lang.get('{0}级解锁', item.getData()!.level));
    });
    btn_ok.onClick(this, () => {
      const row = list.selectedData as HeroArrangeRow | null;
      if (!row) {
        notices.roll(Lang.get('请选择阵型'));
        return;
      }
      Dispatcher.raise(LocalEventName.FormationSelect, row.id);
      this.close();
    });
    btn_cancel.onClick(this, () => this.close());
  }
  override updateAll(used?: number): void {
    const { list_arrange: list } = this.view;
    const rows = heroArrangeTable.all();
    // Set before the data, because the rows receive it as the fourth argument of setData and
    // compare their id with it.
    list.extData = used;
    list.data = rows;
    // If no layout is in use, or the one in use is locked at the present level, findIndex gives -1
    // and nothing is selected.
    list.selectedIndex = rows.findIndex((row) => row.id === used && !isLocked(row));
  }
}
