import { popBlock, pushBlock } from './blocks';
import type { Identity, Identity12 } from './Identity';
import { Point, Point3 } from './Point';
import { Pool } from './Pool';
import { creators, type Message, type Pair } from './records';
import { decodeText, encodeText, textSize } from './text';
import { readI8, readId, readId12, readU8, writeI8, writeId, writeId12, writeU8 } from './values';

/** Reads or writes one value of the buffer that it is called on, by the coders of the value's parts. */
// biome-ignore lint/suspicious/noExplicitAny: each code has its own value and parts
export type Coder = (this: ByteBuffer, ...args: any[]) => any;

type Source = number | ArrayBuffer | ArrayBufferView<ArrayBuffer>;

const NO_BYTES = new Uint8Array(0);
const NO_VIEW = new DataView(NO_BYTES.buffer);

/**
 * The one byte container of the session. Each value code has a reader `g…` and a writer `s…`, both at `pos`.
 * A reader that finds too few bytes fails and leaves `pos` where it began.
 */
export class ByteBuffer {
  static readonly LITTLE_ENDIAN = 'LittleEndian';
  static readonly BIG_ENDIAN = 'BigEndian';
  static readonly Pool = new Pool<[data?: Source, offset?: number, length?: number], ByteBuffer>(ByteBuffer, 100);
  static readonly PopArrayBuffer = popBlock;
  static readonly PushArrayBuffer = pushBlock;

  pos = 0;
  /** The number of valid bytes: readers never pass it, writers extend it. */
  length = 0;
  /** The size asked for at set-up, to which `clear` returns. */
  length0 = 0;
  /** Memory of somebody else that is only read; empty when the buffer owns its memory. */
  _ref: ArrayBuffer | undefined = undefined;
  /** The storage as numbers, for straight-line code; replaced when the buffer grows. */
  view = NO_VIEW;
  private bytes = NO_BYTES;
  private little = true;

  static getStringBytes(text: string, list: number[]): number[] {
    const bytes = new Uint8Array(textSize(text));
    encodeText(text, bytes, 0);
    for (const byte of bytes) list.push(byte);
    return list;
  }

  reInit(data: Source = 128, offset = 0, length = 0): void {
    this.little = true;
    this.pos = 0;
    if (typeof data === 'number') {
      this.own(popBlock(data));
      this.length = 0;
      this.length0 = data;
      return;
    }
    if (data instanceof ArrayBuffer) {
      this.bytes = new Uint8Array(data, offset, length || data.byteLength - offset);
    } else if (ArrayBuffer.isView(data)) {
      this.bytes = new Uint8Array(data.buffer, data.byteOffset, data.byteLength);
    } else {
      throw new Error(
        (data as unknown) instanceof ByteBuffer
          ? 'Not implement constructor(ByteBuffer)'
          : 'Invalid constructor arguments',
      );
    }
    this._ref = this.bytes.buffer;
    this.view = new DataView(this._ref, this.bytes.byteOffset, this.bytes.length);
    this.length = this.length0 = this.bytes.length;
  }

  reUninit(): void {
    if (!this._ref) pushBlock(this.bytes.buffer);
    this._ref = undefined;
    this.bytes = NO_BYTES;
    this.view = NO_VIEW;
    this.pos = this.length = this.length0 = 0;
  }

  clear(): void {
    this.pos = this.length = 0;
    if (!this._ref && this.bytes.length > this.length0) {
      pushBlock(this.bytes.buffer);
      this.own(popBlock(this.length0));
    }
  }

  get endian(): string {
    return this.little ? ByteBuffer.LITTLE_ENDIAN : ByteBuffer.BIG_ENDIAN;
  }

  set endian(order: string) {
    this.little = order === ByteBuffer.LITTLE_ENDIAN;
  }

  get buffer(): ArrayBuffer {
    return this.bytes.buffer;
  }

  get byteOffset(): number {
    return this.bytes.byteOffset;
  }

  get byteLength(): number {
    return this.length;
  }

  get bufferView(): Uint8Array<ArrayBuffer> {
    return this.bytes.subarray(0, this.length);
  }

  get avaliable(): number {
    return this.length - this.pos;
  }

  /** A copy of what lies before `pos`. */
  toArrayBuffer(): ArrayBuffer {
    return this.bytes.slice(0, this.pos).buffer;
  }

  toArrayBufferView(): Uint8Array<ArrayBuffer> {
    return this.bytes.subarray(0, this.pos);
  }

  toString(start = this.pos, end = this.length): string {
    return decodeText(this.view, start, end, this.length);
  }

