/**
 * Plays flows of `test/` one after the other, as it is told their names, each in a world and on pages of its own. To start
 * a process and a browser for each would take a quarter of the time. When one fails, its pages are pictured and this ends.
 */
import type { Browser } from 'playwright-core';
import { beginDay } from '../test/clock.mjs';
import { pictureOf } from '../test/Player';
import { openAny, withGame } from '../test/withGame';
import { UNSEEN } from './chromium';

/** What a flow exports: it plays the game at the address and throws when something is wrong. */
type Flow = (browser: Browser, address: string) => Promise<void>;

// ends with the process that started it
process.on('disconnect', () => process.exit(1));

async function picture(browser: Browser, file: string): Promise<void> {
  const pages = browser.contexts().flatMap((context) => context.pages());
  for (const [index, page] of pages.entries()) {
    const path = `build/flows/${file.replace(/\W/g, '.')}.${index + 1}.png`;
    await pictureOf(page, path).then(
      () => console.error(`the page then: ${path}`),
      () => {},
    );
  }
}

const opening = openAny(UNSEEN);
process.on('message', async (file: string) => {
  const browser = await opening;
  beginDay();
  const { default: flow } = (await import(`../test/${file}`)) as { default: Flow };
  const play = async (_: Browser, address: string): Promise<void> => {
    try {
      await flow(browser, new URL('/', address).href);
    } catch (error) {
      console.error(error);
      await picture(browser, file);
      process.exitCode = 1;
    }
  };
  await withGame(play, undefined, browser);
  if (process.exitCode) process.exit();
  process.send!('good');
});
