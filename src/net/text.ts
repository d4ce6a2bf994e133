/**
 * Texts on the wire: every UTF-16 unit is encoded by itself, so a character beyond the basic plane takes six
 * bytes. Reading takes the usual four as well, drops NULs and never rejects anything.
 */

/** From these lengths on the browser's own coders are faster, for reading and for writing. */
const LONG = 96;
const LONG_WRITTEN = 400;
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });
const encoder = new TextEncoder();

/** The lowest and the highest bit of each of four bytes. */
const LOWEST = 0x01010101;
const HIGHEST = 0x80808080;

/** Whether a word holds only ASCII and no NUL. Four bytes are tested at once, and read only once. */
const plain = (word: number) => ((word | (word - LOWEST)) & HIGHEST) === 0;

/** Decodes the bytes from `start` to `end`; what lies beyond `limit` is no data. */
export function decodeText(data: DataView<ArrayBuffer>, start: number, end: number, limit: number): string {
  if (end - start >= LONG) {
    const text = decoder.decode(new Uint8Array(data.buffer, data.byteOffset + start, end - start));
    // The two codings differ only where the platform's shows a NUL or a replacement character.
    return text.includes('\0') || text.includes('\uFFFD') ? decodeUnits(data, start, end, limit) : text;
  }
  let text = '';
  let i = start;
  for (; i + 15 < end; i += 16) {
    const a = data.getInt32(i, true),
      b = data.getInt32(i + 4, true);
    const c = data.getInt32(i + 8, true),
      d = data.getInt32(i + 12, true);
    if (!(plain(a) && plain(b) && plain(c) && plain(d))) return text + decodeUnits(data, i, end, limit);
    text += String.fromCharCode(
      a & 127,
      (a >> 8) & 127,
      (a >> 16) & 127,
      a >> 24,
      b & 127,
      (b >> 8) & 127,
      (b >> 16) & 127,
      b >> 24,
      c & 127,
      (c >> 8) & 127,
      (c >> 16) & 127,
      c >> 24,
      d & 127,
      (d >> 8) & 127,
      (d >> 16) & 127,
      d >> 24,
    );
  }
  if (i + 7 < end) {
    const a = data.getInt32(i, true),
      b = data.getInt32(i + 4, true);
    if (!(plain(a) && plain(b))) return text + decodeUnits(data, i, end, limit);
    text += String.fromCharCode(
      a & 127,
      (a >> 8) & 127,
      (a >> 16) & 127,
      a >> 24,
      b & 127,
      (b >> 8) & 127,
      (b >> 16) & 127,
      b >> 24,
    );
    i += 8;
  }
  if (i + 3 < end) {
    const a = data.getInt32(i, true);
    if (!plain(a)) return text + decodeUnits(data, i, end, limit);
    text += String.fromCharCode(a & 127, (a >> 8) & 127, (a >> 16) & 127, a >> 24);
    i += 4;
  }
  for (; i < end; i++) {
    const a = data.getInt8(i);
    if (a <= 0) return text + decodeUnits(data, i, end, limit);
    text += String.fromCharCode(a);
  }
  return text;
}

const low = (data: DataView, i: number, limit: number) => (i < limit ? data.getUint8(i) & 0x7f : 0);

/** Any text. A sequence cut by `end` borrows the bytes behind it; beyond `limit` they count as 0. */
function decodeUnits(data: DataView, i: number, end: number, limit: number): string {
  let text = '';
  let units: number[] = [];
  while (i < end) {
    const first = data.getUint8(i);
    if (first < 0x80) {
      if (first) units.push(first);
      i += 1;
    } else if (first < 0xe0) {
      units.push(((first & 0x3f) << 6) | low(data, i + 1, limit));
      i += 2;
    } else if (first < 0xf0) {
      units.push(((first & 0x1f) << 12) | (low(data, i + 1, limit) << 6) | low(data, i + 2, limit));
      i += 3;
    } else {
      const point =
        ((first & 0x0f) << 18) |
        (low(data, i + 1, limit) << 12) |
        (low(data, i + 2, limit) << 6) |
        low(data, i + 3, limit);
      if (point < 0x10000) units.push(point);
      else if (point > 0x10ffff) units.push(0xfffd);
      else units.push(0xd7c0 + (point >> 10), 0xdc00 | (point & 0x3ff));
      i += 4;
    }
    if (units.length > 4096) {
      // too many arguments would overflow the stack
      text += String.fromCharCode(...units);
      units = [];
    }
  }
  return text + String.fromCharCode(...units);
}

/** The number of bytes that a text takes. */
export function textSize(text: string): number {
  let size = text.length;
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    if (unit > 0x7f) size += unit > 0x7ff ? 2 : 1;
  }
  return size;
}

/** Writes a text's bytes at `i`, where there must be room for them, and returns the index after the last. */
export function encodeText(text: string, bytes: Uint8Array, i: number): number {
  const { length } = text;
  // Only ASCII fits as many bytes as it has units.
  if (length >= LONG_WRITTEN && encoder.encodeInto(text, bytes.subarray(i, i + length)).read === length)
    return i + length;
  let at = 0;
  // most texts are ASCII, which goes faster four at a time
  for (; at + 3 < length; at += 4) {
    const a = text.charCodeAt(at),
      b = text.charCodeAt(at + 1);
    const c = text.charCodeAt(at + 2),
      d = text.charCodeAt(at + 3);
    if ((a | b | c | d) > 0x7f) break;
    bytes[i] = a;
    bytes[i + 1] = b;
    bytes[i + 2] = c;
    bytes[i + 3] = d;
    i += 4;
  }
  for (; at < length; at++) {
    const unit = text.charCodeAt(at);
    if (unit < 0x80) {
      bytes[i++] = unit;
    } else if (unit < 0x800) {
      bytes[i++] = 0xc0 | (unit >> 6);
      bytes[i++] = 0x80 | (unit & 0x3f);
    } else {
      bytes[i++] = 0xe0 | (unit >> 12);
      bytes[i++] = 0x80 | ((unit >> 6) & 0x3f);
      bytes[i++] = 0x80 | (unit & 0x3f);
    }
  }
  return i;
}
