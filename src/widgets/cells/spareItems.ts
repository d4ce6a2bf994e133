import { fillShelf } from '#engine/interface/buildObject';
import { timer } from '#engine/stage/Timer';

/** Lists and cards all over the game are made of these. A screen opens with dozens, and each takes up to a millisecond. */
const STOCK: Record<string, number> = { HeroItem: 6, HeroItem2: 12, HeroItem1: 20, BaseItem: 20, TabButtonItem: 4 };
const EVERY = 100;

/** Builds common items ahead, one at a time, for the screens that open next. */
export function keepSpareItems(): void {
  timer.loop(EVERY, keepSpareItems, () => {
    for (const name in STOCK) if (fillShelf(`ui://Common/${name}`, STOCK[name]!)) return;
  });
}
