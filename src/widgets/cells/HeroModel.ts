import type { HeroRow } from '#core/tables/t_hero';
import { timer } from '#engine/stage/Timer';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { BaseComponent } from '#ui/BaseComponent';
import type { HeroModel as Fields } from '#ui/fields/Common';

const BREATH = 3400;

/** A hero in full length; the figure breathes. */
export class HeroModel extends BaseComponent<Fields> {
  private size = 1;

  override initOptUI(): void {
    this.view.loader_pic.setPivot(0.5, 1);
  }
  set heroId(id: number) {
    this.heroPicture = id;
  }
  set heroPicture(hero: number | HeroRow) {
    const id = typeof hero === 'object' ? hero.id : hero;
    this.view.loader_pic.url = HeroConfig.getById(id) ? HeroUtil.getPictureUrl(id) : '';
  }
  override set scale(scale: number) {
    this.size = scale;
    this.breathe();
  }
  override get scale(): number {
    return this.size;
  }
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered) timer.frameLoop(1, this, this.breathe);
    else timer.clear(this, this.breathe);
  }
  private breathe(): void {
    const breath = Math.sin((timer.now / BREATH) * 2 * Math.PI);
    this.view.loader_pic.setScale(this.size * (1 - 0.004 * breath), this.size * (1 + 0.011 * breath));
  }
}
