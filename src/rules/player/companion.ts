import { Cache } from '#core/cache/Cache';
import { type HeroHelperRow, heroHelperTable } from '#core/tables/t_hero_helper';
import { DressType } from './DressType';

/** The hero who accompanies the player on the home screen. New players have one for newcomers. */
export const companion = (): HeroHelperRow | undefined =>
  heroHelperTable.get(Cache.playerZone.getDressIdByType(DressType.Companion)) ?? heroHelperTable.get(0);
