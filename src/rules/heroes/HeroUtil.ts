import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { showView } from '#core/screens/showView';
import { URLManager } from '#core/screens/URLManager';
import { constTable } from '#core/tables/t_const';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Color } from '#core/values/Color';
import { HeroConfig } from './HeroConfig';
import { lookIn } from './skins';

function pictureOf(id: number, skinId: number): string {
  const hero = HeroConfig.getById(id);
  const look = hero && lookIn(hero, skinId);
  return look ? look.picture || look.icon : '';
}

/** Pictures of heroes, and where to get more of them. */
export const HeroUtil = {
  /** Item quality that a star stands for. */
  getColor(star: number): number {
    return star > 10 ? 7 : Math.min(6, star);
  },
  /** For the frames of cards, which stand on dark ground. */
  getFrameColor(star: number): string {
    return Color.getItemColor2(HeroUtil.getColor(star)) ?? Color.White;
  },
  getBgUrl(star: number): string {
    return URLManager.getImgUrl(`hero/bg_${HeroUtil.getColor(star)}.png`, PackNameEnum.Common);
  },
  getPhyleIconUrl(phyle: number, small = false): string {
    return URLManager.getCommonRes(`phyle_${small ? 's' : 'b'}_${phyle}`);
  },
  getCareerIconUrl(career: number): string {
    return URLManager.getCommonRes(`career_${career}`);
  },
  getIconUrlByHeroId(id: number, skinId = 0): string {
    const hero = HeroConfig.getById(id);
    return URLManager.getIconHeroUrl(hero ? lookIn(hero, skinId).icon : '');
  },
  getPictureUrl(id: number, skinId = 0): string {
    return URLManager.getHeroPictureUrl(pictureOf(id, skinId));
  },
  /** The same picture, small. */
  getCardUrl(id: number, skinId = 0): string {
    return URLManager.getHeroPictureUrl(pictureOf(id, skinId), 'card');
  },
  /** The home of the hero's race. */
  getHeroBgUrl(id: number): string {
    return URLManager.getIconHeroUrl(id, 'bg');
  },
  getHeroHeadUrl(id: number): string {
    const dress = dressShowTable.get(id);
    return dress ? URLManager.getIconHeroUrl(dress.icon) : '';
  },

  showHeroGet(): void {
    const get = ConstConfig.getStr('Herogetsystem');
    if (get) showView(ModuleType.Common, PanelType.ItemGetWindow, { get });
  },
  /** Whether there is room for so many more heroes. If not, tells the player how to get it. */
  checkAndShowBagExtend(count: number): boolean {
    const tip = constTable.get('HeroBagTip');
    if (count <= Cache.player.leftHeroBagSize || !tip) return true;
    showView(ModuleType.Common, PanelType.ItemGetWindow, { get: tip.list, desc: tip.text });
    return false;
  },
};
