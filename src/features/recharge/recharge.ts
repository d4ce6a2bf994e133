import { RechargeCache } from '#rules/recharge/RechargeCache';
import { contribute } from '#ui/contribute';
import { RechargeController } from './RechargeController';
import { RechargeProxy } from './RechargeProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    recharge: RechargeProxy;
  }
}

contribute({
  caches: { recharge: RechargeCache },
  proxies: { recharge: RechargeProxy },
  controllers: { Recharge: RechargeController },
  screens: { Recharge: () => import('./screens') },
});
