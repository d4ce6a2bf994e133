/*
 * Supplies sample data for opening HeroStory: the table row of the first role's hero.
 */
import type { HeroRow } from '#core/tables/t_hero';
import type { Samples } from '#ui/samples';

export default {
  HeroStory: ({ Cache, ConfigMgr }) => ({
    hero: ConfigMgr.getAllConfig('t_hero').find((row) => row[0] === Cache.player.roles[0]!.heroId) as HeroRow,
  }),
} satisfies Samples;
