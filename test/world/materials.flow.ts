/**
 * Every material is visible and looks the same with both versions of WebGL, and all variants of its shaders compile.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import type { Browser } from 'playwright-core';
import sharp from 'sharp';
import { unpack } from '../../content/art/packed';
import { groundMesh } from '../../tools/world/scene';
import { worldSite } from './site';

/**
 * Must agree with `SIZE` in materials.ts, which sets the size of the canvas that this viewport has
 * to show.
 */
const SIZE = 300;

/** The share of pixels, in percent, whose colour is visibly different. */
function differs(a: Buffer, b: Buffer): number {
  let other = 0;
  for (let i = 0; i < a.length; i += 3) {
    // The differences of red, green and blue are added up: 15 in each makes 45 and counts, 13 in
    // each makes 39 and does not. Small deviations in rounding or smoothing therefore pass.
    if ([0, 1, 2].reduce((sum, k) => sum + Math.abs(a[i + k]! - b[i + k]!), 0) > 40) other++;
  }
  return (other / (a.length / 3)) * 100;
}

export default async function materials(browser: Browser): Promise<void> {
  const ground = groundMesh(unpack(readFileSync('content/art/files/map/arena.still')));
  const site = await worldSite('test/world/materials.ts', ['captain'], { 'ground.lm': ground });
  // Problems are collected and thrown together at the end, so one run names all the materials that
  // fail.
  const wrong: string[] = [];
  const newest = new Map<string, Buffer>();
  for (const version of ['webgl2', 'webgl1']) {
    const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
    page.on('pageerror', ({ message }) => wrong.push(`${version}: ${message}`));
    page.on('console', (message) => {
      if (message.type() === 'error') wrong.push(`${version}: ${message.text()}`);
    });
    await site.open(page, version === 'webgl1' ? '?webgl1' : '');
    await page.waitForFunction('window.gallery');
    // with SHOTS=folder the pictures are kept
    const shot = async (name: string): Promise<Buffer> => {
      await page.evaluate(`gallery.show('${name}')`);
      const picture = await page.screenshot();
      if (process.env.SHOTS && name) writeFileSync(`${process.env.SHOTS}/${name}-${version}.png`, picture);
      return sharp(picture).removeAlpha().raw().toBuffer();
    };
    // The scene without any object, taken anew for each version, is what the visibility of a
    // material is measured against.
    const empty = await shot('');
    for (const name of await page.evaluate<string[]>('gallery.names')) {
      const found = await shot(name);
      // Of the 90000 pixels, at least 4500 must differ from the empty scene.
      if (differs(found, empty) < 5) wrong.push(`${version}: ${name} is not seen`);
      // Still undefined in the first round, so the comparison takes place only with webgl1,
      // against the picture from webgl2.
      const before = newest.get(name);
      if (before && differs(found, before) > 4) wrong.push(`WebGL 1 shows ${name} otherwise`);
      newest.set(name, found);
      const refused = await page.evaluate<string[]>(`gallery.compile('${name}')`);
      wrong.push(...refused.map((variant) => `${version}: ${variant}`));
    }
    await page.close();
  }
  if (wrong.length) throw new Error(wrong.join('\n'));
}
