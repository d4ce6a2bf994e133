import { CommonUtil } from '#core/device/CommonUtil';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import type { GObject } from '#engine/interface/GObject';
import type { SkeletonSprite } from '#engine/skeleton/SkeletonSprite';
import { Tween } from '#engine/stage/Tween';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { lookIn } from '#rules/heroes/skins';
import type { HeroModel as Fields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';

const FADE = 500;

/** A hero in full length: the moving figure, or a picture if there is none. */
export class HeroModel extends BaseComponent<Fields> {
  private figure?: SkeletonSprite;

  set heroId(id: number) {
    this.wear(id);
  }
  /** Somebody's hero, in the skin that it wears. */
  set role(role: Pick<TPlayerRole, 'heroId' | 'skinId'> | undefined) {
    this.wear(role?.heroId ?? 0, role?.skinId);
  }
  wear(heroId: number, skinId = 0): void {
    const hero = HeroConfig.getById(heroId);
    const skeleton = hero && lookIn(hero, skinId).skeleton;
    if (!hero) this.destroy();
    else if (skeleton) this.boneName = skeleton;
    else this.heroPicture = hero;
  }
  /** Shows a moving figure by its name. */
  set boneName(name: string) {
    this.showFigure(name);
    this.view.loader_pic.url = '';
  }
  set heroPicture(hero: number | HeroRow) {
    this.showFigure('');
    this.view.loader_pic.url = HeroUtil.getPictureUrl(typeof hero === 'object' ? hero.id : hero);
  }
  /** Shows a picture by its address. */
  set picture(url: string) {
    this.showFigure('');
    this.view.loader_pic.url = url;
  }
  /** Size of the picture alone; `scale` changes both. */
  set picScale(scale: number) {
    this.view.loader_pic.setPivot(0.5, 0.5);
    this.view.loader_pic.scale = scale;
  }

  /** After another hero has taken the place. */
  tweenHeroModel(): void {
    Tween.clearAll(this);
    this.alpha = 0;
    Tween.to<GObject>(this, { alpha: 1 }, FADE);
  }
  /** Removes the hero, until another one is set. */
  destroy(): void {
    this.figure?.dispose();
    this.figure = undefined;
    this.view.loader_pic.url = '';
  }

  private showFigure(name: string): void {
    if (name && this.figure) this.figure.url = URLManager.getHeroUrl2D(name);
    else if (name) this.figure = this.addFigure(name);
    if (this.figure) this.figure.visible = !!name;
  }
  private addFigure(name: string): SkeletonSprite {
    const figure = CommonUtil.createSkeleton(name);
    figure.setSize(this.width, this.height);
    figure.relate(this);
    return this.addChild(figure);
  }
}
