/*
 * Supplies ForgeConfirmWindow with a plan for subtype 1, computed from the cache.
 */
import type { Samples } from '#ui/samples';

const WEAPONS = 1;

export default {
  ForgeConfirmWindow: ({ Cache }) => Cache.forge.getForgeEquipCalcInfo(WEAPONS),
} satisfies Samples;
