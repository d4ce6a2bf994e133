/*
 * Gives the feature's windows sample data to open with, in the form that their Opens entries
 * declare.
 */
import type { HeroRelationRow } from '#core/tables/t_hero_relation';
import type { Samples } from '#ui/samples';

export default {
  HeroRelationWindow: () => 10505,
  HeroRelationStoryWindow: ({ ConfigMgr }) => ({
    cfg: ConfigMgr.getAllConfig('t_hero_relation')[0] as HeroRelationRow,
  }),
  HeroRelationUnLockWindow: () => [1],
} satisfies Samples;
