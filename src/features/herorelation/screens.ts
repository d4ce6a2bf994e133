/*
 * Contributes the feature's tab page, windows and package components. The call runs as a side
 * effect of the import, which is why the tests can import the module without taking anything from
 * it. The controller's registration names this module as its lazily loaded screens.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { HeroRelationUnLockItem, HeroRelationUnLockWindow } from './views/HeroRelationUnLockWindow';
import { HeroRelationView, HeroRelationWindow } from './views/HeroRelationView';
import { HeroRelationItem, HeroRelationItem2 } from './views/relationRows';
import {
  HeroRelationAvatarItem,
  HeroRelationMsgItem,
  HeroRelationStoryPanel,
  HeroRelationStoryWindow,
} from './views/storyViews';

contribute({
  tabs: { PlayerHeroRelation: ['HeroRelationView', HeroRelationView, PackNameEnum.HeroRelation] },
  views: { HeroRelationWindow, HeroRelationStoryWindow, HeroRelationUnLockWindow },
  components: {
    HeroRelation: [
      HeroRelationItem,
      HeroRelationItem2,
      HeroRelationUnLockItem,
      HeroRelationMsgItem,
      HeroRelationAvatarItem,
      HeroRelationStoryPanel,
    ],
  },
});
