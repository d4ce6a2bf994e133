import { contribute } from '#ui/contribute';
import { SettingController } from './SettingController';
import { SettingProxy } from './SettingProxy';
import { SettingBugDetailItem, SettingBugDetailWindow } from './views/SettingBugDetailWindow';
import { SettingBugItem, SettingBugsPanel } from './views/SettingBugsPanel';
import { SettingExchangeWindow } from './views/SettingExchangeWindow';
import { SettingFeedbackPanel } from './views/SettingFeedbackPanel';
import { SettingKefuWindow } from './views/SettingKefuWindow';

declare module '#net/GameProxy' {
  interface Proxies {
    setting: SettingProxy;
  }
}

contribute({
  proxies: { setting: SettingProxy },
  controllers: { Setting: SettingController },
  views: { SettingKefuWindow, SettingBugDetailWindow, SettingExchangeWindow },
  components: { Setting: [SettingFeedbackPanel, SettingBugsPanel, SettingBugItem, SettingBugDetailItem] },
});
