import { HeroCache } from '#rules/heroes/HeroCache';
import { SkillCache } from '#rules/heroes/SkillCache';
import { contribute } from '#ui/contribute';
import { HeroController } from './HeroController';
import { HeroStageList } from './views/HeroStageList';

contribute({
  caches: { hero: HeroCache, skill: SkillCache },
  controllers: { Hero: HeroController },
  screens: { Hero: () => import('./screens') },
  components: { Common: [HeroStageList] },
});
