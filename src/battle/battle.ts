import { contribute } from '#ui/contribute';
import { CopyController } from './CopyController';
import { FightResultController } from './FightResultController';
import { CopyHeroItem } from './views/CopyModule';

contribute({
  controllers: { Copy: CopyController, FightResult: FightResultController },
  components: { Copy: [CopyHeroItem] },
});
