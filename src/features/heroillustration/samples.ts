import type { HeroRow } from '#core/tables/t_hero';
import type { Samples } from '#ui/samples';

/**
 * Picks the first t_hero row whose fifth column is 5 as sample.
 */
export default {
  HeroIllustration: ({ ConfigMgr }) => ({
    hero: ConfigMgr.getAllConfig('t_hero').find((row) => row[4] === 5) as HeroRow,
  }),
} satisfies Samples;
