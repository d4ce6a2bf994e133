/** Advance widths in em, written by the build, so that text lays out alike with and without a canvas. */
export interface FontMetrics {
  /** Width of every ideographic sign. */
  cjk: number;
  /** Widths of the signs from the blank to the tilde. */
  ascii: number[];
  other?: Record<string, number>;
}

export const fonts: Record<string, FontMetrics> = { ruizi: { cjk: 1, ascii: [] } };

export interface TextStyle {
  font: string;
  size: number;
  color: string;
  stroke?: number;
  strokeColor?: string;
  /** Distance of a soft shadow beneath the text. */
  drop?: number;
  leading?: number;
  spacing?: number;
  align?: 'left' | 'center' | 'right';
  underline?: boolean;
  /** Name of a gradient of the theme. */
  fx?: string;
}

export interface TextLine {
  text: string;
  x: number;
  width: number;
}

export interface TextLayout {
  lines: TextLine[];
  width: number;
  height: number;
  lineHeight: number;
}

const widthIn = (metrics: FontMetrics, code: number): number =>
  code < 127 ? (metrics.ascii[code - 32] ?? 0.55) : (metrics.other?.[code] ?? metrics.cjk);

export const charWidth = (font: string, char: string): number =>
  widthIn(fonts[font] ?? fonts.ruizi!, char.codePointAt(0)!);

export function getTextWidth(
  text: string,
  { font, size, spacing = 0 }: Pick<TextStyle, 'font' | 'size' | 'spacing'>,
): number {
  const metrics = fonts[font] ?? fonts.ruizi!;
  let width = 0;
  for (let at = 0; at < text.length; at++) {
    const code = text.codePointAt(at)!;
    // characters beyond the first plane take two units
    if (code > 0xffff) at++;
    width += widthIn(metrics, code) * size + spacing;
  }
  return width;
}

/** A latin word or number, or one other sign with the closing punctuation behind it. */
const PIECE = /[\x21-\x7e]+|[\s\S][，。、！？；：）】》”’]*/gu;

/** Splits a text into pieces that stay together; a piece wider than a line is broken into characters. */
export function splitPieces(text: string, style: TextStyle, maxWidth: number): string[] {
  const pieces = text.match(PIECE) ?? [];
  return pieces.flatMap((piece) => (getTextWidth(piece, style) <= maxWidth ? [piece] : [...piece]));
}

/** Lines break between pieces. */
function breakLines(text: string, style: TextStyle, maxWidth: number): TextLine[] {
  const lines: TextLine[] = [];
  let line: TextLine = { text: '', x: 0, width: 0 };
  for (const piece of splitPieces(text, style, maxWidth)) {
    const width = getTextWidth(piece, style);
    if (line.text && line.width + width > maxWidth) {
      lines.push(line);
      line = { text: '', x: 0, width: 0 };
    }
    line.text += piece;
    line.width += width;
  }
  return [...lines, line];
}

export function layoutText(text: string, style: TextStyle, maxWidth = Number.POSITIVE_INFINITY): TextLayout {
  const lines: TextLine[] = [];
  let widest = 0;
  for (const paragraph of text.split('\n')) {
    const width = getTextWidth(paragraph, style);
    // most texts are one short line
    if (width <= maxWidth) lines.push({ text: paragraph, x: 0, width });
    else lines.push(...breakLines(paragraph, style, maxWidth));
  }
  for (const { width } of lines) widest = Math.max(widest, width);
  const lineHeight = Math.round(style.size * 1.25);
  const height = lines.length * lineHeight + (lines.length - 1) * (style.leading ?? 0);
  return { lines, lineHeight, width: widest, height };
}
