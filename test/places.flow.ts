import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import type { PageGlobals } from '#core/run/globals';
import { Player } from './Player';

/** What only the client in each place asks for, or never asks for. */
const WAYS = [
  { place: 'miniGame', asks: /\/filesVersion\.data/, never: /audioOgg/ },
  { place: 'nativeShell', asks: /\/platform\.js$/, never: /\/filesVersion\.data/ },
];

/** New players come into the game inside a container and inside the native shell, too. */
export default async function places(browser: Browser, address: string): Promise<void> {
  for (const { place, asks, never } of WAYS) {
    const asked: string[] = [];
    const player = await Player.visit(browser, `${address}?account=${place}&place=${place}`, async (page) => {
      page.on('request', (request) => asked.push(request.url()));
    });
    await player.signUp();
    const model = await player.page.evaluate(() => (globalThis as unknown as PageGlobals).params.iphoneType);
    assert.equal(model, 'sandbox phone');
    assert.ok(
      asked.some((url) => asks.test(url)),
      `${place} asks for ${asks}`,
    );
    assert.deepEqual(
      asked.filter((url) => never.test(url)),
      [],
    );
    await player.page.close();
  }
}
