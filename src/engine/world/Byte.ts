const texts = new TextDecoder();

/** Reads numbers and texts one after another; low bytes come first. */
export class Byte {
  pos = 0;
  private readonly view: DataView;

  constructor(readonly buffer: ArrayBuffer) {
    this.view = new DataView(buffer);
  }

  readUint8(): number {
    return this.view.getUint8(this.skip(1));
  }
  readInt16(): number {
    return this.view.getInt16(this.skip(2), true);
  }
  readUint16(): number {
    return this.view.getUint16(this.skip(2), true);
  }
  readInt32(): number {
    return this.view.getInt32(this.skip(4), true);
  }
  readUint32(): number {
    return this.view.getUint32(this.skip(4), true);
  }
  readFloat32(): number {
    return this.view.getFloat32(this.skip(4), true);
  }
  /** A text behind its length in bytes. */
  readString(): string {
    return this.readText(this.readUint16());
  }
  readText(length: number): string {
    return texts.decode(this.readBytes(length));
  }
  /** A copy: it starts where a typed array may start. */
  readBytes(length: number): Uint8Array<ArrayBuffer> {
    const start = this.skip(length);
    if (this.pos > this.buffer.byteLength) throw new RangeError('the file ends too early');
    return new Uint8Array(this.buffer.slice(start, this.pos));
  }

  private skip(bytes: number): number {
    this.pos += bytes;
    return this.pos - bytes;
  }
}
