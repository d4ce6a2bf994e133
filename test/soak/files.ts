import type { Page, Route } from 'playwright-core';
import { Player } from '../Player';
import { withGame } from '../withGame';
import type { Trial } from './trial';

const KINDS: Record<string, RegExp> = {
  configuration: /\/(data\/zip\/\w+\.data|theme\.json)/,
  packages: /\/fui\/.*\.bin/,
  models: /\.(lhdata|lsdata|lh|ls|lm|lmat)\b/,
  clips: /\.lani\b/,
};
/** Bytes of a file in which one is wrong. */
const SELDOM = 200;
const DAMAGES: Record<string, (file: Buffer) => Buffer> = {
  empty: () => Buffer.alloc(0),
  half: (file) => file.subarray(0, file.length >> 1),
  'a page instead': () => Buffer.from('<!doctype html><title>502 Bad Gateway</title>'),
  'wrong bytes': (file) => file.map((byte) => (Math.random() * SELDOM < 1 ? byte ^ 0xff : byte)) as Buffer,
};
/** Milliseconds for each step into the game, if it goes on at all. */
const STEP = 6000;
/** A page that draws nothing for so long is frozen. */
const FROZEN = 10_000;

/** Every second file arrives damaged, so that some code meets whole ones beside it. */
async function spoil(page: Page, files: RegExp, damage: (file: Buffer) => Buffer): Promise<void> {
  await page.route(files, async (route: Route) => {
    if (Math.random() < 0.5) return route.continue();
    const answer = await route.fetch();
    return route.fulfill({ response: answer, body: damage(await answer.body()) });
  });
}

const draws = (page: Page): Promise<boolean> =>
  Promise.race([
    page.evaluate(() => new Promise<boolean>((drawn) => requestAnimationFrame(() => drawn(true)))).catch(() => false),
    new Promise<boolean>((frozen) => setTimeout(frozen, FROZEN, false)),
  ]);

/** Damaged files end in a message or leave something out; the page goes on. */
export const files: Trial = async (lose) => {
  const trials = Object.entries(KINDS).map(([kind, files]) =>
    withGame(async (browser, address) => {
      const first = await Player.visit(browser, address);
      await first.settleIn();
      await first.page.close();
      for (const [how, damage] of Object.entries(DAMAGES)) {
        const player = await Player.visit(browser, address, (page) => spoil(page, files, damage));
        const { page } = player;
        page.setDefaultTimeout(STEP);
        // errors are told in a dialog here; somebody reads them and goes on
        page.on('dialog', (dialog) => dialog.accept().catch(() => {}));
        for (const button of ['loginBtn', 'btn_zhandou', 'btn_dating', 'btn_cangku']) {
          await Promise.race([player.press(button).catch(() => {}), page.waitForTimeout(STEP)]);
        }
        if (!(await draws(page))) lose(`${kind}, ${how}: the page is frozen`);
        await page.close();
      }
    }),
  );
  await Promise.all(trials);
  return Object.keys(KINDS).length * Object.keys(DAMAGES).length;
};
