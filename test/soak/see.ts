/** What the robot knows of the page. */
export interface Sight {
  /** The topmost screen; 0 when only the home screen is open. */
  top: number;
  /** A hash of the visible parts and texts, without positions and running clocks. */
  print: number;
  /** Whether the login screen is open, or the page is still loading. */
  isOutside: boolean;
  hasDialog: boolean;
  isTyping: boolean;
}

/** Runs in the page. */
export function see(frame: number[]): Sight {
  interface Thing {
    name: string;
    text?: string;
    url?: string;
    isShow?: boolean;
    uuid?: number;
    moduleType?: number;
    visible: boolean;
    internalVisible: boolean;
    selectedIndex?: number;
    selected?: boolean;
    children?: Thing[];
  }
  const page = globalThis as unknown as { root?: Thing; ViewManager?: { isShow(key: number): boolean } };
  const CLOCK = /\d+([:：]\d+)+|\d+[秒分]/g;
  let print = 0;
  const mix = (text: string | number): void => {
    for (const sign of String(text)) print = (Math.imul(print, 31) + sign.codePointAt(0)!) | 0;
  };
  let top = 0;
  const left = page.root ? [page.root] : [];
  for (let thing = left.pop(); thing; thing = left.pop()) {
    if (!thing.visible || !thing.internalVisible) continue;
    if (thing.isShow) {
      const key = thing.uuid ?? thing.moduleType;
      if (key !== undefined && !frame.includes(key)) top ||= key;
    }
    mix(thing.name);
    mix(thing.selectedIndex ?? '');
    mix(String(thing.selected));
    mix(thing.url ?? '');
    mix((thing.text ?? '').replace(CLOCK, ''));
    left.push(...(thing.children ?? []));
  }
  return {
    top,
    print,
    isOutside: !page.ViewManager || !frame.some((key) => page.ViewManager!.isShow(key)),
    hasDialog: !!document.querySelector('dialog[open]'),
    isTyping: ['INPUT', 'TEXTAREA'].includes(document.activeElement?.tagName ?? ''),
  };
}
