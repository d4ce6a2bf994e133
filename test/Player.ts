import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { equip, type Place, type Sought, type Thing } from './theGame';
import { PATIENCE, settle, until } from './waits';

/** Frames after which a press is repeated. */
const SOON = 100;
/**
 * The game's milliseconds between two drawn frames: most test machines draw in software, which takes much of the time.
 * While it is hurried, that is every five seconds.
 */
const DRAW_EVERY = 30_000;
/**
 * A part that moves less than this from one frame to the next can be pressed. Opening windows wait for some frames
 * before they slide in.
 */
const STILL = 3;
const STANDS = 4;
/** Two presses both count after so many milliseconds, or so far apart. */
const [DOUBLE, NEAR] = [750, 60];

/** Stores a picture of the page as it is now. */
export async function pictureOf(page: Page, path: string): Promise<void> {
  const usual = await page.evaluate(async () => {
    const { drawEvery } = globalThis;
    // a film may have run ahead of the page's time
    globalThis.drawEvery = Number.NEGATIVE_INFINITY;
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
  /** The last press, and before it those of the last moments. */
  private presses: (Place & { time: number })[] = [];

  private constructor(readonly page: Page) {}

  /** Opens the game as a new visitor; the address may hold `?account=name`. The news window is switched off. */
  static async visit(browser: Browser, address: string, prepare?: (page: Page) => Promise<unknown>): Promise<Player> {
    const page = await browser.newPage({ viewport: { width: 540, height: 1080 } });
    // functions that are sent to the page use this helper of the compiler
    await page.addInitScript('globalThis.__name = (named) => named');
    await equip(page);
    await page.addInitScript(`globalThis.drawEvery = ${DRAW_EVERY}; globalThis.isUndisturbed = true`);
    page.setDefaultTimeout(PATIENCE);
    await prepare?.(page);
    await page.goto(address);
    return new Player(page);
  }

  /** Waits until a function on the page answers with something; the game's time runs fast meanwhile. */
  until<Answer, Given>(
    isTrue: (given: Given) => Answer,
    given?: Given,
    frames = Infinity,
    wanted?: string,
  ): Promise<Answer> {
    return until(this.page, isTrue, given, frames, wanted);
  }
  /**
   * Waits for a part and returns its place on the page. A part to be pressed must stand still and have nothing above
   * it; a text only has to stand still, since the control below it takes the press.
   */
  private async find(sought: Sought, { isPressed = false, frames = Infinity } = {}): Promise<Place> {
    const wanted = sought.name ? `${isPressed ? 'press' : 'see'} ${sought.name}` : `read "${sought.text}"`;
    const search = { sought, isPressed, STILL, STANDS, last: undefined as (Place & { frames: number }) | undefined };
    const place = await this.until(
      (search) => {
        const { sought, isPressed, last } = search;
        search.last = undefined;
        const isFree = (each: Thing): boolean => !isPressed || !sought.name || theGame.takesPress(each);
        const part = theGame.parts(sought).find(isFree);
        if (!part) return null;
        const { x, y } = theGame.middleOf(part);
        if (!isPressed) return { x, y };
        for (let each: Thing | null = part; each; each = each.parent) if (each.isDeaf) return null;
        const frames = last && Math.hypot(x - last.x, y - last.y) < search.STILL ? last.frames + 1 : 0;
        search.last = { x, y, frames };
        const isOnPage = x >= 0 && y >= 0 && x < innerWidth && y < innerHeight;
        if (!isOnPage || frames < search.STANDS) return null;
        theGame.rest();
        return { x, y };
      },
      search,
      frames,
      wanted,
    ).catch((error: Error) => {
      throw new Error(`waited in vain to ${wanted}: ${error.message.slice(0, 60)}`);
    });
    return place!;
  }
  private async isGone(sought: Sought, frames = Infinity): Promise<void> {
    const wanted = `lose ${sought.name ?? sought.text}`;
    await this.until((sought) => !theGame.parts(sought).length, sought, frames, wanted);
  }
  async sees(name: string): Promise<void> {
    await this.find({ name });
  }
  /** Waits until this text is on the screen. */
  async reads(text: string): Promise<void> {
    await this.find({ text });
  }
  /** Waits until a part can be pressed. */
  async reaches(name: string, frames = Infinity): Promise<void> {
    await this.find({ name }, { isPressed: true, frames });
  }
  /** Opens a screen, whichever way leads there. A part of the last one may have the same name, so this waits. */
  async open(module: ModuleType, panel: PanelType | null = null, data: unknown = null): Promise<void> {
    await this.page.evaluate(([module, panel, data]) => ViewManager.showView(module, panel, data as object), [
      module,
      panel,
      data,
    ] as const);
    await this.until(
      ([module, panel]) => {
        const window = panel && ViewManager.getView(panel);
        if (window) return window.isShow;
        const view = ViewManager.getView(module);
        return view?.isShow && (!panel || view.tabs?.curType === panel);
      },
      [module, panel] as const,
      Infinity,
      `open ${PanelType[panel ?? -1] ?? ModuleType[module]}`,
    );
  }
  /** Waits until a part has disappeared. */
  loses(name: string): Promise<void> {
    return this.isGone({ name });
  }
  private async click(x: number, y: number): Promise<void> {
    const since = performance.now() - DOUBLE;
    const recent = this.presses.filter(({ time }, i) => !i || time > since);
    // the game ignores a second press that comes too soon, and its buttons do so even after others were pressed
    if (recent.some((each) => Math.hypot(x - each.x, y - each.y) < NEAR))
      await Promise.all([settle(this.page, DOUBLE), this.page.waitForTimeout(DOUBLE)]);
    this.presses = [{ x, y, time: performance.now() }, ...recent];
    await this.page.mouse.click(x, y);
  }
  async press(name: string, frames = Infinity): Promise<void> {
    const { x, y } = await this.find({ name }, { isPressed: true, frames });
    await this.click(x, y);
  }

  /** Presses the first of several parts with the same name, as in the rows of a list. */
  async pressFirst(name: string): Promise<void> {
    await this.reaches(name);
    const { x, y } = await this.page.evaluate((name) => {
      const places = theGame.parts({ name }).map(theGame.middleOf);
      return places.sort((a, b) => a.y - b.y || a.x - b.x)[0]!;
    }, name);
    await this.click(x, y);
  }
  /** Presses a part of the row that holds this text. */
  async pressBeside(text: string, name: string): Promise<void> {
    await this.find({ text, isWhole: true }, { isPressed: true });
    const { x, y } = await this.page.evaluate(
      ([text, name]) => {
        let row = theGame.parts({ text, isWhole: true })[0]!;
        while (!theGame.parts({ name }, row).length) row = row.parent!;
        return theGame.middleOf(theGame.parts({ name }, row)[0]!);
      },
      [text, name],
    );
    await this.click(x, y);
  }
  /** Presses a hero in a list, given by role or hero id, or the first one. */
  async pressRow(list: string, hero = 0): Promise<void> {
    await this.reaches(list);
    const { x, y } = await this.page.evaluate(
      ([name, hero]) => {
        const list = theGame.parts({ name })[0] as unknown as {
          data: ({ roleId: number; heroId: number } | null)[];
          getItemByIndex(index: number): Thing;
        };
        const place = list.data.findIndex((each) => (each?.roleId || each?.heroId) === hero);
        return theGame.middleOf(list.getItemByIndex(Math.max(0, place)));
      },
      [list, hero] as const,
    );
    await this.click(x, y);
  }
  /** Drags from one part to another. */
  async drag(from: string, to: string): Promise<void> {
    const start = await this.find({ name: from }, { isPressed: true });
    const end = await this.find({ name: to });
    const { mouse } = this.page;
    await mouse.move(start.x, start.y);
    await mouse.down();
    await mouse.move(end.x, end.y, { steps: 5 });
    await mouse.up();
  }
  /** Presses the control that shows this text, such as a row of a list. */
  async pressText(text: string, isWhole = false, frames = Infinity): Promise<void> {
    const { x, y } = await this.find({ text, isWhole }, { isPressed: true, frames });
    await this.click(x, y);
  }

  /** Presses until the next part appears: a button may ignore presses for a moment after the last one. */
  pressUntil(name: string, next: string): Promise<void> {
    return this.repeat(
      (frames) => this.press(name, frames),
      (frames) => this.reaches(next, frames),
    );
  }
  /** The same for a text: the first press may only close the window of gained items. */
  pressTextUntil(text: string, next: string): Promise<void> {
    return this.repeat(
      (frames) => this.pressText(text, true, frames),
      (frames) => this.reaches(next, frames),
    );
  }
  /** Presses a button until this text has disappeared. */
  pressAway(name: string, text: string): Promise<void> {
    return this.repeat(
      (frames) => this.press(name, frames),
      (frames) => this.isGone({ text }, frames),
    );
  }
  /**
   * Skips a battle, or waits for what it ends with: one that is over has no button for that, nor has one that goes on
   * behind the home screen after a lost line.
   */
  async skipBattle(end: ModuleType | PanelType = ModuleType.FightResult): Promise<void> {
    const next = await this.until(
      (end) => {
        if (theGame.parts({ name: 'jump_btn' }).some(theGame.takesPress)) return 'skip';
        return ViewManager.isShow(end) && 'read';
      },
      end,
      Infinity,
      'skip a battle',
    );
    // it may end by itself before he has pressed
    if (next === 'skip') await this.press('jump_btn', SOON).catch(() => {});
  }
  /** Closes the window of gained items with a press. A window below it stays open if `x` lies inside that window. */
  async closeGains(x = 4): Promise<void> {
    const text = '点击任意位置继续';
    await this.find({ text }, { isPressed: true });
    await this.repeat(
      () => this.click(x, 600),
      (frames) => this.isGone({ text }, frames),
    );
  }
  /** Closes a window with a press beside it. At once, that would count as a second tap on what lay there before. */
  async closeWindow(): Promise<void> {
    await settle(this.page);
    await this.click(4, 600);
  }
  private async repeat(
    press: (frames: number) => Promise<void>,
    hasWorked: (frames: number) => Promise<void>,
  ): Promise<void> {
    await press(Infinity);
    for (let times = 1; times < 10; times++) {
      const isDone = await hasWorked(SOON).then(
        () => true,
        () => false,
      );
      if (isDone) return;
      // another window may have opened over the button meanwhile
      await press(SOON).catch(() => {});
    }
    await hasWorked(Infinity);
  }
  /** Presses through the film of a summoning and the heroes shown alone, until all are shown together. */
  async meetHeroes(): Promise<void> {
    for (let looks = 0; looks < 100; looks++) {
      if (await this.page.evaluate((end) => ViewManager.isShow(end), PanelType.EvocationRewardEndShowView)) return;
      await this.page.mouse.click(480, 984);
      await settle(this.page, 150);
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
      await settle(this.page, 50);
    }
  }

  /** Presses through the login screen into the game. */
  async enter(): Promise<void> {
    await this.press('loginBtn');
  }
  /** Waits for the home screen; new players are asked for a name first. */
  async seesHome(): Promise<void> {
    await this.until(
      ([home, naming]) => globalThis.ViewManager?.isShow(home!) && !ViewManager.isShow(naming!),
      [ModuleType.Home, ModuleType.CreateRole],
    );
    // the loading screen may still cover it
    await this.isGone({ text: '正在进入游戏' });
  }
  /** The first visit of an account, up to the home screen. */
  async signUp(): Promise<void> {
    await this.enter();
    await this.press('btn_ok');
    await this.seesHome();
  }
  /** The first visit of an account that has a name already: nothing opens by itself. */
  async settleIn(): Promise<void> {
    const { origin, searchParams } = new URL(this.page.url());
    const account = searchParams.get('account') ?? searchParams.get('accid');
    await fetch(`${origin}/sandbox/players?account=${account}`, { method: 'POST' });
    await this.enter();
    await this.seesHome();
  }
}
