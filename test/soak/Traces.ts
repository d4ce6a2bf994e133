import type { CDPSession, Page } from 'playwright-core';
import { Census, type Living } from '../ui/Census';

interface Trace extends Living {
  megabytes: number;
}
/** How much one round may leave behind; caches that fill slowly need a little. */
const EACH: Trace = { objects: 1, textures: 0.25, listeners: 0.5, megabytes: 0.05 };

/** Compares what the page holds before and after it did something and undid it. */
export class Traces {
  private constructor(
    private readonly census: Census,
    private readonly session: CDPSession,
  ) {}

  static async of(page: Page): Promise<Traces> {
    return new Traces(await Census.of(page), await page.context().newCDPSession(page));
  }

  async take(): Promise<Trace> {
    await this.census.rests();
    // garbage is collected before counting
    const living = await this.census.take();
    const { usedSize } = await this.session.send('Runtime.getHeapUsage');
    return { ...living, megabytes: usedSize / 2 ** 20 };
  }
  /** Lists what has grown by more than so many rounds may leave behind. */
  async grown(before: Trace, rounds: number): Promise<string> {
    const after = await this.take();
    return (Object.keys(EACH) as (keyof Trace)[])
      .filter((kind) => after[kind] - before[kind] > EACH[kind] * rounds)
      .map((kind) => `${(after[kind] - before[kind]).toFixed(1)} ${kind}`)
      .join(', ');
  }
}
