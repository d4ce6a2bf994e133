/*
 * Registers the module with the floors, the ranking window and the three list renderers used by
 * them, under the SpiritGodTemple package.
 */
import { contribute } from '#ui/contribute';
import { SpiritGodTempleCell, SpiritGodTempleModule } from './views/SpiritGodTempleModule';
import {
  SpiritGodTempleRankCell,
  SpiritGodTempleRankRewardCell,
  SpiritGodTempleRankView,
} from './views/SpiritGodTempleRankView';

contribute({
  modules: { SpiritGodTemple: SpiritGodTempleModule },
  views: { SpiritGodTempleRankView },
  components: { SpiritGodTemple: [SpiritGodTempleCell, SpiritGodTempleRankCell, SpiritGodTempleRankRewardCell] },
});
