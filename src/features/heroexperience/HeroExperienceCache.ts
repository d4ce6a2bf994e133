import { CacheBase } from '#core/cache/CacheBase';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import type { SFreeHero } from '#protocol/fund';
import type { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { FREE_HERO, HERO_SALE, SALE_SEEN } from '#rules/recharge/heroOffers';

const isOpen = (type: number): boolean => ActiveTemplateUtil.isOpenActiveTemplate(type);

/** Heroes that are offered for a time. */
export class HeroExperienceCache extends CacheBase {
  freeHeroInfo?: SFreeHero;
  heroBuyInfo?: SIntIntMap;

  get freeHeroId(): number {
    return Number.parseInt(ActiveTemplateConfig.getContent1(FREE_HERO), 10) || 0;
  }
  get heroPack(): ActiveGiftRow | undefined {
    return activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(HERO_SALE) })[0];
  }
  get isFreeHeroOpen(): boolean {
    return isOpen(FREE_HERO) && !!this.freeHeroInfo && !this.freeHeroInfo.isGetHero;
  }
  get isHeroSaleOpen(): boolean {
    return isOpen(HERO_SALE) && !!this.heroBuyInfo && !this.heroBuyInfo.maps[this.heroPack?.id ?? 0];
  }

  freeHeroRed(): number {
    return Number(this.isFreeHeroOpen);
  }
  heroBuyRed(): number {
    return Number(this.isHeroSaleOpen && !this.heroBuyInfo?.maps[SALE_SEEN]);
  }
}
