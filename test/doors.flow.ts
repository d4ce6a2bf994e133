import type { Browser } from 'playwright-core';
import { tryDoors } from './doors';

/** Entrances depend on the level and on the day: these players come on a Thursday, others on a Saturday. */
export default (browser: Browser, address: string): Promise<void> => tryDoors(browser, address, 4, [4, 15]);
