/** One stretch of a rich text with its own look, a picture, or the end of a line. */
export type Run =
  | { kind: 'text'; text: string; color?: string; size?: number; href?: string }
  | { kind: 'picture'; url: string; width?: number; height?: number }
  | { kind: 'break' };

/** Elements, breaks (also as the tables write them), and the text between them. */
const PIECES = /<img\b[^>]*?\/?>|<(font|span|a)\b[^>]*>[^\n]*?<\/\1>|<br\s*\/?>|\\r\\n|\\n|\r?\n/gi;
const PICTURE = /(<img\b[^<>]*>)/gi;
const BREAK = /^(<br\s*\/?>|\\r\\n|\\n|\r?\n)$/;
const ATTRIBUTE = /([\w-]+)\s*=\s*(['"])(.*?)\2/g;

const ENTITIES: [RegExp, string][] = [
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&quot;/g, '"'],
  [/&apos;/g, "'"],
  [/&nbsp;/g, ' '],
  [/&bsol;/g, '\\'],
  // last, so that the results of the others aren't decoded again
  [/&amp;/g, '&'],
];

/** The text of some markup. */
export function plain(markup: string): string {
  const text = markup.replace(/<[^<>]*>/g, '');
  return ENTITIES.reduce((shown, [entity, sign]) => shown.replace(entity, sign), text);
}

/** The attributes of all tags in a piece. Tags don't nest, so later values win. */
function attributesOf(piece: string): Record<string, string> {
  const tags = piece.match(/<[^<>]*>/g)?.join(' ') ?? '';
  return Object.fromEntries([...tags.matchAll(ATTRIBUTE)].map(([, name, , value]) => [name!.toLowerCase(), value!]));
}

function styleOf(declarations = ''): Record<string, string> {
  const pairs = declarations.split(';').map((each) => each.split(':').map((part) => part.trim()));
  return Object.fromEntries(pairs.filter((pair) => pair.length === 2));
}

function pictureOf(tag: string): Run {
  const { src = '', width, height } = attributesOf(tag);
  return {
    kind: 'picture',
    // animated ones may have this ending
    url: plain(src).replace(/\.mc$/, ''),
    width: width ? Number(width) : undefined,
    height: height ? Number(height) : undefined,
  };
}

/** An element, a break or the text between them; pictures inside an element stand among its words. */
function runsOf(piece: string): Run[] {
  if (BREAK.test(piece)) return [{ kind: 'break' }];
  const attributes = attributesOf(piece.replace(PICTURE, ''));
  const style = styleOf(attributes.style);
  const href = attributes.href === undefined ? undefined : plain(attributes.href);
  const color = style.color ?? attributes.color;
  const size = Number(style['font-size']) || undefined;
  return piece.split(PICTURE).flatMap((part, i): Run[] => {
    if (i % 2) return [pictureOf(part)];
    const text = plain(part);
    return text ? [{ kind: 'text', text, color, size, href }] : [];
  });
}

export function readMarkup(markup: string): Run[] {
  const runs: Run[] = [];
  let end = 0;
  for (const match of markup.matchAll(PIECES)) {
    if (match.index > end) runs.push(...runsOf(markup.slice(end, match.index)));
    runs.push(...runsOf(match[0]));
    end = match.index + match[0].length;
  }
  if (end < markup.length) runs.push(...runsOf(markup.slice(end)));
  return runs;
}
