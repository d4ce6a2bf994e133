/** Turns a component's rows, columns and boxes into plain coordinates, growth factors and pages. */
import { Edge } from 'yoga-layout';
import type { ChildDescription, ComponentDescription, Properties } from '#engine/interface/packageFormat';
import { fonts, layoutText, type TextStyle } from '#engine/stage/textLayout';
import { type Arrangement, Box, type Frame } from './Box';
import { fontMetrics } from './fonts';
import { type ComponentNode, type ControllerNode, emptyNode, type Node, parseLine, range } from './markup';
import { skinFor, skinOf } from './theme/skins';
import { colours, texts } from './theme/texts';
import { ARRANGERS, type Made } from './words';

// Runs when the module is loaded, so the metrics are in the shared `fonts` before a compiler
// measures its first text.
Object.assign(fonts, fontMetrics);

/** What a component may refer to outside of itself. */
export interface References {
  /**
   * Gives undefined for an unknown name; the compiler turns that into an error with the line of
   * the node that asked.
   */
  component(name: string, pkg: string): (Made & Size & { url: string }) | undefined;
  skin(name: string, pkg: string): string;
}

/**
 * The order counts: `pages` translates `sel` into the indexes 1 and 3 and `!sel` into 0, 2 and 4
 * of this list.
 */
const BUTTON_PAGES = ['up', 'down', 'over', 'selectedOver', 'disabled'];
/** Looks of buttons and the shared components behind them. */
const BUTTONS: Record<string, string> = {
  gold: 'BtnGold',
  blue: 'BtnBlue',
  red: 'BtnRed',
  small: 'BtnSmall',
  sgold: 'BtnSmallGold',
  tool: 'BtnTool',
  arrow: 'BtnArrow',
  plain: 'BtnPlain',
  check: 'CheckBox',
};
/** Words that name a property of the object. */
const NUMBERS = 'alpha rotation scale scaleX fontSize height maxLength press radius x y valign step times'.split(' ');
/**
 * These stay strings even if they look like numbers, and empty ones are left out. The words above
 * become numbers where they can, and a 0 among them is kept.
 */
const TEXTS = 'flip pivot titleType mode url restrict promptText customData'.split(' ');

/**
 * A side of 0 means that the size isn't given yet. The content methods rely on this when they fill
 * in a natural size with `||`.
 */
interface Size {
  width: number;
  height: number;
}
/** How much taller and wider a component is laid out again, to see what grows. */
const GROWN = 64;

/** Kinds of components that are built from a class of their own. */
export function classOfBase(base: string): string {
  // Items and checks are buttons too. Modules, pages and windows fall through to `comp`.
  if (['button', 'item', 'check'].includes(base)) return 'button';
  return ['progress', 'slider', 'combo', 'clip'].includes(base) ? base : 'comp';
}

/**
 * What isn't a name in the theme passes through unchanged, so `#ffc857` can be written directly.
 */
const inkOf = (name: string): string => (colours as Record<string, string>)[name] ?? name;
const rounded = (value: number, digits: number): number => Math.round(value * 10 ** digits) / 10 ** digits;
/**
 * Drops the braces and the variable's name but keeps the sample: `{lv=58}级` becomes `58级`. Texts
 * are measured with these words, so that their boxes have a likely size.
 */
const withoutSamples = (text = ''): string => text.replace(/\{\w+=([^}]*)\}/g, '$1');

/**
 * What a node says before code writes it. Variables and the words of named texts are samples for previews; `own` keeps
 * them, and what begins hidden may show its words later.
 */
function firstWords({ name, kind, text = '', set }: Node): string {
  // Variables are emptied in unnamed texts as well: `{lv=58}级` becomes `{lv=}级`. This comes before
  // the check of the name, so `own` and `hidden` don't keep samples of variables.
  if (text.includes('{')) return text.replace(/\{(\w+)=[^}]*\}/g, '{$1=}');
  const isWritten = name && name !== 'title' && (kind === 'text' || kind === 'rich');
  return isWritten && !set.own && !set.hidden ? '' : text;
}

export class PanelCompiler {
  private readonly controllers: ControllerNode[];

