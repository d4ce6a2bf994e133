import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { medalTable } from '#core/tables/t_medal';
import { skillTable } from '#core/tables/t_skill';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import type { SChatMsg } from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { isLine, MOST, TYPED } from '#rules/chat/line';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { plain } from '#ui/parts/richMarkup';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ChatAddToInput]: [text: string, channel?: number, entry?: ChatExtend];
  }
}

/** What a piece of a message stands for. Travels as JSON in the message's `extend`. */
export interface ChatExtend {
  str: string;
  type: string;
  value?: unknown;
}

const { addColor, addLink, toHtml } = HtmlUtil;
/** Digits of a message that stay readable, so that nobody can pass on phone numbers. */
const DIGITS = 4;
const MANY = '、';
const BREAK = '<br/>';
/** Announcements of the server stand out. */
const NOTICE = '#ffff00';

const starColor = (star: number): string => Color.getStrColor(star <= 5 ? star : star <= 10 ? 6 : 7) ?? Color.White;
const nameOf = (name: string): string => name.split('#')[0]!;
const missing = (text: string, id: string, body: string): string => {
  Framework.logError(Lang.get(text) + id);
  return body;
};

/** "id,count,id,count": the items of a text, each drawn in its own way. */
function items(
  body: string,
  draw: (row: { name: string; color: number }, count: number, id: string) => string,
  why = '广播配置不存在物品：',
): string {
  const fields = body.split(',');
  const drawn: string[] = [];
  for (let i = 0; i < fields.length; i += 2) {
    const row = ItemConfig.getCfg(Number(fields[i]));
    if (!row) return missing(why, fields[i]!, body);
    drawn.push(draw(row, Number(fields[i + 1]) || 0, fields[i]!));
  }
  return drawn.join(MANY);
}
const counted = (name: string, count: number): string => nameOf(name) + (count > 1 ? `x${count}` : '');
const serverName = (sign: string): string => {
  const { proxy, server } = EntityUtils.resetEntity(sign);
  const own = Cache.role.entityId;
  if (own?.proxy === proxy && own.server === server) return Lang.get('本服');
  return `${own?.proxy === proxy ? '' : Lang.get('跨服_')}${server || 0}${Lang.get('服')}`;
};
function player(body: string): string {
  const [name = '', sign = ''] = body.split(',');
  const isOther = !['', '0', Cache.role.entityId?.sign].includes(sign);
  return isOther ? addLink(name, `EVENT=ShowPlayerTip,${sign}`, Color.Green, false) : addColor(name, Color.Green);
}
function hero(body: string): string {
  const [, , id, star] = body.split(',').map(Number);
  const name = HeroConfig.getById(id ?? 0)?.name;
  if (!name) return missing('广播配置不存在英雄：', String(id), '');
  const link = addLink(name, `HERO=${body}`, starColor(star ?? 1), false);
  return `${Lang.get('看看我这个')}[${link}]${Lang.get('养得怎样？')}`;
}
function medal(body: string): string {
  const name = medalTable.where({ level: Number(body.split(',')[1]) })[0]?.name;
  if (!name) return missing('广播配置不存在徽章：', body, '');
  return `${Lang.get('看看我这波徽章收集是什么水平')}[${addLink(name, `MEDAL=${body}`, Color.Orange, false)}]`;
}
const skill = (body: string, opening: string): string => {
  const row = skillTable.get(Number(body));
  if (!row) return missing('广播配置不存在技能：', body, body);
  return addLink(row.name, opening.replace('SKILL', `SKILL=${body}`), Color.Orange, false);
};
const link = (body: string, opening: string): string => addLink(body, opening, Color.Green, false);

