/** 3D scenes and the interface draw into one another: each must leave the other as it was. */
import { writeFileSync } from 'node:fs';
import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import { ktx } from './compressed';
import type { Options } from './page';
import { worldSite } from './site';

const SIZE = 400;

type Spot = (x: number, y: number) => boolean;
const everywhere: Spot = () => true;
const circle =
  (radius: number): Spot =>
  (x, y) =>
    Math.hypot(x - 200, y - 200) < radius;
const outside =
  (inner: Spot): Spot =>
  (x, y) =>
    !inner(x, y);
const ground: Spot = (x, y) => x > 255 && y > 335;
const button: Spot = (x, y) => x > 155 && x < 245 && y > 335 && y < 365;

/** Visibly another colour. */
const spotDiffers = (a: Buffer, b: Buffer, x: number, y: number): boolean => {
  const at = (y * SIZE + x) * 3;
  return [0, 1, 2].reduce((sum, k) => sum + Math.abs(a[at + k]! - b[at + k]!), 0) > 30;
};

/** Share of the spots, in per cent, that look different. */
function differs(a: Buffer, b: Buffer, where = everywhere): number {
  let all = 0;
  let other = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    if (spotDiffers(a, b, i % SIZE, Math.floor(i / SIZE))) other++;
  }
  return (other / all) * 100;
}

/** Share of the spots, in per cent, with less than half of their light: a single shadow leaves more. */
function twiceDark(picture: Buffer, ground: Buffer, where: Spot): number {
  let all = 0;
  let dark = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    if (picture[i * 3 + 2]! < ground[i * 3 + 2]! * 0.6) dark++;
  }
  return (dark / all) * 100;
}

/** Share of coloured spots, in per cent. */
function coloured(picture: Buffer, where: Spot): number {
  let all = 0;
  let found = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    const channels = [...picture.subarray(i * 3, i * 3 + 3)];
    if (Math.max(...channels) - Math.min(...channels) > 12) found++;
  }
  return (found / all) * 100;
}

/** SHOTS=folder keeps the pictures, to look at them. */
async function picture(page: Page, name = ''): Promise<Buffer> {
  const error = await page.evaluate('world.pixi.gl.getError()');
  if (error) throw new Error(`the graphics card complains: ${error}`);
  const shot = await page.screenshot();
  if (process.env.SHOTS && name) writeFileSync(`${process.env.SHOTS}/${name}.png`, shot);
  return sharp(shot).removeAlpha().raw().toBuffer();
}

export default async function handover(browser: Browser): Promise<void> {
  const site = await worldSite('test/world/page.ts', ['captain'], { 'card.ktx': ktx() });
  const wrong: string[] = [];
  const newest = new Map<string, Buffer>();
  for (const version of ['webgl2', 'webgl1']) {
    const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
    });
    await site.open(page, version === 'webgl1' ? '?webgl1' : '');
    await page.waitForFunction('window.world', null, { timeout: 30000 });
    const shot = async (options: Options): Promise<Buffer> => {
      await page.evaluate(`world.show(${JSON.stringify(options)})`);
      const name = Object.keys(options).join() || 'figures';
      const found = await picture(page, `${version}-${name}`);
      const before = newest.get(name);
      if (before)
        check(`WebGL 1 shows the same: ${name}`, differs(before, found), 0, 4); // edges are less smooth there
      else newest.set(name, found);
      return found;
    };
    const check = (what: string, share: number, least: number, most = 100): void => {
      if (share < least || share > most) wrong.push(`${version}: ${what} (${share.toFixed(2)} %)`);
    };

    const empty = await shot({ empty: true });
    const figures = await shot({});
    check('figures are seen', differs(figures, empty, circle(120)), 15);
    check('overlapping shadows darken the ground once', twiceDark(figures, empty, ground), 0, 0.5);
    check('a button above stays as it is', differs(figures, empty, button), 0, 0);

    await page.evaluate('world.loseContext()');
    check('figures survive a lost context', differs(figures, await picture(page)), 0, 0.01);

    const masked = await shot({ mask: true });
    check('a mask changes nothing inside', differs(figures, masked, circle(86)), 0, 0.2);
    check('a mask leaves nothing outside', differs(empty, masked, outside(circle(94))), 0, 0.01);

    const grey = await shot({ grey: true });
    const isFigure: Spot = (x, y) => spotDiffers(figures, empty, x, y);
    check(
      'a grey filter takes the colours',
      coloured(grey, (x, y) => circle(110)(x, y) && isFigure(x, y)),
      0,
      8,
    );
    check('a grey filter changes nothing around', differs(empty, grey, outside(isFigure)), 0, 2);

    const shownByTexture = await shot({ texture: true });
    check('a texture shows the same figures', differs(figures, shownByTexture, circle(86)), 0, 16); // edges

    const glowing = await shot({ bloom: true });
    check('bright places glow', differs(figures, glowing, circle(120)), 10);
    check('glow keeps the button', differs(empty, glowing, button), 0, 0);

    const mirrored = await shot({ mirror: true });
    check(
      'the floor mirrors',
      differs(figures, mirrored, (_, y) => y > 230 && y < 320),
      20,
    );

    const card = await shot({ empty: true, compressed: true });
    const [red, green] = card.subarray((130 * SIZE + 50) * 3);
    check('a compressed picture is shown', Math.abs(red! - 206) + Math.abs(green! - 53), 0, 3);

    const idle = await page.evaluate('world.show({ empty: true }), world.count()');
    check('an empty scene costs no calls', Number(idle), 0, 60);
    await page.close();
  }
  if (wrong.length) throw new Error(wrong.join('\n'));
}
