import type { Browser, Page } from 'playwright-core';
import type { Caches } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';

/** A part of the interface, as functions that run on the page see it. */
export interface Thing {
  name: string;
  text?: string;
  url?: string;
  visible: boolean;
  internalVisible: boolean;
  touchable: boolean;
  width: number;
  height: number;
  parent: Thing | null;
  /** Set while a button waits for an answer and ignores presses. */
  isDeaf?: boolean;
  /** Set on the card of a hero who can't be chosen. */
  lock?: boolean;
  /** The place that the tutorial lights. */
  hole?: { x: number; y: number; width: number; height: number };
  children?: Thing[];
  /** Those that exist by now: asking for `children` makes the rows that a list would only make later. */
  made?: Thing[];
  display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
  localToGlobal(x: number, y: number): { x: number; y: number };
  hit(x: number, y: number): Thing | null;
}
declare global {
  /** The game, for functions that run on the page: `page.evaluate(() => theGame.Cache.handup.id)`. */
  var theGame: { Cache: Caches; root: Thing };
}

/**
 * Milliseconds to wait for something: a busy machine draws only one or two frames a second, and the game's time depends
 * on frames.
 */
const PATIENCE = 90_000;
const SHORT = 2000;
/** Milliseconds between two drawn frames: most test machines draw in software, which takes most of the time. */
const DRAW_EVERY = 10_000;
/**
 * A part that moves less than this from one frame to the next can be pressed. Opening windows wait for some frames
 * before they slide in.
 */
const STILL = 3;
const STANDS = 4;
/** Milliseconds between two presses of a button that both count. */
const DOUBLE = 300;

/** Stores a picture of the page as it is now. */
export async function pictureOf(page: Page, path: string): Promise<void> {
  const usual = await page.evaluate(async () => {
    const { drawEvery } = globalThis;
    globalThis.drawEvery = 0;
    for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
    return drawEvery;
  });
  await page.screenshot({ path });
  await page.evaluate((often) => {
    globalThis.drawEvery = often;
  }, usual);
}

/** A player in a browser: finds the parts of the panels by their names, and presses them. */
export class Player {
  private last = { name: '', time: 0 };

  private constructor(readonly page: Page) {}

  /** Opens the game as a new visitor; the address may hold `?account=name`. The news window is switched off. */
  static async visit(browser: Browser, address: string, prepare?: (page: Page) => Promise<void>): Promise<Player> {
    const page = await browser.newPage({ viewport: { width: 540, height: 1080 } });
    // functions that are sent to the page use this helper of the compiler
    await page.addInitScript('globalThis.__name = (named) => named; globalThis.theGame = globalThis');
    await page.addInitScript(`globalThis.drawEvery = ${DRAW_EVERY}; globalThis.isUndisturbed = true`);
    page.setDefaultTimeout(PATIENCE);
    await prepare?.(page);
    await page.goto(address);
    return new Player(page);
  }

  /**
   * Waits for a part and returns its place on the page. A part to be pressed must stand still and have nothing above
   * it; a text only has to stand still, since the control below it takes the press.
   */
  private async find(
    name: string,
    isPressed = false,
    text = '',
    isWhole = false,
    timeout = PATIENCE,
  ): Promise<{ x: number; y: number }> {
    const found = await this.page
      .waitForFunction(
        ({ name, isPressed, text, isWhole, STILL, STANDS }) => {
          const seen = globalThis as unknown as {
            root?: Thing;
            lastPlace?: { x: number; y: number; frames: number };
          };
          const { root, lastPlace } = seen;
          // waiting for a text at the same time must not disturb this count
          if (isPressed) seen.lastPlace = undefined;
          // the last one is drawn on top
          const left = root ? [root] : [];
          for (let thing = left.pop(); thing; thing = left.pop()) {
            if (!thing.visible || !thing.internalVisible) continue;
            left.push(...(thing.made ?? []));
            if (name ? thing.name !== name : isWhole ? thing.text !== text : !thing.text?.includes(text)) continue;
            const middle = { x: thing.width / 2, y: thing.height / 2 };
            const place = thing.localToGlobal(middle.x, middle.y);
            let found = isPressed && name ? root!.hit(place.x, place.y) : thing;
            while (found && found !== thing) found = found.parent;
            if (!found) continue;
            const { x, y } = thing.display.toGlobal(middle);
            if (!isPressed) return { x, y };
            for (let part: Thing | null = thing; part; part = part.parent) if (part.isDeaf) return null;
            const stood = lastPlace && Math.hypot(x - lastPlace.x, y - lastPlace.y) < STILL ? lastPlace.frames + 1 : 0;
            seen.lastPlace = { x, y, frames: stood };
            const isOnPage = x >= 0 && y >= 0 && x < innerWidth && y < innerHeight;
            return isOnPage && stood >= STANDS ? { x, y } : null;
          }
          return null;
        },
        { name, isPressed, text, isWhole, STILL, STANDS },
        { timeout, polling: 'raf' },
      )
      .catch((error: Error) => {
        const wanted = name ? `${isPressed ? 'press' : 'see'} ${name}` : `read "${text}"`;
        throw new Error(`waited in vain to ${wanted}: ${error.message.split('\n')[0]}`);
      });
    return (await found.jsonValue())!;
  }
  async sees(name: string): Promise<void> {
    await this.find(name);
  }
  /** Waits until this text is on the screen. */
  async reads(text: string): Promise<void> {
    await this.find('', false, text);
  }
  /** Waits until a part can be pressed. */
  async reaches(name: string): Promise<void> {
    await this.find(name, true);
  }
  async press(name: string, timeout = PATIENCE): Promise<void> {
    const { x, y } = await this.find(name, true, '', false, timeout);
    // the game ignores a second press that comes too soon
    const wait = this.last.name === name ? this.last.time + DOUBLE - Date.now() : 0;
    if (wait > 0) await this.page.waitForTimeout(wait);
    this.last = { name, time: Date.now() };
    await this.page.mouse.click(x, y);
  }

