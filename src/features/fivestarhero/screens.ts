/*
 * Registers the pack window and its row component, loaded on demand.
 */
import { contribute } from '#ui/contribute';
import { FiveStarHeroItem, FiveStarHeroModule } from './views/FiveStarHeroModule';

contribute({ modules: { FiveStarHero: FiveStarHeroModule }, components: { FiveStarHero: [FiveStarHeroItem] } });
