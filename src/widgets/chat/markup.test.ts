/*
 * Checks how chat messages become markup, by reading the result back with readMarkup instead of
 * comparing raw strings where it can. Most cases go through said, which plays a message from
 * another player; messages built without a sender take the server's path, where tags are drawn.
 * The tables must be loaded first, since items are looked up in them.
 */
import '../../../test/headless';
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SChatMsg } from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { ItemData } from '#rules/items/ItemData';
import { MoneyId } from '#rules/player/MoneyId';
import { readMarkup } from '#ui/parts/richMarkup';
import { loadTables } from '../../../sandbox/game/loadTables';
import { checkTagList, filterCountNum, fitting, parseContent, sendItem } from './markup';

beforeAll(async () => {
  await loadTables();
  // The own id ends in 7, so 1_1_3_9 is somebody else: a PLAYER tag becomes a link only for
  // others.
  Object.assign(Cache, { role: { entityId: new Identity(1, 1, 3, 7) } });
});
/**
 * The sender's id, 9, is what makes parseContent treat the content as typed. The result replaces
 * the content in the message itself.
 */
const said = (content: string, extend = ''): string => {
  const fromPlayer = record(SMiniPlayer, { entityId: new Identity(1, 1, 3, 9), name: '晨灯' });
  const message = record(SChatMsg, { content, extend, fromPlayer });
  parseContent(message);
  return message.content;
};
const links = (markup: string): (string | undefined)[] =>
  readMarkup(markup).flatMap((run) => (run.kind === 'text' && run.href ? [run.href] : []));

test('what players type stays text; only their entries become links', () => {
  // Tags of the server, plain HTML and written-out line breaks must all come back sign for sign.
  for (const typed of [
    '<ITEM>301</ITEM>',
    "<span href='EVENT=WelcomePeopleOfNew'>x</span>",
    '<img src="a"/>',
    'C:\\new\\r\\n',
  ])
    expect(
      readMarkup(said(typed))
        .map((run) => run.kind === 'text' && run.text)
        .join(''),
    ).toBe(typed);
  // The commas belong to the entry's str, which VIDEO splits into copy and both names. The quote
  // in the value would end the href early if it weren't escaped.
  const entry = [{ type: 'VIDEO', str: '竞技场,A,B', value: "5,5'><img" }];
  expect(links(said('看竞技场,A,B', JSON.stringify(entry)))).toHaveLength(1);
  // Broken JSON is caught in readExtend; [null] parses, but its element has no str and is filtered
  // out. Either way the text survives.
  expect(said('坏了', '{')).toBe('坏了');
  expect(said('坏了', '[null]')).toBe('坏了');
});
test('each entry finds its own place, in whatever order they were written', () => {
  // #biaoqing1 also begins #biaoqing12. Placed first, it would take position 10, inside the longer
  // name, which would then find no place.
  const names = ['#biaoqing1', '#biaoqing12', '#biaoqing2'];
  const entries = JSON.stringify(names.map((str) => ({ type: 'EXP', str })));
  const pictures = readMarkup(said('#biaoqing2#biaoqing12#biaoqing1', entries));
  expect(pictures.map((run) => run.kind === 'picture' && run.url.split('/').at(-1))).toEqual([
    'biaoqing2',
    'biaoqing12',
    'biaoqing1',
  ]);
});
test('numbers to call are hidden, also behind a sign that looks like a tag', () => {
  expect(said('加我12345 < 67')).toContain('1234*');
  // The escaped sign is no tag, so digits after it count: 1, 2, 3 and 4 stay, the other five
  // become stars.
  expect(said('<1 23456789')).not.toContain('56');
  const fight = { type: 'VIDEO', str: '竞技场,加138,加00138', value: '123456,5' };
  // 138 uses three of the four readable digits and the first 0 the last one. The video's id stands
  // inside a tag, so it stays whole and the link still works.
  expect(said(fight.str, JSON.stringify([fight]))).toMatch(/加138.*加0\*{4}.*VIDEO=123456,5/);
  // The count runs on across tags: 12 and 34 make four, so 5 is hidden, while the colour isn't
  // counted.
  expect(filterCountNum("<font color='#123456'>12</font>345")).toBe("<font color='#123456'>12</font>34*");
});
test('texts of the game draw their tags; a name brings none', () => {
  expect(links(checkTagList('<PLAYER>晨灯,1_1_3_9</PLAYER>去了<EVENT=GuildCopy>联盟</EVENT>'))).toEqual([
    'EVENT=ShowPlayerTip,1_1_3_9',
    'EVENT=GuildCopy',
  ]);
  expect(checkTagList('<NUM>5</NUM>')).toContain('5');
  // Tags are looked for line by line, so one that spans a break is left as text.
  expect(links(checkTagList('<EVENT=GuildCopy>联\n盟</EVENT>'))).toEqual([]);
  // The opening is matched in escaped text and must be turned back before it becomes a target, or
  // the guild's name would no longer match.
  expect(links(checkTagList("<EVENT=GuildApply,A&B's>申请</EVENT>"))).toEqual(["EVENT=GuildApply,A&B's"]);
});
test('a message of the server may hold tags and entries', () => {
  // The text around an entry still goes through checkTagList, so both links appear, in the order
  // of the text.
  const extend = JSON.stringify([{ type: 'PLAYERCAREER', str: '看看', value: '1_1_3_9,晨灯' }]);
  const message = record(SChatMsg, { content: '<EVENT=GuildCopy>去</EVENT>看看<NUM>5</NUM>', extend });
  parseContent(message);
  expect(links(message.content)).toEqual(['EVENT=GuildCopy', 'PLAYERCAREER=1_1_3_9,晨灯']);
});
test('an item that is sent by its name becomes a link without an amount', () => {
  const item = new ItemData(MoneyId.diamond);
  const sent: [string, string][] = [];
  Dispatcher.on(
    LocalEventName.ChatAddToInput,
    sent,
    (text, _, entry) => void sent.push([text, JSON.stringify([entry])]),
  );
  sendItem(item);
  expect(readMarkup(said(...sent[0]!))).toMatchObject([{ text: `[${item.name}]`, href: `ITEM=${item.itemId}` }]);
});
test('an announcement of the server is yellow, and shows no markup', () => {
  // Yellow needs both the Notice channel and the lack of a sender. The two digits stay below the
  // limit.
  const message = record(SChatMsg, { channel: ChatChannel.Notice, content: '今晚24点维护' });
  parseContent(message);
  expect(readMarkup(message.content)).toMatchObject([{ text: '今晚24点维护', color: '#ffff00' }]);
});

