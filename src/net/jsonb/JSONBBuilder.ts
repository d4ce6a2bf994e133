/*
 * Turns JSON-like values into tagged bytes, appended to a pooled buffer. `setValue` picks a writer
 * by type and calls itself for what arrays and objects contain. Numbers and strings, like keys,
 * first ask their reference function for an index, and are written out only if it gives none. A
 * builder taken from the pool is ready for one document; the bytes have to be fetched before it is
 * pushed back, since that gives up its buffer.
 */
import { ByteBuffer } from '#net/ByteBuffer';
import { Pool } from '#net/Pool';
import { encodeText, textSize } from '#net/text';
import { EJSONBType, MOST_REFS, SHORT_REFS } from './jsonbTags';

/** The number that stands for a key or value both sides know; nothing for all others. */
export type RefFunc<T> = (value: T) => number | null | undefined;
export type BaseValue = number | string | boolean;

/** Objects of such a type travel as their columns' values alone. */
export interface WrapperType {
  __wrapper_id: number;
  /**
   * The order of the columns is the order on the wire, so both sides need the same list.
   */
  __wrapper_columns: string[];
}

const SHORT_TEXT = 32;
const SHORT_ARRAY = 16;

/** Writes binary JSON, in the shortest form that each value has. */
export class JSONBBuilder {
  static readonly Pool = new Pool<[hint: number, keys?: RefFunc<string>, values?: RefFunc<BaseValue>], JSONBBuilder>(
    JSONBBuilder,
    10,
  );
  private out!: ByteBuffer;
  private keys?: RefFunc<string>;
  private values?: RefFunc<BaseValue>;

  reInit(hint: number, keys?: RefFunc<string>, values?: RefFunc<BaseValue>): void {
    if (!hint) throw new Error(`Invalid hint size '${hint}'`);
    this.out = ByteBuffer.Pool.pop(hint);
    this.keys = keys;
    this.values = values;
  }
  reUninit(): void {
    // A buffer obtained through `getBuffer` must not be used after this, as the pool may hand it
    // to someone else.
    ByteBuffer.Pool.push(this.out);
    this.keys = this.values = undefined;
  }

  getBuffer(): ByteBuffer {
    return this.out;
  }
  getRefKeyFunc(): RefFunc<string> | undefined {
    return this.keys;
  }
  setRefKeyFunc(keys?: RefFunc<string>): void {
    this.keys = keys;
  }
  getRefValFunc(): RefFunc<BaseValue> | undefined {
    return this.values;
  }
  setRefValFunc(values?: RefFunc<BaseValue>): void {
    this.values = values;
  }
  toArrayBuffer(): ArrayBuffer {
    return this.out.toArrayBuffer();
  }

  setNull(): void {
    this.out.sU1(EJSONBType.Base_Null);
  }
  setBool(value: boolean): void {
    this.out.sU1(value ? EJSONBType.Base_True : EJSONBType.Base_False);
  }
  setNumber(value: number): void {
    if (this.setRef(this.values?.(value))) return;
    const { out } = this;
    // The size alone selects the form, so the limits in `GetNumberSize` are part of the format.
    const size = JSONBBuilder.GetNumberSize(value);
    if (size === 1) out.sU1(EJSONBType.Int_4 | value);
    else if (size === 2) {
      // The tag holds the low four bits and the signed rest follows: -1 becomes `4F FF`, 2047
      // becomes `4F 7F`.
      out.sU1(EJSONBType.Int_12 | (value & 15));
      out.sI1(value >> 4);
    } else if (size === 3) {
      out.sU1(EJSONBType.Int_20 | (value & 15));
      out.sI2(value >> 4);
    } else if (size === 5) {
      out.sU1(EJSONBType.Base_Int);
      out.sI4(value);
    } else {
      out.sU1(EJSONBType.Base_Num);
      out.sD(value);
    }
  }
  setString(text: string): void {
    if (!this.setRef(this.values?.(text))) this.setText(text);
  }
  setKey(text: string): void {
    if (!this.setRef(this.keys?.(text))) this.setText(text);
  }
  setBin(block: ArrayBuffer): void {
    this.out.sU1(EJSONBType.Base_Bin);
    this.out.sSB(new Uint8Array(block));
  }

