/*
 * Shows the animated figure of the hero picked from a list. A click on the list and a click on the
 * texture check box both lead to the same method, which reads the current state of both controls.
 * The sprite is made for the first figure and then reused with a new address.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import { SkeletonSprite } from '#engine/skeleton/SkeletonSprite';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { TestHeroSKWindow as Fields } from '#ui/fields/Test';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const WIDTH = 800;
const HEIGHT = 490;
const SCALE = 0.7;
/** Distance from the holder down to the figure's feet. */
const BELOW = 60;

export class TestSKItem extends ListRenderer<HeroRow> {
  override setData(hero: HeroRow): void {
    super.setData(hero);
    this.title = hero.name;
  }
}

/** The animated 2D figures of all heroes, also with the small textures for weak devices. */
export class TestHeroSKWindow extends BaseWindow<Fields> {
  private figure?: SkeletonSprite;

  constructor() {
    super(PackNameEnum.Test, 'TestHeroSKWindow');
  }
  override initOptUI(): void {
    const { list_hero, cb_512 } = this.view;
    list_hero.data = HeroConfig.getBonesHeros();
    list_hero.on('clickItem', this, this.showFigure);
    cb_512.on('click', this, this.showFigure);
  }
  override updateAll(): void {
    // Selects a hero in advance, so the check box has one to show before the list is clicked.
    this.view.list_hero.selectedIndex = 0;
  }
  private showFigure(): void {
    const { list_hero, cb_512, cnt } = this.view;
    const hero = list_hero.selectedData as HeroRow | null;
    // Nothing is selected, for example because the list is empty.
    if (!hero) return;
    if (!this.figure) {
      this.figure = cnt.addChild(new SkeletonSprite());
      this.figure.setSize(WIDTH, HEIGHT);
      this.figure.scale = SCALE;
      // The scaled figure is 560 wide and 343 high. In a holder 600 wide, x is 20, which centres
      // it; y is 60 - 343 = -283, which puts the lower edge 60 below the holder's top.
      this.figure.setXY((cnt.width - WIDTH * SCALE) / 2, BELOW - HEIGHT * SCALE);
    }
    this.figure.url = URLManager.getHeroUrl2D(hero.skeleton, cb_512.selected);
  }
}
