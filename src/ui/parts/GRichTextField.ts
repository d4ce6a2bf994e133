import { Graphics } from 'pixi.js';
import { GTextField, INK } from '#engine/interface/GTextField';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { TextView } from '#engine/stage/TextView';
import { CLOSING, getTextWidth, layoutText, splitPieces, type TextStyle } from '#engine/stage/textLayout';
import { GLoader } from './GLoader';
import { type Run, readMarkup } from './richMarkup';

/** Closing signs behind a link or a coloured word hang over the edge: no line begins with them. A row of them wraps. */
const HANGING = new RegExp(`^${CLOSING}+$`, 'u');

/** Of links in texts without a colour. */
const LINK_COLOR = '#2e6523';

/** A part of a line: some words of one run, or a picture. */
interface Fragment {
  x: number;
  width: number;
  run: Run;
  text: string;
  picture?: GLoader;
}
interface Line {
  fragments: Fragment[];
  width: number;
  height: number;
  /** It began for lack of room, not by a break in the text. */
  isWrapped?: boolean;
}

/** A text with colours, sizes, pictures and links. Pressing a link raises "link" with its target. */
export class GRichTextField extends GTextField {
  override touchable = true;
  /** Height and width of package pictures that don't name theirs; without it they are as high as a line. */
  clipSize?: number;
  private signs = Number.POSITIVE_INFINITY;
  private pictures: GLoader[] = [];
  private parts: (TextView | Graphics)[] = [];
  private links: { x: number; y: number; width: number; height: number; href: string }[] = [];

  constructor() {
    super();
    this.on('click', this, this.onPress);
  }

  /** Shows so many of its signs, each where the whole text has it: none jumps while they appear one by one. */
  write(signs: number): void {
    this.signs = signs;
    this.render();
  }

  override render(): void {
    this.clearParts();
    const lines = this.begun(this.layoutRuns(readMarkup(this.shownText)));
    const width = Math.max(0, ...lines.map((line) => line.width));
    const gap = this.style.leading ?? 0;
    const heightOf = (some: Line[]): number => some.reduce((sum, line) => sum + line.height + gap, -gap);
    // also of what finds no room: whoever measures a text may make some
    const height = heightOf(lines);
    this.layout = { lines: [], width, height, lineHeight: this.lineHeight };
    if (this.autoSize === 'both') this.setSize(width, height);
    else if (this.autoSize === 'height') this.setSize(this.width, height);
    const share = this.valign === 'top' || this.autoSize !== 'none' ? 0 : this.valign === 'middle' ? 0.5 : 1;
    const shown = this.cut(lines);
    const free = this.width - Math.max(0, ...shown.map((line) => line.width));
    const left = this.align === 'center' ? free / 2 : this.align === 'right' ? free : 0;
    let y = (this.height - heightOf(shown)) * share;
    for (const line of shown) {
      this.draw(line, left, y);
      y += line.height + gap;
    }
  }

  protected override fit(): void {
    // a field that grows with its text has no room to move in
    if (this.layout && this.autoSize === 'none') this.render();
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    for (const picture of this.pictures) picture.stageChanged(entered);
  }
  override dispose(): void {
    this.clearParts();
    super.dispose();
  }

  protected override hitLocal(x: number, y: number) {
    // only links take presses
    return this.linkAt(x, y) === undefined ? null : this;
  }

  private get lineHeight(): number {
    return layoutText('我', this.style).lineHeight;
  }

  private layoutRuns(runs: Run[]): Line[] {
    const room =
      this.autoSize === 'both' && !this.wrap ? Number.POSITIVE_INFINITY : this.width || Number.POSITIVE_INFINITY;
    const usual = this.lineHeight;
    let line: Line = { fragments: [], width: 0, height: usual };
    const lines = [line];
    const next = (): void => {
      line = { fragments: [], width: 0, height: usual };
      lines.push(line);
    };
    const add = (fragment: Omit<Fragment, 'x'>, height: number): void => {
      const hangs = HANGING.test(fragment.text) && line.width <= room;
      if (line.width + fragment.width > room && line.fragments.length && !hangs) {
        next();
        line.isWrapped = true;
      }
      line.fragments.push({ ...fragment, x: line.width });
      line.width += fragment.width;
      line.height = Math.max(line.height, height);
    };
    for (const [i, run] of runs.entries()) {
      if (run.kind === 'break') next();
      else if (run.kind === 'picture') {
        const picture = this.createImgLoader(run, usual);
        add({ run, text: '', width: picture.width, picture }, Math.max(usual, run.height ?? picture.height));
      } else {
        const style = this.styleOf(run);
        const height = Math.round(style.size * 1.25);
        const isEnd = (runs[i + 1]?.kind ?? 'break') === 'break';
        for (const piece of splitPieces(run.text, style, room, isEnd)) {
          const last = line.fragments.at(-1);
          const width = getTextWidth(piece, style);
          if (last?.run === run && line.width + width <= room) {
            last.text += piece;
            last.width += width;
            line.width += width;
          } else add({ run, text: piece, width }, height);
        }
      }
    }
    return lines;
  }

