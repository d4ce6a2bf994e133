/**
 * Reads `.ui` files: one node a line, nesting by indentation.
 *
 *     Name base [WxH] tokens          a component: module page window comp item button check progress slider combo clip font
 *       [name][:Kind] tokens          a node; names such as btn_ok or txt_name tell their kind
 *       | ctrl=page tokens            what differs on a page of the node above
 *       ctrl name page page ...       a controller
 *       ~ name                        a transition; below it: target property from>to ms [ease] [+delay]
 *                                       (`enter` and `always` play by themselves)
 *
 * Tokens: "text"  .style  #skin  WxH  @x,y  ?ctrl=page,3..5  key=value  flag. `*1..5` repeats a line and its block.
 * `words.ts` tells which keys and flags there are, and what they do.
 * A window is as high as its list with `fits` needs; a list's text is what it says while it is empty.
 * A row or col with `flow` keeps its parts together when they change or hide in the running game.
 * Code writes the words of named texts, and variables such as {level=58}: those in the panel are samples for previews.
 * `own` lets the game show a named text's words.
 */
export interface Node {
  line: number;
  name?: string;
  kind: string;
  styles: string[];
  skin?: string;
  text?: string;
  /** Everything written as key=value, sizes and flags included. */
  set: Record<string, string>;
  /** Pages on which the node shows. */
  shownOn: [controller: string, pages: string][];
  states: Node[];
  children: Node[];
  controllers: ControllerNode[];
}
export type ControllerNode = [name: string, pages: string[]];

export interface TransitionNode {
  name: string;
  steps: string[];
}

export interface ComponentNode extends Node {
  name: string;
  pkg: string;
  transitions: TransitionNode[];
}

const KINDS = new Set(
  'row col box text rich img graph loader list comp button group input progress clip slider combo'.split(' '),
);
const KIND_BY_NAME: [RegExp, string][] = [
  [/^(btn|button|check|checkbox|radio)_|(Btn|Button|Check)\d*$/, 'button'],
  [/^(txt|text)_|(Txt|Text|Label)\d*$|^title$|^t[A-Z]/, 'text'],
  [/^(list|lst)_|List\d*$/, 'list'],
  [/^(loader|load)_|(Loader|Icon|Img)\d*$|^icon$/, 'loader'],
  [/^(img|png)_|^bar$/, 'img'],
  [/^(group|grp)_|Group\d*$/, 'group'],
  [/^input_|(^i|I)nput$/, 'input'],
  [/^slider$/, 'slider'],
  [/^(com|comp|fc)_/, 'comp'],
  [/^(bar|progress)_|(Bar|Progress)\d*$/, 'progress'],
  [/^mc_/, 'clip'],
];
const TOKEN = /"(?:[^"\\]|\\.)*"|[^\s"=]+(?:="(?:[^"\\]|\\.)*"|=\S*)?/g;
const SIZE = /^(\d*)x(\d*)$/;
const RANGE = /^(\d+)\.\.(\d+)$/;
const REPEAT = /\s\*(\d+)\.\.(\d+)(?=\s|$)/;

const kindOfName = (name: string): string => KIND_BY_NAME.find(([pattern]) => pattern.test(name))?.[1] ?? '';

/** The numbers from the first to the last of `3..5`. */
export function range(text: string): number[] | undefined {
  const [, first, last] = RANGE.exec(text) ?? [];
  if (last === undefined) return undefined;
  return Array.from({ length: Number(last) - Number(first) + 1 }, (_, i) => Number(first) + i);
}

export function emptyNode(line: number, kind = ''): Node {
  return { line, kind, styles: [], set: {}, shownOn: [], states: [], children: [], controllers: [] };
}

