import { EventDispatcher } from '../stage/EventDispatcher';
import type { GObject } from './GObject';

type Properties = Record<string, unknown>;

/** What one object looks like on each page. */
interface State {
  object: Properties;
  usual: Properties;
  pages: Record<number, Properties>;
  /** What code has set, by page. */
  kept?: Record<number, Properties>;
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
    for (const state of this.states) this.leave(state);
    this.index = index;
    for (const state of this.states) this.enter(state);
    for (const object of this.guarded) object.checkGuards();
  }

  /** The pages belong to the package: many objects share them. */
  addState(target: GObject, pages: Record<number, Properties>): void {
    const object = target as unknown as Properties;
    const usual: Properties = {};
    for (const page in pages) for (const name in pages[page]) usual[name] = object[name];
    const state = { object, usual, pages };
    this.states.push(state);
    this.enter(state);
  }

  private enter(state: State): void {
    const { object, usual } = state;
    for (const name in usual) {
      const value = valueOn(state, this.index, name);
      if (object[name] !== value) object[name] = value;
    }
  }
  private leave(state: State): void {
    const { object, usual } = state;
    for (const name in usual) {
      if (object[name] === valueOn(state, this.index, name)) continue;
      state.kept ??= {};
      state.kept[this.index] = Object.fromEntries(Object.keys(usual).map((each) => [each, object[each]]));
      return;
    }
  }
}

function valueOn({ usual, pages, kept }: State, page: number, name: string): unknown {
  const own = kept?.[page] ?? pages[page];
  return own && name in own ? own[name] : usual[name];
}
