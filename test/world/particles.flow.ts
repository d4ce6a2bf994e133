/** Particles are drawn where their settings say, in every kind of display and with both versions of WebGL. */
import type { Browser } from 'playwright-core';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import type { Shown, Wish } from './particlePage';
import { worldSite } from './site';

/**
 * What a case sends to the page together with what must come back: `box`, `red` and `calls` are
 * held back for the comparison, and the rest goes to `show`. Without `props`, the page gets an
 * empty object.
 */
type Case = Omit<Wish, 'props'> & {
  props?: ParticleProps;
  /** Left, bottom, right, top in metres; empty when nothing is visible. */
  box: number[];
  /**
   * From 0 to 1, and 1 where omitted; it isn't compared when `box` is empty.
   */
  red?: number;
  /**
   * Draw calls; where omitted, any number passes. An expected 0 still counts, as the check uses
   * `??`.
   */
  calls?: number;
};

/**
 * About 0.354, half the side of a square whose diagonal is 1: lying and upright particles are
 * expected about 0.707 wide instead of 1.
 */
const HALF = Math.SQRT1_2 / 2;
/** Turns the emitter's axis to the right. */
const RIGHT = [0, Math.SQRT1_2, 0, Math.SQRT1_2];
/**
 * Spreads the values evenly over the keys from 0 to 1: `curve(0, 4)` gives 0 at key 0 and 4 at key
 * 1. It needs at least two values, since a single one would get the key 0 / 0, which is NaN.
 */
const curve = (...values: number[]) => values.map((value, i) => ({ key: i / (values.length - 1), value }));
/**
 * Takes half the side and the centre: `square(0.5, 1.5)` is [1, -0.5, 2, 0.5].
 */
const square = (half: number, x = 0, y = 0): number[] => [x - half, y - half, x + half, y + half];

/**
 * The boxes can be worked out by hand for a particle one metre wide that lives four seconds.
 * Falling at 3 m/s² for one second takes it down 3 / 2 = 1.5 m. The curve from 0 to 2 m/s has
 * covered 2² / 4 = 1 m after two seconds. On the sheet, 2.8 of 4 seconds is 0.7 of the life, and
 * 0.7 × 8 = 5.6 falls into picture 5 counted from 0, the sixth.
 */
const CASES: Readonly<Record<string, Case>> = {
  'facing the eye': { seconds: 1, box: square(0.5) },
  'in flight': { seconds: 1, props: { startSpeedConstant: 1.5, rotation: RIGHT }, box: square(0.5, 1.5) },
  falling: { seconds: 1, props: { gravityModifier: 3 / 9.81 }, box: square(0.5, 0, -1.5) },
  'turned by 45 degrees': { seconds: 1, props: { startRotationConstant: 45 }, box: square(Math.SQRT1_2) },
  lying: { seconds: 1, fromAbove: true, props: { renderMode: 2 }, box: square(HALF) },
  upright: { seconds: 1, props: { renderMode: 3 }, box: square(HALF) },
  'drawn out behind itself': {
    seconds: 1,
    props: { renderMode: 1, stretchedBillboardLengthScale: 2, startSpeedConstant: 2, rotation: RIGHT },
    box: [0, -0.5, 2, 0.5],
  },
  'a board': { seconds: 1, corners: 4, props: { renderMode: 4 }, box: square(0.5) },
  'a mesh': { seconds: 1, corners: 5, props: { renderMode: 4 }, box: square(0.5) },
  'a turned mesh': {
    seconds: 1,
    corners: 5,
    props: {
      renderMode: 4,
      rotationOverLifetime: { angularVelocity: { type: 0, separateAxes: false, constant: 45 }, enable: true },
    },
    box: square(Math.SQRT1_2),
  },
  growing: {
    seconds: 2,
    props: { sizeOverLifetime: { size: { type: 0, separateAxes: false, gradient: curve(0, 4) }, enable: true } },
    box: square(1),
  },
  'driven off by a curve': {
    seconds: 2,
    props: {
      velocityOverLifetime: {
        velocity: { type: 1, gradientX: curve(0, 2), gradientY: curve(-0.5, -0.5), gradientZ: curve(0, 0) },
        space: 0,
        enable: true,
      },
    },
    box: square(0.5, 1, -1),
  },
  'driven off at once in the middle of its life': {
    seconds: 3,
    props: {
      velocityOverLifetime: {
        velocity: {
          type: 1,
          gradientX: [0, 0.5, 0.5, 1].map((key, i) => ({ key, value: i < 2 ? 0 : 1 })),
          gradientY: curve(0, 0),
          gradientZ: curve(0, 0),
        },
        space: 0,
        enable: true,
      },
    },
    box: square(0.5, 1),
  },
  'driven along the world': {
    seconds: 1,
    props: {
      rotation: RIGHT,
      velocityOverLifetime: { velocity: { type: 0, constant: [0, 1, 0] }, space: 1, enable: true },
    },
    box: square(0.5, 0, 1),
  },
  'the sixth picture of a sheet': {
    seconds: 2.8,
    sheet: true,
    props: {
      textureSheetAnimation: { tiles: [4, 2], cycles: 1, frame: { type: 1, overTime: curve(0, 8) }, enable: true },
    },
    box: square(0.5),
    red: 180 / 255,
  },
  'half of its colour': {
    seconds: 2,
    props: {
      colorOverLifetime: {
        color: { type: 1, gradient: { alphas: curve(1, 1), rgbs: [{ key: 0, value: [0.5, 1, 1] }] } },
        enable: true,
      },
    },
    box: square(0.5),
    red: 0.5,
  },
  'at the end of its life': { seconds: 4.1, box: [] },
  'out of sight': { seconds: 1, props: { position: [9, 0, 0] }, box: [], calls: 0 },
  'flying in from outside': {
    seconds: 2,
    props: { position: [-4, 0, 0], startSpeedConstant: 2, rotation: RIGHT },
    box: square(0.5),
  },
};

/**
 * Goes through all cases with each version and throws only at the end, so that one run names
 * everything that is wrong.
 */
export default async function particles(browser: Browser): Promise<void> {
  const site = await worldSite('test/world/particlePage.ts', []);
  const wrong: string[] = [];
  for (const version of ['webgl2', 'webgl1']) {
    const page = await browser.newPage();
    // Listens before the page opens, so errors while it loads are caught too. One logged error
    // fails the flow even if every box fits.
    page.on('console', (message) => {
      if (message.type() === 'error') wrong.push(message.text());
    });
    await site.open(page, `?${version}`);
    await page.waitForFunction('window.show');
    for (const [name, { box, red = 1, calls, ...wish }] of Object.entries(CASES)) {
      // The case travels as JSON text inside the expression, so it may hold only plain data. The
      // empty `props` stand first so that those of the case replace them.
      const shown = (await page.evaluate(`show(${JSON.stringify({ props: {}, ...wish })})`)) as Shown;
      // The lengths are compared first, because `every` is true of an empty list: a particle that
      // should be gone but is seen would pass otherwise. Each edge may be off by less than 6 cm.
      const isThere =
        shown.box.length === box.length && shown.box.every((value, i) => Math.abs(value - box[i]!) < 0.06);
      const isRed = !box.length || Math.abs(shown.colour[0]! - red) < 0.03;
      if (isThere && isRed && (calls ?? shown.calls) === shown.calls) continue;
      wrong.push(`${version}: ${name} is seen at ${shown.box}, red ${shown.colour[0]}, in ${shown.calls} draws`);
    }
    await page.close();
  }
  if (wrong.length) throw new Error(wrong.join('\n'));
}
