/*
 * Registers the proxy and the controller of the settings, and leaves the screens to a dynamic
 * import. The declarations add the matching types, so that `GameProxy.setting` and the data for
 * opening a question's window are checked.
 */
import type { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { SettingController } from './SettingController';
import { SettingProxy } from './SettingProxy';
import type { SettingBugDetailWindow } from './views/SettingBugDetailWindow';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SettingBugDetailWindow]: Parameters<SettingBugDetailWindow['updateAll']>[0];
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    setting: SettingProxy;
  }
}

contribute({
  proxies: { setting: SettingProxy },
  controllers: { Setting: SettingController },
  screens: { Setting: () => import('./screens') },
});
