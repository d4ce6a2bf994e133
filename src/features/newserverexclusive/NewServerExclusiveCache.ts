import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import type { ActiveGiftRow } from '#core/tables/t_active_gift';
import { growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { type TimedGiftRow, timedGiftTable } from '#core/tables/t_timed_gift';
import type { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { CYCLE_ACTIVITY, GiftCycle } from '#rules/recharge/timedGifts';
import { TabsCache } from '#rules/TabsCache';

/** The checkpoint from which on the daily gifts are offered. */
const DAILY_FROM = 11;

const isOpen = (type: number): boolean => ActiveTemplateUtil.isOpenActiveTemplate(type);
const isUnlocked = (): boolean => OpenConfig.isOpen('NewServerExclusive', false);

/** The offers of a new server: which are open, what was bought, and what can be claimed. */
export class NewServerExclusiveCache extends TabsCache {
  readonly moduleType = ModuleType.NewServerExclusive;
  newServerExclusiveInfo?: SIntIntMap;

  isDailyGiftOpen(): boolean {
    return Cache.handup.id >= DAILY_FROM && isOpen(CYCLE_ACTIVITY[GiftCycle.Daily]);
  }

  packsBought({ id }: ActiveGiftRow): number {
    return this.newServerExclusiveInfo?.maps[id] ?? 0;
  }
  /** How many of a gift were bought; the server sends how many are left. */
  giftsBought({ id, limit }: TimedGiftRow): number {
    const left = Cache.recharge.sRechargeSuperDiscountGiftInfo?.timedGift_Info[id] ?? limit;
    return Math.max(0, limit - left);
  }
  isSoldOut(row: TimedGiftRow): boolean {
    return this.giftsBought(row) >= row.limit;
  }

  // ---- red dots

  /** Whether a free gift can be claimed; the daily gifts have two pages with one free gift each. */
  isDailyWeekMonthGiftRed(cycle: GiftCycle, group = 0): number {
    if (!isUnlocked() || !Cache.recharge.sRechargeSuperDiscountGiftInfo) return 0;
    if (cycle === GiftCycle.Daily ? !this.isDailyGiftOpen() : !isOpen(CYCLE_ACTIVITY[cycle])) return 0;
    if (Cache.role.level < (ActiveTemplateConfig.getCfgByType(CYCLE_ACTIVITY[cycle])[0]?.level ?? 0)) return 0;
    const free = timedGiftTable.where({ cycle }).filter(({ price }) => !price)[group];
    return Number(!!free && !this.isSoldOut(free));
  }
  isCustomGiftRed(): number {
    const { sCustomGift } = Cache.recharge;
    if (!isUnlocked() || !isOpen(ActivityType.CustomGifts) || !sCustomGift) return 0;
    const [first] = growUpGiftTable.where({ type: ActivityType.CustomGifts });
    return Number(!!first && !(first.id in sCustomGift.buyGift));
  }
}
