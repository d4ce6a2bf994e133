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

/** What is drawn with the sign before it: accents, colours of emojis, joiners with the emoji behind them. */
const ADDED = String.raw`(?:\u200d\p{ExtPict}|[\p{M}\p{Cf}\p{EMod}])*`;
/** One sign for a reader; a flag is written with two letters. */
const SIGN = String.raw`(?:\p{RI}{2}|[^])${ADDED}`;
const SIGNS = new RegExp(SIGN, 'gu');
/** Most texts consist of signs that are one character each. */
export const SIMPLE = /^[\0-\u02ff\u2010-\u2027\u3000-\u3029\u3040-\ua4cf\uac00-\ud7a3\uff00-\uffef]*$/;

/** A text by what readers take for single signs. */
export const signsOf = (text: string): ArrayLike<string> & Iterable<string> =>
  SIMPLE.test(text) ? text : (text.match(SIGNS) ?? []);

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
  const signs = signsOf(text);
  for (let at = 0; at < signs.length; at++) width += widthIn(metrics, signs[at]!.codePointAt(0)!) * size + spacing;
  return width;
}

/** No line begins with these. Many texts have them in their narrow forms. */
export const CLOSING = String.raw`[，。、！？；：）】》”’,.!?;:)\]]`;
/** A latin word or number. A bracket behind it belongs to what it opens. */
const WORD = String.raw`(?:(?![(\[][^\x21-\x7e])[\x21-\x7e]${ADDED})+`;
/** A word, or one other sign, with the quotes and brackets before it and the punctuation behind it. */
const PIECE = new RegExp(String.raw`[（【《“‘(\[]*(?:${WORD}|${SIGN})${CLOSING}*`, 'gu');

/** Words and numbers may have a line to themselves. */
const LATIN = /^[\x21-\x7e]/;

/**
 * Splits a text into pieces that stay together; a piece wider than a line is broken into characters. Where the text
 * ends, its last sign has one before it, so that it never stands alone on a line.
 */
export function splitPieces(text: string, style: TextStyle, maxWidth: number, isEnd = true): string[] {
  const pieces: string[] = text.match(PIECE) ?? [];
  const isWide = (piece: string): boolean => getTextWidth(piece, style) > maxWidth;
  const ending = pieces.slice(-2).join('');
  if (isEnd && pieces.length > 1 && !LATIN.test(pieces.at(-1)!) && !isWide(ending)) pieces.splice(-2, 2, ending);
  return pieces.flatMap((piece) => (isWide(piece) ? [...signsOf(piece)] : [piece]));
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