/** How each tag of a text is drawn, in the order in which they are looked for. Bodies are escaped, openings aren't. */
const TAGS: Record<string, (body: string, opening: string) => string> = {
  ITEM: (body) =>
    items(body, (row, count, id) => {
      const text = `[${nameOf(row.name)}${count ? `X${count}` : ''}]`;
      return addLink(text, `ITEM=${id}${count ? `,${count}` : ''}`, Color.getItemColor(row.color), false);
    }),
  EVENT: link,
  OPENVIEW: link,
  PLAYER: player,
  SERVER: (body) => addColor(body.split('#').map(serverName).join(MANY), Color.Green),
  NUM: (body) => addColor(body, Color.Green),
  MAP: skill,
  COPY: skill,
  BOSS: skill,
  SHOP: skill,
  ADVANCE: skill,
  GUILD: link,
  REDPACKET: link,
  FAMILY: link,
  ITEMS: (body) =>
    items(body, (row, count, id) =>
      addLink(counted(row.name, count), `ITEM=${id}`, Color.getItemColor(row.color), false),
    ),
  SKILL: skill,
  TREASURE: link,
  HERO: hero,
  MEDAL: medal,
  BCHEROS: (body) =>
    body
      .split(',')
      .map((name, i) => (i ? Lang.get('5星橙色英雄') : '') + addColor(name, Color.Color_15))
      .join(MANY),
  BCITEMS: (body) =>
    items(
      body,
      (row, count) => addColor(counted(row.name, count), Color.getItemColor2(row.color) ?? Color.White),
      '广播配置BCITEMS不存在物品：',
    ),
  ITEMIMG: (body) => HtmlUtil.addItemImg(Number(body)),
};
const checkTags = Object.keys(TAGS);
const tagRegExp = new Map(
  // searched in escaped text; the whole tag name must match
  checkTags.map((tag) => [tag, new RegExp(`&lt;(${tag}(?:(?:=|&nbsp;).*?)?)&gt;(.*?)&lt;/${tag}&gt;`, 'g')]),
);
const checkTag = (text: string, tag: string): string =>
  text.includes(`&lt;${tag}`)
    ? text.replace(tagRegExp.get(tag)!, (_, opening, body) => TAGS[tag]!(body, plain(opening)))
    : text;

/** Draws the tags in texts of the game itself: broadcasts, letters, the guild's log. None goes on in the next line. */
export function checkTagList(text: string): string {
  const lines = toHtml(text.replace(/\\r\\n|\\n/g, '\n')).split(BREAK);
  return lines.map((line) => checkTags.reduce(checkTag, line)).join(BREAK);
}

/** Hides all but the first digits of a text; markup doesn't count. */
export function filterCountNum(text: string, most = DIGITS): string {
  let seen = 0;
  return text.replace(/<[^>]*>|\d/g, (piece) => (piece.length > 1 || ++seen <= most ? piece : '*'));
}

const look = (target: string): string => addLink(Lang.get('[点击查看]'), target, Color.Orange, false);
const versus = (own: string, other: string): string =>
  addColor(`[${own}`, Color.Green) + addColor(' VS ', Color.Blue) + addColor(`${other}]`, Color.Green);
/** Other players may send anything, even objects that can't be turned into text. */
const asText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? toHtml(String(value)) : '';

/** How the pieces of a player's message are drawn; other kinds are left out. */
const ENTRIES: Record<string, (value: string, str: string) => string> = {
  ITEM: (value) => TAGS.ITEM!(value, ''),
  EXP: (_, str) => HtmlUtil.addMc(PackNameEnum.MCExpression, str.replace('#', '')),
  POS: (value, str) => addLink(str, `POSITION=${value}`, Color.Yellow, false),
  HERO: (value) => hero(value),
  MEDAL: (value) => medal(value),
  PLAYERCAREER: (value, str) => str + look(`PLAYERCAREER=${value}`),
  PLAYERPK: (value, str) => {
    const [own = '', other = ''] = str.split(',');
    return Lang.get('实时切磋录像分享') + versus(own, other) + look(`PLAYERPK=${value}`);
  },
  VIDEO: (value, str) => {
    const [copy = '', own = '', other = ''] = str.split(',');
    const title = addColor(`[${copy}]`, Color.Blue);
    return `${Lang.get('我分享了')}${title}${Lang.get('战斗录像')}${versus(own, other)}，${look(`VIDEO=${value}`)}`;
  },
  TRANSCENDENCY: (value) => {
    const title = addColor(Lang.get('[超凡段位赛]'), Color.Blue);
    return Lang.get('我分享了') + title + Lang.get('的傲人成绩，求膜拜') + look(`TRANSCENDENCY=${value}`);
  },
  TRADECENTER: (value, str) => {
    const [sold = '', ...wanted] = str.split(',');
    const pieces = wanted.map((each) => {
      const [kind = '', count] = each.split('#');
      return (Number(count) > 1 ? Lang.get('{0}个', count!) : '') + addColor(kind, Color.Orange);
    });
    const offer = Lang.get('用{0}交换', addColor(sold, Color.Orange)) + pieces.join(MANY);
    return offer + addLink(Lang.get('[点击交换]'), `TRADECENTER=${value}`, Color.Green, false);
  },
};

