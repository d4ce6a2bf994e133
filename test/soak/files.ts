import type { Page, Route } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../Player';
import { withGame } from '../withGame';
import type { Trial } from './trial';

const KINDS: Record<string, RegExp> = {
  configuration: /\/(data\/zip\/\w+\.data|theme\.json)/,
  packages: /\/fui\/.*\.bin/,
  models: /\.(lhdata|lsdata|lh|ls|lm|lmat)\b/,
  clips: /\.lani\b/,
};
/** One byte in so many is changed. */
const SELDOM = 200;
const DAMAGES: Record<string, (file: Buffer) => Buffer> = {
  empty: () => Buffer.alloc(0),
  half: (file) => file.subarray(0, file.length >> 1),
  'a page instead': () => Buffer.from('<!doctype html><title>502 Bad Gateway</title>'),
  'wrong bytes': (file) => file.map((byte) => (Math.random() * SELDOM < 1 ? byte ^ 0xff : byte)) as Buffer,
};
/** Files that are missing or cut in half, each for itself; others each time. */
const SINGLE = 10;
const LOSSES: Record<string, (route: Route) => Promise<void>> = {
  missing: (route) => route.fulfill({ status: 404, body: '' }),
  half: async (route) => {
    const answer = await route.fetch();
    await route.fulfill({ response: answer, body: DAMAGES.half!(await answer.body()) });
  },
};
/** Milliseconds until a visit has come home, or says why it can't. */
const LONG = 60_000;
/** Milliseconds for each step into the game, if it goes on at all. */
const STEP = 6000;
/** When a page draws nothing for so many milliseconds, it counts as frozen. */
const FROZEN = 10_000;

/** Damages every second file, so that code also meets intact files beside damaged ones. */
async function spoil(page: Page, files: RegExp, damage: (file: Buffer) => Buffer): Promise<void> {
  await page.route(files, async (route: Route) => {
    if (Math.random() < 0.5) return route.continue();
    // a page that was closed meanwhile waits for nothing
    const answer = await route.fetch().catch(() => undefined);
    const body = await answer?.body().catch(() => undefined);
    if (body) await route.fulfill({ response: answer, body: damage(body) });
  });
}

const draws = (page: Page): Promise<boolean> =>
  Promise.race([
    page.evaluate(() => new Promise<boolean>((drawn) => requestAnimationFrame(() => drawn(true)))).catch(() => false),
    new Promise<boolean>((frozen) => setTimeout(frozen, FROZEN, false)),
  ]);

/** Home stands there, or a box that offers to begin anew, on the page or in the game. Runs in the page. */
function hasEnded(home: number): boolean {
  if (document.querySelector('#reloadView, dialog[open]') || globalThis.ViewManager?.isShow(home)) return true;
  return theGame.parts({ text: '重新进入' }).length > 0;
}

/** One file at a time can't be had, a map and a hero's model among them: the player comes home, or reads why not. */
async function loseOne(lose: (why: unknown) => void): Promise<number> {
  let tried = 0;
  await withGame(async (browser, address) => {
    const used = new Set<string>();
    const first = await Player.visit(browser, address);
    await first.settleIn();
    first.page.on('request', (request) => used.add(request.url()));
    await first.page.reload();
    await first.enter();
    await first.seesHome();
    await first.page.close();
    const all = [...used].filter((url) => Object.values(KINDS).some((files) => files.test(url)));
    const known = [/\.ls\b/, /hero.*\.lh\b/].flatMap((kind) => all.find((url) => kind.test(url)) ?? []);
    const others = all.toSorted(() => Math.random() - 0.5).slice(0, SINGLE);
    for (const url of new Set([...known, ...others]))
      for (const [how, loseFile] of Object.entries(LOSSES)) {
        tried++;
        const visitor = await Player.visit(browser, address, async (page) => {
          await page.route(url, loseFile);
          // whether the way ends somewhere needs no pictures, which take most of the time
          await page.addInitScript('globalThis.drawEvery = Infinity');
        });
        const { page } = visitor;
        await Promise.race([visitor.press('loginBtn').catch(() => {}), page.waitForTimeout(STEP)]);
        await page
          .waitForFunction(hasEnded, ModuleType.Home, { timeout: LONG })
          .catch(() => lose(`${new URL(url).pathname}, ${how}: neither home nor a word`));
        await page.close();
      }
  });
  return tried;
}

/** A damaged file leads to a message or a missing part, but the page goes on. */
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
        // here the page shows errors in a dialog, which is closed like a player would
        page.on('dialog', (dialog) => dialog.accept().catch(() => {}));
        void player.press('loginBtn').catch(() => {});
        await page.waitForFunction(hasEnded, ModuleType.Home, { timeout: LONG }).catch(() => {});
        for (const button of ['btn_zhandou', 'btn_dating', 'btn_cangku'])
          await Promise.race([player.press(button).catch(() => {}), page.waitForTimeout(STEP)]);
        if (!(await draws(page))) lose(`${kind}, ${how}: the page is frozen`);
        await page.close();
      }
    }),
  );
  await Promise.all(trials);
  return Object.keys(KINDS).length * Object.keys(DAMAGES).length + (await loseOne(lose));
};
