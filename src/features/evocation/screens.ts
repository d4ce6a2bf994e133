import { contribute } from '#ui/contribute';
import { EvocationMainView, EvocationTabCell, HeroShowItem } from './views/EvocationMainView';
import { EvocationHeroItem, EvocationNewHeroShowView, EvocationRewardEndShowView } from './views/resultViews';

contribute({
  modules: { EvocationMainView: EvocationMainView },
  views: { EvocationNewHeroShowView, EvocationRewardEndShowView },
  components: { Evocation: [EvocationTabCell, HeroShowItem, EvocationHeroItem] },
});
