import { fillShelf } from '#engine/interface/buildObject';
import { timer } from '#engine/stage/Timer';

/** Lists and cards all over the game are made of these. A screen opens with dozens of them. */
const STOCK: Record<string, number> = {
  HeroItem: 30,
  HeroItem2: 12,
  HeroItem1: 20,
  BaseItem: 30,
  TabButtonItem: 6,
  StarItem: 20,
  RedPoint: 12,
};
const EVERY = 50;
/** Milliseconds of a frame. */
const SPARE = 1;

/** Builds common items ahead, a few at a time, for the screens that open next. */
export function keepSpareItems(): void {
  timer.loop(EVERY, keepSpareItems, () => {
    const start = performance.now();
    for (const name in STOCK)
      while (fillShelf(`ui://Common/${name}`, STOCK[name]!)) if (performance.now() - start > SPARE) return;
  });
}
