import { contribute } from '#ui/contribute';
import { CopyCache } from './copies/CopyCache';
import { CopyController } from './copies/CopyController';
import { CopyProxy } from './copies/CopyProxy';
import { FightResultController } from './FightResultController';
import { CopyHeroItem } from './views/CopyModule';

contribute({
  caches: { copy: CopyCache },
  proxies: { copy: CopyProxy },
  controllers: { Copy: CopyController, FightResult: FightResultController },
  components: { Copy: [CopyHeroItem] },
});
