/*
 * Registers the module, the windows and the components of TianJie by their classes. It exports
 * nothing and works through the call of contribute alone, made when the dynamic import in
 * tianjie.ts loads it.
 */
import { contribute } from '#ui/contribute';
import { TianJieChapterItem, TianJieChapterListItem } from './views/chapterRows';
import { TianJieChapterRewardWindow } from './views/TianJieChapterRewardWindow';
import { TianJieModule } from './views/TianJieModule';
import { TianJiePrayerWindow } from './views/TianJiePrayerWindow';
import { TianJieRecordItem, TianJieRecordWindow } from './views/TianJieRecordWindow';
import {
  TianJieChapterTargetRewardItem,
  TianJieSectionItem,
  TianJieSectionTargetItem,
  TianJieSectionView,
} from './views/TianJieSectionView';

// The key under components is the package name with which the tests create such items through
// UIPackage.createObject.
contribute({
  modules: { TianJie: TianJieModule },
  views: { TianJiePrayerWindow, TianJieRecordWindow, TianJieChapterRewardWindow },
  components: {
    TianJie: [
      TianJieChapterItem,
      TianJieChapterListItem,
      TianJieChapterTargetRewardItem,
      TianJieRecordItem,
      TianJieSectionItem,
      TianJieSectionTargetItem,
      TianJieSectionView,
    ],
  },
});
