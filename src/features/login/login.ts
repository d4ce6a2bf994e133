import { contribute } from '#ui/contribute';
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
  controllers: { Login: LoginControler, ReConnect: ReConnectController },
});
