import type { Player } from './Player';

/** What leads on besides the tutorial's light, the most urgent first. */
const HINTS = [
  'btnNext',
  'jump_btn',
  'btn_get',
  'btn_back',
  'tipTxt',
  'btn_ok',
  'btn_close',
  'hand',
  'fightBossBtn',
  'btn_zhandou',
] as const;

interface Thing {
  name: string;
  visible: boolean;
  internalVisible: boolean;
  width: number;
  height: number;
  parent: Thing | null;
  children?: Thing[];
  hole?: { x: number; y: number; width: number; height: number };
  alpha: number;
  display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
  localToGlobal(x: number, y: number): { x: number; y: number };
  hit(x: number, y: number): Thing | null;
}
export interface Way {
  name: string;
  x: number;
  y: number;
}

/** Where somebody presses who does only what is lit or hinted at; nothing while something moves. */
export function seesWay({ page }: Player): Promise<Way | null> {
  return page.evaluate((hints) => {
    const { root } = globalThis as unknown as { root: Thing };
    const found = new Map<string, { x: number; y: number }>();
    let lit: { x: number; y: number } | undefined;
    let isShut = false;
    const left = [root];
    for (let thing = left.pop(); thing; thing = left.pop()) {
      if (!thing.visible || !thing.internalVisible) continue;
      left.push(...(thing.children ?? []));
      if (thing.name === 'mask' && thing.parent?.children?.some(({ name }) => name === 'btn_finger')) {
        const { hole } = thing;
        isShut = true;
        if (hole) lit = thing.display.toGlobal({ x: hole.x + hole.width / 2, y: hole.y + hole.height / 2 });
      }
      if (!hints.includes(thing.name) || found.has(thing.name)) continue;
      const middle = { x: thing.width / 2, y: thing.height / 2 };
      const place = thing.localToGlobal(middle.x, middle.y);
      let hit = root.hit(place.x, place.y);
      while (hit && hit !== thing) hit = hit.parent;
      if (hit || thing.name === 'tipTxt') found.set(thing.name, thing.display.toGlobal(middle));
    }
    if (lit) return { name: 'lit', ...lit };
    const name = isShut ? undefined : hints.find((each) => found.has(each));
    return name ? { name, ...found.get(name)! } : null;
  }, HINTS as unknown as string[]);
}
