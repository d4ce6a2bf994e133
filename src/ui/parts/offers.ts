import { Lang } from '#core/config/Lang';
import { StringUtil } from '#core/values/StringUtil';
import { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { GButton } from './GButton';
import { ListRenderer } from './ListRenderer';

/** On buttons that cost something, agree to something, give something up, or tell others. */
const STAKES = [
  ...[
    '确定',
    '确认',
    '同意',
    '购买',
    '元',
    '￥',
    '¥',
    '充值',
    '开通',
    '激活',
    '兑换',
    '召唤',
    '抽',
    '祈祷',
    '构建',
    '捐献',
  ],
  ...['出售', '分解', '重置', '重生', '遗忘', '放弃', '删除', '拉黑', '退出', '离队', '移出', '结束'],
  ...['发送', '发布', '频道', '分享', '赠送'],
];
const CLAIM = '领取';
/** The pages of a button that only tell how it is pressed. */
const PRESSED = 'button';

const showings = new WeakMap<GObject, number>();
let shown = 0;
const harmless = new WeakSet<GObject>();

/** What a view offers after it has come again is something new. */
export function comesAnew(view: GObject): void {
  showings.set(view, ++shown);
}
/** Nobody loses by a press on these: they close something, or change what the next press changes back. */
export function isHarmless(...parts: (GObject | null)[]): void {
  for (const part of parts) if (part) harmless.add(part);
}

const titleOf = (part: GObject): string => (part instanceof GButton ? StringUtil.trimAll(part.title) : '');

export function isAtStake(part: GObject): boolean {
  const title = titleOf(part);
  const isPrice = /^\d+$/.test(title);
  return isPrice || (part instanceof GButton && !!part.pause) || STAKES.some((word) => title.includes(Lang.get(word)));
}
export const isFree = (part: GObject): boolean =>
  harmless.has(part) || (titleOf(part).includes(Lang.get(CLAIM)) && !isAtStake(part));

/** What a press would do, as far as a player sees it: what stands on the button and in its row. */
export function offerOf(part: GObject | null): string {
  if (!part) return '';
  const row = above(part, (each) => each instanceof ListRenderer);
  const view = above(part, (each) => showings.has(each));
  const isButton = part instanceof GButton;
  const isOn = isButton && part.selected && (part.mode === 'check' || (part.mode === 'common' && part !== row));
  const looks = [...(isButton ? looksOf(part) : []), ...(row ? looksOf(row) : [])];
  return [view && showings.get(view), row ? part.name : part.id, isOn, ...looks].join();
}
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
