import { EventDispatcher } from '../stage/EventDispatcher';
import type { GObject } from './GObject';

type Properties = Record<string, unknown>;

/** What one object looks like on each page. */
interface State {
  object: Properties;
  usual: Properties;
  pages: Record<number, Properties>;
}

/** A set of pages of a component: some objects show only on some of them, some look different there. */
export class Controller extends EventDispatcher {
  /** Objects that show on some of the pages only. */
  readonly guarded: GObject[] = [];
  private readonly states: State[] = [];
  private index = 0;

  constructor(
    readonly name: string,
    readonly pageNames: string[],
  ) {
    super();
  }

  /** Setting the current page again raises no change. */
  get selectedIndex(): number {
    return this.index;
  }
  set selectedIndex(index: number) {
    if (index === this.index) return;
    this.setSelectedIndex(index);
    this.event('changed');
  }
  get selectedPage(): string {
    return this.pageNames[this.index] ?? '';
  }
  set selectedPage(name: string) {
    this.selectedIndex = Math.max(0, this.pageNames.indexOf(name));
  }

  /** Changes the page without raising an event. Values that code has set stay with the old page. */
  setSelectedIndex(index: number): void {
    for (const { object, usual, pages } of this.states) {
      pages[this.index] = Object.fromEntries(Object.keys(usual).map((name) => [name, object[name]]));
    }
    this.index = index;
    for (const state of this.states) this.enter(state);
    for (const object of this.guarded) object.checkGuards();
  }

  addState(target: GObject, pages: Record<number, Properties>): void {
    const object = target as unknown as Properties;
    const names = new Set(Object.values(pages).flatMap(Object.keys));
    const state = { object, usual: Object.fromEntries([...names].map((name) => [name, object[name]])), pages };
    this.states.push(state);
    this.enter(state);
  }

  private enter({ object, usual, pages }: State): void {
    Object.assign(object, usual, pages[this.index]);
  }
}
