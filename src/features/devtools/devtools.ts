/*
 * Declares the developer tools to the UI: their proxy, controllers and the imports that fetch
 * their screens.
 */
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { TestController } from './TestController';
import { TestProxy } from './TestProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    test: TestProxy;
  }
}

// Players only load these declarations; the tools themselves are loaded when one opens.
contribute({
  proxies: { test: TestProxy },
  controllers: { Test: TestController },
  screens: { Test: () => import('./panel/screens') },
});
// The battle bench shares the controller class of the test panel.
contribute({ controllers: { FightTest: TestController }, screens: { FightTest: () => import('./bench/screens') } });
// The editor and the Npc tool get by with the base controller.
contribute({ controllers: { Editor: BaseController }, screens: { Editor: () => import('./editor/screens') } });
contribute({ controllers: { Npc: BaseController }, screens: { Npc: () => import('./npc/screens') } });
