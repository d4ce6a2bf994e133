/** One stretch of a rich text with its own look, a picture, or the end of a line. */
export type Run =
  | { kind: 'text'; text: string; color?: string; size?: number; href?: string }
  | { kind: 'picture'; url: string; width?: number; height?: number }
  | { kind: 'break' };

/** Elements, breaks (also as the tables write them), and the text between them. */
const PIECES = /<img\b[^>]*?\/?>|<(font|span|a)\b[^>]*>[^\n]*?<\/\1>|<br\s*\/?>|\\r\\n|\\n|\r?\n/gi;
/**
 * Anchored at both ends, so only a piece that is nothing but a break matches. It has no `g` flag,
 * with which `test` would remember a position between calls.
 */
const BREAK = /^(<br\s*\/?>|\\r\\n|\\n|\r?\n)$/i;
/**
 * The closing quote must be the same as the opening one, so a value may contain the other kind.
 */
const ATTRIBUTE = /([\w-]+)\s*=\s*(['"])(.*?)\2/g;
const LINK_COLOR = '#2e6523';

const ENTITIES: [RegExp, string][] = [
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&quot;/g, '"'],
  [/&apos;/g, "'"],
  [/&nbsp;/g, ' '],
  // last, so that what the others wrote is not read again
  [/&amp;/g, '&'],
];

function plain(markup: string): string {
  // Tags go before entities are decoded; the other way round `&lt;b&gt;` would become a tag and
  // vanish instead of showing as `<b>`.
  const text = markup.replace(/<[^<>]*>/g, '');
  return ENTITIES.reduce((shown, [entity, sign]) => shown.replace(entity, sign), text);
}

function attributesOf(piece: string): Record<string, string> {
  // Text between elements has no tag at its start and so gets no attributes.
  const opening = /^<[^>]*>/.exec(piece)?.[0] ?? '';
  return Object.fromEntries([...opening.matchAll(ATTRIBUTE)].map(([, name, , value]) => [name!.toLowerCase(), value!]));
}

function styleOf(declarations = ''): Record<string, string> {
  const pairs = declarations.split(';').map((each) => each.split(':').map((part) => part.trim()));
  // Drops the empty rest after a last semicolon, and also any value that contains a colon itself.
  return Object.fromEntries(pairs.filter((pair) => pair.length === 2));
}

function runOf(piece: string): Run {
  if (BREAK.test(piece)) return { kind: 'break' };
  const attributes = attributesOf(piece);
  if (/^<img\b/i.test(piece)) {
    const { src = '', width, height } = attributes;
    // Attributes are strings, so a width of '0' passes the check and stays 0, while a missing one
    // is undefined.
    return {
      kind: 'picture',
      url: plain(src),
      width: width ? Number(width) : undefined,
      height: height ? Number(height) : undefined,
    };
  }
  const style = styleOf(attributes.style);
  const href = attributes.href === undefined ? undefined : plain(attributes.href);
  // The style wins over the attribute, and the link colour only fills in for a link that has
  // neither.
  const color = style.color ?? attributes.color ?? (href === undefined ? undefined : LINK_COLOR);
  // A missing size, 0 or one with a unit, such as `30px`, becomes undefined.
  const size = Number(style['font-size']) || undefined;
  return { kind: 'text', text: plain(piece), color, size, href };
}

export function readMarkup(markup: string): Run[] {
  const runs: Run[] = [];
  let end = 0;
  // For `a<br>b` the match at 1 first yields the text `a`, then the break; `end` moves to 5, and
  // `b` follows after the loop.
  for (const match of markup.matchAll(PIECES)) {
    if (match.index > end) runs.push(runOf(markup.slice(end, match.index)));
    runs.push(runOf(match[0]));
    end = match.index + match[0].length;
  }
  if (end < markup.length) runs.push(runOf(markup.slice(end)));
  return runs;
}
