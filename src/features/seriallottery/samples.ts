/*
 * Supplies up to ten of the player's heroes as sample data.
 */
import type { Samples } from '#ui/samples';

export default {
  LimitSerialLotteryGetItemsWindow: ({ Cache }) => Cache.player.roles.slice(0, 10),
} satisfies Samples;
