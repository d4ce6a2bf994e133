/** 3D scenes and the interface share one graphics context: neither may disturb the other's drawing. */
import { writeFileSync } from 'node:fs';
import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import { ktx } from './compressed';
import type { Options } from './page';
import { worldSite } from './site';
import { circle, coloured, differs, outside, SIZE, type Spot, spotDiffers, twiceDark } from './spots';

/**
 * Both spots have exclusive bounds. They don't overlap, since the button ends before x = 245 and
 * the ground begins after 255.
 */
const ground: Spot = (x, y) => x > 255 && y > 335;
const button: Spot = (x, y) => x > 155 && x < 245 && y > 335 && y < 365;

/** With SHOTS=folder the pictures are kept. */
async function picture(page: Page, name = ''): Promise<Buffer> {
  // Asking also clears the error, so a complaint belongs to what was drawn since the last
  // question.
  const error = await page.evaluate('world.pixi.gl.getError()');
  if (error) throw new Error(`the graphics card complains: ${error}`);
  const shot = await page.screenshot();
  if (process.env.SHOTS && name) writeFileSync(`${process.env.SHOTS}/${name}.png`, shot);
  // Leaves three bytes for each pixel, row by row, which the look at a single pixel further down
  // counts on.
  return sharp(shot).removeAlpha().raw().toBuffer();
}

