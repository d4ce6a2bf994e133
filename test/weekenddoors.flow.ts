import type { Browser } from 'playwright-core';
import { tryDoors } from './doors';

/** What the home screen leads to on a Saturday. */
export default (browser: Browser, address: string): Promise<void> => tryDoors(browser, address, 6, [9, 28]);
