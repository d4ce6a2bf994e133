/*
 * Registers the cache and controller of the test panel, and loads its screens by a dynamic import.
 */
import { contribute } from '#ui/contribute';
import { TestCache } from './TestCache';
import { TestController } from './TestController';

declare module '#core/cache/Cache' {
  interface Caches {
    test: TestCache;
  }
}

contribute({
  caches: { test: TestCache },
  controllers: { Test: TestController },
  screens: { Test: () => import('./screens') },
});