  /** Makes room for `size` valid bytes. */
  ensureWrite(size: number): void {
    if (size > this.bytes.length) this.grow(size);
    if (size > this.length) this.length = size;
  }

  /** Passes over `size` bytes to be read, and returns where they begin. */
  take(size: number): number {
    const start = this.pos;
    if (start + size > this.length) throw new RangeError('Out of range');
    this.pos = start + size;
    return start;
  }

  /** Passes over `size` bytes to be written, and returns where they begin. May replace `bytes` and `view`. */
  claim(size: number): number {
    const start = this.pos;
    if (start > this.length) throw new RangeError('Out of range');
    const end = start + size;
    if (end > this.length) this.ensureWrite(end);
    this.pos = end;
    return start;
  }

  // Simple codes

  gB(): boolean {
    return this.bytes[this.take(1)] !== 0;
  }

  sB(value: boolean): void {
    const start = this.claim(1);
    this.bytes[start] = value ? 1 : 0;
  }

  gI1(): number {
    return this.view.getInt8(this.take(1));
  }

  sI1(value: number): void {
    const start = this.claim(1);
    this.view.setInt8(start, value);
  }

  gU1(): number {
    return this.bytes[this.take(1)];
  }

  sU1(value: number): void {
    const start = this.claim(1);
    this.view.setUint8(start, value);
  }

  gI2(): number {
    return this.view.getInt16(this.take(2), this.little);
  }

  sI2(value: number): void {
    const start = this.claim(2);
    this.view.setInt16(start, value, this.little);
  }

  gU2(): number {
    return this.view.getUint16(this.take(2), this.little);
  }

  sU2(value: number): void {
    const start = this.claim(2);
    this.view.setUint16(start, value, this.little);
  }

  gI4(): number {
    return this.view.getInt32(this.take(4), this.little);
  }

  sI4(value: number): void {
    const start = this.claim(4);
    this.view.setInt32(start, value, this.little);
  }

  gU4(): number {
    return this.view.getUint32(this.take(4), this.little);
  }

  sU4(value: number): void {
    const start = this.claim(4);
    this.view.setUint32(start, value, this.little);
  }

  gF(): number {
    return this.view.getFloat32(this.take(4), this.little);
  }

  sF(value: number): void {
    const start = this.claim(4);
    this.view.setFloat32(start, value, this.little);
  }

  gD(): number {
    return this.view.getFloat64(this.take(8), this.little);
  }

  sD(value: number): void {
    const start = this.claim(8);
    this.view.setFloat64(start, value, this.little);
  }

  gU8(): number {
    return readU8(this.view, this.take(8), this.little);
  }

  sU8(value: number): void {
    const start = this.claim(8);
    writeU8(this.view, start, value, this.little);
  }

  gI8(): number {
    return readI8(this.view, this.take(8), this.little);
  }

  sI8(value: number): void {
    const start = this.claim(8);
    writeI8(this.view, start, value, this.little);
  }

  /** Milliseconds since 1970. */
  gDT(): number {
    return this.gI8();
  }

  sDT(value: number): void {
    this.sI8(value);
  }

  /** Counts and lengths: one byte below 255, else five. */
  gV4(): number {
    const start = this.take(1);
    const first = this.bytes[start];
    if (first < 0xff) return first;
    this.pos = start;
    return this.view.getUint32(this.take(5) + 1, this.little);
  }

  sV4(value: number): void {
    if (value < 0xff) {
      const start = this.claim(1);
      this.bytes[start] = value;
    } else {
      const start = this.claim(5);
      this.bytes[start] = 0xff;
      this.view.setUint32(start + 1, value, this.little);
    }
  }

  gS(): string {
    return this.gSB(this.gV4());
  }

  sS(text: string): void {
    const start = this.pos;
    // normally there is room for the longest encoding, so the exact size needn't be counted
    if (start + 5 + text.length * 3 > this.bytes.length || start > this.length) {
      const size = textSize(text);
      this.claim(size < 0xff ? 1 + size : 5 + size);
    }
    const short = start + 1;
    let end = encodeText(text, this.bytes, short);
    const size = end - short;
    if (size < 0xff) {
      this.bytes[start] = size;
    } else {
      this.bytes.copyWithin(start + 5, short, end);
      this.bytes[start] = 0xff;
      this.view.setUint32(short, size, this.little);
      end += 4;
    }
    this.pos = end;
    if (end > this.length) this.length = end;
  }

  gId(): Identity {
    return readId(this.view, this.take(8), this.little);
  }

  sId(value: Identity): void {
    const start = this.claim(8);
    writeId(this.view, start, value, this.little);
  }

  gId12(): Identity12 {
    return readId12(this.view, this.take(12), this.little);
  }

