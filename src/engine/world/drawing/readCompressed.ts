/** A picture in a form that graphics cards draw from directly. */
export interface CompressedPicture {
  kind: 'etc1' | 'pvrtc' | 'pvrtcAlpha';
  width: number;
  height: number;
  /** The picture, and copies of half its size each. */
  levels: Uint8Array[];
}

const KTX = [0xab, 0x4b, 0x54, 0x58, 0x20, 0x31, 0x31, 0xbb, 0x0d, 0x0a, 0x1a, 0x0a];
const KTX_HEADER = 64;
const ETC1 = 0x8d64;
const PVR = 0x03525650;
const PVR_HEADER = 52;
/** Formats by the number that the file gives them. */
const PVR_KINDS: Readonly<Record<number, CompressedPicture['kind']>> = { 2: 'pvrtc', 3: 'pvrtcAlpha', 6: 'etc1' };

/** Reads the two containers in which such pictures come, .ktx and .pvr. */
export function readCompressed(file: ArrayBuffer): CompressedPicture {
  const view = new DataView(file);
  if (KTX.every((byte, i) => view.getUint8(i) === byte)) return readKtx(file, view);
  if (view.getUint32(0, true) === PVR) return readPvr(file, view);
  throw new Error('not a compressed picture');
}

function readKtx(file: ArrayBuffer, view: DataView): CompressedPicture {
  const at = (offset: number): number => view.getUint32(offset, true);
  if (at(28) !== ETC1) throw new Error(`the picture format ${at(28)} is unknown`);
  const levels: Uint8Array[] = [];
  let next = KTX_HEADER + at(60);
  for (let count = Math.max(1, at(56)); count > 0; count--) {
    const length = at(next);
    levels.push(new Uint8Array(file, next + 4, length));
    next += 4 + Math.ceil(length / 4) * 4;
  }
  return { kind: 'etc1', width: at(36), height: at(40), levels };
}

function readPvr(file: ArrayBuffer, view: DataView): CompressedPicture {
  const at = (offset: number): number => view.getUint32(offset, true);
  const kind = PVR_KINDS[at(8)];
  if (!kind) throw new Error(`the picture format ${at(8)} is unknown`);
  const [height, width] = [at(24), at(28)];
  // four bits a pixel, in blocks of four by four; PVRTC keeps at least two by two of them
  const least = kind === 'etc1' ? 4 : 8;
  const levels: Uint8Array[] = [];
  let next = PVR_HEADER + at(48);
  for (let i = 0; i < Math.max(1, at(44)); i++) {
    const blocks = [width, height].map((size) => Math.ceil(Math.max(least, size >> i) / 4));
    levels.push(new Uint8Array(file, next, blocks[0]! * blocks[1]! * 8));
    next += levels[i]!.length;
  }
  return { kind, width, height, levels };
}
