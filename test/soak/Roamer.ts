import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { findPressables, type Pressable } from '../../tools/show/pressables';
import { pictureOf } from '../Player';
import { HOSTILE } from './hostile';
import { type Sight, see } from './see';

/** Parts that are on nearly every screen. */
const FRAME: number[] = [ModuleType.Navbar, ModuleType.Home, PanelType.HomeBgView];
const LEAVES = /close|back|return|cancel|quit|skip|mask/i;
/** Milliseconds until a press usually has an effect, and until it must have had one. */
const SOON = 150;
const LATE = 700;
/**
 * How many presses the robot makes on one screen, and away from the home screen, before it tries to leave; and how
 * often it tries.
 */
const VISIT = 18;
const JOURNEY = 50;
const TRIES = 60;
/** One in so many presses is a swipe, and one in so many loads the page again. */
const SWIPE = 14;
const RELOAD = 400;
/** After so many presses without an effect a part counts as dead. */
const DEAD = 3;

interface Thing {
  presses: number;
  vain: number;
}

/** Presses everything that can be pressed, for a given time, and leaves screens only by their own buttons. */
export class Roamer {
  readonly things = new Map<string, Thing>();
  readonly seen = new Map<string, number>();
  private readonly trail: string[] = [];
  private stay = { name: '', presses: 0 };
  presses = 0;
  /** Presses since the robot was on the home screen. */
  private away = 0;

  constructor(
    private readonly page: Page,
    readonly name: string,
    private readonly address: string,
    private readonly signIn: () => Promise<void>,
    private readonly lose: (why: unknown) => void,
  ) {
    page.on('pageerror', (error) => this.tell(`script error: ${error.stack ?? error.message}`));
    page.on('popup', (popup) => void popup.close());
    page.on('console', (told) => {
      if (told.type() === 'error' && !told.text().includes('GL')) this.tell(`console: ${told.text()}`);
    });
    page.on('response', (each) => {
      if (each.status() === 404) this.tell(`missing file ${decodeURIComponent(new URL(each.url()).pathname)}`);
    });
  }
  tell(what: string): void {
    this.lose(`${this.name} after ${this.trail.slice(-4).join(' > ')}: ${what}`);
  }

  async roam(end: number): Promise<void> {
    while (Date.now() < end) {
      try {
        await this.step();
      } catch (error) {
        // the page may be loading again
        if (!/context|navigat|closed|not defined|undefined/i.test(String(error))) throw error;
        if (this.page.isClosed()) return;
        await this.enter();
      }
    }
  }

  private async look(): Promise<Sight & { name: string }> {
    const sight = await this.page.evaluate(see, FRAME);
    return { ...sight, name: ModuleType[sight.top] ?? PanelType[sight.top] ?? 'Home' };
  }
  private async step(): Promise<void> {
    const { page } = this;
    const before = await this.look();
    this.seen.set(before.name, (this.seen.get(before.name) ?? 0) + 1);
    if (before.isOutside) return this.enter();
    if (before.hasDialog) {
      this.trail.push('dialog');
      return page.evaluate(() => {
        const buttons = [...document.querySelectorAll<HTMLElement>('dialog button')];
        buttons[Math.floor(Math.random() * buttons.length)]?.click();
      });
    }
    if (this.stay.name === before.name) this.stay.presses++;
    else this.stay = { name: before.name, presses: 0 };
    this.away = before.top ? this.away + 1 : 0;
    const isLeaving = this.stay.presses > VISIT || this.away > JOURNEY;
    if (this.stay.presses > VISIT + TRIES) {
      const path = `build/robot/${before.name.replace(/\W/g, '.')}.png`;
      await pictureOf(page, path);
      this.tell(`no way out of ${before.name}, see ${path}`);
      return this.again();
    }
    if (Math.random() < 1 / RELOAD) return this.again();
    this.presses++;
    if (Math.random() < 1 / SWIPE) return this.swipe();

    const next = this.choose(await page.evaluate(findPressables, isLeaving ? [] : this.frame(before)), isLeaving);
    this.trail.push(`${before.name}:${next.path}`);
    await page.mouse.click(next.x, next.y);
    await page.waitForTimeout(SOON);
    let after = await this.look();
    const thing = this.things.get(`${before.name}:${next.path}`) ?? { presses: 0, vain: 0 };
    this.things.set(`${before.name}:${next.path}`, thing);
    thing.presses++;
    if (after.print === before.print) {
      await page.waitForTimeout(LATE);
      after = await this.look();
    }
    if (after.print === before.print) thing.vain++;
    if (after.isTyping) await page.keyboard.insertText(HOSTILE[Math.floor(Math.random() * HOSTILE.length)]!);
  }
  /** On the home screen the bars are part of what is tested. */
  private frame({ top }: Sight): number[] {
    return top ? FRAME : [];
  }
  private choose(found: Pressable[], isLeaving: boolean): Pressable {
    // layers take presses for the parts on them
    const all = found.filter(({ path }) => !/^\/?UI_\w+$/.test(path));
    const { name } = this.stay;
    const { width, height } = this.page.viewportSize()!;
    const beside = { path: 'beside', x: width / 2, y: Math.random() < 0.5 ? 4 : height - 4 };
    const exits = [...all.filter(({ path }) => LEAVES.test(path) || path.startsWith('Navbar')), beside];
    // some screens are closed by a button whose name doesn't say so
    const able = !isLeaving || Math.random() < 0.3 ? all : exits;
    const worth = ({ path }: Pressable): number =>
      isLeaving ? 0 : (this.things.get(`${name}:${path}`)?.presses ?? 0) + (LEAVES.test(path) ? 2 : 0);
    const least = Math.min(...able.map(worth));
    const best = able.filter((each) => worth(each) === least);
    return best[Math.floor(Math.random() * best.length)] ?? beside;
  }
  private async swipe(): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    const { mouse } = this.page;
    this.trail.push('swipe');
    const [x, y] = [width * (0.2 + Math.random() * 0.6), height * (0.3 + Math.random() * 0.4)];
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + (Math.random() - 0.5) * width, y + (Math.random() - 0.7) * height, { steps: 4 });
    await mouse.up();
  }
  async enter(): Promise<void> {
    // after signing out, the page would ask for an account
    await this.page.evaluate(() => sessionStorage.clear()).catch(() => {});
    for (let time = 1; ; time++) {
      await this.page.goto(this.address);
      try {
        return await this.signIn();
      } catch (error) {
        const path = `build/robot/outside.${this.name.replace(/\W/g, '.')}.${time}.png`;
        await pictureOf(this.page, path).catch(() => {});
        this.tell(`doesn't come in, see ${path}: ${error}`);
        if (time === 3) throw error;
      }
    }
  }
  private async again(): Promise<void> {
    this.trail.push('reload');
    this.stay = { name: '', presses: 0 };
    await this.enter();
  }

  /** Parts that were pressed several times and never had an effect. */
  get dead(): string[] {
    return [...this.things]
      .filter(([, { presses, vain }]) => vain >= DEAD && vain === presses)
      .map(([path, { vain }]) => `${path} (${vain} presses)`);
  }
}
