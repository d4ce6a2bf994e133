import type { TPlayerRole } from '#protocol/playerrows';
import { HeroItemData, HeroItemLabel } from '#rules/heroes/HeroItemData';
import type { FormationHeroItem as Fields } from '#ui/fields/Formation';
import { ListRenderer } from '#ui/parts/ListRenderer';

/** A hero with name and life, for lists whose extra data tells whether lives are shown. */
export class FormationHeroItem extends ListRenderer<TPlayerRole | HeroItemData, Fields> {
  override initOptUI(): void {
    this.view.bar_life.titleType = 'none';
  }
  override setData(data: TPlayerRole | HeroItemData, _index?: number, _length?: number, isShowBar?: boolean): void {
    super.setData(data);
    const { heroItem, txt_name, bar_life, c_bar } = this.view;
    const hero = data instanceof HeroItemData ? data : new HeroItemData(data);
    heroItem.heroItemData = hero;
    // heroes without an id of their own are lent
    if (!hero.roleId) heroItem.label = HeroItemLabel.Employ;
    txt_name.text = hero.hero?.name ?? '';
    if (isShowBar !== undefined) c_bar.selectedIndex = isShowBar ? 1 : 0;
    bar_life.max = hero.max;
    bar_life.value = hero.value;
  }
  set cSelect(isChosen: boolean) {
    this.view.c_select.selectedIndex = isChosen ? 1 : 0;
  }
}