  sId12(value: Identity12): void {
    const start = this.claim(12);
    writeId12(this.view, start, value, this.little);
  }

  gPt(): Point {
    const start = this.take(8);
    return new Point(this.view.getInt32(start, this.little), this.view.getInt32(start + 4, this.little));
  }

  sPt(value: Point): void {
    this.sI4(value.x);
    this.sI4(value.y);
  }

  gPt3(): Point3 {
    const start = this.take(12);
    return new Point3(
      this.view.getInt32(start, this.little),
      this.view.getInt32(start + 4, this.little),
      this.view.getInt32(start + 8, this.little),
    );
  }

  sPt3(value: Point3): void {
    this.sI4(value.x);
    this.sI4(value.y);
    this.sI4(value.z);
  }

  /** Any record: its id, then its body. */
  gIM(): Message | null {
    const id = this.gI4();
    if (id === 0) return null;
    const record = creators.get(id)?.();
    if (!record) throw new Error(`No record ${id}`);
    record.__read(this);
    return record;
  }

  sIM(value: Message | null): void {
    this.sI4(value ? value.__id() : 0);
    value?.__write(this);
  }

  // Composites by their parts' coders, for types that are only known at run time. Generated records have their own code.

  gStru(read: Coder): unknown {
    return read.call(this);
  }

  sStru(value: Message): void {
    value.__write(this);
  }

  gPair(first: Coder, second: Coder): Pair<unknown, unknown> {
    return { first: first.call(this), second: second.call(this) };
  }

  sPair(value: Pair<unknown, unknown>, first: Coder, second: Coder): void {
    first.call(this, value.first);
    second.call(this, value.second);
  }

  gArr(item: Coder, ...parts: Coder[]): unknown[] {
    const list: unknown[] = [];
    for (let left = this.gCount(1); left > 0; left--) list.push(item.apply(this, parts));
    return list;
  }

  sArr(values: unknown[], item: Coder, ...parts: Coder[]): void {
    this.sV4(values.length);
    for (const value of values) item.call(this, value, ...parts);
  }

  /** Keys become texts: an identity its sign. */
  gMap(key: Coder, value: Coder, ...parts: Coder[]): Record<string, unknown> {
    const map: Record<string, unknown> = {};
    for (let left = this.gCount(2); left > 0; left--) map[`${key.call(this)}`] = value.apply(this, parts);
    return map;
  }

  sMap(values: Record<string, unknown>, key: Coder, value: Coder, ...parts: Coder[]): void {
    const entries = Object.entries(values);
    this.sV4(entries.length);
    for (const [name, each] of entries) {
      key.call(this, name);
      value.call(this, each, ...parts);
    }
  }

  /**
   * The count of a list or map whose entries take at least `least` bytes each. A count that the data cannot
   * hold fails here, before anything is made for it.
   */
  gCount(least: number): number {
    const count = this.gV4();
    if (count * least > this.length - this.pos) throw new RangeError('Out of range');
    return count;
  }

  // Raw bytes

  gSB(size: number): string {
    const start = this.take(size);
    return decodeText(this.view, start, start + size, this.length);
  }

  sSB(bytes: Uint8Array): void {
    this.sV4(bytes.length);
    this.sView(bytes);
  }

  gBuf(size: number): ArrayBuffer {
    const start = this.take(size);
    return this.bytes.slice(start, start + size).buffer;
  }

  sBuf(block: ArrayBuffer, offset = 0, length = block.byteLength - offset): void {
    if (offset + length > block.byteLength) throw new RangeError('Out of range');
    this.sView(new Uint8Array(block, offset, length));
  }

  gView(size: number): Uint8Array<ArrayBuffer> {
    const start = this.take(size);
    return this.bytes.subarray(start, start + size);
  }

  sView(bytes: ArrayLike<number>): void {
    const start = this.claim(bytes.length);
    this.bytes.set(bytes, start);
  }

  fill(byte: number, size: number): void {
    const start = this.claim(size);
    this.bytes.fill(byte, start, start + size);
  }

  /** Reserves `size` bytes for the caller to fill. */
  write(size: number): Uint8Array<ArrayBuffer> {
    const start = this.claim(size);
    return this.bytes.subarray(start, start + size);
  }

  private own(block: ArrayBuffer): void {
    this.bytes = new Uint8Array(block);
    this.view = new DataView(block);
  }

  private grow(size: number): void {
    if (this._ref) throw new Error('Not resizable buffer');
    const old = this.bytes;
    let capacity = old.length * 2 || 128;
    while (capacity < size) capacity *= 2;
    this.own(popBlock(capacity));
    this.bytes.set(old);
    pushBlock(old.buffer);
  }
}
