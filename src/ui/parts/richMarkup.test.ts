/*
 * Compares the runs read from markup with a short notation, so that each case fits on one line.
 * The last test goes the whole way round: text and link targets escaped by `HtmlUtil` must come
 * back from `readMarkup` unchanged.
 */
import { expect, test } from 'vitest';
import { HtmlUtil } from './HtmlUtil';
import { type Run, readMarkup } from './richMarkup';

/** Writes runs in short: text with what sets it apart, pictures in brackets, line breaks as a slash. */
const inShort = (markup: string): string =>
  readMarkup(markup)
    .map((run: Run) => {
      if (run.kind === 'break') return '/';
      // Filters by undefined and not by truth, so a width of 0 stays visible, as in
      // `[a.png,0,20]`.
      if (run.kind === 'picture') return `[${[run.url, run.width, run.height].filter((each) => each !== undefined)}]`;
      return (
        run.text +
        [run.color, run.size, run.href]
          .filter(Boolean)
          .map((each) => `:${each}`)
          .join('')
      );
    })
    .join(' ');

// Runs are joined with a space and keep their own, hence the double spaces around `red`.
test.each([
  ['plain words', 'plain words'],
  ['a<br>b<br/>c\nd\\ne\\r\\nf', 'a / b / c / d / e / f'],
  // only in small letters
  ['a<BR>b', 'a b'],
  ["a <font color='#ff0000'>red</font> one", 'a  red:#ff0000  one'],
  ["<span style='color:#00ff00;font-size:30'>big</span>", 'big:#00ff00:30'],
  // words that contain the letters of a tag
  ['the imgur library is brilliant', 'the imgur library is brilliant'],
  ["<img src='ui://Common/coin'/>12", '[ui://Common/coin] 12'],
  ["<img src='a.png' width='0' height='20'/>", '[a.png,0,20]'],
  ["<img src='ui://MCExpression/1.mc'></img>", '[ui://MCExpression/1]'],
  ["<font color='#fff'>for <img src='a.png'/> 5</font>", 'for :#fff [a.png]  5:#fff'],
  // elements don't nest
  ["<font color='red'>a<font color='green'>b</font>c</font>", 'ab:green c'],
  ["<a href='ITEM=1'>item</a>", 'item:ITEM=1'],
  ['&amp;lt; &lt;b&gt;', '&lt; <b>'],
  ['', ''],
])('%j', (markup, runs) => expect(inShort(markup)).toBe(runs));

test('what players write stays text, in words and in links', () => {
  // The path holds a backslash followed by an n, which would be read as a line break if it weren't
  // escaped.
  const wicked = `<img src='x'/> "&lt;" it's <br> C:\\new \n`;
  const shown = readMarkup(HtmlUtil.color(HtmlUtil.toHtml(wicked.trim()), '#fff'));
  expect(shown).toMatchObject([{ text: wicked.trim(), color: '#fff' }]);
  // The quotes in the target would end the attribute early if they went in as they are.
  const link = readMarkup(HtmlUtil.addLink(wicked.trim(), `NAME=' onclick='"<b>`));
  expect(link).toMatchObject([{ text: wicked.trim(), href: `NAME=' onclick='"<b>` }]);
});
