/*
 * Registers the window classes of the settings and the components used inside them with the UI. It
 * is reached by the dynamic import in settings.ts, which needs no more than a type from these
 * classes itself.
 */
import { contribute } from '#ui/contribute';
import { SettingBugDetailItem, SettingBugDetailWindow } from './views/SettingBugDetailWindow';
import { SettingBugItem, SettingBugsPanel } from './views/SettingBugsPanel';
import { SettingExchangeWindow } from './views/SettingExchangeWindow';
import { SettingFeedbackPanel } from './views/SettingFeedbackPanel';
import { SettingKefuWindow } from './views/SettingKefuWindow';
import { SettingModule } from './views/SettingModule';

contribute({
  modules: { Setting: SettingModule },
  views: { SettingKefuWindow, SettingBugDetailWindow, SettingExchangeWindow },
  components: { Setting: [SettingFeedbackPanel, SettingBugsPanel, SettingBugItem, SettingBugDetailItem] },
});