  private begun(lines: Line[]): Line[] {
    let left = this.signs;
    return lines.filter(({ fragments }) => {
      const isBegun = left > 0;
      for (const fragment of fragments) {
        fragment.text = fragment.text.slice(0, Math.max(0, left));
        left -= fragment.text.length;
      }
      return isBegun;
    });
  }

  /** A text ends where it would wrap beyond a box of fixed height. Its own breaks don't end it. */
  private cut(lines: Line[]): Line[] {
    if (this.autoSize !== 'none') return lines;
    // the last line may lack the room below its letters
    let top = (this.fontSize - this.lineHeight) / 2;
    const end = lines.findIndex(({ height, isWrapped }) => {
      const bottom = top + height;
      top = bottom + this.leading;
      return isWrapped && bottom > this.height;
    });
    if (end < 0) return lines;
    for (const { picture } of lines.slice(end).flatMap(({ fragments }) => fragments))
      if (picture) picture.visible = false;
    return lines.slice(0, end);
  }

  private styleOf(run: Run): TextStyle {
    if (run.kind !== 'text') return this.style;
    const color = run.color ?? (run.href !== undefined && this.color === INK && LINK_COLOR);
    return { ...this.style, ...(run.size && { size: run.size }), ...(color && { color, fx: undefined }) };
  }

  private createImgLoader({ url, width, height }: Run & { kind: 'picture' }, usual: number): GLoader {
    const picture = new GLoader();
    picture.autoSize = width === 0 || height === 0;
    const side = this.sideOf(url, usual);
    if (!picture.autoSize) picture.setSize(width ?? side, height ?? side);
    picture.fill = 'cover';
    picture.inheritGrey(this.isGrey);
    picture.url = url;
    this.pictures.push(picture);
    this.display.addChild(picture.display);
    if (this.onStage) picture.stageChanged(true);
    // a picture that is still loading may move what follows it
    if (picture.autoSize) picture.on('sizeChanged', this, this.render);
    return picture;
  }

  /** The height and width of a picture that doesn't name them. */
  protected sideOf(url: string, lineHeight: number): number {
    return (url.startsWith('ui://') && this.clipSize) || lineHeight;
  }

  private draw(line: Line, left: number, y: number): void {
    for (const { x, width, run, text, picture } of line.fragments) {
      if (picture) {
        picture.setXY(left + x, y + (line.height - picture.height) / 2);
        continue;
      }
      const style = this.styleOf(run);
      const color = this.inkOf(style);
      const letters = new TextView();
      const laid = layoutText(text, style);
      letters.draw(laid, this.shownStyle(style), color);
      letters.position.set(left + x, y + (line.height - laid.lineHeight) / 2);
      this.parts.push(this.display.addChild(letters));
      if (run.kind !== 'text' || run.href === undefined) continue;
      const underline = new Graphics().rect(left + x, letters.y + laid.lineHeight - 3, width, 1.5).fill(color);
      this.parts.push(this.display.addChild(underline));
      this.links.push({ x: left + x, y, width, height: line.height, href: run.href });
    }
  }

  private linkAt(x: number, y: number): string | undefined {
    return this.links.find((box) => x >= box.x && y >= box.y && x < box.x + box.width && y < box.y + box.height)?.href;
  }
  private onPress(event: PointerEvent2D): void {
    const { x, y } = this.globalToLocal(event.stageX, event.stageY);
    const href = this.linkAt(x, y);
    if (href !== undefined) this.event('link', href);
  }

  private clearParts(): void {
    for (const picture of this.pictures) picture.dispose();
    for (const part of this.parts) part.destroy({ children: true });
    this.pictures = [];
    this.parts = [];
    this.links = [];
  }
}
