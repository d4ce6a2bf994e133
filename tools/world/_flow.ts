/*
 * Runs one flow in a browser; failures are logged, not rethrown.
 */
import { openBrowser } from '../chromium';
const browser = await openBrowser();
try { await (await import('../../test/world/handover.flow')).default(browser); console.log('good'); } catch (e) { console.log((e as Error).stack); }
await browser.close();