  constructor(
    private readonly component: ComponentNode,
    private readonly references: References,
  ) {
    // A copy, because the `button` controller may be added below and the parsed node must stay as
    // it is. A component that declares its own `button` controller keeps that one.
    this.controllers = [...component.controllers];
    const pressed = ['button', 'item', 'check', 'combo'].includes(component.kind);
    if (pressed && !this.controllers.some(([name]) => name === 'button'))
      this.controllers.push(['button', BUTTON_PAGES]);
  }

  compile(): ComponentDescription {
    const { component } = this;
    const { kind, set } = component;
    // Only modules have both sides by default, 720x1280. Pages and windows still need a height,
    // and other kinds need both sides, or compiling fails.
    const usualWidth = kind === 'module' || kind === 'page' ? 720 : kind === 'window' ? 640 : 0;
    const width = Number(set.w ?? usualWidth);
    const height = Number(set.h ?? (kind === 'module' ? 1280 : 0));
    if (!width || !height) this.fail(component, 'size needed');

    const root = this.box(kind === 'window' ? this.framed() : component, true);
    // The order of the three layouts counts: `measure` reads frame 0 as the usual one, 1 as the
    // wider and 2 as the taller. One side grows at a time, so that growth in width and in height
    // can be told apart.
    root.layout(width, height);
    root.layout(width + GROWN, height);
    root.layout(width, height + GROWN);
    const kids = root.children.flatMap((child) => this.describe(child, root, [], this.controllers));
    // Must wait until `describe` is done, which still reads paddings from the yoga nodes. They
    // aren't garbage collected and have to be freed by hand.
    root.yoga.freeRecursive();

    const description: ComponentDescription = { t: 'comp', k: classOfBase(kind), w: width, h: height, kids };
    if (this.controllers.length) description.c = this.controllers;
    const properties = this.ownProperties();
    if (Object.keys(properties).length) description.p = properties;
    for (const { name, steps } of component.transitions) {
      description.tr = { ...description.tr, [name]: steps.map(readStep) };
    }
    return description;
  }

  private fail(node: Node, message: string): never {
    // Gives messages such as `Shop.ui:2 (Row): no skin nothing`. As the return type is `never`, a
    // call can stand behind `??` and the value before it counts as present.
    throw new Error(`${this.component.pkg}.ui:${node.line} (${this.component.name}): ${message}`);
  }

  /** A window is the shared frame around a padded column. */
  private framed(): Node {
    const { component } = this;
    const { set } = component;
    const frame = parseLine('frame:WindowFrame fill', component.line);
    frame.text = component.text;
    // The dot makes this a property of a part inside the frame; `addInnerProperties` later moves
    // it to `sub.englishTitle.text`.
    if (set.en) frame.set['englishTitle.text'] = set.en;
    // The order of the spread decides: the window's own `gap` replaces 14, but `fill`, `pad`, `w`
    // and `h` come last. Width and height are emptied because they belong to the whole window, and
    // the body takes its size from filling it.
    const body: Node = {
      ...emptyNode(component.line, set.row ? 'row' : 'col'),
      set: { gap: '14', ...set, fill: '1', pad: set.pad ?? '104,30,50', w: '', h: '' },
      skin: component.skin,
      children: component.children,
    };
    return { ...emptyNode(component.line), children: [frame, body] };
  }

  private ownProperties(): Properties {
    const { kind, set } = this.component;
    const properties: Properties = {};
    // An item has a `press` of 1 unless it sets another; for other kinds it must be written.
    if (set.press || kind === 'item') properties.press = Number(set.press ?? 1);
    if (kind === 'check') properties.mode = 'check';
    if (kind === 'window' || set.opaque) properties.opaque = true;
    if (set.clip) properties.clipped = true;
    return properties;
  }

  // ---- from words to boxes

