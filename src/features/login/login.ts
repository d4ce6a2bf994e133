import { contribute } from '#ui/contribute';
import { IssmController } from './IssmController';
import { LoginControler } from './LoginControler';
import { LoginProxy } from './LoginProxy';
import { ReConnectController } from './ReConnectController';

declare module '#net/GameProxy' {
  interface Proxies {
    login: LoginProxy;
  }
}

contribute({
  proxies: { login: LoginProxy },
  controllers: { Login: LoginControler, Issm: IssmController, ReConnect: ReConnectController },
});