  /** Presses the topmost of several parts with the same name, as in the rows of a list. */
  async pressFirst(name: string): Promise<void> {
    await this.reaches(name);
    const { x, y } = await this.page.evaluate((wanted) => {
      const places: { x: number; y: number }[] = [];
      const look = (thing: Thing): void => {
        if (!thing.visible || !thing.internalVisible) return;
        if (thing.name === wanted) places.push(thing.display.toGlobal({ x: thing.width / 2, y: thing.height / 2 }));
        for (const child of thing.made ?? []) look(child);
      };
      look(theGame.root);
      return places.sort((a, b) => a.y - b.y)[0]!;
    }, name);
    await this.page.mouse.click(x, y);
  }
  /** Presses a part of the row that holds this text. */
  async pressBeside(text: string, name: string): Promise<void> {
    await this.find('', false, text, true);
    const { x, y } = await this.page.evaluate(
      ([text, name]) => {
        const find = (from: Thing, fits: (thing: Thing) => boolean): Thing | undefined => {
          if (!from.visible || !from.internalVisible) return undefined;
          if (fits(from)) return from;
          for (const child of from.made ?? []) {
            const found = find(child, fits);
            if (found) return found;
          }
          return undefined;
        };
        let row: Thing | null | undefined = find(theGame.root, (thing) => thing.text === text);
        let part: Thing | undefined;
        while (row && !part) {
          row = row.parent;
          part = row ? find(row, (thing) => thing.name === name) : undefined;
        }
        return part!.display.toGlobal({ x: part!.width / 2, y: part!.height / 2 });
      },
      [text, name],
    );
    await this.page.mouse.click(x, y);
  }
  /** Presses a hero in a list, given by role or hero id, or the first one. */
  async pressRow(list: string, hero = 0): Promise<void> {
    await this.reaches(list);
    const { x, y } = await this.page.evaluate(
      ([wanted, hero]) => {
        const left = [theGame.root];
        for (let thing = left.pop(); thing; thing = left.pop()) {
          if (!thing.visible || !thing.internalVisible) continue;
          left.push(...(thing.made ?? []));
          if (thing.name !== wanted) continue;
          const list = thing as unknown as {
            data: ({ roleId: number; heroId: number } | null)[];
            getItemByIndex(index: number): Thing;
          };
          const place = list.data.findIndex((each) => (each?.roleId || each?.heroId) === hero);
          const row = list.getItemByIndex(Math.max(0, place));
          return row.display.toGlobal({ x: row.width / 2, y: row.height / 2 });
        }
        throw new Error(`no ${wanted}`);
      },
      [list, hero] as const,
    );
    await this.page.mouse.click(x, y);
  }
  /** Drags from one part to another. */
  async drag(from: string, to: string): Promise<void> {
    const start = await this.find(from, true);
    const end = await this.find(to);
    const { mouse } = this.page;
    await mouse.move(start.x, start.y);
    await mouse.down();
    await mouse.move(end.x, end.y, { steps: 5 });
    await mouse.up();
  }

