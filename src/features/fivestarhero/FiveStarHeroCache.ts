/*
 * Remembers the first five-star hero of a day, so that the packs can be offered once for it. A
 * hero goes in through heroCame, isDue tells whether to show the offer, and markShown must follow
 * the showing to end it for that day.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { type FiveStarHeroGiftRow, fiveStarHeroGiftTable } from '#core/tables/t_five_star_hero_gift';
import { ClockManager } from '#core/time/ClockManager';
import type { TPlayerRole } from '#protocol/playerrows';
import type { SFiveStarHeroGift } from '#protocol/welfare';
import { WON_STARS } from '#rules/recharge/heroOffers';

/** Packs that are offered with the day's first new five-star hero. */
export class FiveStarHeroCache extends CacheBase {
  sFiveStarHeroGift?: SFiveStarHeroGift;
  /** The day's first five-star hero, and the day. */
  private greeted?: { hero: TPlayerRole; day: number };
  /**
   * The day the offer was last shown during this session; 0 before that.
   */
  private shownOn = 0;

  get tFiveStarHeroGift(): readonly FiveStarHeroGiftRow[] {
    return fiveStarHeroGiftTable.all();
  }
  get firstFiveStarHeroIcon(): TPlayerRole | undefined {
    // A hero from day 12 no longer counts on day 13, so nothing has to be reset overnight.
    return this.greeted?.day === ClockManager.inst.serverOpenDateNum ? this.greeted.hero : undefined;
  }
  heroCame(hero: TPlayerRole): void {
    // Later heroes of the same day don't replace the first.
    if (hero.star !== WON_STARS || this.firstFiveStarHeroIcon) return;
    this.greeted = { hero, day: ClockManager.inst.serverOpenDateNum };
  }
  get isDue(): boolean {
    // Either is enough: the server's record, or the local mark, which works without waiting for a
    // new record.
    const isShown = this.sFiveStarHeroGift?.todayOpened || this.shownOn === ClockManager.inst.serverOpenDateNum;
    return !!this.firstFiveStarHeroIcon && !isShown;
  }
  markShown(): void {
    this.shownOn = ClockManager.inst.serverOpenDateNum;
  }
  boughtOf({ id }: FiveStarHeroGiftRow): number {
    // Without a record, or for a pack it doesn't list, the count is 0.
    return this.sFiveStarHeroGift?.nums[id] ?? 0;
  }
}
