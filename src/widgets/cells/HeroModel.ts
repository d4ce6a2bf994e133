import type { HeroRow } from '#core/tables/t_hero';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { BaseComponent } from '#ui/BaseComponent';
import type { HeroModel as Fields } from '#ui/fields/Common';
import { URLManager } from '#ui/URLManager';

/** A hero in full length: the moving figure, or the picture where there is none. */
export class HeroModel extends BaseComponent<Fields> {
  set heroId(id: number) {
    this.heroPicture = id;
  }
  set heroPicture(hero: number | HeroRow) {
    const row = typeof hero === 'object' ? hero : HeroConfig.getById(hero);
    const picture = row ? HeroUtil.getPictureUrl(row.id) : '';
    this.view.loader_pic.url = row?.skeleton ? URLManager.getHeroUrl2D(row.skeleton) : picture;
  }
}
