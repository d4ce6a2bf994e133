/** The words of `.ui` files by the parts that take them, and the check that there are no others. */
import type { ComponentNode, Node } from './markup';

/**
 * The check reads only the keys; the values explain each word to people.
 */
type Words = Record<string, string>;
/**
 * Takers are kinds or roles, parted by single spaces. A kind may stand in several entries, and
 * their words add up.
 */
type Book = [takers: string, Words][];

const SIZE = { w: 'width, written 640x', h: 'height, written x48; 640x48 says both' };
const COLOR = { color: 'a name of the theme, or #rrggbb' };
const PRESS = { press: 'size under the finger, as a share' };
/**
 * This clip is a word; clip is also a kind of part, listed in SEEN.
 */
const CLIP = { clip: 'cuts off what lies outside' };

/** Rows, columns and boxes only arrange: they leave no trace in the game. */
export const ARRANGERS = new Set(['row', 'col', 'box']);
/**
 * holder and line are not kinds but roles, which checkWords gives to a part by its children and
 * its words.
 */
const ARRANGING: Book = [
  ['holder', { row: 'parts side by side', col: 'parts one below the other' }],
  [
    'line',
    {
      gap: 'distance between parts',
      pad: 'distance to the edges: top,right,bottom,left; a missing one is that of the side across',
      mid: 'parts in the middle across',
      low: 'parts at the far side across',
      center: 'parts in the middle along',
      end: 'parts at the far end',
      between: 'spare room between parts',
      flow: 'parts move up when others change or hide in the running game',
    },
  ],
];

/** The first line of a component. */
const COMPONENTS: Book = [
  ...ARRANGING,
  ['module page window comp item button check progress slider combo clip', SIZE],
  ['module page window comp item button check progress slider combo clip font', { id: 'address that code knows' }],
  ['module comp item', { ...CLIP, opaque: 'takes the presses that its parts leave' }],
  ['window', { en: 'small title' }],
  ['item button check', PRESS],
  ['clip', { frames: 'number of pictures', ms: 'time of each' }],
  ['font', { ...COLOR, size: 'of the letters', fx: 'gradient', stroke: 'width of the outline' }],
];

const TEXTS = 'text rich input';
const HOLDERS = 'comp group button progress slider combo';
/**
 * A new kind of visible part has to be added here or to one of the two lists above, or it knows
 * none of the shared words such as alpha, x or hidden.
 */
const SEEN = `${TEXTS} img graph loader list clip ${HOLDERS}`;

/** What a part says of its looks, and may say anew for a page. */
const LOOKS: Book = [
  [SEEN, { alpha: 'from 0, clear, to 1', grayed: 'without colours', rotation: 'degrees' }],
  [SEEN, { scale: 'size as a share', scaleX: 'width as a share' }],
  [`${TEXTS} img graph loader`, COLOR],
  [TEXTS, { valign: 'top, middle or bottom' }],
  ['loader', { valign: 'place of the picture in spare room, 0 to 1' }],
  ['img', { times: 'how many stand side by side' }],
];

/** What only pages say, since the layout does otherwise. */
const PAGES: Book = [
  ...LOOKS,
  [SEEN, { x: 'place from the left', y: 'place from the top', height: 'in place of its own' }],
  [TEXTS, { fontSize: 'of the letters' }],
];

