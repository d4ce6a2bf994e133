/** A value of the data files: the kinds that a tag can name. */
export type DataValue = null | number | string | boolean | DataValue[] | { [name: string]: DataValue };

enum Tag {
  Null = 0,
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

const decoder = new TextDecoder();

/** Texts by their number: a table's are read from their places when first asked for. */
export type TextList = (index: number) => string;

/** Reads the plain bytes of a data file. Reading past the end throws; nothing is read twice by itself. */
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
  textAt(position: number): string {
    const back = this.pos;
    this.pos = position;
    const text = this.text();
    this.pos = back;
    return text;
  }

  value(texts: TextList): DataValue {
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
        for (let left = this.u16(); left > 0; left--) list.push(this.value(texts));
        return list;
      }
      case Tag.Range:
        this.pos += 6;
        return [];
      default:
        return null;
    }
  }

  private record(texts: TextList): { [name: string]: DataValue } {
    const record: { [name: string]: DataValue } = {};
    for (let left = this.u16(); left > 0; left--) {
      const name = texts(this.u16());
      record[name] = this.value(texts);
    }
    return record;
  }
}