export function parseLine(source: string, line: number): Node {
  const node = emptyNode(line);
  (source.match(TOKEN) ?? []).forEach((token, index) => {
    const first = token[0]!;
    const rest = token.slice(1);
    const size = token === 'x' ? null : SIZE.exec(token);
    if (first === '"') node.text = JSON.parse(token) as string;
    else if (first === '.') node.styles.push(...rest.split('.'));
    else if (first === '#') node.skin = rest;
    else if (first === '@') node.set.at = rest;
    else if (first === '?') {
      const [controller, pages = ''] = rest.split('=');
      node.shownOn.push([controller!, pages]);
    } else if (size) {
      if (size[1]) node.set.w = size[1];
      if (size[2]) node.set.h = size[2];
    } else if (token.includes('=')) {
      const key = token.slice(0, token.indexOf('='));
      const value = token.slice(key.length + 1);
      node.set[key] = value[0] === '"' ? (JSON.parse(value) as string) : value;
    } else if (index > 0) node.set[token] = '1';
    else if (KINDS.has(token)) node.kind = token;
    else {
      const [name, kind] = token.split(':');
      node.name = name;
      node.kind = kind ?? kindOfName(name!);
    }
  });
  if (!node.kind && node.skin) node.kind = 'img';
  return node;
}

interface Line {
  text: string;
  number: number;
  indent: number;
}

function linesOf(source: string): Line[] {
  return source.split('\n').flatMap((raw, index) => {
    const text = raw.replace(/(^|\s)\/\/ .*$/, '').trimEnd();
    if (!text.trim()) return [];
    return [{ text: text.trim(), number: index + 1, indent: text.length - text.trimStart().length }];
  });
}

/** Repeats marked lines with their blocks; `{n}` and `{n+5}` inside are the number of the round. */
function repeat(lines: Line[]): Line[] {
  const out: Line[] = [];
  for (let i = 0; i < lines.length; i++) {
    const line = lines[i]!;
    const mark = REPEAT.exec(line.text);
    if (!mark) {
      out.push(line);
      continue;
    }
    let end = i + 1;
    while (end < lines.length && lines[end]!.indent > line.indent) end++;
    const block = [{ ...line, text: line.text.replace(mark[0], '') }, ...lines.slice(i + 1, end)];
    for (let round = Number(mark[1]); round <= Number(mark[2]); round++) {
      const fill = (text: string): string =>
        text.replace(/\{n([+-]\d+)?\}/g, (_, more?: string) => String(round + Number(more ?? 0)));
      out.push(...repeat(block.map((each) => ({ ...each, text: fill(each.text) }))));
    }
    i = end - 1;
  }
  return out;
}

export function parse(source: string, pkg: string): ComponentNode[] {
  const components: ComponentNode[] = [];
  // what the next deeper line belongs to
  const open: { indent: number; node: Node; transition?: TransitionNode }[] = [];
  for (const { text, number, indent } of repeat(linesOf(source))) {
    const fail = (message: string): never => {
      throw new Error(`${pkg}.ui:${number}: ${message}: ${text}`);
    };
    while (open.length && open.at(-1)!.indent >= indent) open.pop();
    if (indent === 0) {
      const component = parseComponent(text, number, pkg);
      components.push(component);
      open.push({ indent, node: component });
      continue;
    }
    const component = components.at(-1)!;
    const { node, transition } = open.at(-1) ?? fail('unexpected indentation');
    if (transition) transition.steps.push(text);
    else if (text.startsWith('ctrl ')) ownerOfController(node, component).controllers.push(parseController(text));
    else if (text[0] === '~') {
      const added = { name: text.slice(1).trim(), steps: [] };
      component.transitions.push(added);
      open.push({ indent, node, transition: added });
    } else if (text[0] === '|') node.states.push(parseLine(text, number));
    else {
      const child = parseLine(text, number);
      if (!child.kind) fail('kind unknown, write name:kind');
      node.children.push(child);
      open.push({ indent, node: child });
    }
  }
  return components;
}

function parseComponent(text: string, line: number, pkg: string): ComponentNode {
  const [name, base = 'comp'] = text.split(/\s+/);
  const tokens = text.slice(name!.length).trim() || 'comp';
  return { ...parseLine(tokens, line), name: name!, kind: base, transitions: [], pkg };
}

function parseController(text: string): ControllerNode {
  const [, name, ...pages] = text.split(/\s+/);
  return [name!, range(pages[0] ?? '')?.map(String) ?? pages];
}

/** Rows and groups have no pages of their own: they use those of the component around them. */
function ownerOfController(node: Node, component: ComponentNode): Node {
  return !node.name || node.kind === 'group' ? component : node;
}
