import { contribute } from '#ui/contribute';
import { CopyCache } from './copies/CopyCache';
import { CopyController } from './copies/CopyController';
import { CopyProxy } from './copies/CopyProxy';
import { FightResultController } from './FightResultController';
import {
  CopyBuffCellLeft,
  CopyBuffCellRight,
  CopyBufferDetailItem,
  CopyBufferTips,
  CopyBuffItem,
  CopyBuffView,
} from './views/buffViews';
import { CopyBossTipsView } from './views/CopyBossTipsView';
import { CopyHeroItem } from './views/CopyHeroItem';
import { CopyHeroOpenView } from './views/CopyHeroOpenView';
import { ZhanJianFightItem } from './views/ZhanJianFightItem';

contribute({
  caches: { copy: CopyCache },
  proxies: { copy: CopyProxy },
  controllers: { Copy: CopyController, FightResult: FightResultController },
  views: { CopyBuffView, CopyBufferTips, CopyBossTipsView, CopyHeroOpenView },
  components: {
    Copy: [CopyHeroItem, CopyBuffCellLeft, CopyBuffCellRight, CopyBuffItem, CopyBufferDetailItem, ZhanJianFightItem],
  },
});
