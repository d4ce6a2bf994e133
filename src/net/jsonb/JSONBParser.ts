/*
 * Decodes binary JSON by recursive descent over one shared `ByteBuffer`, whose position moves on
 * as values are read. The first byte of a value picks the branch: a reference, a short string, a
 * small number or list with data in the low bits, or a plain tag. Objects, lists and wrapped
 * objects call `parse` again for their parts, and `END` comes back as an ordinary return value
 * that closes them. Keys and values share this code and differ only in the table that references
 * are looked up in. `reInit` must run before any read, since it supplies the buffer.
 */
import { ByteBuffer } from '#net/ByteBuffer';
import { Pool } from '#net/Pool';
import type { BaseValue, WrapperType } from './JSONBBuilder';
import { EJSONBType } from './jsonbTags';

/** What `parse` returns where no value is left. */
export const END = Symbol('end');

/** Arrays may claim more elements than there are data, up to this number. */
const MOST_PLACES = 0xffff;

type Source = ArrayBuffer | Uint8Array<ArrayBuffer>;
type Wrappers = Record<number, WrapperType>;

/** Reads binary JSON in place: the memory must stay as it is until the parser goes back to its pool. */
export class JSONBParser {
  static readonly Pool = new Pool<
    [data: Source, keys?: string[], values?: BaseValue[], wrappers?: Wrappers],
    JSONBParser
  >(JSONBParser, 10);
  private data!: ByteBuffer;
  private keys?: string[];
  private values?: BaseValue[];
  private wrappers?: Wrappers;

  reInit(data: Source, keys?: string[], values?: BaseValue[], wrappers?: Wrappers): void {
    this.data = ByteBuffer.Pool.pop(data);
    this.keys = keys;
    this.values = values;
    this.wrappers = wrappers;
  }
  /**
   * The buffer goes back to its own pool here, so one obtained through `getBuffer` must not be
   * used afterwards.
   */
  reUninit(): void {
    ByteBuffer.Pool.push(this.data);
    this.keys = this.values = this.wrappers = undefined;
  }

  getBuffer(): ByteBuffer {
    return this.data;
  }
  getRefKeySet(): string[] | undefined {
    return this.keys;
  }
  setRefKeySet(keys?: string[]): void {
    this.keys = keys;
  }
  getRefValSet(): BaseValue[] | undefined {
    return this.values;
  }
  setRefValSet(values?: BaseValue[]): void {
    this.values = values;
  }
  getWrapperSet(): Wrappers | undefined {
    return this.wrappers;
  }

  /** One value, or `END`. */
  parse(): unknown {
    return this.read(this.values);
  }
  parseAll(): unknown[] {
    return this.parseAllTo([]);
  }
  parseAllTo(list: unknown[]): unknown[] {
    for (let value = this.parse(); value !== END; value = this.parse()) list.push(value);
    return list;
  }

  private read(refs: BaseValue[] | undefined): unknown {
    const { data } = this;
    // Running out of data ends open containers just as an end tag does, so values at the top level
    // need no closing tag.
    if (!data.avaliable) return END;
    const tag = data.gU1();
    const low = tag & 15;
    // The tests run from the highest tags down, so each needs only a lower bound. 0x85 is entry 5
    // of the table.
    if (tag >= EJSONBType.Ref_0) {
      if (!refs) throw new Error('No refference key set!');
      return refs[tag & 0x7f];
    }
    // Short strings span two high nibbles, 0x60 and 0x70, so five bits count here and not `low`:
    // 0x73 gives 19.
    if (tag >= EJSONBType.ShortStr_0) return data.gSB(tag & 0x1f);
    switch (tag & 0xf0) {
      case EJSONBType.LongRef: {
        if (!refs) throw new Error('No refference set!');
        // The tag holds the low four bits of the index: 0x12 followed by 0x08 is 8 * 16 + 2 = 130.
        return refs[data.gU1() * 16 + low];
      }
      case EJSONBType.ShortArray:
        return this.readArray(low);
      case EJSONBType.Int_4:
        return low;
      case EJSONBType.Int_12:
        // The sign sits in the high part and the low bits only add to it: -1 and 15 give -16 + 15
        // = -1.
        return data.gI1() * 16 + low;
      case EJSONBType.Int_20:
        return data.gI2() * 16 + low;
      default:
        return this.readBase(tag);
    }
  }
  private readBase(tag: EJSONBType): unknown {
    const { data } = this;
    switch (tag) {
      case EJSONBType.Base_Null:
        return null;
      case EJSONBType.Base_True:
        return true;
      case EJSONBType.Base_False:
        return false;
      case EJSONBType.Base_Obj:
        return this.readObject();
      case EJSONBType.Base_Arr:
        return this.readArray(data.gV4());
      case EJSONBType.Base_Bin:
        return data.gBuf(data.gV4());
      case EJSONBType.Base_Str:
        return data.gS();
      case EJSONBType.Base_Num:
        return data.gD();
      case EJSONBType.Base_Int:
        return data.gI4();
      case EJSONBType.Base_ObjWrapper:
        return this.readWrapped(data.gU1());
      default:
        // `Base_End` lands here, and so do the tags 0x0b to 0x0f.
        return END;
    }
  }

  private readObject(): object {
    const entries: [string, unknown][] = [];
    for (let key = this.read(this.keys); key !== END; key = this.read(this.keys)) {
      const value = this.parse();
      // A key whose value is missing is dropped, while the entries before it are kept.
      if (value === END) break;
      entries.push([key as string, value]);
    }
    // unlike an assignment, this treats `__proto__` as an ordinary key
    return Object.fromEntries(entries);
  }
  private readArray(count: number): unknown[] {
    if (count > MOST_PLACES && count > this.data.avaliable) throw new RangeError('Out of range');
    const list: unknown[] = [];
    while (list.length < count) {
      const value = this.parse();
      if (value === END) break;
      list.push(value);
    }
    // A list that ended early is stretched with empty slots: a count of 5 with two values read has
    // length 5.
    list.length = count;
    return list;
  }
  private readWrapped(id: number): unknown {
    const type = this.wrappers?.[id];
    // Without any wrapper table the bare values are returned; with one, an unknown id is an error.
    if (this.wrappers && !type) throw new Error(`No object wrapper ${id}`);
    const values = this.parseAll();
    return type ? Object.fromEntries(type.__wrapper_columns.map((column, i) => [column, values[i]])) : values;
  }
}
