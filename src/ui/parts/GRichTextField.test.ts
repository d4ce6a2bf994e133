/*
 * Lays out rich texts and checks their measured size, the places of their display children or what
 * reaches `TextView.draw`. Boxes are multiples of the font size, as a Chinese sign is one size
 * wide. The spies sit on the shared prototype, so a case restores its own at the end.
 */
import { expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { TextView } from '#engine/stage/TextView';
import { GRichTextField } from './GRichTextField';
import { HtmlUtil } from './HtmlUtil';

// The comma is a run of its own behind five signs that fill the line, and hangs as a sixth. 六 then
// finds the line over-full and wraps. Of the full stops just one may hang: six sizes at most.
test('no line begins with the sign that closes a coloured word', () => {
  const text = new GRichTextField();
  Object.assign(text, { wrap: true, autoSize: 'height', width: text.style.size * 5 });
  text.text = "<font color='#ffffff'>一二三四五</font>";
  const { textHeight } = text;
  text.text += '，';
  expect(text.textHeight).toBe(textHeight);
  text.text += '六';
  expect(text.textHeight).toBeGreaterThan(textHeight);
  text.text = '。'.repeat(40);
  expect(text.textWidth).toBeLessThanOrEqual(text.style.size * 6);
});

// The whole text breaks before 五, so the fifth sign stands on the second line from the start. The
// three writes draw one, two and two lines.
test('signs that appear one by one stand where they stay', () => {
  const text = new GRichTextField();
  Object.assign(text, { wrap: true, autoSize: 'height', width: text.style.size * 5 });
  text.text = '一二三四五六';
  const draw = vi.spyOn(TextView.prototype, 'draw');
  for (const signs of [4, 5, 6]) text.write(signs);
  const seen = draw.mock.calls.map(([{ lines }]) => lines[0]!.text);
  expect(seen).toEqual(['一二三四', '一二三四', '五', '一二三四', '五六']);
  draw.mockRestore();
});

// Half of the 40 added goes above the text, which stands in the middle. `top` looks the child up
// anew, since rendering replaces it.
test('a text moves in its box when it shall stand elsewhere, or the box grows', () => {
  const text = new GRichTextField();
  const top = (): number => text.display.children.at(-1)!.y;
  Object.assign(text, { autoSize: 'none', width: 200, height: 100 });
  text.text = '一';
  const middle = top();
  text.height += 40;
  expect(top()).toBe(middle + 20);
  text.valign = 'top';
  expect(top()).toBe(0);
});

// The widest line takes four of six sizes, so both lines begin one size in: 五 isn't centred by
// itself.
test('the lines of a centred text begin below each other', () => {
  const text = new GRichTextField();
  Object.assign(text, { autoSize: 'none', width: text.style.size * 6, align: 'center' });
  text.text = '一二三四<br>五';
  const starts = text.display.children.slice(-2).map(({ x }) => x);
  expect(starts).toEqual([text.style.size, text.style.size]);
});

// In the second row 二 lies below the box and is still drawn, since a break began its line.
test.each([
  // what is left ends there, whatever follows
  ['一二三四五六七<br>八', 1, ['一二三四五']],
  ['一<br>二', 1, ['一', '二']],
  ['一二三四五六七八九十甲乙', 2, ['一二三四五', '六七八九十']],
])('%s in a box for %i lines ends where it would wrap beyond it, but not at its own breaks', (words, lines, shown) => {
  const text = new GRichTextField();
  text.text = '一<br>'.repeat(lines - 1);
  Object.assign(text, { autoSize: 'none', width: text.style.size * 5, height: text.textHeight });
  const draw = vi.spyOn(TextView.prototype, 'draw');
  text.text = words;
  expect(draw.mock.calls.map(([{ lines }]) => lines.map((line) => line.text).join(''))).toEqual(shown);
  draw.mockRestore();
});

// The last row leaves the text its default ink; just then a link takes a colour of its own.
test.each([
  ['#ffffff', "<a href='ITEM=1'>", '#ffffff'],
  ['#ffffff', "<a href='ITEM=1' color='#ff0000'>", '#ff0000'],
  [undefined, "<a href='ITEM=1'>", '#2e6523'],
])('in a text of colour %s the link %s is %s', (color, link, shown) => {
  const text = new GRichTextField();
  if (color) text.color = color;
  const draw = vi.spyOn(TextView.prototype, 'draw');
  text.text = `${link}剑</a>`;
  expect(draw.mock.lastCall![2]).toBe(shown);
  draw.mockRestore();
});

test('the line under a link stays with its letters beside a tall picture', () => {
  const text = new GRichTextField();
  // The underline's `Graphics` stays at 0 and has its place in the drawn shape, hence the bounds.
  const distance = (): number => {
    const [letters, line] = text.display.children.slice(-2);
    return line!.getLocalBounds().y - letters!.y;
  };
  text.text = "<a href='ITEM=1'>一</a>";
  const usual = distance();
  text.text = "<img src='a.png' width='90' height='90'/><a href='ITEM=1'>一</a>";
  expect(distance()).toBe(usual);
});

test('coloured words turn grey with what holds them', () => {
  const text = new GRichTextField();
  text.text = "<font color='#ff0000'>剑</font>";
  const draw = vi.spyOn(TextView.prototype, 'draw');
  text.inheritGrey(true);
  expect(draw.mock.lastCall![2]).toMatch(/^#(..)\1\1$/);
  text.inheritGrey(false);
  expect(draw.mock.lastCall![2]).toBe('#ff0000');
  draw.mockRestore();
});

test('an expression is as high as a line, or as big as its field wants it', () => {
  const text = new GRichTextField();
  text.text = '一';
  const line = text.textHeight;
  text.text = HtmlUtil.addMc(PackNameEnum.MCExpression, 'biaoqing1');
  expect([text.textWidth, text.textHeight]).toEqual([line, line]);
  // This alone draws nothing; the change of text below does.
  text.clipSize = 72;
  text.text += '一';
  expect(text.textHeight).toBe(72);
});
