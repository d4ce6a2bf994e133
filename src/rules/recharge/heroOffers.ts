import type { ActiveGiftRow } from '#core/tables/t_active_gift';
import { ItemConfig } from '../items/ItemConfig';
import { readRewards } from '../items/rewardText';

/** Beside the packs that were bought, the server keeps under this number whether the offer was looked at. */
export const SALE_SEEN = 0;

/** Who has won a hero of so many stars is offered packs. */
export const WON_STARS = 5;
/** The skin is given on this day. */
export const SKIN_DAY = 3;

/** The hero of an offer: its first item is the hero's card. */
export function heroOnSale({ rewards }: ActiveGiftRow): number {
  const [card] = readRewards(rewards);
  return ItemConfig.heroIdOf(card?.id ?? 0);
}
