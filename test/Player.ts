import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';

interface Thing {
  name: string;
  text?: string;
  visible: boolean;
  internalVisible: boolean;
  width: number;
  height: number;
  parent: Thing | null;
  /** Of buttons that wait for an answer. */
  isDeaf?: boolean;
  children?: Thing[];
  display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
  localToGlobal(x: number, y: number): { x: number; y: number };
  hit(x: number, y: number): Thing | null;
}

/** A crowded machine draws a frame or two a second, and the game's clock goes by frames. */
const PATIENCE = 90_000;
const SHORT = 2000;
/** Most machines of tests draw in software, which takes more time than all else. */
const DRAW_EVERY = 500;
/** What moves less than this from one frame to the next can be hit. Opening windows wait for some frames, then slide. */
const STILL = 3;
const STANDS = 4;
/** Milliseconds between two presses of a button that both count. */
const DOUBLE = 300;

/** A picture of the page as it is now. */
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

/** Somebody who plays in a browser: sees the parts of the panels by their names, and presses them. */
export class Player {
  private last = { name: '', time: 0 };

  private constructor(readonly page: Page) {}

  /** A new visitor; the address may carry `?account=name`. No news disturb it. */
  static async visit(browser: Browser, address: string, prepare?: (page: Page) => Promise<void>): Promise<Player> {
    const page = await browser.newPage({ viewport: { width: 540, height: 1080 } });
    // functions that are sent to the page bring this along
    await page.addInitScript('globalThis.__name = (named) => named');
    await page.addInitScript(`globalThis.drawEvery = ${DRAW_EVERY}; globalThis.isUndisturbed = true`);
    page.setDefaultTimeout(PATIENCE);
    await prepare?.(page);
    await page.goto(address);
    return new Player(page);
  }

  /**
   * Where a part lies on the page, once it is there. One to be pressed must stand still with nothing above it, words only
   * still, since what they lie on takes the press.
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
          seen.lastPlace = undefined;
          // the last one is drawn on top
          const left = root ? [root] : [];
          for (let thing = left.pop(); thing; thing = left.pop()) {
            if (!thing.visible || !thing.internalVisible) continue;
            left.push(...(thing.children ?? []));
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
  /** Waits until something on the screen says this. */
  async reads(text: string): Promise<void> {
    await this.find('', false, text);
  }
  /** Waits until a part could be pressed. */
  async reaches(name: string): Promise<void> {
    await this.find(name, true);
  }
  async press(name: string, timeout = PATIENCE): Promise<void> {
    const { x, y } = await this.find(name, true, '', false, timeout);
    // a second press too soon counts as the same
    const wait = this.last.name === name ? this.last.time + DOUBLE - Date.now() : 0;
    if (wait > 0) await this.page.waitForTimeout(wait);
    this.last = { name, time: Date.now() };
    await this.page.mouse.click(x, y);
  }