  private box(node: Node, isRoot = false): Box {
    // Builds the tree from the top down: first what the node itself is and how large, then its
    // children. The root and nodes that only arrange get no description, by which `describe` later
    // knows that they can be dissolved.
    const { set, kind } = node;
    const onlyArranges = ARRANGERS.has(kind);
    let arrangement: Arrangement = '';
    if (onlyArranges) arrangement = kind as Arrangement;
    else if (isRoot || node.children.length) arrangement = set.row ? 'row' : set.col ? 'col' : 'box';

    const box = new Box(node, arrangement);
    let size: Size = { width: Number(set.w || 0), height: Number(set.h || 0) };
    if (!onlyArranges && !isRoot) {
      const description: ChildDescription = { k: kind, b: [0, 0, 0, 0], p: this.propertiesOf(node, kind) };
      if (node.name) description.n = node.name;
      box.description = description;
      size = this.content(box, description, size);
      // In a list `sample` is the number of rows instead, which `listContent` reads.
      if (set.sample && kind !== 'list') {
        description.eg = true;
        description.p!.visible = false;
      }
      // Comes after `content`, which measures the text with its samples. Only if code is to write
      // the words does the whole text move to `eg`; otherwise `p.text` stays as written.
      const words = firstWords(node);
      if (node.text && words !== node.text) {
        description.eg = node.text;
        description.p!.text = words;
      }
    }
    box.resize(size.width, size.height);
    box.standIn();
    if (arrangement) {
      box.arrange();
      // A container's skin becomes a filling image before its other children, so that it lies
      // beneath them. Images and buttons use their skin themselves and get no ground.
      const ground = node.skin && kind !== 'img' && kind !== 'button';
      const children = ground ? [parseLine(`img #${node.skin} fill`, node.line), ...node.children] : node.children;
      for (const child of children) box.add(this.box(child));
      box.settleSides();
    }
    return box;
  }

  /** What the node is made of, and the size that this gives it. */
  private content(box: Box, description: ChildDescription, size: Size): Size {
    const { node } = box;
    const { set, kind } = node;
    // Asked first, because buttons and progress bars without children are made from shared
    // components. With children they are built in place and reach the end of this method.
    const made = this.madeOf(node);
    if (made) return this.componentContent(made, node, description, size);
    if (kind === 'img') return this.imageContent(node, description, size);
    if (['text', 'rich', 'input'].includes(kind)) return this.textContent(box, description, size);
    if (kind === 'list') return this.listContent(node, description, size);
    // Anything else that has neither children nor a way to get its size becomes 64 on the missing
    // side: a width of 300 alone gives 300x64.
    if (!node.children.length && !set.fill && !set.grow) return { width: size.width || 64, height: size.height || 64 };
    return size;
  }

  private madeOf(node: Node): string {
    const { kind, children, styles, skin } = node;
    if (/^[A-Z]/.test(kind)) return kind;
    if (children.length) return '';
    if (kind === 'progress') return 'Bar';
    if (kind !== 'button') return '';
    // Only the first style picks the look. Without one, a button with a skin is `plain` and
    // another is `blue`, so `.gold` leads to `BtnGold` and a bare button to `BtnBlue`.
    const [look = skin ? 'plain' : 'blue'] = styles;
    return BUTTONS[look] ?? this.fail(node, `no button style .${look}`);
  }

  private componentContent(name: string, node: Node, description: ChildDescription, size: Size): Size {
    const { set } = node;
    const component = this.references.component(name, this.component.pkg) ?? this.fail(node, `no component ${name}`);
    const properties = description.p!;
    description.k = component.kind;
    description.u = component.url;
    if (node.skin) properties.icon = this.skin(node.skin);
    // `rows=A|B` gives the items A and B with the values `0` and `1`, and the first one is
    // selected.
    if (set.rows) {
      const items = set.rows.split('|');
      Object.assign(properties, { items, values: items.map((_, i) => String(i)), selectedIndex: 0 });
    }
    // A filling part keeps its size open for the layout, and a growing one its width. Otherwise
    // the component's own size fills in what the node leaves out.
    if (set.fill) return size;
    return { width: size.width || (set.grow ? 0 : component.width), height: size.height || component.height };
  }

  private imageContent(node: Node, description: ChildDescription, size: Size): Size {
    const name = node.skin ?? this.fail(node, '#skin needed');
    // `skinOf` throws for an unknown name; `try` adds the file and line to its message.
    const skin = this.try(node, () => skinOf(name));
    description.k = node.set.step ? 'images' : 'image';
    // The variant follows the width that the node gives. Without one it is 0 here, and the natural
    // size of the skin is used below.
    description.p!.url = this.skin(skinFor(name, size.width));
    return node.set.fill ? size : { width: size.width || skin.w, height: size.height || skin.h };
  }