export function readExtend(extend: string): ChatExtend[] {
  if (!extend) return [];
  try {
    const entries = JSON.parse(extend) as unknown;
    if (!Array.isArray(entries)) return [];
    return entries.slice(0, TYPED).filter((each): each is ChatExtend => typeof each?.str === 'string');
  } catch {
    Framework.logError(Lang.get('聊天Json解析错误：') + extend);
    return [];
  }
}

/** Where the entries are in a text: each takes the first place that is still free. */
function placed(text: string, entries: readonly ChatExtend[]): (ChatExtend & { start: number })[] {
  const found: (ChatExtend & { start: number })[] = [];
  // the longest first, since a name may begin with another one
  for (const entry of [...entries].sort((a, b) => b.str.length - a.str.length)) {
    const { length } = entry.str;
    const isTaken = (at: number): boolean =>
      found.some(({ start, str }) => at < start + str.length && start < at + length);
    let start = length ? text.indexOf(entry.str) : -1;
    while (start >= 0 && isTaken(start)) start = text.indexOf(entry.str, start + 1);
    if (start >= 0) found.push({ ...entry, start });
  }
  return found.sort((a, b) => a.start - b.start);
}

/** The part of a typed line that can be sent. What was inserted counts as one sign, and stays whole. */
export function fitting(line: string, entries: readonly ChatExtend[], most = TYPED): string {
  let left = most;
  let at = 0;
  let end = MOST;
  for (const { start, str } of placed(line, entries)) {
    if (start - at >= left || start + str.length > MOST) {
      end = start;
      break;
    }
    left -= start - at + 1;
    at = start + str.length;
  }
  // nor is an emoji cut in half
  return line.slice(0, Math.min(at + left, end)).replace(/[\uD800-\uDBFF]$/, '');
}

/** As much of a player's line as a page can have sent. */
function typedLine({ channel, content }: SChatMsg, isWhole: boolean): string {
  // a single line, or one break in private talks: other breaks don't come from pages
  let breaks = Number(channel === ChatChannel.Private);
  return (isWhole ? content : content.slice(0, TYPED)).replace(/[\r\n\u2028\u2029]+/g, () =>
    breaks-- > 0 ? '\n' : ' ',
  );
}
/**
 * Turns a message into what is shown. Typed text stays text: only the message's entries become links and pictures, and
 * the tags of the server, whose messages have no sender.
 */
export function parseContent(message: SChatMsg): void {
  const { channel, extend, fromPlayer } = message;
  const isTyped = !!fromPlayer.entityId.id;
  const isWhole = !isTyped || isLine(message.content, extend);
  const content = isTyped ? typedLine(message, isWhole) : message.content;
  const toMarkup = isTyped ? toHtml : checkTagList;
  let at = 0;
  let shown = '';
  for (const { start, str, type, value } of placed(content, isWhole ? readExtend(extend) : [])) {
    const draw = Object.hasOwn(ENTRIES, type) ? ENTRIES[type]! : () => '';
    shown += toMarkup(content.slice(at, start)) + draw(asText(value), toHtml(str));
    at = start + str.length;
  }
  const text = filterCountNum(shown + toMarkup(content.slice(at)));
  message.content = channel === ChatChannel.Notice && !isTyped ? addColor(text, NOTICE) : text;
}

/** Inserts a text into the input of the open chat page, with what it stands for. */
export function addToInput(text: string, entry?: ChatExtend): void {
  Dispatcher.raise(LocalEventName.ChatAddToInput, text, undefined, entry);
}
/** Inserts an item by its name alone. */
export function sendItem({ name, itemId }: ItemData): void {
  addToInput(name, { str: name, type: 'ITEM', value: itemId });
}