  /** Presses the control that shows this text, such as a row of a list. */
  async pressText(text: string, isWhole = false, timeout = PATIENCE): Promise<void> {
    const { x, y } = await this.find('', true, text, isWhole, timeout);
    await this.page.mouse.click(x, y);
  }

  private isShown(name: string, text = ''): Promise<boolean> {
    return this.page.evaluate(
      ([name, text]) => {
        const left = [theGame.root];
        for (let thing = left.pop(); thing; thing = left.pop()) {
          if (!thing.visible || !thing.internalVisible) continue;
          if (name ? thing.name === name : thing.text?.includes(text!)) return true;
          left.push(...(thing.made ?? []));
        }
        return false;
      },
      [name, text],
    );
  }
  /** Waits until a part has disappeared. */
  async loses(name: string): Promise<void> {
    for (let looks = 0; await this.isShown(name); looks++) {
      if (looks > PATIENCE / 100) throw new Error(`${name} is still there`);
      await this.page.waitForTimeout(100);
    }
  }
  /**
   * Closes the window of gained items with a press, after its animation. A window below it stays open if `x` lies
   * inside that window.
   */
  async closeGains(x = 4): Promise<void> {
    const words = '点击任意位置继续';
    await this.reads(words);
    // one press too many would close the window below, so the page gets time to react to each
    for (let time = 0; await this.isShown('', words); time++) {
      // on a slow machine the next window may lie over it; otherwise the next press fails
      if (time === 200) return;
      if (time % 50 === 0) await this.page.mouse.click(x, 600);
      await this.page.waitForTimeout(100);
    }
  }
  /** Presses through the film of a summoning and the heroes shown alone, until all are shown together. */
  async meetHeroes(): Promise<void> {
    for (let looks = 0; looks < 100; looks++) {
      if (await this.page.evaluate((end) => ViewManager.isShow(end), PanelType.EvocationRewardEndShowView)) return;
      await this.page.mouse.click(480, 966);
      await this.page.waitForTimeout(150);
    }
    throw new Error('the heroes never stood together');
  }
  /** Lets the news window open, from the next time on that the page is loaded. */
  async awaitsNews(): Promise<void> {
    await this.page.addInitScript('globalThis.isUndisturbed = false');
  }
  /** Closes the news window by pressing through its pages. */
  async hearsNews(): Promise<void> {
    while (await this.page.evaluate((news) => ViewManager.isShow(news), ModuleType.TodayNotice)) {
      await this.page.mouse.click(200, 300);
      await this.page.waitForTimeout(50);
    }
  }
  /** Presses until the next part appears: a button may ignore presses for a moment after the last one. */
  pressUntil(name: string, next: string): Promise<void> {
    return this.repeat((timeout) => this.press(name, timeout), next);
  }
  /** The same for a text: the first press may only close the window of gained items. */
  pressTextUntil(text: string, next: string): Promise<void> {
    return this.repeat((timeout) => this.pressText(text, true, timeout), next);
  }
  private async repeat(press: (timeout: number) => Promise<void>, next: string): Promise<void> {
    for (let time = 1; ; time++) {
      // another window may have opened over the button meanwhile
      await (time === 1 ? press(PATIENCE) : press(SHORT).catch(() => {}));
      const isThere = await this.find(next, true, '', false, time < 10 ? SHORT : PATIENCE).then(
        () => true,
        (error) => {
          if (time === 10) throw error;
          return false;
        },
      );
      if (isThere) return;
    }
  }

  /** Presses a button until this text has disappeared. */
  async pressAway(name: string, words: string): Promise<void> {
    for (let time = 0; await this.isShown('', words); time++) {
      if (time % 10 === 0) await this.press(name);
      await this.page.waitForTimeout(200);
    }
  }

  /** Presses through the login screen into the game. */
  async enter(): Promise<void> {
    await this.press('loginBtn');
  }
  /** Waits for the home screen; new players are asked for a name first. */
  async seesHome(): Promise<void> {
    await this.page.waitForFunction(
      ([home, naming]) => globalThis.ViewManager?.isShow(home!) && !ViewManager.isShow(naming!),
      [ModuleType.Home, ModuleType.CreateRole],
    );
    // the loading screen may still cover it
    while (await this.isShown('', '正在进入游戏')) await this.page.waitForTimeout(50);
  }
  /** The first visit of an account, up to the home screen. */
  async signUp(): Promise<void> {
    await this.enter();
    await this.press('btn_ok');
    await this.seesHome();
  }
  /** The first two visits: only in the first one gifts and greetings open by themselves. */
  async settleIn(): Promise<void> {
    await this.signUp();
    await this.page.reload();
    await this.enter();
    await this.seesHome();
  }
}
