import type { HeroStageList as Fields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** A hero's stage as a row of small diamonds. */
export class HeroStageList extends BaseComponent<Fields> {
  set max(count: number) {
    this.view.list_item.numItems = count;
  }
  set value(count: number) {
    this.view.list_item.children.forEach((pip, i) => {
      (pip as BaseComponent).getController('c_on')!.selectedIndex = i < count ? 1 : 0;
    });
  }
}
