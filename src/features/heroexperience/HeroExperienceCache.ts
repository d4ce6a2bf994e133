/*
 * Keeps the server's latest state of the three offers and works out from it which windows may open
 * and which red dots show. The controller writes the three info fields; the getters compute afresh
 * from them, the activity configuration and the clock. Until an info has arrived, its offer counts
 * as closed.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { ClockManager } from '#core/time/ClockManager';
import type { SFreeHero, SFreeSkin } from '#protocol/fund';
import type { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { SALE_SEEN, SKIN_DAY } from '#rules/recharge/heroOffers';

const isOpen = (type: number): boolean => ActiveTemplateUtil.isOpenActiveTemplate(type);

/** Heroes that players can try for a limited time, or buy. */
export class HeroExperienceCache extends CacheBase {
  freeHeroInfo?: SFreeHero;
  freeSkinInfo?: SFreeSkin;
  heroBuyInfo?: SIntIntMap;

  /**
   * Text that is missing or is no number gives 0 instead of NaN.
   */
  get freeHeroId(): number {
    return Number.parseInt(ActiveTemplateConfig.getContent1(ActivityType.FreeHero), 10) || 0;
  }
  get freeSkinId(): number {
    return Number(ActiveTemplateConfig.getContent1(ActivityType.FreeSkin));
  }
  /**
   * The first gift row of the current sale; undefined if the table has none for it.
   */
  get heroPack(): ActiveGiftRow | undefined {
    return activeGiftTable.where({ activeId: ActiveTemplateConfig.getIdBy(ActivityType.HeroSale) })[0];
  }
  get isFreeHeroOpen(): boolean {
    return isOpen(ActivityType.FreeHero) && !!this.freeHeroInfo && !this.freeHeroInfo.isGetHero;
  }
  /** The skin is offered after the free hero was taken. */
  get isFreeSkinOpen(): boolean {
    const isNext = !!this.freeHeroInfo?.isGetHero && !!this.freeSkinInfo && !this.freeSkinInfo.isGetSkin;
    return isOpen(ActivityType.FreeSkin) && isNext;
  }
  get isSkinDay(): boolean {
    return ClockManager.inst.roleCreateDayNum >= SKIN_DAY;
  }
  /**
   * maps goes by pack id, and a non-zero entry means bought: with pack 7, {7: 1} closes the sale
   * and {} leaves it open.
   */
  get isHeroSaleOpen(): boolean {
    return isOpen(ActivityType.HeroSale) && !!this.heroBuyInfo && !this.heroBuyInfo.maps[this.heroPack?.id ?? 0];
  }

  freeHeroRed(): number {
    return Number(this.isFreeHeroOpen);
  }
  /**
   * Unlike isFreeSkinOpen, this waits for the skin day, so the window can open before the dot
   * shows.
   */
  freeSkinRed(): number {
    return Number(
      isOpen(ActivityType.FreeSkin) && this.isSkinDay && !!this.freeSkinInfo && !this.freeSkinInfo.isGetSkin,
    );
  }
  heroBuyRed(): number {
    return Number(isOpen(ActivityType.HeroSale) && !!this.heroBuyInfo && !this.heroBuyInfo.maps[SALE_SEEN]);
  }
}
