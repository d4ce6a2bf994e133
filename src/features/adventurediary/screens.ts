/*
 * Registers the diary's main window, its two reward windows and the row classes of their lists as
 * soon as it is imported, which adventurediary.ts does lazily.
 */
import { contribute } from '#ui/contribute';
import { AdventureDiaryMissionItem, AdventureDiaryWindow } from './views/AdventureDiaryWindow';
import {
  AdventureDiaryLevelRewardWindow,
  AdventureDiaryRechargeRewardWindow,
  AdventureDiaryRewardItem,
} from './views/rewardWindows';

contribute({
  modules: { AdventureDiary: AdventureDiaryWindow },
  views: { AdventureDiaryLevelRewardWindow, AdventureDiaryRechargeRewardWindow },
  components: { AdventureDiary: [AdventureDiaryMissionItem, AdventureDiaryRewardItem] },
});