  private textContent(box: Box, description: ChildDescription, size: Size): Size {
    const { node } = box;
    const { set } = node;
    const style = this.textStyle(node);
    const text = withoutSamples(node.text);
    const { width, height } = layoutText(text, style, size.width || undefined);
    const properties = description.p!;
    // `propertiesOf` has set a colour, but for texts it is part of `style`, which is handed over
    // whole.
    delete properties.color;
    properties.text ??= '';
    properties.style = style;
    properties.surface = 'dark';
    if (set.wrap) {
      // The height of a wrapped text depends on the width that the layout offers, so it is
      // measured during the layout. It gets no `naturalWidth`, and `fitText` therefore treats it
      // as a text that doesn't size itself.
      box.yoga.setMeasureFunc((available) => {
        const laid = layoutText(text, style, size.width || available || undefined);
        return { width: Math.min(available, laid.width), height: laid.height };
      });
      return size;
    }
    if (!size.width && !set.grow && !set.fill) {
      // Rounded up, so that the box isn't narrower than its words. `naturalWidth` is also the mark
      // by which `flows` and `fitText` know a text that takes its own size.
      const natural = Math.ceil(width);
      box.naturalWidth = natural;
      box.yoga.setMeasureFunc(() => ({ width: natural, height: size.height || height }));
    }
    return { width: size.width, height: size.height || (set.fill ? 0 : height) };
  }

  private listContent(node: Node, description: ChildDescription, size: Size): Size {
    const { set } = node;
    const item = set.item
      ? (this.references.component(set.item, this.component.pkg) ?? this.fail(node, `no component ${set.item}`))
      : undefined;
    if (item) description.u = item.url;
    const gap = Number(set.gap ?? 0);
    Object.assign(description.p!, {
      axis: set.grid ? 'grid' : set.row ? 'row' : 'col',
      gap,
      ...(set.grid && { columnGap: Number(set.colgap ?? gap) }),
      ...(set.center && { center: true }),
      ...(set.static && { scroll: false }),
      ...(set.fits && { fits: true }),
    });
    if (set.sample) description.s = Number(set.sample);
    // `初级|高级` gives two rows with these titles, and a single value such as `5` is a count. Either
    // replaces the number from `sample`, and `own` marks the rows as belonging to the layout.
    const titles = set.rows?.split('|') ?? [];
    if (titles.length > 1) Object.assign(description, { s: titles.length, own: titles });
    else if (set.rows) Object.assign(description, { s: Number(set.rows), own: true });
    if (!item) return size;
    let { width, height } = size;
    // A static list has no scrolling, so it must be as long as its rows: five of 20 with a gap of
    // 4 make 116. A given width or height wins.
    if (set.static) {
      const count = description.s ?? 1;
      const length = (one: number): number => one * count + gap * (count - 1);
      width ||= set.row ? length(item.width) : item.width;
      height ||= set.row ? item.height : length(item.height);
    } else if (set.row) height ||= item.height;
    return { width, height };
  }

  private textStyle(node: Node): TextStyle {
    const { set } = node;
    const style: TextStyle = { font: 'ruizi', size: 21, color: colours.ink };
    // Later styles overwrite earlier ones, and the node's own words below overwrite both.
    for (const name of node.styles) Object.assign(style, texts[name] ?? this.fail(node, `no text style .${name}`));
    if (set.size) style.size = Number(set.size);
    if (set.leading) style.leading = Number(set.leading);
    if (set.color) {
      // A colour of its own also takes away the `fx` that came with a style. The stroke is set
      // afterwards and stays.
      style.color = inkOf(set.color);
      delete style.fx;
    }
    if (set.stroke) Object.assign(style, { stroke: 2, strokeColor: inkOf(set.stroke) });
    for (const side of ['center', 'right'] as const) if (set[side]) style.align = side;
    return style;
  }

