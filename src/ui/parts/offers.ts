import { Lang } from '#core/config/Lang';
import { StringUtil } from '#core/values/StringUtil';
import { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { GButton } from './GButton';
import { ListRenderer } from './ListRenderer';

/** What asks for real money, or for diamonds. */
const PRICES = /[元￥¥]|购买/;
/** What only closes or leaves something, by its name or component, and by its title; in rows 取消 takes something back. */
const LEAVES = /close|BtnReturn/i;
const NO = ['取消', '返回', '关闭', '跳过', '不需要'];
/** Titles of buttons that only show something. */
const SHOWS =
  /^(前往.*|查看.*|.*详情|说明|规则|(调整)?阵容|布阵|.*商店|.*排行|图鉴|.*奖励|记录|战报|.*录像|对比|生涯|立绘|动画|属性|评论)$/;
/** The pages of a button that only tell how it is pressed. */
const PRESSED = 'button';

/** Which showing of a view it is, and when it came. */
const showings = new WeakMap<GObject, { number: number; time: number }>();
let shown = 0;
const harmless = new WeakSet<GObject>();

/** What a view offers after it has come again is something new. */
export function comesAnew(view: GObject): void {
  showings.set(view, { number: ++shown, time: timer.now });
}
function showingOf(part: GObject): { number: number; time: number } | undefined {
  const view = above(part, (each) => showings.has(each));
  return view ? showings.get(view) : undefined;
}
/** Since when a player can see it, if it came with a view. */
export const seenSince = (part: GObject): number => showingOf(part)?.time ?? Number.NEGATIVE_INFINITY;
/** For what can't be known by its name or title: nobody loses by pressing these. */
export function isHarmless(...parts: (GObject | null)[]): void {
  for (const part of parts) if (part) harmless.add(part);
}

const titleOf = (part: GObject): string => (part instanceof GButton ? StringUtil.trimAll(part.title) : '');

/** Nobody loses by pressing it: it closes something, says no, or gives something. */
export function isFree(part: GObject): boolean {
  const title = titleOf(part);
  const isGift = title.includes(Lang.get('领取')) && !PRICES.test(title);
  const saysNo = !rowOf(part) && NO.some((no) => title === Lang.get(no));
  const leaves = saysNo || LEAVES.test(`${part.name} ${part.packageItem?.name}`);
  return isGift || leaves || harmless.has(part);
}
/** Rows, tabs and pictures only choose or show something, unless a price stands on them; some buttons only lead there. */
export function isChoice(part: GObject): boolean {
  const isButton = part instanceof ListRenderer ? part.isDeed : part instanceof GButton && part.mode !== 'radio';
  if (SHOWS.test(titleOf(part))) return true;
  return !isButton && !PRICES.test([...looksOf(part)].join());
}

/** What a press would do, as far as a player sees it: what stands on the button and in its row. */
export function offerOf(part: GObject | null): string {
  if (!part) return '';
  const row = rowOf(part);
  const isButton = part instanceof GButton;
  const isOn = isButton && part.selected && (part.mode === 'check' || (part.mode === 'common' && part !== row));
  const looks = [...(isButton ? looksOf(part) : []), ...(row ? looksOf(row) : [])];
  return [showingOf(part)?.number, row ? part.name : part.id, isOn, ...looks].join();
}
/** The same, however often its view has come: then the words of its panel count, too, such as a question. */
export function meaningOf(part: GObject): string {
  const panel = above(part, ({ parent }) => !!parent && showings.has(parent));
  const words = panel instanceof GComponent ? panel.children.filter((each) => each instanceof GTextField) : [];
  return [offerOf(part).replace(/^\d+/, ''), ...words.flatMap((each) => [...looksOf(each)])].join();
}
const rowOf = (part: GObject): GObject | null => above(part, (each) => each instanceof ListRenderer);
function above(part: GObject, isIt: (each: GObject) => boolean): GObject | null {
  let each: GObject | null = part;
  while (each && !isIt(each)) each = each.parent;
  return each;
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
