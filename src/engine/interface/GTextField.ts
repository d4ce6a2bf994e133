import type { Listener } from '../stage/EventDispatcher';
import { Glyphs } from '../stage/Glyphs';
import { greyColor } from '../stage/GreyTwins';
import { TextView } from '../stage/TextView';
import { layoutText, type TextLayout, type TextStyle } from '../stage/textLayout';
import { GObject, type PartEvent } from './GObject';
import { theme } from './theme';

/** `{name=sample}` in a text is a template variable. */
const VARIABLE = /\{(\w+)=([^}]*)\}/g;
/** A text too long for its box shrinks, but not below this share of its size. */
const SMALLEST = 0.4;

/** The colour of texts that were given none. */
export const INK = '#eff3ff';

export class GTextField extends GObject {
  override touchable = false;
  style: TextStyle = { font: 'ruizi', size: 22, color: INK, align: 'left' };
  autoSize: 'none' | 'both' | 'height' = 'both';
  wrap = false;
  /** The kind of ground the text stands on, which decides how dark inks are shown. */
  surface = '';
  layout?: TextLayout;
  protected raw = '';
  private readonly letters = this.display.addChild(new TextView());
  private variables?: Record<string, string>;
  private epoch = Glyphs.epoch;
  private across: 'top' | 'middle' | 'bottom' = 'middle';

  /**
   * Texts from panels that contain variables. Texts of players are never filled in, even if they look like variables.
   */
  static readonly templates = new Set<string>();
  static learn(properties: object): void {
    for (const name in properties) {
      const text = (properties as Record<string, unknown>)[name];
      if (typeof text === 'string' && text.includes('{') && text.match(VARIABLE)) GTextField.templates.add(text);
    }
  }

  /** Texts only take touches when somebody listens. */
  override on(type: PartEvent, caller: unknown, listener: Listener, args?: unknown[]): this {
    if (type === 'click') this.touchable = true;
    return super.on(type, caller, listener, args);
  }

  get text(): string {
    return this.raw;
  }
  set text(value: string | number | null | undefined) {
    const text = String(value ?? '');
    if (text === this.raw && this.layout) return;
    this.raw = text;
    this.render();
  }

  setVar(name: string, value: string | number): this {
    this.variables = { ...this.variables, [name]: String(value) };
    this.render();
    return this;
  }

  get color(): string {
    return this.style.color;
  }
  set color(value: string) {
    this.restyle({ color: value });
  }
  get fontSize(): number {
    return this.style.size;
  }
  set fontSize(value: number) {
    this.restyle({ size: value });
  }
  /** A font's name, or the package address of one of the number fonts. */
  get font(): string {
    return this.style.font;
  }
  set font(value: string) {
    this.restyle(theme.fontStyle?.(value) ?? { font: value || 'ruizi' });
  }
  get stroke(): number {
    return this.style.stroke ?? 0;
  }
  set stroke(value: number) {
    this.restyle({ stroke: value });
  }
  get strokeColor(): string {
    return this.style.strokeColor ?? '';
  }
  set strokeColor(value: string) {
    this.restyle({ strokeColor: value });
  }
  get leading(): number {
    return this.style.leading ?? 0;
  }
  set leading(value: number) {
    this.restyle({ leading: value });
  }
  get align(): TextStyle['align'] {
    return this.style.align;
  }
  set align(value: TextStyle['align']) {
    this.restyle({ align: value });
  }
  get valign(): 'top' | 'middle' | 'bottom' {
    return this.across;
  }
  set valign(value: 'top' | 'middle' | 'bottom') {
    this.across = value;
    this.fit();
  }
  get textWidth(): number {
    return this.layout?.width ?? 0;
  }
  get textHeight(): number {
    return this.layout?.height ?? 0;
  }

  /** Sets the style before the first text, without drawing. */
  setup(style: Partial<TextStyle>): void {
    this.style = { ...this.style, ...style };
  }

  restyle(changes: Partial<TextStyle>): void {
    const style = this.style as unknown as Record<string, unknown>;
    if (Object.entries(changes).every(([name, value]) => style[name] === value)) return;
    this.setup(changes);
    if (this.layout) this.render();
  }

  /** What is shown for the text: variables filled in. */
  protected get shownText(): string {
    if (!this.raw.includes('{') || !GTextField.templates.has(this.raw)) return this.raw;
    return this.raw.replace(VARIABLE, (_, name: string, sample: string) => this.variables?.[name] ?? sample);
  }
  protected get shownColor(): string {
    return this.inkOf(this.style);
  }
  protected inkOf({ color, stroke }: TextStyle): string {
    const ink = theme.surfaceInks[this.surface]?.[color.toLowerCase()] ?? color;
    // letters with an outline stand on keys, which are as dark when they are grey
    return this.isGrey ? greyColor(ink, stroke ? 1 : undefined) : ink;
  }
  /** Grey letters have neither a gradient nor a coloured outline. */
  protected shownStyle(style: TextStyle): TextStyle {
    if (!this.isGrey) return style;
    return { ...style, fx: undefined, strokeColor: style.strokeColor && greyColor(style.strokeColor) };
  }

  protected layOut(): TextLayout {
    return layoutText(this.shownText, this.style, this.wrap ? this.width : undefined);
  }
  render(): void {
    const { style } = this;
    const layout = this.layOut();
    this.layout = layout;
    for (const line of layout.lines) {
      const free = layout.width - line.width;
      line.x = style.align === 'center' ? free / 2 : style.align === 'right' ? free : 0;
    }
    this.letters.draw(layout, this.shownStyle(style), this.shownColor);
    if (this.autoSize === 'both') this.setSize(layout.width, layout.height);
    else if (this.autoSize === 'height') this.setSize(this.width, layout.height);
    this.fit();
  }

  /** Draws the text again if its glyphs are out of date. */
  refreshGlyphs(): void {
    if (this.epoch === Glyphs.epoch) return;
    this.epoch = Glyphs.epoch;
    if (this.layout) this.render();
  }
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered) this.refreshGlyphs();
  }

  protected override showGrey(): void {
    if (this.layout) this.render();
  }

  protected override onResize(grownX: number): void {
    if (this.wrap && grownX && this.layout && this.autoSize !== 'both') this.render();
    else this.fit();
  }

  /** Puts the drawn text into its box. A single line too long for it is squeezed, never cut. */
  protected fit(): void {
    const layout = this.layout;
    if (!layout) return;
    const squeeze =
      this.autoSize === 'none' && layout.width ? Math.max(SMALLEST, Math.min(1, this.width / layout.width)) : 1;
    const freeX = this.width - layout.width * squeeze;
    const freeY = this.height - layout.height * squeeze;
    const { align } = this.style;
    this.letters.scale.set(squeeze);
    this.letters.x = align === 'center' ? freeX / 2 : align === 'right' ? freeX : 0;
    this.letters.y = this.across === 'top' ? 0 : this.across === 'middle' ? freeY / 2 : freeY;
  }
}
