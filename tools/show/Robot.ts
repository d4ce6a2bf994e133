import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Looker } from './Looker';
import { findPressables, type Pressable } from './pressables';
import type { Screen } from './screens';

/** Parts of every screen that lead away from it. */
const FRAME = [ModuleType.Navbar, ModuleType.Home, PanelType.HomeBgView];
/** Pressed last, since they close the screen. */
const LEAVES = /close|back|mask|return|cancel/i;

const BESIDE = 'beside';
/** After so many presses a part isn't pressed any more. */
const BORED = 8;

/** Presses whatever can be pressed on a screen and on all that opens from it, the least pressed first. */
export class Robot {
  private readonly pressed = new Map<string, number>();
  private hasLoaded = false;

  constructor(
    private readonly looker: Looker,
    private readonly screen: Screen,
    private readonly tell: (line: string) => void,
  ) {}

  async play(presses: number): Promise<void> {
    const { looker, screen } = this;
    const noteLoad = (): void => {
      this.hasLoaded = true;
    };
    looker.page.on('domcontentloaded', noteLoad);
    let besides = 0;
    for (let i = 0; i < presses; i++) {
      const next = await this.choose();
      besides = next.path === BESIDE ? besides + 1 : 0;
      this.pressed.set(next.path, (this.pressed.get(next.path) ?? 0) + 1);
      await looker.page.mouse.click(next.x, next.y);
      await looker.calm(true);
      for (const fault of looker.takeHeard()) this.tell(`after ${next.path}: ${fault}`);
      if (this.hasLoaded || besides > 2 || !(await looker.isOpen(screen))) await this.comeBack(besides > 2);
    }
    looker.page.off('domcontentloaded', noteLoad);
    const most = [...this.pressed.values()].reduce((sum, each) => sum + each, 0);
    this.tell(`pressed ${most} times, ${this.pressed.size} different things`);
  }

  private async choose(): Promise<Pressable> {
    const frame = FRAME.filter((key) => key !== this.screen.module && key !== this.screen.panel);
    // a page that is reloading has no parts
    const all = await this.looker.page.evaluate(findPressables, frame as number[]).catch(() => []);
    const worth = ({ path }: Pressable): number => (this.pressed.get(path) ?? 0) * 2 + (LEAVES.test(path) ? 3 : 0);
    const least = Math.min(...all.map(worth));
    // only the top window is left: it closes with a press beside it
    if (!all.length || least >= BORED) return this.beside();
    const best = all.filter((each) => worth(each) === least);
    return best[Math.floor(Math.random() * best.length)]!;
  }
  private beside(): Pressable {
    const { width } = this.looker.page.viewportSize()!;
    return { path: BESIDE, x: width / 2, y: 4 };
  }
  /** Returns after a press has led to another screen or reloaded the page. */
  private async comeBack(isStuck: boolean): Promise<void> {
    if (this.hasLoaded || isStuck) await this.looker.enterAgain();
    this.hasLoaded = false;
    await this.looker.open(this.screen);
  }
}
