import type { Browser } from 'playwright-core';
import { leakNothing } from './leaks';
import { openModules, openWindows } from './screens';

const ROUNDS = 10;

/** Screens that replace or cover each other leave nothing in memory. */
export default (browser: Browser, address: string): Promise<void> =>
  leakNothing(browser, address, [
    [openModules, ROUNDS],
    [openWindows, ROUNDS],
  ]);
