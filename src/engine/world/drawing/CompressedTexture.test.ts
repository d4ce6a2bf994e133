/*
 * Checks how the drawing's size is read from a picture's address, and that unreadable files are
 * refused.
 */
import { expect, it } from 'vitest';
import { logicalSize } from './CompressedTexture';
import { readCompressed } from './readCompressed';

it.each([
  ['x.pvr?v=3&w=300&h=200', [300, 200]],
  ['x.pvr?&w=300&h=200', [300, 200]],
  ['x.pvr?w=300', undefined],
  ['x.pvr?v=3&w=300', undefined],
  ['x.pvr?v=3&w=wide&h=200', undefined],
  ['x.pvr', undefined],
])('%s tells how large its drawing is', (url, size) => {
  const frame = logicalSize(url);
  // Lets `undefined` through for addresses without a full size.
  expect(frame && [frame.width, frame.height]).toEqual(size);
});

it('files that are cut off or something else are refused', () => {
  // Thirteen words make a header of 52 bytes with no picture data behind it.
  const pvr = Uint32Array.of(0x03525650, 0, 3, 0, 0, 0, 8, 8, 1, 1, 1, 1, 0).buffer;
  expect(() => readCompressed(pvr)).toThrow(RangeError);
  expect(() => readCompressed(new TextEncoder().encode('<!doctype html><title>502</title>').buffer)).toThrow(
    'not a compressed picture',
  );
});