  /** Rows have parts of the same name: this presses the one that stands highest. */
  async pressFirst(name: string): Promise<void> {
    await this.reaches(name);
    const { x, y } = await this.page.evaluate((wanted) => {
      const places: { x: number; y: number }[] = [];
      const look = (thing: Thing): void => {
        if (!thing.visible || !thing.internalVisible) return;
        if (thing.name === wanted) places.push(thing.display.toGlobal({ x: thing.width / 2, y: thing.height / 2 }));
        for (const child of thing.children ?? []) look(child);
      };
      look((globalThis as unknown as { root: Thing }).root);
      return places.sort((a, b) => a.y - b.y)[0]!;
    }, name);
    await this.page.mouse.click(x, y);
  }
  /** Presses a part of the row that says this. */
  async pressBeside(text: string, name: string): Promise<void> {
    await this.find('', false, text, true);
    const { x, y } = await this.page.evaluate(
      ([text, name]) => {
        const find = (from: Thing, fits: (thing: Thing) => boolean): Thing | undefined => {
          if (!from.visible || !from.internalVisible) return undefined;
          if (fits(from)) return from;
          for (const child of from.children ?? []) {
            const found = find(child, fits);
            if (found) return found;
          }
          return undefined;
        };
        let row: Thing | null | undefined = find(
          (globalThis as unknown as { root: Thing }).root,
          (thing) => thing.text === text,
        );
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
  /** Presses a row of a list of heroes: that of one, told by role or kind, or the first. */
  async pressRow(list: string, hero = 0): Promise<void> {
    await this.reaches(list);
    const { x, y } = await this.page.evaluate(
      ([wanted, hero]) => {
        const left = [(globalThis as unknown as { root: Thing }).root];
        for (let thing = left.pop(); thing; thing = left.pop()) {
          if (!thing.visible || !thing.internalVisible) continue;
          left.push(...(thing.children ?? []));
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
  /** From one part to another with the finger down. */
  async drag(from: string, to: string): Promise<void> {
    const start = await this.find(from, true);
    const end = await this.find(to);
    const { mouse } = this.page;
    await mouse.move(start.x, start.y);
    await mouse.down();
    await mouse.move(end.x, end.y, { steps: 5 });
    await mouse.up();
  }

  /** Presses what stands under these words, such as a row of a list. */
  async pressText(text: string, isWhole = false, timeout = PATIENCE): Promise<void> {
    const { x, y } = await this.find('', true, text, isWhole, timeout);
    await this.page.mouse.click(x, y);
  }

  private isShown(name: string, text = ''): Promise<boolean> {
    return this.page.evaluate(
      ([name, text]) => {
        const left = [(globalThis as unknown as { root: Thing }).root];
        for (let thing = left.pop(); thing; thing = left.pop()) {
          if (!thing.visible || !thing.internalVisible) continue;
          if (name ? thing.name === name : thing.text?.includes(text!)) return true;
          left.push(...(thing.children ?? []));
        }
        return false;
      },
      [name, text],
    );
  }
  /** Waits until a part has gone. */
  async loses(name: string): Promise<void> {
    for (let looks = 0; await this.isShown(name); looks++) {
      if (looks > PATIENCE / 100) throw new Error(`${name} is still there`);
      await this.page.waitForTimeout(100);
    }
  }
  /** What was gained closes by a touch, but not before its light has come. A window below stays if `x` lies in it. */
  async closeGains(x = 4): Promise<void> {
    const words = '点击任意位置继续';
    await this.reads(words);
    // a touch too many would close what lies below, so the page has time to answer each
    for (let time = 0; await this.isShown('', words); time++) {
      if (time % 50 === 0) await this.page.mouse.click(x, 600);
      await this.page.waitForTimeout(100);
    }
  }
  /** Past the film of a summoning and whoever has a moment alone, until all stand together. */
  async meetHeroes(): Promise<void> {
    for (let looks = 0; looks < 100; looks++) {
      if (await this.page.evaluate((end) => ViewManager.isShow(end), PanelType.EvocationRewardEndShowView)) return;
      await this.page.mouse.click(480, 966);
      await this.page.waitForTimeout(150);
    }
    throw new Error('the heroes never stood together');
  }
  /** From the next time on that the page loads, news come by themselves. */
  async awaitsNews(): Promise<void> {
    await this.page.addInitScript('globalThis.isUndisturbed = false');
  }
  /** Touches the day's news away, page by page. */
  async hearsNews(): Promise<void> {
    while (await this.page.evaluate((news) => ViewManager.isShow(news), ModuleType.TodayNotice)) {
      await this.page.mouse.click(200, 300);
      await this.page.waitForTimeout(50);
    }
  }
  /** A button may be deaf for a moment after its last press. */
  pressUntil(name: string, next: string): Promise<void> {
    return this.repeat((timeout) => this.press(name, timeout), next);
  }
  /** The first touch may only close what was gained. */
  pressTextUntil(text: string, next: string): Promise<void> {
    return this.repeat((timeout) => this.pressText(text, true, timeout), next);
  }
  private async repeat(press: (timeout: number) => Promise<void>, next: string): Promise<void> {
    for (let time = 1; ; time++) {
      // what has come meanwhile may lie over the button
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

  /** The same for a button that takes these words away. */
  async pressAway(name: string, words: string): Promise<void> {
    for (let time = 0; await this.isShown('', words); time++) {
      if (time % 10 === 0) await this.press(name);
      await this.page.waitForTimeout(200);
    }
  }

  /** Through the login screen into the game. */
  async enter(): Promise<void> {
    await this.press('loginBtn');
  }
  /** New players see the home screen once they have a name. */
  async seesHome(): Promise<void> {
    await this.page.waitForFunction(
      ([home, naming]) => globalThis.ViewManager?.isShow(home!) && !ViewManager.isShow(naming!),
      [ModuleType.Home, ModuleType.CreateRole],
    );
    // it stands there already while the loading screen still covers it
    while (await this.isShown('', '正在进入游戏')) await this.page.waitForTimeout(50);
  }
  /** The first visit of an account, up to the home screen. */
  async signUp(): Promise<void> {
    await this.enter();
    await this.press('btn_ok');
    await this.seesHome();
  }
  /** The first two visits: gifts and greetings open by themselves in the first one only. */
  async settleIn(): Promise<void> {
    await this.signUp();
    await this.page.reload();
    await this.enter();
    await this.seesHome();
  }
}
