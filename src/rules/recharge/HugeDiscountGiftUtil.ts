import { type DiscountGiftRow, discountGiftTable } from '#core/tables/t_discount_gift';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import { SDiscountGift, type SGift } from '#protocol/welfare';

export interface DiscountOffer {
  row: DiscountGiftRow;
  gift: SGift;
}

/** When an offer ends; one without an end is over when its window is closed. */
export const endOf = ({ row, gift }: DiscountOffer): number =>
  row.minutes ? gift.beginTime + row.minutes * Milliseconds.minute : Number.POSITIVE_INFINITY;

export class HugeDiscountGiftUtil {
  /** Leaves out the packs that can't be bought any more. */
  static getNowShowData(value?: SDiscountGift, now = ClockManager.inst.nowMillisecond): SDiscountGift | undefined {
    if (!value) return undefined;
    const isOffered = (gift: SGift): boolean => {
      const row = discountGiftTable.get(gift.id);
      return !row || (gift.buyTimes < row.limit && endOf({ row, gift }) > now);
    };
    const showGift = Object.entries(value.showGift).filter(([, gift]) => isOffered(gift));
    return record(SDiscountGift, { showGift: Object.fromEntries(showGift) });
  }
}
