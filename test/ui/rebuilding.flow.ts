import type { Browser } from 'playwright-core';
import { leakNothing } from './leaks';
import { openInTurn } from './screens';

/** Nor do screens that the game builds anew each time, since it keeps only the last ones. */
export default (browser: Browser, address: string): Promise<void> => leakNothing(browser, address, [[openInTurn, 2]]);
