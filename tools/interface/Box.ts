import Yoga, {
  Align,
  Edge,
  FlexDirection,
  Gutter,
  Justify,
  PositionType,
  Wrap,
  type Node as YogaNode,
} from 'yoga-layout';
import type { ChildDescription } from '#engine/interface/packageFormat';
import type { Node } from './markup';

export type Frame = [x: number, y: number, width: number, height: number];
export type Arrangement = 'row' | 'col' | 'box' | '';

const SIDES = [Edge.Top, Edge.Right, Edge.Bottom, Edge.Left];
/** Places on a line: before, in the middle, behind. */
const JUSTIFY = [Justify.FlexStart, Justify.Center, Justify.FlexEnd];
const ALIGN = [Align.FlexStart, Align.Center, Align.FlexEnd];

/** `top,right,bottom,left`; missing ones follow the side across. */
function sides(text: string): number[] {
  const [top = 0, right = top, bottom = top, left = right] = text.split(',').map(Number);
  return [top, right, bottom, left];
}

/** One node while its coordinates are worked out. */
export class Box {
  readonly yoga = Yoga.Node.create();
  readonly children: Box[] = [];
  /** What the package will hold; rows, columns and boxes without a name only arrange and leave no trace. */
  description?: ChildDescription;
  /** Width of a text that takes its own size. */
  naturalWidth?: number;
  /** The side that stays in place when the running game changes its text. */
  side: 'near' | 'middle' | 'far' = 'near';
  /** Where the box lies in each size of the component for which it was laid out. */
  readonly frames: Frame[] = [];
  /** A sheet over the whole parent that holds a box at its place. */
  private sheet?: YogaNode;

  constructor(
    readonly node: Node,
    readonly arrangement: Arrangement,
  ) {}

  resize(width: number, height: number): void {
    if (width) this.yoga.setWidth(width);
    if (height) this.yoga.setHeight(height);
  }

  /** Sets its share of spare room and its distance to others. */
  standIn(): void {
    const { grow, m } = this.node.set;
    if (grow) {
      this.yoga.setFlexGrow(Number(grow));
      this.yoga.setFlexBasis(0);
    } else this.yoga.setFlexShrink(0);
    if (m) for (const [i, distance] of sides(m).entries()) this.yoga.setMargin(SIDES[i]!, distance);
  }

  arrange(): void {
    const { gap, wraps, pad, mid, low, center, end, between } = this.node.set;
    const row = this.arrangement === 'row';
    this.yoga.setFlexDirection(row ? FlexDirection.Row : FlexDirection.Column);
    if (gap) this.yoga.setGap(Gutter.All, Number(gap));
    if (wraps) this.yoga.setFlexWrap(Wrap.Wrap);
    if (pad) for (const [i, distance] of sides(pad).entries()) this.yoga.setPadding(SIDES[i]!, distance);
    this.yoga.setAlignItems(mid ? Align.Center : low ? Align.FlexEnd : row ? Align.FlexStart : Align.Stretch);
    if (between) this.yoga.setJustifyContent(Justify.SpaceBetween);
    else this.yoga.setJustifyContent(center ? Justify.Center : end ? Justify.FlexEnd : Justify.FlexStart);
  }

  add(child: Box): void {
    this.children.push(child);
    const { fill, at } = child.node.set;
    if (fill) child.fillParent(fill === '1' ? '0' : fill);
    else if (at || this.arrangement === 'box') child.pin(at ?? '0,0');
    this.yoga.insertChild(child.sheet ?? child.yoga, this.yoga.getChildCount());
  }

  /**
   * Decides which side each child keeps to: behind a child that takes all spare room, the far one; in centred columns,
   * the middle.
   */
  settleSides(): void {
    const { between, mid, flow, end, center } = this.node.set;
    if (flow) return;
    const standing = this.children.filter(({ node: { set } }) => !set.fill && !set.at);
    if (this.arrangement === 'col' && mid) for (const child of standing) child.side = 'middle';
    if (this.arrangement !== 'row' || !standing.length) return;
    const spare = standing.findIndex(({ node }) => node.set.grow);
    if (spare >= 0) for (const child of standing.slice(spare + 1)) child.side = 'far';
    else if (end || (between && standing.length > 1)) standing.at(-1)!.side = 'far';
    else if (center && standing.length === 1) standing[0]!.side = 'middle';
  }

  /** Lays the tree out in one more size and notes where everything lies, from the component's corner. */
  layout(width: number, height: number): void {
    this.yoga.setWidth(width);
    this.yoga.setHeight(height);
    this.yoga.calculateLayout(width, height);
    this.frames.push([0, 0, width, height]);
    this.note(0, 0);
  }

  private note(x: number, y: number): void {
    for (const child of this.children) {
      const left = x + (child.sheet?.getComputedLeft() ?? 0) + child.yoga.getComputedLeft();
      const top = y + (child.sheet?.getComputedTop() ?? 0) + child.yoga.getComputedTop();
      child.frames.push([left, top, child.yoga.getComputedWidth(), child.yoga.getComputedHeight()]);
      child.note(left, top);
    }
  }

  private fillParent(distances: string): void {
    this.yoga.setPositionType(PositionType.Absolute);
    for (const [i, distance] of sides(distances).entries()) this.yoga.setPosition(SIDES[i]!, distance);
  }

  /** `40` from the near side, `-40` from the far one, `c` the middle, `c-20` off it. */
  private pin(place: string): void {
    const sheet = Yoga.Node.create();
    sheet.setPositionType(PositionType.Absolute);
    sheet.setFlexDirection(FlexDirection.Row);
    for (const side of SIDES) sheet.setPosition(side, 0);
    const [x = '0', y = '0'] = place.split(',');
    sheet.setJustifyContent(JUSTIFY[this.keepFrom(x, Edge.Left, Edge.Right)]!);
    sheet.setAlignItems(ALIGN[this.keepFrom(y, Edge.Top, Edge.Bottom)]!);
    sheet.insertChild(this.yoga, 0);
    this.sheet = sheet;
  }

  private keepFrom(text: string, near: Edge, far: Edge): 0 | 1 | 2 {
    const middle = text[0] === 'c';
    const fromFar = text[0] === '-';
    const distance = Number((middle ? text.slice(1) : text.replace('-', '')) || 0);
    const side = fromFar || (middle && distance < 0) ? far : near;
    this.yoga.setMargin(side, Math.abs(middle ? distance * 2 : distance));
    return middle ? 1 : fromFar ? 2 : 0;
  }
}
