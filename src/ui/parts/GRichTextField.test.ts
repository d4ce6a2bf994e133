import { expect, test } from 'vitest';
import { GRichTextField } from './GRichTextField';

test('no line begins with the sign that closes a coloured word', () => {
  const text = new GRichTextField();
  Object.assign(text, { wrap: true, autoSize: 'height', width: text.style.size * 5 });
  text.text = "<font color='#ffffff'>一二三四五</font>";
  const { textHeight } = text;
  text.text += '，';
  expect(text.textHeight).toBe(textHeight);
  text.text += '六';
  expect(text.textHeight).toBeGreaterThan(textHeight);
});
