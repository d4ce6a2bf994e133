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

export function charWidth(font: string, char: string): number {
  const metrics = fonts[font] ?? fonts.ruizi!;
  const code = char.codePointAt(0)!;
  return code < 127 ? (metrics.ascii[code - 32] ?? 0.55) : (metrics.other?.[code] ?? metrics.cjk);
}

export function textWidth(text: string, style: Pick<TextStyle, 'font' | 'size' | 'spacing'>): number {
  let width = 0;
  for (const char of text) width += charWidth(style.font, char) * style.size + (style.spacing ?? 0);
  return width;
}

/** A latin word or number, or one other sign with the closing punctuation behind it. */
const PIECE = /[\x21-\x7e]+|[\s\S][，。、！？；：）】》”’]*/gu;

/** What must stay together in a line; pieces wider than a line fall apart into signs. */
export function splitPieces(text: string, style: TextStyle, maxWidth: number): string[] {
  const pieces = text.match(PIECE) ?? [];
  return pieces.flatMap((piece) => (textWidth(piece, style) <= maxWidth ? [piece] : [...piece]));
}

/** Lines break between pieces. */
export function layoutText(text: string, style: TextStyle, maxWidth = Number.POSITIVE_INFINITY): TextLayout {
  const lines: TextLine[] = [];
  let line = '';
  let width = 0;
  const endLine = (): void => {
    lines.push({ text: line, x: 0, width });
    line = '';
    width = 0;
  };
  const add = (piece: string, pieceWidth: number): void => {
    if (line && width + pieceWidth > maxWidth) endLine();
    line += piece;
    width += pieceWidth;
  };
  for (const paragraph of text.split('\n')) {
    for (const piece of splitPieces(paragraph, style, maxWidth)) add(piece, textWidth(piece, style));
    endLine();
  }
  const lineHeight = Math.round(style.size * 1.25);
  return {
    lines,
    lineHeight,
    width: Math.max(...lines.map((each) => each.width)),
    height: lines.length * lineHeight + (lines.length - 1) * (style.leading ?? 0),
  };
}
