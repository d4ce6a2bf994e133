/** A value of the data files: the kinds that a tag can name. */
export type DataValue = null | number | string | boolean | DataValue[] | { [name: string]: DataValue };

/** Numbers and their texts name the same key. */
export type KeyValue = number | string;

enum Tag {
  Integer = 1,
  IntegerToo = 2,
  Text = 4,
  False = 8,
  True = 16,
  Record = 100,
  ListToo = 105,
  List = 110,
  Range = 120,
}

/** Bytes of a list before its integers, and of each of them. */
const LIST_HEAD = 3;
const INTEGER_SIZE = 5;
const ZERO = 48;
/** Numbers with more digits may lose precision. */
const MOST_DIGITS = 9;

const decoder = new TextDecoder();

/** Texts by their number: a table's are read from their places when first asked for. */
export type TextList = (index: number) => string;

/** Reads the plain bytes of a data file. Throws when it would read past the end. */
export class DataReader {
  pos = 0;
  private readonly view: DataView;

  constructor(readonly bytes: Uint8Array) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }

  u8(): number {
    return this.view.getUint8(this.pos++);
  }
  u16(): number {
    this.pos += 2;
    return this.view.getUint16(this.pos - 2, true);
  }
  u32(): number {
    this.pos += 4;
    return this.view.getUint32(this.pos - 4, true);
  }
  u32At(place: number): number {
    return this.view.getUint32(place, true);
  }
  i32(): number {
    this.pos += 4;
    return this.view.getInt32(this.pos - 4, true);
  }
  text(): string {
    const length = this.u16();
    if (this.pos + length > this.bytes.length) throw new RangeError('a text ends behind its file');
    this.pos += length;
    return decoder.decode(this.bytes.subarray(this.pos - length, this.pos));
  }
  textAt(place: number): string {
    const back = this.pos;
    this.pos = place;
    const text = this.text();
    this.pos = back;
    return text;
  }

  /** The text at a place as a key. Most keys are ids: their digits are read without making a text of them. */
  keyAt(place: number): KeyValue {
    const { bytes } = this;
    const length = this.view.getUint16(place, true);
    const first = place + 2;
    if (length === 0 || length > MOST_DIGITS || (bytes[first] === ZERO && length > 1)) return toKey(this.textAt(place));
    let key = 0;
    for (let i = first; i < first + length; i++) {
      const digit = bytes[i]! - ZERO;
      if (!(digit >= 0 && digit <= 9)) return toKey(this.textAt(place));
      key = key * 10 + digit;
    }
    return key;
  }

  /** Begins a record and answers the count of its members. */
  openRecord(): number {
    if (this.u8() !== Tag.Record) throw new RangeError('no record where one should be');
    return this.u16();
  }
  /** Passes over a list of integers and answers where it stands. */
  skipIntegers(): number {
    const place = this.pos;
    this.pos += LIST_HEAD + INTEGER_SIZE * this.view.getUint16(place + 1, true);
    return place;
  }
  integersAt(place: number): number[] {
    this.pos = place + 1;
    return Array.from({ length: this.u16() }, () => {
      this.pos++;
      return this.i32();
    });
  }

  readStrList(): string[] {
    return Array.from({ length: this.u16() }, () => this.text());
  }
  /** The value that begins here. */
  readObject(texts: TextList): DataValue {
    switch (this.u8()) {
      case Tag.Integer:
      case Tag.IntegerToo:
        return this.i32();
      case Tag.Text:
        return texts(this.u16());
      case Tag.False:
        return false;
      case Tag.True:
        return true;
      case Tag.Record:
        return this.record(texts);
      case Tag.List:
      case Tag.ListToo: {
        const list: DataValue[] = [];
        for (let left = this.u16(); left > 0; left--) list.push(this.readObject(texts));
        return list;
      }
      case Tag.Range:
        return Object.assign([], { start: this.u32(), arrLen: this.u16() });
      default:
        return null;
    }
  }

  private record(texts: TextList): { [name: string]: DataValue } {
    const record: { [name: string]: DataValue } = {};
    for (let left = this.u16(); left > 0; left--) {
      const name = texts(this.u16());
      record[name] = this.readObject(texts);
    }
    return record;
  }
}

/** Only a number's own plain form is that number: 07 is a name. */
export function toKey(value: KeyValue): KeyValue {
  if (typeof value === 'number') return value;
  const number = Number(value);
  return value !== '' && String(number) === value ? number : value;
}
