/*
 * Shows a raised hero with his level before and after. The level before comes from the cache,
 * where SteleMatrixPanel puts it when a hero is chosen for a slot, and the level after is the
 * stele's own.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { SteleHeroUpLevelWindow as Fields } from '#ui/fields/Stele';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Shows from which level to which a slot has raised a hero. */
export class SteleHeroUpLevelWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Stele, 'SteleHeroUpLevelWindow');
  }
  override initOptUI(): void {
    this.loadBg('levelUp_bg.png');
  }
  override updateAll(role: TPlayerRole): void {
    this.role = role;
    const { heroItem, txt_name, txt_levelBefore, txt_levelAfter } = this.view;
    heroItem.setData(role);
    // Must follow setData, so that the item shows the stele's level whatever level the role brings
    // along.
    heroItem.level = Cache.stele.level;
    txt_name.text = HeroConfig.getById(role.heroId)?.name ?? '';
    txt_levelBefore.text = `Lv.${Cache.stele.upLevelRoleLevel}`;
    txt_levelAfter.text = `Lv.${Cache.stele.level}`;
    // Both marks are used up here, after the text above has read the old level. The next hero put
    // in a slot sets them again.
    Cache.stele.upLevelRoleId = 0;
    Cache.stele.upLevelRoleLevel = 0;
  }
}
