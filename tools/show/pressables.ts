/**
 * Walks the display tree from the root with a stack and lists what a press at its own centre would
 * reach. A thing that is hidden or belongs to a skipped view is dropped with everything below it.
 * The rest gets a hit test if it listens for clicks, so whatever lies under something else is left
 * out.
 */
export interface Pressable {
  /** Names from the view down: rows alike share one. */
  path: string;
  x: number;
  y: number;
}

/** Everything that would take a press now, except in these views. Runs in the page. */
export function findPressables(besides: number[]): Pressable[] {
  interface Thing {
    name: string;
    packageItem?: { name: string };
    visible: boolean;
    internalVisible: boolean;
    width: number;
    height: number;
    parent: Thing | null;
    children?: Thing[];
    hasListener(type: string): boolean;
    hit(x: number, y: number): Thing | null;
    localToGlobal(x: number, y: number): { x: number; y: number };
    display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
  }
  const page = globalThis as unknown as { root: Thing; ViewManager: { getView(key: number): Thing } };
  const skipped = besides.map((key) => page.ViewManager.getView(key));
  const found: Pressable[] = [];
  const left = [{ thing: page.root, path: '' }];
  for (let next = left.pop(); next; next = left.pop()) {
    const { thing, path } = next;
    if (!thing.visible || !thing.internalVisible || skipped.includes(thing)) continue;
    for (const child of thing.children ?? [])
      left.push({ thing: child, path: `${path}/${child.name || child.packageItem?.name || ''}` });
    if (thing === page.root || !thing.hasListener('click')) continue;
    const [x, y] = [thing.width / 2, thing.height / 2];
    const place = thing.localToGlobal(x, y);
    let hit = page.root.hit(place.x, place.y);
    // The hit may be a picture or text inside a button, so this climbs to the nearest part that
    // listens for clicks.
    while (hit && hit !== thing && !hit.hasListener('click')) hit = hit.parent;
    // Drops the first name below the root: "/a/b/c" becomes "b/c".
    if (hit === thing) found.push({ path: path.replace(/^\/\w*\//, ''), ...thing.display.toGlobal({ x, y }) });
  }
  return found;
}
