/*
 * Packs nested values into one growing little-endian buffer, each as a tag byte followed by its
 * content. Strings inside a value are not written in place: they become indexes into a Texts list,
 * which the caller passes to each call of value and writes out separately. Those indexes only make
 * sense beside that same list.
 */
import type { Cell } from './schema';

const INTEGER = 1;
const TEXT = 4;
const FALSE = 8;
const TRUE = 16;
const RECORD = 100;
const LIST = 110;
const MOST = 0xffff;

const encoder = new TextEncoder();

/** Writes the plain bytes of a data file. */
export class DataWriter {
  private bytes = new Uint8Array(1 << 16);
  private view = new DataView(this.bytes.buffer);
  /**
   * Next free byte, and so also the place where whatever is written next will begin.
   */
  pos = 0;

  result(): Uint8Array {
    return this.bytes.slice(0, this.pos);
  }
  u8(value: number): void {
    this.room(1);
    this.view.setUint8(this.pos++, value);
  }
  u16(value: number): void {
    // setUint16 would keep only the low 16 bits, so a count of 65536 would silently be written as
    // 0.
    if (value > MOST) throw new RangeError(`${value} does not fit its place`);
    this.room(2);
    this.view.setUint16(this.pos, value, true);
    this.pos += 2;
  }
  u32(value: number): void {
    this.room(4);
    this.view.setUint32(this.pos, value, true);
    this.pos += 4;
  }
  /**
   * Overwrites four bytes already written and leaves pos alone: write a 0 with u32 first, then
   * fill it in once the place is known.
   */
  u32At(place: number, value: number): void {
    this.view.setUint32(place, value, true);
  }
  text(text: string): void {
    const bytes = encoder.encode(text);
    this.u16(bytes.length);
    this.room(bytes.length);
    this.bytes.set(bytes, this.pos);
    this.pos += bytes.length;
  }

  /** Fractions and large numbers have no tag of their own and travel as texts. */
  value(value: Cell, texts: Texts): void {
    if (value === null || value === undefined) this.u8(0);
    else if (typeof value === 'boolean') this.u8(value ? TRUE : FALSE);
    else if (typeof value === 'number' && (value | 0) === value) {
      this.u8(INTEGER);
      // Keeps the 32 bits of a negative number: -1 is written as 4294967295, so a reader must take
      // it as signed.
      this.u32(value >>> 0);
    } else if (typeof value !== 'object') {
      this.u8(TEXT);
      this.u16(texts.indexOf(String(value)));
    } else if (Array.isArray(value)) {
      this.u8(LIST);
      this.u16(value.length);
      for (const each of value) this.value(each, texts);
    } else {
      const entries = Object.entries(value);
      this.u8(RECORD);
      this.u16(entries.length);
      for (const [name, each] of entries) {
        this.u16(texts.indexOf(name));
        this.value(each, texts);
      }
    }
  }

  private room(more: number): void {
    if (this.pos + more <= this.bytes.length) return;
    const grown = new Uint8Array(Math.max(this.bytes.length * 2, this.pos + more));
    grown.set(this.bytes);
    this.bytes = grown;
    // The old view still points to the old buffer; numbers written through it would be lost.
    this.view = new DataView(grown.buffer);
  }
}

/** The texts of a table or file, each once. */
export class Texts {
  readonly list: string[] = [];
  private readonly known = new Map<string, number>();

  indexOf(text: string): number {
    const known = this.known.get(text);
    if (known !== undefined) return known;
    this.known.set(text, this.list.length);
    return this.list.push(text) - 1;
  }
}