  private propertiesOf(node: Node, kind: string): Properties {
    const { set } = node;
    const properties: Properties = {};
    // A pivot that is written out wins over the middle.
    if ((set.rotation || set.scale || this.turns(node.name)) && !set.pivot) properties.pivot = '.5,.5';
    if (node.text !== undefined) properties.text = node.text;
    for (const name of NUMBERS) {
      const value = set[name];
      // Words stay as they are: `x=0` becomes 0, while `valign=top` remains a string.
      if (value !== undefined) properties[name] = Number.isNaN(Number(value)) ? value : Number(value);
    }
    for (const name of TEXTS) if (set[name]) properties[name] = set[name];
    if (set.fit) properties.fill = set.fit;
    if (set.auto) properties.collapse = true;
    if (set.color) properties.color = inkOf(set.color);
    // A name without a slash is looked up under `icon/`; one with a slash is taken as a whole
    // path.
    if (set.icon) properties.icon = this.skin(set.icon.includes('/') ? set.icon : `icon/${set.icon}`);
    if (set.grayed) properties.grayed = true;
    if (set.hidden) properties.visible = false;
    if (set.off) properties.touchable = false;
    if (['comp', 'group'].includes(kind) && set.clip) properties.clipped = true;
    if (kind === 'comp' && set.scroll) properties.scrollable = set.scroll === '1' ? 'y' : set.scroll;
    return properties;
  }

  /** Whether a movement turns or scales, which then happens around the middle. */
  private turns(name: string | undefined): boolean {
    const steps = this.component.transitions.flatMap((transition) => transition.steps);
    // Compares the beginning of a step, as in `img_rays rotation 0>360 4000`. `scale` covers
    // `scaleX` too.
    return steps.some((step) => step.startsWith(`${name} rotation`) || step.startsWith(`${name} scale`));
  }

  private skin(name: string): string {
    return this.references.skin(name, this.component.pkg);
  }
  private try<T>(node: Node, get: () => T): T {
    try {
      return get();
    } catch (error) {
      return this.fail(node, (error as Error).message);
    }
  }

  // ---- from boxes to descriptions

  private describe(
    box: Box,
    around: Box,
    shownOn: [string, number[]][],
    controllers: ControllerNode[],
    isBlock = false,
  ): ChildDescription[] {
    const { node } = box;
    // Conditions of a dissolved row are handed down to its children, as nothing else is left to
    // carry them. A kept part carries them itself and gives its children an empty list.
    const on = [...shownOn, ...node.shownOn.map(([name, pages]) => this.pages(node, name, pages, controllers))];
    const flows = !node.set.flow && !box.description && this.flows(box);
    // A row or column that only arranged vanishes, and its children are measured against the box
    // around it. It stays as a group if the game must arrange it again, or if it is a block in
    // something that does so.
    if (!box.description && !flows && !node.set.flow && !isBlock) {
      return box.children.flatMap((child) => this.describe(child, around, on, controllers));
    }
    // Must come before `measure`, since it changes the frames from which this box and then its
    // children are measured.
    if (flows) this.takePadding(box);
    const child = box.description ?? { k: 'group', b: [0, 0, 0, 0] };
    this.measure(child, box, around);
    if (flows) {
      const { gap, center, end } = node.set;
      const side = this.sideOf(box);
      // 0 keeps the left side in place, 0.5 the middle and 1 the right side.
      const place = center || side === 'middle' ? 0.5 : end || side === 'far' ? 1 : 0;
      child.flow = [false, Number(gap ?? 0), place, false];
      // the row itself keeps them in their places
      for (const each of box.children) each.side = 'near';
    } else if (node.set.flow) child.flow = this.blocks(box);
    if (child.k === 'text' || child.k === 'rich' || child.k === 'input') this.fitText(child, box);
    // backgrounds must reach all edges of any screen
    if (child.k === 'loader' && child.b[2] >= 700 && child.b[3] >= 1000) child.p!.fill ??= 'cover';
    if (on.length) child.on = on;
    this.addStates(child, node, controllers);
    this.addInnerProperties(child, node, controllers);
    if (box.children.length) {
      // A group isn't a component of its own, so its children still answer to the controllers
      // outside. Other parts bring their own controllers, and outer names aren't known within
      // them.
      const inner = child.k === 'group' ? controllers : this.innerControllers(child, node);
      child.kids = box.children.flatMap((each) => this.describe(each, box, [], inner, !!node.set.flow));
      if (inner.length && child.k !== 'group') child.c = inner;
    }
    // Waits until here because `fitText` still writes into `p`.
    if (child.p && !Object.keys(child.p).length) delete child.p;
    return [child];
  }

