import type { Page } from 'playwright-core';

/** Milliseconds after which something is waited for in vain: on a busy machine the game alone may load for two minutes. */
export const PATIENCE = 300_000;
/** After which it tells what it waits for, and what is open instead. */
const WORRY = 20_000;

/**
 * Waits until a function on the page answers with something, or for so many frames; the game's time runs fast
 * meanwhile.
 */
export async function until<Answer, Given>(
  page: Page,
  isTrue: (given: Given) => Answer,
  given?: Given,
  frames = Infinity,
  wanted = String(isTrue),
): Promise<Answer> {
  const worry = setTimeout(() => void tell(page, wanted), WORRY);
  const look = page.waitForFunction(
    (look) => {
      theGame.hurry();
      // biome-ignore lint/security/noGlobalEval: functions can only be sent as text
      look.run ??= globalThis.eval(look.text);
      const answer = (look.run as (given: unknown) => unknown)(look.given);
      return answer || !look.frames-- ? { answer } : null;
    },
    { text: `(${isTrue})`, given: given as unknown, frames, run: undefined as unknown },
    { timeout: PATIENCE },
  );
  const found = await look.finally(() => clearTimeout(worry));
  const { answer } = (await found.jsonValue())!;
  if (!answer) throw new Error(`not within ${frames} frames: ${isTrue}`);
  return answer as Answer;
}

async function tell(page: Page, wanted: string): Promise<void> {
  const open = await page
    .evaluate(() => {
      const layers = globalThis.theGame?.root?.children ?? [];
      const views = layers.flatMap(({ children = [] }) => children) as unknown as { isShow?: boolean }[];
      return views.filter(({ isShow }) => isShow).map((view) => view.constructor.name);
    })
    .catch(() => []);
  console.log(`still waits to ${wanted}\n      open: ${open.join(', ') || 'nothing'}`);
}

/** Waits for a time of the game's own clock, which runs slower than real time on a busy machine. */
export const settle = (page: Page, milliseconds = 450): Promise<void> =>
  page.evaluate(async (wanted) => {
    const frame = (): Promise<number> => new Promise(requestAnimationFrame);
    let last = await frame();
    for (let passed = 0; passed < wanted; ) {
      theGame.hurry();
      const now = await frame();
      passed += Math.min(100, now - last);
      last = now;
    }
  }, milliseconds);
