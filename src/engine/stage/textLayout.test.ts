import { expect, test } from 'vitest';
import { layoutText, signsOf } from './textLayout';

test.each([
  ['爱你❤️呀', ['爱', '你', '❤️', '呀']],
  ['👨‍👩‍👧👍🏻1️⃣', ['👨‍👩‍👧', '👍🏻', '1️⃣']],
  ['🇨🇳🇯🇵', ['🇨🇳', '🇯🇵']],
  ['A̸̫b҉', ['A̸̫', 'b҉']],
  ['꧁ꦿ星꧂', ['꧁ꦿ', '星', '꧂']],
  ['星\u200b河', ['星\u200b', '河']],
])('what is drawn as one sign takes the room of one and stays on its line: %s', (text, signs) => {
  expect([...signsOf(text)]).toEqual(signs);
  const style = { font: '', size: 10, color: '' };
  const { lines, width } = layoutText(text.repeat(20), style, 15);
  expect(lines.every((line) => [...signsOf(line.text)].every((sign) => signs.includes(sign)))).toBe(true);
  expect(width).toBeLessThanOrEqual(15);
});