  /** The side that stays in place when what it holds grows. */
  private sideOf({ node, side }: Box): Box['side'] {
    // a row of a given width begins at its left, wherever it is pinned
    const pinned = node.kind === 'row' && node.set.w ? undefined : node.set.at?.[0];
    // `pinned` is the first character of the place: `-8,30` gives `-` and so `far`, `c,0` gives
    // `middle`. Without such a place the box's own side counts.
    return pinned === '-' ? 'far' : pinned === 'c' ? 'middle' : side;
  }
  /** Whether a row must be arranged again in the game, because a text in it takes its own size. */
  private flows(box: Box): boolean {
    const { children, node } = box;
    if (node.kind !== 'row' || node.set.between) return false;
    if (children.some(({ node: { set }, description }) => !description || set.grow || set.fill || set.at)) return false;
    // Plain coordinates do as long as a growing text pushes nothing. In a row that starts at the
    // left, a text at the end has nobody after it; in a centred or right-hand row even that one
    // moves the others.
    const moves = node.set.center || node.set.end || this.sideOf(box) !== 'near';
    return children.some((child, i) => child.naturalWidth !== undefined && (moves || i < children.length - 1));
  }
  /** Blocks that make room for each other; a column also takes the height that they need. */
  private blocks({ node, arrangement, yoga }: Box): NonNullable<ChildDescription['flow']> {
    const { gap, center, end } = node.set;
    const isColumn = arrangement === 'col';
    const edges = isColumn ? [Edge.Top, Edge.Bottom] : [Edge.Left, Edge.Right];
    const [before = 0, after = 0] = edges.map((edge) => yoga.getComputedPadding(edge));
    // The last number is 1 if `box` has put a ground image before the children, which is no block
    // itself.
    return [isColumn, Number(gap ?? 0), center ? 0.5 : end ? 1 : 0, isColumn, before, after, node.skin ? 1 : 0];
  }
  private takePadding(box: Box): void {
    const left = box.yoga.getComputedPadding(Edge.Left);
    const right = box.yoga.getComputedPadding(Edge.Right);
    for (const frame of box.frames) {
      // Changes all three frames in place, so it may run only once per box. With paddings of 10, a
      // frame from 0 with a width of 200 becomes one from 10 with 180, and the first child then
      // starts at 0.
      frame[0] += left;
      frame[2] -= left + right;
    }
  }

  private measure(child: ChildDescription, box: Box, around: Box): void {
    const within = (i: number): Frame => {
      const [x, y, width, height] = box.frames[i]!;
      // Frames share one origin, so the place within the parent is the difference, taken from the
      // same layout on both sides.
      return [x - around.frames[i]![0], y - around.frames[i]![1], width, height];
    };
    const [usual, wider, taller] = [within(0), within(1), within(2)];
    child.b = usual.map((value) => rounded(value, 1)) as Frame;
    // Growth is counted against the parent, not the screen. A part that moves from 340 to 372
    // while its parent grows by 64 has 32/64 = 0.5.
    const grownX = around.frames[1]![2] - around.frames[0]![2];
    const grownY = around.frames[2]![3] - around.frames[0]![3];
    // what fills a box follows its size, even if only code changes it
    const unknown = around.node.set.flow && box.node.set.fill ? 1 : 0;
    // A parent that didn't grow would mean a division by zero; `usual` stands in then, which is 1
    // for the size of a part that fills a flowing parent.
    const perUnit = (more: number, grown: number, usual = 0): number => (grown ? rounded(more / grown, 3) : usual);
    const growth: [number, number, number, number] = [
      perUnit(wider[0] - usual[0], grownX),
      perUnit(wider[2] - usual[2], grownX, unknown),
      perUnit(taller[1] - usual[1], grownY),
      perUnit(taller[3] - usual[3], grownY, unknown),
    ];
    // Without any growth `r` is left out, and the part stays where it is.
    if (growth.some(Boolean)) child.r = growth;
  }

