import type { Page, Request } from 'playwright-core';
import type { Named } from './sheet';

/** Milliseconds of a frame, as on most phones. */
const FRAME = 1000 / 60;
/** Milliseconds without a file on its way after which what has come stands on the screen. */
const CALM = 60;
/** Some files never come. */
const PATIENCE = 10_000;

declare global {
  /** Moves the game on by a frame, and gives a picture of it where it is to be seen. */
  var filmed: { pass(isSeen: boolean): string; end(): void };
}

/** Runs on the page: from now on its time passes only when it is told to. */
async function holdTime(length: number): Promise<void> {
  const usual = requestAnimationFrame;
  const often = globalThis.drawEvery;
  const canvas = document.querySelector('canvas')!;
  const gl = canvas.getContext('webgl2')!;
  let time = await new Promise<number>(usual);
  const waiting: FrameRequestCallback[] = [];
  globalThis.requestAnimationFrame = (run) => waiting.push(run);
  // whoever asked before this one
  await new Promise(usual);
  // what is drawn once and kept, such as grey copies of pictures, has to be drawn in full
  gl.createFramebuffer = () => {
    gl.disable(gl.RASTERIZER_DISCARD);
    return WebGL2RenderingContext.prototype.createFramebuffer.call(gl);
  };
  globalThis.filmed = {
    pass(isSeen) {
      // particles only move when they are drawn, so the card is given every frame, and spared the dots of most;
      // the film before may have run ahead of the page's time
      globalThis.drawEvery = Number.NEGATIVE_INFINITY;
      if (!isSeen) gl.enable(gl.RASTERIZER_DISCARD);
      time += length;
      for (const run of waiting.splice(0)) run(time);
      gl.disable(gl.RASTERIZER_DISCARD);
      // read in the same breath: the browser keeps no picture that it has shown
      return isSeen ? canvas.toDataURL('image/jpeg', 0.92) : '';
    },
    end() {
      Reflect.deleteProperty(gl, 'createFramebuffer');
      globalThis.requestAnimationFrame = usual;
      globalThis.drawEvery = often;
      for (const run of waiting.splice(0)) usual(run);
    },
  };
}

/**
 * Pictures of what moves, by the game's own time: drawn in software, a second of it takes many. Files that are asked for
 * meanwhile come at once.
 */
export async function film(page: Page, seconds: number, every = 0.25): Promise<Named[]> {
  const coming = new Set<Request>();
  let last = 0;
  const ask = (file: Request): unknown => coming.add(file);
  const come = (file: Request): void => {
    coming.delete(file);
    last = Date.now();
  };
  page.on('request', ask).on('requestfinished', come).on('requestfailed', come);
  const shown: Named[] = [];
  await page.evaluate(holdTime, FRAME);
  try {
    const frames = Math.round((every * 1000) / FRAME);
    for (let at = 0; at <= seconds; at += every) {
      for (let left = frames; left; left--) {
        const picture = await page.evaluate((isSeen) => filmed.pass(isSeen), left === 1);
        for (const end = Date.now() + PATIENCE; (coming.size || Date.now() - last < CALM) && Date.now() < end; )
          await page.waitForTimeout(CALM / 4);
        if (picture) shown.push({ name: `${at.toFixed(2)} s`, picture: Buffer.from(picture.split(',')[1]!, 'base64') });
      }
    }
  } finally {
    await page.evaluate(() => filmed.end());
    page.off('request', ask).off('requestfinished', come).off('requestfailed', come);
  }
  return shown;
}
