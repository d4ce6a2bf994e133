/** Small red pictures in the compressed formats of old phones. */

const RED = [0xcc, 0x33, 0x33, 0, 0, 0, 0, 0];
const red = (blocks: number): number[] => Array.from({ length: blocks }, () => RED).flat();
const bytes = (...numbers: number[]): Uint8Array => new Uint8Array(Uint32Array.from(numbers).buffer);

/** Eight by eight pixels, and the first of the smaller copies. */
export function ktx(): Uint8Array {
  const name = [0xab, 0x4b, 0x54, 0x58, 0x20, 0x31, 0x31, 0xbb, 0x0d, 0x0a, 0x1a, 0x0a];
  const header = bytes(0x04030201, 0, 1, 0, 0x8d64, 0x1907, 8, 8, 0, 0, 1, 2, 0);
  return Uint8Array.of(...name, ...header, ...bytes(32), ...red(4), ...bytes(8), ...red(1));
}

/** Eight by eight pixels in one of the format's numbered encodings. */
export function pvr(format: number): Uint8Array {
  return Uint8Array.of(...bytes(0x03525650, 0, format, 0, 0, 0, 8, 8, 1, 1, 1, 1, 0), ...red(4));
}
