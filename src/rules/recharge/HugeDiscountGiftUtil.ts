import { type DiscountGiftRow, discountGiftTable } from '#core/tables/t_discount_gift';
import { Milliseconds } from '#core/time/units';
import type { SGift } from '#protocol/welfare';

export interface DiscountOffer {
  row: DiscountGiftRow;
  gift: SGift;
}

/** When an offer ends; one without an end is over when its window is closed. */
export const endOf = ({ row, gift }: DiscountOffer): number =>
  row.minutes ? gift.beginTime + row.minutes * Milliseconds.minute : Number.POSITIVE_INFINITY;

export class HugeDiscountGiftUtil {
  /** The packs that can still be bought, the newest last. */
  static getNowShowData(gifts: readonly SGift[], now: number): DiscountOffer[] {
    return gifts
      .flatMap((gift): DiscountOffer[] => {
        const row = discountGiftTable.get(gift.id);
        return row ? [{ row, gift }] : [];
      })
      .filter((offer) => offer.gift.buyTimes < offer.row.limit && endOf(offer) > now)
      .sort((a, b) => a.gift.beginTime - b.gift.beginTime || a.row.id - b.row.id);
  }
}
