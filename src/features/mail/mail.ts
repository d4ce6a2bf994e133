/*
 * Registers the mail feature: the cache, proxy and controller are imported directly, the screens
 * through a dynamic import. The declarations add the matching types to the shared interfaces.
 */
import type { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { MailCache } from './MailCache';
import { MailController } from './MailController';
import { MailProxy } from './MailProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    mail: MailCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    mail: MailProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The value for opening this panel is a mail id.
     */
    [PanelType.MailDetail]: number;
  }
}

contribute({
  caches: { mail: MailCache },
  proxies: { mail: MailProxy },
  controllers: { Mail: MailController },
  screens: { Mail: () => import('./screens') },
});
