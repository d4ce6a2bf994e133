/** Plays one flow of `test/` in a world and a browser of its own; its pages are pictured when it fails. */
import type { Browser } from 'playwright-core';
import { pictureOf } from '../test/Player';
import { withGame } from '../test/withGame';
import { UNSEEN } from './chromium';

/** What a flow exports: it plays the game at the address and throws when something is wrong. */
type Flow = (browser: Browser, address: string) => Promise<void>;

const file = process.argv[2]!;
// ends with the process that started it
process.stdin.on('end', () => process.exit(1)).resume();

async function picture(browser: Browser): Promise<void> {
  const pages = browser.contexts().flatMap((context) => context.pages());
  for (const [index, page] of pages.entries()) {
    const path = `build/flows/${file.replace(/\W/g, '.')}.${index + 1}.png`;
    await pictureOf(page, path).then(
      () => console.error(`the page then: ${path}`),
      () => {},
    );
  }
}

const { default: flow } = (await import(`../test/${file}`)) as { default: Flow };
const play = async (browser: Browser, address: string): Promise<void> => {
  try {
    await flow(browser, new URL('/', address).href);
  } catch (error) {
    console.error(error);
    await picture(browser);
    process.exitCode = 1;
  }
};
await withGame(play, undefined, UNSEEN);
process.exit();
