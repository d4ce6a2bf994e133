import type { Browser } from 'playwright-core';
import { leakNothing } from './leaks';
import { openInTurn } from './screens';

/** The game keeps only the last screens. Those that it builds anew leave nothing in memory either. */
export default (browser: Browser, address: string): Promise<void> => leakNothing(browser, address, [[openInTurn, 2]]);
