/**
 * Walks through one file from front to back: each read moves a shared offset on, so values must be
 * asked for in the order in which they were written.
 */
type Typed = Uint8Array | Int16Array | Uint16Array | Float32Array;
type TypedClass<T extends Typed> = {
  new (buffer: ArrayBuffer, offset: number, length: number): T;
  BYTES_PER_ELEMENT: number;
};

/** Reads the art's own files: arrays behind their lengths, padded to four bytes. */
export class ArtReader {
  private at = 0;
  private readonly buffer: ArrayBuffer;

  constructor(file: Uint8Array) {
    // The copy makes the buffer start at the file's first byte; a Node `Buffer` can be a view into
    // a larger one.
    this.buffer = new Uint8Array(file).buffer;
  }

  number(): number {
    this.at += 4;
    return new DataView(this.buffer).getFloat32(this.at - 4, true);
  }
  array<T extends Typed>(type: TypedClass<T>): T {
    const length = this.number();
    const data = new type(this.buffer, this.at, length);
    // Five single bytes move the offset by eight. Typed arrays of wider elements throw at an
    // offset that isn't a multiple of their size.
    this.at += Math.ceil((length * type.BYTES_PER_ELEMENT) / 4) * 4;
    return data;
  }
  text(): string {
    return new TextDecoder().decode(this.array(Uint8Array));
  }
}
