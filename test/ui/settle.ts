import type { Page } from 'playwright-core';

/** Waits for the game's own clock, which runs slower than real time on a busy machine. */
export const settle = (page: Page, milliseconds = 450): Promise<void> =>
  page.evaluate(async (wanted) => {
    let last = performance.now();
    for (let passed = 0; passed < wanted; ) {
      const now = await new Promise(requestAnimationFrame);
      passed += Math.min(100, Math.max(0, now - last));
      last = now;
    }
  }, milliseconds);
