/** Writes numbers and texts one after another, as `Byte` reads them. */
export class ByteWriter {
  private readonly parts: Uint8Array[] = [];

  uint8(value: number): this {
    return this.bytes(Uint8Array.of(value));
  }
  uint16(value: number): this {
    // `Uint16Array` would silently wrap 65536 to 0.
    if (value > 0xffff) throw new RangeError(`${value} doesn't fit into two bytes`);
    return this.bytes(new Uint8Array(Uint16Array.of(value).buffer));
  }
  int32(value: number): this {
    return this.bytes(new Uint8Array(Int32Array.of(value).buffer));
  }
  float32(value: number): this {
    return this.bytes(new Uint8Array(Float32Array.of(value).buffer));
  }
  string(text: string): this {
    // The length counts UTF-8 bytes, not characters: "é" is announced as 2. Longer texts than
    // 65535 bytes throw in `uint16` before anything is added.
    const bytes = new TextEncoder().encode(text);
    return this.uint16(bytes.length).bytes(bytes);
  }
  bytes(data: ArrayBufferView): this {
    // Takes just the part of the buffer that the view covers, and copies it, so that later changes
    // to the caller's array don't reach the output.
    this.parts.push(new Uint8Array(data.buffer, data.byteOffset, data.byteLength).slice());
    return this;
  }
  finish(): Uint8Array {
    return new Uint8Array(Buffer.concat(this.parts));
  }
}
