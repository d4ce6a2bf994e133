import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../../test/Player';
import { findFaults } from './faults';
import type { Screen } from './screens';

/** Milliseconds for a screen to open, and for its last pictures to come. */
const OPENING = 15_000;
const CALM = 500;
/** Two fonts in three parts. */
const FONT_FILES = 6;
/** What the software renderer says about itself. */
const NOISE = /GPU stall|GL Driver Message|WebGL.*fallback|Slow network/;

/** Opens screens one after another, and hears what goes wrong meanwhile. */
export class Looker {
  /** What was heard since the last screen. */
  private heard: string[] = [];
  private isAbsent = false;
  private waiting = 0;
  private lastAnswer = 0;

  private constructor(
    readonly player: Player,
    private readonly samples: Record<string, string>,
  ) {
    const { page } = player;
    page.on('pageerror', (error) => this.hear(`script error: ${error.stack ?? error.message}`));
    page.on('console', (told) => {
      const text = told.text();
      if (text.startsWith('no family offers')) this.isAbsent = true;
      else if (['error', 'warning'].includes(told.type()) && !text.includes('404')) this.hear(`console: ${text}`);
    });
    page.on('response', (each) => {
      if (each.status() === 404) this.hear(`missing file ${decodeURIComponent(new URL(each.url()).pathname)}`);
    });
    page.on('request', () => this.waiting++);
    for (const end of ['requestfinished', 'requestfailed'] as const)
      page.on(end as 'requestfinished', () => {
        this.waiting--;
        this.lastAnswer = Date.now();
      });
  }

  /** Comes to the home screen; who was there before needs no second visit. */
  static async enter(
    browser: Browser,
    address: string,
    isNew: boolean,
    samples: Record<string, string>,
  ): Promise<Looker> {
    const player = await Player.visit(browser, address);
    const looker = new Looker(player, samples);
    if (isNew) await player.settleIn();
    else {
      await player.enter();
      await player.seesHome();
    }
    // rare signs come last; until then texts have gaps
    await player.page.waitForFunction((count) => {
      const faces = [...document.fonts];
      return faces.length >= count && faces.every(({ status }) => status === 'loaded');
    }, FONT_FILES);
    await looker.calm();
    return looker;
  }
  get page(): Page {
    return this.player.page;
  }

  hear(what: string): void {
    if (!NOISE.test(what) && !this.heard.includes(what)) this.heard.push(what);
  }
  /** All that was heard since the last time. */
  takeHeard(): string[] {
    return this.heard.splice(0);
  }

  /** Waits until nothing more comes and what moves in has arrived. */
  async calm(): Promise<void> {
    const end = Date.now() + OPENING;
    await this.page.waitForTimeout(CALM);
    while ((this.waiting > 0 || Date.now() - this.lastAnswer < CALM) && Date.now() < end)
      await this.page.waitForTimeout(100);
    await this.page.waitForTimeout(CALM);
  }

  /** Opens a screen from the home screen; tells whether it is there. */
  async open({ name, module, panel }: Screen): Promise<boolean> {
    const { page } = this;
    this.isAbsent = false;
    const sample = this.samples[name] ?? this.samples[name.split('#')[0]!] ?? 'null';
    await page.evaluate(`ViewManager.closeAll(); ViewManager.showView(${ModuleType.Home})`);
    await page.evaluate(`ViewManager.showView(${module}, ${panel}, ${sample})`).catch((error: Error) => {
      this.hear(`does not open: ${error.message}`);
    });
    const keys = [module, panel].filter((key) => key !== null);
    for (const end = Date.now() + OPENING; Date.now() < end && !this.isAbsent; await page.waitForTimeout(50)) {
      const isOpen = await page.evaluate((keys) => keys.some((key) => ViewManager.isShow(key)), keys);
      if (!isOpen) continue;
      await this.calm();
      return true;
    }
    return false;
  }

  async findFaults({ module, panel }: Screen): Promise<string[]> {
    const keys = [module, panel].filter((key) => key !== null);
    return this.page.evaluate(findFaults, keys as number[]);
  }

  /** The tabs of an open module. */
  tabsOf(module: ModuleType): Promise<number[]> {
    return this.page.evaluate((key) => [...(ViewManager.getView(key)?.tabs?.types ?? [])], module);
  }
}
