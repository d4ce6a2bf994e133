import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../../test/Player';
import { clearScreens, HOME } from './clearScreens';
import { findFaults } from './faults';
import type { Screen } from './screens';

/** Milliseconds for a screen to open, and for its last pictures to come. */
const OPENING = 15_000;
const CALM = 500;
/** What the software renderer says about itself. */
const NOISE = /GPU stall|GL Driver Message|WebGL.*fallback|Slow network/;

/** Opens screens one after another, and collects errors. */
export class Looker {
  /** Errors since the last screen. */
  private heard: string[] = [];
  private isAbsent = false;
  private waiting = 0;
  private lastAnswer = 0;

  private constructor(
    readonly player: Player,
    private readonly address: string,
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

  /** Goes to the home screen. */
  static async enter(
    browser: Browser,
    address: string,
    isNew: boolean,
    samples: Record<string, string>,
    size = '',
  ): Promise<Looker> {
    const [width, height] = size.split('x').map(Number);
    const player = await Player.visit(browser, address, async (page) => {
      if (width && height) await page.setViewportSize({ width, height });
    });
    const looker = new Looker(player, address, samples);
    if (isNew) await player.settleIn();
    else {
      await player.enter();
      await player.seesHome();
    }
    await looker.calm();
    return looker;
  }
  /** After a page that was loaded anew. */
  async enterAgain(): Promise<void> {
    // signing out would lead to the account form
    await this.page.evaluate(() => sessionStorage.clear());
    await this.page.goto(this.address);
    await this.player.enter();
    await this.player.seesHome();
    await this.calm();
  }
  get page(): Page {
    return this.player.page;
  }

  hear(what: string): void {
    if (!NOISE.test(what) && !this.heard.includes(what)) this.heard.push(what);
  }
  /** Returns and clears the collected errors. */
  takeHeard(): string[] {
    return this.heard.splice(0);
  }

  /** Waits until nothing loads any more and all movements have ended. */
  async calm(isHasty = false): Promise<void> {
    const end = Date.now() + OPENING;
    const pause = isHasty ? CALM / 2 : CALM;
    await this.page.waitForTimeout(pause);
    while ((this.waiting > 0 || Date.now() - this.lastAnswer < pause) && Date.now() < end)
      await this.page.waitForTimeout(100);
    if (!isHasty) await this.page.waitForTimeout(pause);
  }
  isOpen({ module, panel }: Screen): Promise<boolean> {
    const keys = [module, panel].filter((key) => key !== null);
    return this.page.evaluate((keys) => !!globalThis.ViewManager && keys.some((key) => ViewManager.isShow(key)), keys);
  }

  /** Opens a screen from the home screen; tells whether it is there. */
  async open(screen: Screen): Promise<boolean> {
    const { page } = this;
    const { name, module, panel } = screen;
    this.isAbsent = false;
    const sample = this.samples[name] ?? this.samples[name.split('#')[0]!] ?? 'null';
    await page.evaluate(clearScreens, HOME);
    // the march needs its map, which this button loads
    const opens =
      module === ModuleType.Handup && panel === null
        ? this.player.press('btn_zhandou')
        : page.evaluate(`ViewManager.showView(${module}, ${panel}, ${sample})`);
    await opens.catch((error: Error) => this.hear(`does not open: ${error.message}`));
    for (const end = Date.now() + OPENING; Date.now() < end && !this.isAbsent; await page.waitForTimeout(50)) {
      if (!(await this.isOpen(screen))) continue;
      await this.calm();
      // some close at once, such as the list of guilds for somebody who has one
      return this.isOpen(screen);
    }
    return false;
  }

  async findFaults({ module, panel }: Screen): Promise<string[]> {
    const keys = [module, panel].filter((key) => key !== null);
    return this.page.evaluate(findFaults, keys as number[]);
  }

  /** The tabs of an open module, and which of them is on. */
  tabsOf(module: ModuleType): Promise<{ types: number[]; current?: number | null }> {
    return this.page.evaluate((key) => {
      const tabs = ViewManager.getView(key)?.tabs;
      return { types: [...(tabs?.types ?? [])], current: tabs?.curType };
    }, module);
  }
  /** Whether another tab has opened because the wanted one is locked. */
  async isClosedTab({ module, panel }: Screen): Promise<boolean> {
    if (module === null || panel === null) return false;
    const { types, current } = await this.tabsOf(module);
    return types.includes(panel) && current !== panel;
  }
}
