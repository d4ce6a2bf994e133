/** The form in which meshes and moves are committed; the build unpacks them for the page. */
import { brotliCompressSync, brotliDecompressSync, constants } from 'node:zlib';

export const pack = (data: Uint8Array): Uint8Array =>
  brotliCompressSync(data, {
    params: { [constants.BROTLI_PARAM_QUALITY]: 11, [constants.BROTLI_PARAM_SIZE_HINT]: data.length },
  });

export const unpack = (file: Uint8Array): Uint8Array => new Uint8Array(brotliDecompressSync(file));