const faces = (count: number): string => JSON.stringify(Array(count).fill({ type: 'EXP', str: 'a' }));
// The numbers are the signs of text left and the pictures drawn. With 79 entries only the first 41
// are read, each taking one of the 100 signs, which leaves 59. An object as a value counts as
// empty, so its entry draws nothing and one p remains.
test.each([
  ['a text that no page sends is cut', 'a'.repeat(20_000), '', 41, 0],
  ['thousands of entries are none', 'a'.repeat(100), faces(3000), 41, 0],
  ['of many entries as many are read as can be typed', 'a'.repeat(100), faces(79), 59, 41],
  ['values of any kind', 'pp', JSON.stringify([{ type: 'ITEM', str: 'p', value: { toString: 1 } }]), 1, 0],
  ['line ends are no lines', '早\r\n\n\u2028安', '', 3, 0],
])('lines of strangers: %s', (_, content, extend, signs, pictures) => {
  const runs = readMarkup(said(content, extend));
  const text = runs.map((run) => (run.kind === 'text' ? run.text : '')).join('');
  expect([text.length, runs.filter(({ kind }) => kind === 'picture').length]).toEqual([signs, pictures]);
});

test('expressions take no digits away from what is written beside them', () => {
  // If 11 and 12 were counted, they would use up all four readable digits and the 8 would become a
  // star.
  const entries = JSON.stringify(['#biaoqing11', '#biaoqing12'].map((str) => ({ type: 'EXP', str })));
  expect(said('#biaoqing11#biaoqing12晚上8点', entries)).toContain('晚上8点');
});

// Two limits meet here: 41 signs, with an expression counting as one, and a cap on raw characters.
// Ten expressions of 11 characters make 110; the eleventh would reach 121, over the cap, though
// signs are left. The emoji takes two units, so a cut at 41 would split it, and its first half is
// dropped.
test.each([
  ['typed signs end at the last one', '长'.repeat(50), [], '长'.repeat(41)],
  ['an expression is one sign', `#biaoqing1${'长'.repeat(50)}`, ['#biaoqing1'], `#biaoqing1${'长'.repeat(40)}`],
  ['and goes as a whole', `${'长'.repeat(41)}#biaoqing1`, ['#biaoqing1'], '长'.repeat(41)],
  [
    'a message holds ten of the longest',
    '#biaoqing11'.repeat(12),
    Array(12).fill('#biaoqing11'),
    '#biaoqing11'.repeat(10),
  ],
  ['no emoji is cut in half', `${'长'.repeat(40)}😀`, [], '长'.repeat(40)],
])('of a line that is too long: %s', (_, line, inserted: string[], kept) => {
  const entries = inserted.map((str) => ({ type: 'EXP', str }));
  expect(fitting(line, entries)).toBe(kept);
});
