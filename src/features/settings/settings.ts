import { contribute } from '#ui/contribute';
import { SettingController } from './SettingController';
import { SettingProxy } from './SettingProxy';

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
