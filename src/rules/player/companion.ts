import { Cache } from '#core/cache/Cache';
import { type HeroHelperRow, heroHelperTable } from '#core/tables/t_hero_helper';
import { DressType } from './DressType';

/** Who keeps the player company on the home screen; at first somebody does who looks after newcomers. */
export const companion = (): HeroHelperRow | undefined =>
  heroHelperTable.get(Cache.playerZone.getDressIdByType(DressType.Companion)) ?? heroHelperTable.get(0);
