/*
 * Supplies opening arguments for the rune windows, falling back to the best rune in the pack.
 */
import type { Samples } from '#ui/samples';

const RUNE = 205601;

export default {
  RuneDress: ({ Cache }) => [Cache.player.roles[0]!, 5],
  RuneRecast: ({ Cache }) => [
    Cache.pack.itemPack.getItemByItemId(RUNE) ?? Cache.pack.itemPack.getBestRune()!,
    undefined,
    0,
  ],
} satisfies Samples;
