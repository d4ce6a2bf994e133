/*
 * Gives sample data for opening two windows: a batch that expires in three days, and an item from
 * the player's bag.
 */
import type { SGuildItem } from '#protocol/guild';
import type { Samples } from '#ui/samples';

export default {
  SecureAreaPackBuyView: () =>
    ({ id: 1, itemId: 302001, num: 25, effectDt: Date.now() + 3 * 86_400_000 }) as SGuildItem,
  SecureAddDonateView: ({ Cache }) => Cache.pack.itemPack.getItemsByFun(({ id }) => id === 304201)[0]!,
} satisfies Samples;
