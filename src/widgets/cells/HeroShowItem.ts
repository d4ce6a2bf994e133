/*
 * Shows one hero as a cell: assigning heroId looks the row up, keeps it, and fills in the name,
 * the stars and, where the view has one, the model. The row kept there is what a click hands to
 * the illustration screen.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { Controller } from '#engine/interface/Controller';
import type { GTextField } from '#engine/interface/GTextField';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { GList } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import type { HeroModel } from './HeroModel';

interface Fields {
  txt_heroName: GTextField;
  list_startStars: GList;
  /**
   * The optional parts are missing in some layouts, so test each before use.
   */
  heroModel?: HeroModel;
  c_star?: Controller;
  c_name?: Controller;
}

/** A hero as summoning screens advertise him. A press opens the collection book. */
export class HeroShowItem extends BaseComponent<Fields> {
  private hero?: HeroRow;

  override initOptUI(): void {
    this.on('click', this, this.lookUp);
  }
  lookUp(): void {
    if (this.hero) ViewManager.showView(ModuleType.HeroIllustration, null, { hero: this.hero });
  }
  /** Chooses how the name looks. */
  setIdx(style: number): void {
    if (this.view.c_name) this.view.c_name.selectedIndex = style;
  }
  set heroId(id: number) {
    const hero = heroTable.get(id);
    this.hero = hero;
    // An unknown id hides the cell and leaves the old name and stars in place; the cleared hero
    // also makes lookUp do nothing.
    this.visible = !!hero;
    if (!hero) return;
    if (this.view.heroModel) this.view.heroModel.heroId = id;
    this.view.txt_heroName.text = hero.name;
    if (this.view.c_star) this.view.c_star.selectedIndex = hero.star;
    const icon = URLManager.getCommonRes('StarLook1');
    this.view.list_startStars.data = Array.from({ length: hero.star }, () => ({ icon }));
  }
}