  beginObject(): void {
    this.out.sU1(EJSONBType.Base_Obj);
  }
  endObject(): void {
    this.out.sU1(EJSONBType.Base_End);
  }
  /** The elements follow. */
  setArray(count: number): void {
    if (count < SHORT_ARRAY) this.beginShortArray(count);
    else {
      this.out.sU1(EJSONBType.Base_Arr);
      this.out.sV4(count);
    }
  }
  /**
   * The count shares a byte with the tag, so callers must keep it below 16.
   */
  beginShortArray(count: number): void {
    this.out.sU1(EJSONBType.ShortArray | count);
  }

  /**
   * An `undefined` item or property throws here; it is not left out as `JSON.stringify` would do.
   */
  setValue(value: unknown): void {
    if (value === null) this.setNull();
    else if (typeof value === 'number') this.setNumber(value);
    else if (typeof value === 'string') this.setString(value);
    else if (typeof value === 'boolean') this.setBool(value);
    else if (typeof value !== 'object') throw new Error(`Unexpected JSONB type ${typeof value}`);
    else if (value instanceof ArrayBuffer) this.setBin(value);
    else if (Array.isArray(value)) {
      // Arrays have no end mark; the count written first tells the reader where they stop.
      this.setArray(value.length);
      for (const item of value) this.setValue(item);
    } else this.setObject(value as Record<string, unknown>);
  }
  private setObject(value: Record<string, unknown>): void {
    // Objects without a prototype have no constructor, hence the fallback. A plain record with a
    // key named `constructor` stays plain unless that value carries a wrapper id.
    const { __wrapper_id: id, __wrapper_columns: columns } = (value.constructor ?? {}) as Partial<WrapperType>;
    if (id === undefined) {
      this.beginObject();
      for (const [key, item] of Object.entries(value)) {
        this.setKey(key);
        this.setValue(item);
      }
    } else {
      // The negated form also turns away NaN, which would pass a test for `id < 0 || id > 255`.
      if (!(id >= 0 && id <= 255)) throw new Error(`Unexpected object wrapper id [0, 0xff] '${id}'`);
      this.out.sU1(EJSONBType.Base_ObjWrapper);
      this.out.sU1(id);
      for (const column of columns!) this.setValue(value[column]);
    }
    this.endObject();
  }

  private setRef(index: number | null | undefined): boolean {
    // Index 0 is a valid reference, so only null and undefined mean that there is none.
    if (index === null || index === undefined) return false;
    if (index >= MOST_REFS) throw new Error('Invalid refference index! limit to [0, 4096).');
    if (index < SHORT_REFS) this.out.sU1(EJSONBType.Ref_0 | index);
    else {
      // Four bits in the tag and eight in the next byte make twelve, enough for indices up to
      // 4095.
      this.out.sU1(EJSONBType.LongRef | (index & 15));
      this.out.sU1(index >> 4);
    }
    return true;
  }
  private setText(text: string): void {
    // Counted in encoded bytes, not characters; up to 31 fit into the tag itself.
    const size = textSize(text);
    if (size < SHORT_TEXT) {
      this.out.sU1(EJSONBType.ShortStr_0 | size);
      encodeText(text, this.out.write(size), 0);
    } else {
      this.out.sU1(EJSONBType.Base_Str);
      this.out.sS(text);
    }
  }

  /** Bytes that a value takes without references. */
  static GetNumberSize(value: number): number {
    if (!Number.isInteger(value)) return 9;
    if (value >= 0 && value < 16) return 1;
    if (value >= -2048 && value < 2048) return 2;
    if (value >= -524288 && value < 524288) return 3;
    // `value | 0` wraps to 32 bits, so 2 ** 31 comes out negative, differs, and is stored as a
    // nine-byte double.
    return value === (value | 0) ? 5 : 9;
  }
  static GetBoolSize(): number {
    return 1;
  }
  static GetStringSize(text: string): number {
    const size = textSize(text);
    // Tag and length add to the text: 31 bytes take 32, 32 take 34, and 255 take 261.
    return size + (size < SHORT_TEXT ? 1 : size < 0xff ? 2 : 6);
  }
  static GetKeySize(text: string): number {
    return JSONBBuilder.GetStringSize(text);
  }
}