export default async function handover(browser: Browser): Promise<void> {
  const site = await worldSite('test/world/page.ts', ['captain'], { 'card.ktx': ktx() });
  // Failed checks are gathered from both versions and thrown together at the end, so one failure
  // doesn't hide the rest.
  const wrong: string[] = [];
  // Outlives the loop on purpose: the first version fills it and the second is compared with it.
  const newest = new Map<string, Buffer>();
  for (const version of ['webgl2', 'webgl1']) {
    const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
    });
    await site.open(page, version === 'webgl1' ? '?webgl1' : '');
    await page.waitForFunction('window.world');
    const shot = async (options: Options): Promise<Buffer> => {
      await page.evaluate(`world.show(${JSON.stringify(options)})`);
      // Turns {"mask":true,"grey":true} into "mask true grey true"; no options leave an empty
      // text, hence "figures". The name serves both as file name and as key for the comparison.
      const name = JSON.stringify(options).replace(/\W+/g, ' ').trim() || 'figures';
      const found = await picture(page, `${version}-${name}`);
      const before = newest.get(name);
      // Also holds within one version: options shown a second time are compared with their first
      // picture.
      if (before)
        check(`WebGL 1 shows the same: ${name}`, differs(before, found), 0, 4); // edges are less smooth there
      else newest.set(name, found);
      return found;
    };
    // Both bounds are allowed values. With only `least` given, anything up to 100 passes.
    const check = (what: string, share: number, least: number, most = 100): void => {
      if (share < least || share > most) wrong.push(`${version}: ${what} (${share.toFixed(2)} %)`);
    };

    // These two are the measure for most checks below: the background alone, and the plain figures
    // on it.
    const empty = await shot({ empty: true });
    const figures = await shot({});
    check('figures are seen', differs(figures, empty, circle(120)), 15);
    check('overlapping shadows darken the ground once', twiceDark(figures, empty, ground), 0, 0.5);
    check('a button above stays as it is', differs(figures, empty, button), 0, 0);

    const shadowless = await shot({ shadowless: true });
    check('a pass can be switched off', differs(empty, shadowless, ground), 0, 0);
    check('and the others go on', differs(figures, shadowless, circle(86)), 0, 0.2);

    /** The last picture must look the same after the context was restored. */
    const survives = async (what: string, before: Buffer): Promise<void> => {
      // Takes a new picture without showing anything again, so `before` must show the scene that
      // is open right now. Without a name this picture isn't written to the folder.
      await page.evaluate('world.loseContext()');
      check(`${what} survives a lost context`, differs(before, await picture(page)), 0, 0.01);
    };
    // The shadowless scene was shown last, so the plain one has to be opened again before its
    // context is lost.
    await shot({});
    await survives('a scene', figures);

    const masked = await shot({ mask: true });
    // Inside is judged up to 86 and outside from 94; the rim between them is left out, because
    // smoothed edges differ there.
    check('a mask changes nothing inside', differs(figures, masked, circle(86)), 0, 0.2);
    check('a mask leaves nothing outside', differs(empty, masked, outside(circle(94))), 0, 0.01);

    const grey = await shot({ grey: true });
    // A spot belongs to the figures where they differ from the empty picture; the filter is judged
    // on those spots and the background apart from them.
    const isFigure: Spot = (x, y) => spotDiffers(figures, empty, x, y);
    check(
      'a grey filter takes the colours',
      coloured(grey, (x, y) => circle(110)(x, y) && isFigure(x, y)),
      0,
      8,
    );
    check('a grey filter changes nothing around', differs(empty, grey, outside(isFigure)), 0, 2);

    const both = await shot({ mask: true, grey: true });
    // Compared with the grey picture, not the coloured one, as the mask should be the only
    // difference left.
    check('a mask and a filter work together', differs(grey, both, circle(86)), 0, 0.2);
    check('and leave nothing outside', differs(empty, both, outside(circle(94))), 0, 0.01);
    await survives('a masked and greyed scene', both);

    // The same rows once free and once in a list: the first tells how the inside must look, the
    // empty picture how the outside must.
    const rows = await shot({ empty: true, rows: 'loose' });
    const list = await shot({ empty: true, rows: 'list' });
    const inList: Spot = (x, y) => x >= 100 && x <= 300 && y >= 100 && y <= 300;
    check('rows of scenes are seen', differs(rows, empty, inList), 5);
    check('a list changes nothing inside', differs(rows, list, inList), 0, 0.3);
    check('a list cuts off what sticks out', differs(empty, list, outside(inList)), 0, 0.01);
    await survives('a list', list);

    const turned = await shot({ empty: true, turned: true });
    // Asks for the middle of every pixel whether a press there meets the card. Spots are numbered
    // row by row, y * SIZE + x, and `isCard` must count the same way.
    const pressed = new Set(
      (await page.evaluate(`[...Array(${SIZE * SIZE}).keys()]
        .filter((spot) => world.meetsCard((spot % ${SIZE}) + 0.5, Math.floor(spot / ${SIZE}) + 0.5))`)) as number[],
    );
    const isCard: Spot = (x, y) => pressed.has(y * SIZE + x);
    // Guards the next two checks, which would say little if hardly any spot met the card. The
    // share is turned into per cent, as `check` expects.
    check('a card turned in space can be pressed', (pressed.size / SIZE ** 2) * 100, 5);
    check('and seen there', differs(turned, empty, isCard), 99);
    check('and nowhere else', differs(turned, empty, outside(isCard)), 0, 0.3);
    await survives('a turned card', turned);

    const small = await shot({ small: true });
    const filtered = await shot({ small: true, filter: true });
    check('a filter finds the scene wherever it lies', differs(small, filtered), 0, 2);
    const cached = await shot({ small: true, cached: true });
    check('a cached view shows the same figures', differs(small, cached), 0, 2);

    const shownByTexture = await shot({ texture: true });
    check('a texture shows the same figures', differs(figures, shownByTexture, circle(86)), 0, 16); // edges
    await survives('a texture', shownByTexture);

    const glowing = await shot({ bloom: true });
    check('bright places glow', differs(figures, glowing, circle(120)), 10);
    check('glow keeps the button', differs(empty, glowing, button), 0, 0);
    await survives('glow', glowing);

    const mirrored = await shot({ mirror: true });
    check(
      'the floor mirrors',
      differs(figures, mirrored, (_, y) => y > 230 && y < 320),
      20,
    );
    await survives('a mirror', mirrored);

    const card = await shot({ empty: true, compressed: true });
    // The first two bytes of the pixel in column 50 of row 130. Red and green together may be 3
    // away from 206 and 53: 205 and 55 just pass.
    const [red, green] = card.subarray((130 * SIZE + 50) * 3);
    check('a compressed picture is shown', Math.abs(red! - 206) + Math.abs(green! - 53), 0, 3);

    // The comma hands back only the count. It is checked as a plain number up to 60, though a
    // failure prints it with a per cent sign.
    const idle = await page.evaluate('world.show({ empty: true }), world.count()');
    check('an empty scene costs no calls', Number(idle), 0, 60);
    await page.close();
  }
  if (wrong.length) throw new Error(wrong.join('\n'));
}
