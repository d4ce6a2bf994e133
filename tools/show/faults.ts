/** Finds faults of a view that everybody would see. Runs in the page, so it can't use anything outside of itself. */
export function findFaults(keys: number[]): string[] {
  interface Thing {
    name: string;
    visible: boolean;
    internalVisible: boolean;
    alpha: number;
    width: number;
    height: number;
    text?: string;
    /** What a list shows. */
    data?: unknown;
    itemAt?(index: number): Thing | null;
    url?: string;
    content?: unknown;
    autoSize?: string | boolean;
    layout?: { width: number; height: number; lines: unknown[] };
    parent: Thing | null;
    scrollPane?: { maxX: number };
    children?: Thing[];
    touchable: boolean;
    hasListener(type: string): boolean;
    hitLocal(x: number, y: number): Thing | null;
    display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
  }
  interface Place {
    x: number;
    y: number;
    width: number;
    height: number;
  }
  const SQUEEZED = 0.8;
  const TRIES = [0.1, 0.3, 0.5, 0.7, 0.9];
  const COVERED = 0.35;
  /** The corners of the chat button are round. */
  const ROUND = 8;
  /** Lists that are lower than this leave no dark field when they are empty. */
  const FIELD = 140;
  const page = globalThis as unknown as {
    root: Thing;
    ViewManager: { getView(key: number): Thing };
    theGame: { Cache: { chat: { chatEntrance?: Thing } } };
  };
  const faults = new Set<string>();
  const texts: (Place & { thing: Thing })[] = [];
  const silent: Thing[] = [];
  const pathOf = (thing: Thing): string => {
    const names: string[] = [];
    for (let each: Thing | null = thing; each && names.length < 3; each = each.parent)
      if (each.name) names.unshift(each.name);
    return names.join('/');
  };
  const place = (thing: Thing): Place => {
    const from = thing.display.toGlobal({ x: 0, y: 0 });
    const to = thing.display.toGlobal({ x: thing.width, y: thing.height });
    return { ...from, width: to.x - from.x, height: to.y - from.y };
  };

  /** Whether it is scrolled out of view, or covered by another window. */
  const isAway = (thing: Thing): boolean => {
    const { x, y, width, height } = place(thing);
    const [middleX, middleY] = [x + width / 2, y + height / 2];
    for (let each = thing.parent; each; each = each.parent) {
      if (!each.scrollPane) continue;
      const view = place(each);
      const isIn = middleX >= view.x && middleX <= view.x + view.width;
      if (!isIn || middleY < view.y || middleY > view.y + view.height) return true;
    }
    return false;
  };

  /**
   * Whether it waits for presses that it can't get: it is neither opaque nor holds a part that takes them. Texts only
   * wait for presses on their links.
   */
  const isDeaf = (thing: Thing): boolean =>
    !thing.layout &&
    thing.touchable &&
    thing.width > 0 &&
    thing.hasListener('click') &&
    !TRIES.some((across) => TRIES.some((down) => thing.hitLocal(across * thing.width, down * thing.height)));

  /** Whether a row shows neither words nor a picture of its own, though it has room for words. */
  const isMute = (row?: Thing | null): boolean => {
    const parts = row ? [row] : [];
    let hasRoom = false;
    for (const part of parts) {
      if (!part.visible || !part.internalVisible) continue;
      parts.push(...(part.children ?? []));
      // what has no name stands there whatever the row is about
      if (!part.name) continue;
      if (part.text?.trim() || ('content' in part && part.url)) return false;
      hasRoom ||= !!part.layout;
    }
    return hasRoom;
  };

  const left = keys.map((key) => page.ViewManager.getView(key)).filter((view) => view?.display);
  for (let thing = left.pop(); thing; thing = left.pop()) {
    if (!thing.visible || !thing.internalVisible || thing.alpha === 0) continue;
    left.push(...(thing.children ?? []));
    if (isDeaf(thing)) faults.add(`no press reaches ${pathOf(thing)}`);
    if ('content' in thing && !thing.content && thing.url?.startsWith('ui://'))
      faults.add(`no picture ${thing.url} in ${pathOf(thing)}`);
    const elements: unknown[] = Array.isArray(thing.data) ? thing.data : [];
    if (elements.some((each, i) => each && isMute(thing.itemAt?.(i)))) faults.add(`blank rows in ${pathOf(thing)}`);
    const isSilent = Array.isArray(thing.data) && !thing.data.length && !thing.text;
    if (isSilent && thing.scrollPane && thing.height >= FIELD) silent.push(thing);
    if (!thing.layout || !thing.text?.trim() || isAway(thing)) continue;
    const { width, height, lines } = thing.layout;
    const said = `"${thing.text.slice(0, 30)}" in ${pathOf(thing)}`;
    if (thing.autoSize === 'none' && width * SQUEEZED > thing.width)
      faults.add(`text squeezed to ${Math.round((100 * thing.width) / width)}%: ${said}`);
    else if (thing.autoSize === 'none' && lines.length > 1 && height > thing.height * 1.1)
      faults.add(`text higher than its box: ${said}`);
    if (thing.text === '0/0') faults.add(`a goal of nothing: ${said}`);
    texts.push({ thing, ...place(thing) });
  }

  const areApart = (one: Place, other: Place, least = 0): boolean =>
    one.x > other.x + other.width - least ||
    one.x + one.width < other.x + least ||
    one.y > other.y + other.height - least ||
    one.y + one.height < other.y + least;
  for (const list of silent)
    if (texts.every((text) => areApart(text, place(list)))) faults.add(`nothing says why ${pathOf(list)} is empty`);

  // the floating button lies over all screens, and below all windows
  const { chatEntrance: button } = page.theGame.Cache.chat;
  const floorOf = (thing: Thing): number => {
    let each = thing;
    while (each.parent && each.parent !== page.root) each = each.parent;
    return page.root.children!.indexOf(each);
  };
  for (const text of button?.visible ? texts : []) {
    if (!areApart(text, place(button!), ROUND) && floorOf(text.thing) < floorOf(button!))
      faults.add(`the chat button covers "${text.thing.text!.slice(0, 20)}" in ${pathOf(text.thing)}`);
  }

  /** Whether the player can move it sideways into view. */
  const canCome = (thing: Thing): boolean => {
    for (let each = thing.parent; each; each = each.parent)
      if (each.scrollPane && each.scrollPane.maxX > 0) return true;
    return false;
  };
  const screen = place(page.root);
  for (const [i, one] of texts.entries()) {
    if (one.y < screen.y - 2 || one.y + one.height > screen.y + screen.height + 2)
      faults.add(`text above or below the screen: "${one.thing.text!.slice(0, 30)}" in ${pathOf(one.thing)}`);
    if ((one.x < screen.x - 2 || one.x + one.width > screen.x + screen.width + 2) && !canCome(one.thing))
      faults.add(`text beyond the screen: "${one.thing.text!.slice(0, 30)}" in ${pathOf(one.thing)}`);
    for (const other of texts.slice(i + 1)) {
      const across = Math.min(one.x + one.width, other.x + other.width) - Math.max(one.x, other.x);
      const down = Math.min(one.y + one.height, other.y + other.height) - Math.max(one.y, other.y);
      const smaller = Math.min(one.width * one.height, other.width * other.height);
      if (across > 0 && down > 0 && across * down > COVERED * smaller)
        faults.add(
          `texts over each other: "${one.thing.text!.slice(0, 20)}" and "${other.thing.text!.slice(0, 20)}" in ${pathOf(one.thing)}`,
        );
    }
  }
  return [...faults];
}
