/** Everything on the graphics card comes back after its context was lost. */
import { readdirSync, readFileSync } from 'node:fs';
import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import { ktx, pvr } from './compressed';
import { worldSite } from './site';

/**
 * Must be the same as in the page, which lays out its fields by it. The window of 400 by 300
 * pixels holds four columns and three rows.
 */
const FIELD = 100;
const EFFECTS = 'build/assets3dBin/effect3d';

/** The mean colour of each field of the picture. */
async function look(page: Page, name: string): Promise<number[][]> {
  const error = await page.evaluate('kinds.pixi.gl.getError()');
  if (error) throw new Error(`the graphics card complains: ${error}`);
  const shot = await page.screenshot(process.env.SHOTS ? { path: `${process.env.SHOTS}/${name}.png` } : {});
  const { data, info } = await sharp(shot).removeAlpha().raw().toBuffer({ resolveWithObject: true });
  const fields = Array.from({ length: 12 }, () => [0, 0, 0]);
  data.forEach((value, at) => {
    const spot = Math.floor(at / 3);
    // Column 250 of row 120 lies in field 2 + 4 * 1 = 6. Each value is divided by the 10,000
    // pixels of a field beforehand, so the sums are means.
    const field = Math.floor((spot % info.width) / FIELD) + 4 * Math.floor(spot / info.width / FIELD);
    fields[field]![at % 3]! += value / FIELD / FIELD;
  });
  return fields;
}
/**
 * Adds up the distances of all three channels, so the limits below are for the whole colour, not
 * for one channel.
 */
const difference = (a: number[], b: number[]): number => a.reduce((sum, value, k) => sum + Math.abs(value - b[k]!), 0);

export default async function kinds(browser: Browser): Promise<void> {
  const side = (background: string): Promise<Buffer> =>
    sharp({ create: { width: 16, height: 16, channels: 3, background } })
      .png()
      .toBuffer();
  // The keys are the addresses under which the page loads them; the effect also needs the pictures
  // of its sheet folder, added below.
  const files: Record<string, Uint8Array> = {
    'red.ktx': ktx(),
    'red.pvr': pvr(6),
    'blue.pvr': pvr(3),
    'sky.ltc': Buffer.from(
      JSON.stringify(['dark', 'dark', 'dark', 'dark', 'bright', 'dark'].map((name) => `${name}.png`)),
    ),
    'dark.png': await side('#000000'),
    'bright.png': await side('#ff00ff'),
    'effect/fire_human.lhdata': readFileSync(`${EFFECTS}/fire_human.lhdata`),
  };
  for (const file of readdirSync(`${EFFECTS}/sheet`))
    files[`effect/sheet/${file}`] = readFileSync(`${EFFECTS}/sheet/${file}`);
  const site = await worldSite('test/world/kinds.ts', ['captain'], files);
  const wrong: string[] = [];
  for (const version of ['webgl2', 'webgl1']) {
    const page = await browser.newPage({ viewport: { width: 400, height: 300 } });
    page.on('console', (message) => {
      // Warnings fail the test too, not only errors.
      if (['error', 'warning'].includes(message.type())) wrong.push(`${version}: ${message.text()}`);
    });
    await site.open(page, `?${version}`);
    await page.waitForFunction('window.kinds');
    const names = (await page.evaluate('kinds.fields')) as string[];
    const before = await look(page, `${version}-kinds`);
    // The extension is fetched first, as a lost context no longer gives it out. Drawing without
    // milliseconds keeps the game's time still, so trail and particles must look as before.
    await page.evaluate(`(async () => {
      const card = kinds.pixi.gl.getExtension('WEBGL_lose_context');
      card.loseContext();
      await new Promise((done) => setTimeout(done, 200));
      card.restoreContext();
      await new Promise((done) => setTimeout(done, 300));
      kinds.draw();
      kinds.draw();
    })()`);
    const after = await look(page, `${version}-kinds-again`);
    // That camera draws into a texture, so its own field shows just the background and tells how
    // an empty field looks.
    const empty = before[names.indexOf('a hidden camera')]!;
    names.forEach((name, i) => {
      // Without this check, something that was never drawn would pass as having come back.
      if (name !== 'a hidden camera' && difference(before[i]!, empty) < 2) wrong.push(`${version}: ${name} isn't seen`);
      if (difference(before[i]!, after[i]!) > 1) wrong.push(`${version}: ${name} doesn't come back`);
    });
    await page.close();
  }
  if (wrong.length) throw new Error(wrong.join('\n'));
}
