import { expect, test, vi } from 'vitest';
import { GRichText } from './GRichText';

test('a text that is put together is read without its markup, and tells when it has been laid out', () => {
  const text = new GRichText();
  const laidOut = vi.fn();
  text.on('RichTextResetSize', text, laidOut);
  text.addStrs('公告：', '维护', '#ff0000', '结束');
  text.addNewLine();
  text.addStr('战力\\<9000\\>');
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
