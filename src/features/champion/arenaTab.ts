/*
 * Registers the arena's cup tab and its player item as a side effect of importing this module.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { ArenaEntence2Panel, ChampionTopPlayerItem } from './views/entrances';

contribute({
  tabs: { ArenaEntence2Panel: ['ArenaEntence2Panel', ArenaEntence2Panel, PackNameEnum.Arena] },
  components: { Arena: [ChampionTopPlayerItem] },
});
