/*
 * Registers the login feature's request proxy and its three controllers with the rest of the
 * program, as a side effect of being imported.
 */
import { NxModule } from '#core/run/NxModule';
import { PlatformUtils } from '#core/run/PlatformUtils';
import { VA_VUD } from '#rules/player/VA_VUD';
import { contribute } from '#ui/contribute';
import { IssmController } from './IssmController';
import { LoginControler } from './LoginControler';
import { LoginProxy } from './LoginProxy';
import { ReConnectController } from './ReConnectController';

/**
 * Adds `login` to the proxies' type, so that GameProxy.login is known to the compiler; the object
 * itself comes from contribute below.
 */
declare module '#net/GameProxy' {
  interface Proxies {
    login: LoginProxy;
  }
}

NxModule.offer([PlatformUtils, VA_VUD]);
contribute({
  proxies: { login: LoginProxy },
  controllers: { Login: LoginControler, Issm: IssmController, ReConnect: ReConnectController },
});
