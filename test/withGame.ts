import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { loadTables } from '../sandbox/game/loadTables';
import { openBrowser } from '../tools/chromium';
import { openFirefox } from '../tools/firefox';
import { builtSandbox } from '../tools/sandbox';

/** The one that the variable names. */
export const openAny = (flags?: readonly string[]): Promise<Browser> =>
  process.env.BROWSER === 'firefox' ? openFirefox() : openBrowser(flags);

/**
 * Starts a sandbox and a browser for one function, and ends both afterwards. Players are kept as long as their folder. A
 * browser that is there already only loses its pages.
 */
export async function withGame<T>(
  use: (browser: Browser, address: string) => Promise<T>,
  players?: string,
  shared?: Browser,
): Promise<T> {
  const folder = players ?? mkdtempSync(join(tmpdir(), 'players-'));
  const { startSandbox } = await builtSandbox();
  // the visits look into them as well, and the sandbox is a script with its own
  await loadTables();
  const sandbox = await startSandbox({
    port: 0,
    players: folder,
    isFleeting: !players,
    sources: join(folder, 'sources'),
    conditions: { settled: true },
  });
  const browser = shared ?? (await openAny());
  try {
    return await use(browser, `${sandbox.address}?account=player`);
  } finally {
    if (shared) for (const context of shared.contexts()) await context.close();
    else await browser.close();
    await sandbox.close();
    if (!players) rmSync(folder, { recursive: true, force: true });
  }
}