  private fitText(child: ChildDescription, box: Box): void {
    const { set } = box.node;
    const properties = child.p!;
    const width = box.frames[0]![2];
    // The layout may have stretched the text, for example across a column. It then no longer takes
    // its own size; one unit of difference is allowed for rounding.
    const ownSize = box.naturalWidth !== undefined && width <= box.naturalWidth + 1;
    properties.autoSize = set.wrap && !set.fill && !set.h ? 'height' : ownSize ? 'both' : 'none';
    if (set.wrap) {
      properties.wrap = true;
      properties.valign ??= 'top';
    }
    const side = this.sideOf(box);
    if (!ownSize || side === 'near') return;
    properties.pivot = side === 'middle' ? '.5,0,1' : '1,0,1';
    // The place moves along with the pivot, so that the words stand where they were: a text from
    // 170 with a width of 30 gets x 200 and the pivot at its right edge.
    child.b[0] += side === 'middle' ? width / 2 : width;
  }

  private addStates(child: ChildDescription, node: Node, controllers: ControllerNode[]): void {
    for (const state of node.states) {
      const [controller, pages] = Object.entries(state.set)[0] ?? this.fail(state, 'a page is needed');
      // For `sel` the name returned is `button`. The entry goes by that name, while the word as
      // written has to be taken out of the set below.
      const [name, indexes] = this.pages(state, controller, pages, controllers);
      const { [controller]: _, ...set } = state.set;
      const properties = this.propertiesOf({ ...state, set }, child.k);
      if (state.skin) properties.url = this.skin(skinFor(state.skin, child.b[2]));
      child.st ??= [];
      let entry = child.st.find(([each]) => each === name);
      if (!entry) child.st.push((entry = [name, {}]));
      // Several lines for one page are merged, and later ones win. `c_star=2,3` writes the same
      // properties to both pages.
      for (const index of indexes) entry[1][index] = { ...entry[1][index], ...properties };
    }
  }

  private addInnerProperties(child: ChildDescription, node: Node, controllers: ControllerNode[]): void {
    if (node.set.to) {
      const [controller, page] = node.set.to.split(':');
      // `to=c_tab:2` keeps the controller and one index; of several pages the first counts.
      child.page = [controller!, this.pages(node, controller!, page!, controllers)[1][0]!];
    }
    for (const [key, value] of Object.entries(node.set)) {
      if (!key.includes('.')) continue;
      const [inner, property] = key.split('.') as [string, string];
      // `englishTitle.text` becomes `sub.englishTitle.text`. The copies keep what earlier words
      // set on the same inner part, and values stay strings.
      child.sub = { ...child.sub, [inner]: { ...child.sub?.[inner], [property]: value } };
    }
  }

  private innerControllers(child: ChildDescription, node: Node): ControllerNode[] {
    // Parts inside a button can depend on its state even if the node declares no controllers. The
    // new array leaves the node's own list unchanged.
    return child.k === 'button' ? [...node.controllers, ['button', BUTTON_PAGES]] : node.controllers;
  }

  /** `sel` and `!sel` mean a button's own state; pages go by name, number or range. */
  private pages(node: Node, name: string, pages: string, controllers: ControllerNode[]): [string, number[]] {
    if (name === 'sel') return ['button', [1, 3]];
    if (name === '!sel') return ['button', [0, 2, 4]];
    const known = controllers.find(([each]) => each === name)?.[1] ?? this.fail(node, `no controller ${name}`);
    const indexes = pages.split(',').flatMap((page) => {
      // Names go before numbers: with pages named 1, 2 and 3, `1` means index 0. Only what isn't a
      // name is read as a range or an index, so `1..3` gives the indexes 1, 2 and 3.
      const named = known.indexOf(page);
      if (named >= 0) return [named];
      return range(page) ?? (/^\d+$/.test(page) ? [Number(page)] : this.fail(node, `no page ${page} in ${name}`));
    });
    return [name, indexes];
  }
}

/** `target property from>to ms [ease] [+delay]` */
function readStep(text: string) {
  const [target = '', prop = '', ends = '', ms, ...rest] = text.split(/\s+/);
  // `.4>1` becomes 0.4 and 1; a missing end is 0. After the time, ease and delay may come in
  // either order, since the delay is known by its plus sign, and `+100` is read as 100.
  const [from = 0, to = 0] = ends.split('>').map(Number);
  const delay = rest.find((word) => word[0] === '+');
  const ease = rest.find((word) => word[0] !== '+');
  return {
    target,
    prop,
    from,
    to,
    ms: Number(ms),
    ...(ease && { ease: ease as 'linear' }),
    ...(delay && { delay: Number(delay) }),
  };
}
