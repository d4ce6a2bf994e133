/*
 * Feeds markup to GRichText and checks what comes out: the words read back through `text`, the
 * measured size, and the colour each run is drawn with. Assigning `text` lays out and draws at
 * once, so the results can be read on the next line.
 */
import { expect, test, vi } from 'vitest';
import { TextView } from '#engine/stage/TextView';
import { GRichText } from './GRichText';

test('a text that is put together is read without its markup, and tells when it has been laid out', () => {
  const text = new GRichText();
  const laidOut = vi.fn();
  text.on('RichTextResetSize', text, laidOut);
  text.addStrs('公告：', '维护', '#ff0000', '结束');
  text.addNewLine();
  text.addStr('战力\\<9000\\>');
  // The add methods only fill `_tempText`; nothing is shown before `update`.
  expect(text.text).toBe('');
  text.update();
  expect(text.text).toBe('公告：维护结束战力<9000>');
  expect(laidOut).toHaveBeenCalledOnce();
});

test.each([
  ['&lt;新英雄&gt;登场', '新英雄登场'],
  ['<VIP>礼包', 'VIP礼包'],
  ['<A区>维护', 'A区维护'],
  ["&lt;font color='#ff0000'&gt;维护&lt;/font&gt;<b>结束</b>", '维护结束'],
])('of %s only markup is lost', (markup, words) => {
  const text = new GRichText();
  text.text = markup;
  expect(text.text).toBe(words);
});

test('a picture is as high as the letters, and the line beside it no higher', () => {
  const text = new GRichText();
  text.text = '一';
  const { textHeight } = text;
  text.text = "<img src='ui://Login/sign'></img>";
  expect([text.textWidth, text.textHeight]).toEqual([text.fontSize, textHeight]);
});

const [RED, GREEN] = ['#ff0000', '#00ff00'];

// Colours don't nest: in the second row the first `</font>` clears the open tag, so 三 gets the
// base colour and not the outer red.
test.each([
  [`<font color='${RED}'>一<br/>二\\n三</font>四`, { 一: RED, 二: RED, 三: RED, 四: undefined }],
  [`<font color='${RED}'>一<font color='${GREEN}'>二</font>三</font>`, { 一: RED, 二: GREEN, 三: undefined }],
  [`<p style='color:${RED}'>一<b>二</b>三</p>四`, { 一: RED, 二: RED, 三: RED, 四: undefined }],
])('a colour of %s ends with its element or where the next begins, not with the line', (markup, colours) => {
  const text = new GRichText();
  const draw = vi.spyOn(TextView.prototype, 'draw');
  text.text = markup;
  // The third argument of `draw` is the colour; the text's own colour becomes undefined, as in the
  // table.
  const drawn = draw.mock.calls.map(([{ lines }, , color]) => [
    lines[0]!.text,
    color === text.color ? undefined : color,
  ]);
  draw.mockRestore();
  expect(Object.fromEntries(drawn)).toEqual(colours);
});
