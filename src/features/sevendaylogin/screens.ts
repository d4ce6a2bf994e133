/*
 * Registers the views of the login rewards; sevendaylogin.ts imports this module dynamically as
 * their screens.
 */
import { contribute } from '#ui/contribute';
import { LoginRewardItem, SevenDayLoginModule } from './views/SevenDayLoginModule';
import { SevenDayLoginTipWindow } from './views/SevenDayLoginTipWindow';

contribute({
  modules: { SevenDayLogin: SevenDayLoginModule },
  views: { SevenDayLoginTipWindow },
  components: { SevenDayLogin: [LoginRewardItem] },
});
