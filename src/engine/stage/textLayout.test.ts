/*
 * Checks how text is cut into signs and lines, using layouts narrow enough to force breaks.
 */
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
  // Twenty repeats overflow a width of 15, so `breakLines` has to run; an ideograph of one em is
  // 10 wide here and fills a line alone.
  const { lines, width } = layoutText(text.repeat(20), style, 15);
  expect(lines.every((line) => [...signsOf(line.text)].every((sign) => signs.includes(sign)))).toBe(true);
  expect(width).toBeLessThanOrEqual(15);
});

test.each([
  '我们去试炼之塔“星海”第一层',
  '孵化点减少300。每天20:00，结算',
  '联盟（VIP5）可以领取',
  '卸下神装(共3件),是否继续?',
  '为[夜鸢]重生？12(消耗一次次数)',
])('no line ends with an opening sign or begins with a closing one: %s', (text) => {
  const style = { font: '', size: 10, color: '' };
  for (let width = 60; width < 120; width += 5) {
    const lines = layoutText(text, style, width).lines.map((line) => line.text);
    // Joined lines give back the text: breaking drops nothing and adds nothing.
    expect(lines.join('')).toBe(text);
    expect(lines.filter((line) => /[“（([]$|^[”）。，),?\]]/.test(line))).toEqual([]);
  }
});

test.each(['是否重铸？', '队友恢复15%的生命。', '降低敌人8%的攻击，持续4秒。'])(
  'the last sign never stands alone on a line: %s',
  (text) => {
    const style = { font: '', size: 10, color: '' };
    // At 30 the last two pieces of 是否重铸？ just fit together, giving 是否 and 重铸？ instead of a lone
    // 铸？. Any narrower, and they would not be joined.
    for (let width = 30; width < 160; width += 5)
      expect(layoutText(text, style, width).lines.at(-1)!.text).not.toMatch(/^.[？。]$/);
  },
);
