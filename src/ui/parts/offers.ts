import { Lang } from '#core/config/Lang';
import { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { GButton } from './GButton';
import { ListRenderer } from './ListRenderer';

/** What asks for real money, or for diamonds. */
const PRICES = /[元￥¥]|购买/;
/** The components that only close or leave something. */
const LEAVES = /^Btn(Close|Return)$/;
/** The pages of a button that only tell how it is pressed. */
const PRESSED = 'button';

const harmless = new WeakSet<GObject>();

/** For what can't be known by its kind or title: nobody loses by pressing these. */
export function isHarmless(...parts: (GObject | null)[]): void {
  for (const part of parts) if (part) harmless.add(part);
}

/** Nobody loses by pressing it: it closes, shows, chooses or gives something. */
export function isFree(part: GObject): boolean {
  if (harmless.has(part) || LEAVES.test(part.packageItem?.name ?? '')) return true;
  const isDeed = part instanceof ListRenderer ? part.isDeed : part instanceof GButton && part.mode !== 'radio';
  const isGift = part instanceof GButton && part.title.includes(Lang.get('领取'));
  return (isGift || !isDeed) && !PRICES.test([...looksOf(part)].join());
}

/** What a press would do, as far as a player sees it: what stands on the button and in its row. */
export function offerOf(part: GObject | null): string {
  if (!part) return '';
  let row: GObject | null = part;
  while (row && !(row instanceof ListRenderer)) row = row.parent;
  const isButton = part instanceof GButton;
  const isOn = isButton && part.selected && (part.mode === 'check' || (part.mode === 'common' && part !== row));
  const looks = [...(isButton ? looksOf(part) : []), ...(row ? looksOf(row) : [])];
  return [row ? part.name : part.id, isOn, ...looks].join();
}
/** Texts, pictures and pages. Numbers count on, but for prices in real money. */
function* looksOf(part: GObject): Generator<string | number> {
  if (!part.display.visible) return;
  if (part instanceof GComponent) {
    for (const { name, selectedIndex } of part.controllers) if (name !== PRESSED) yield selectedIndex;
    for (const child of part.children) yield* looksOf(child);
  } else if (part instanceof GTextField) yield part.text.replace(/<[^>]*>|[\d.:/万亿]+(?![\d.]*元)/g, '');
  else if (part instanceof GLoader) yield part.url;
}
