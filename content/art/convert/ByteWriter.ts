type Typed = Int8Array | Uint8Array | Int16Array | Uint16Array | Float32Array;

/** Typed arrays, numbers and texts one behind the other: the form of all our binary files. */
export class ByteWriter {
  private readonly parts: Uint8Array[] = [];

  number(value: number): this {
    return this.bytes(new Uint8Array(Float32Array.of(value).buffer));
  }

  text(value: string): this {
    return this.array(new TextEncoder().encode(value));
  }

  /** Padded to four bytes, so that readers can use the data where it lies. */
  array(data: Typed): this {
    return this.number(data.length)
      .bytes(new Uint8Array(data.buffer, data.byteOffset, data.byteLength))
      .bytes(new Uint8Array(-data.byteLength & 3));
  }

  finish(): Uint8Array {
    return new Uint8Array(Buffer.concat(this.parts));
  }

  private bytes(data: Uint8Array): this {
    this.parts.push(data.slice());
    return this;
  }
}