const PARTS: Book = [
  ...ARRANGING,
  ...LOOKS,
  [`row col box ${SEEN}`, SIZE],
  [
    `row col box ${SEEN}`,
    {
      at: 'place, written @x,y: 8 from the near edge, -8 from the far one, c the middle, c-8 off it',
      fill: 'reaches all edges, or keeps distances as pad does',
      grow: 'share of the spare room in a row or column',
      m: 'distance to its neighbours, in the order of pad',
    },
  ],
  [HOLDERS, { sample: 'hidden until code shows it, but not in previews' }],
  [SEEN, { hidden: 'until code shows it', flip: 'mirrored along x, y or xy' }],
  [SEEN, { pivot: 'point about which it turns and grows: x,y as shares' }],
  // images and texts take none anyway
  [`rich input graph loader list ${HOLDERS}`, { off: 'takes no presses' }],
  [TEXTS, { size: 'of the letters', stroke: 'colour of the outline', leading: 'distance between lines' }],
  [TEXTS, { center: 'lines in the middle', right: 'lines at the right', wrap: 'breaks lines' }],
  ['text rich', { own: 'the game shows the words of the panel' }],
  ['input', { promptText: 'shown while empty', maxLength: 'most signs', restrict: 'signs allowed, as in [a-z]' }],
  ['img', { step: 'distance from one to the next, with times' }],
  ['graph', { radius: 'of the corners' }],
  ['loader', { url: 'picture or file', fit: 'none, fit, cover or stretch', auto: 'takes no room while empty' }],
  ['list', { item: 'component of its rows', row: 'rows side by side', grid: 'rows in lines' }],
  ['list', { gap: 'distance between rows', colgap: 'distance across in a grid', center: 'few rows in the middle' }],
  ['list', { static: 'as large as its rows, never scrolls', fits: 'makes its window as high as the rows need' }],
  ['list', { rows: 'how many there are from the start, or their titles: a|b', sample: 'how many previews show' }],
  ['combo', { rows: 'choices: a|b' }],
  ['comp group', CLIP],
  ['comp', { scroll: 'moves under the finger' }],
  ['button', { ...PRESS, icon: 'picture', mode: 'check or radio', to: 'page that it opens: controller:page' }],
  ['progress', { titleType: 'percent, ratio, value, max or none', customData: 'as ProgressBarCommon reads it' }],
];

/** What can be said of a part inside the component that a part is made of, as in title.text="..." */
const INNER = ['text', 'url', 'color', 'align'];

/** A component as others know it: its kind, and the names of its parts. */
export interface Made {
  kind: string;
  names: string[];
}

/** Fails at the first word that has no effect where it stands. */
export function checkWords(component: ComponentNode, madeOf: (name: string) => Made | undefined): void {
  // Collects the words that the book grants to the node's kind and roles, then fails at the first
  // one outside them. `more` lets through words that no book can list, because they depend on the
  // node.
  const check = (node: Node, book: Book, kind = node.kind, more: string[] = []): void => {
    const isHolder = node.children.length > 0 && !ARRANGERS.has(kind);
    // Rows, columns and windows always set their parts in a line; other parts do so only when they
    // have children and say row or col. So gap passes on a button with children and row, but fails
    // on the same button without row.
    const isLine = ['row', 'col', 'window'].includes(kind) || (isHolder && (node.set.row || node.set.col));
    // A role that does not apply leaves false in the list, which never equals a taker.
    const roles = [kind, isHolder && 'holder', isLine && 'line'];
    const known = book.flatMap(([takers, words]) =>
      takers.split(' ').some((taker) => roles.includes(taker)) ? Object.keys(words) : [],
    );
    const unknown = Object.keys(node.set).find((word) => !known.includes(word) && !more.includes(word));
    if (unknown) fail(node, `${kind} knows no word ${unknown}`);
  };
  // Declared after check but set before check first runs, at the end of checkWords.
  const fail = (node: Node, message: string): never => {
    throw new Error(`${component.pkg}.ui:${node.line} (${component.name}): ${message}`);
  };
  const checkPart = (node: Node): void => {
    // Arrangers vanish from the game, so a name on one would lead to nothing; the message offers a
    // comp that arranges the same way.
    if (node.name && ARRANGERS.has(node.kind)) fail(node, `only arranges, write ${node.name}:comp ${node.kind}`);
    // A capital letter marks another component used as a part. Its words are judged by the kind
    // that component is made of. If madeOf does not know it, the name itself stays as the kind and
    // matches no taker.
    const made = /^[A-Z]/.test(node.kind) ? madeOf(node.kind) : undefined;
    const kind = made?.kind ?? node.kind;
    // Each part inside gives four words: a part named title allows title.text, title.url,
    // title.color and title.align.
    const inner = made?.names.flatMap((name) => INNER.map((word) => `${name}.${word}`));
    check(node, PARTS, kind, inner);
    // A state is judged by the kind of its part and by PAGES, which is narrower: h or at fails
    // here. Its first word passes whatever it is, so the order of words in a state matters.
    for (const state of node.states) check(state, PAGES, kind, Object.keys(state.set).slice(0, 1));
    node.children.forEach(checkPart);
  };
  // The component itself answers to its own book, before any of its parts.
  check(component, COMPONENTS);
  component.children.forEach(checkPart);
}
