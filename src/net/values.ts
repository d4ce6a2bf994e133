import { Identity, Identity12 } from './Identity';

/** The value codes of more than one number, read and written in place at the index `at`. */

const HALF = 0x80000000; // 2^31
const WORD = 0x100000000; // 2^32

/** Zigzag: the lowest bit is the sign, so that small numbers of either sign have a high word of 0. */
export function readI8(view: DataView, at: number, little = true): number {
  const low = view.getUint32(little ? at : at + 4, little);
  const size = view.getUint32(little ? at + 4 : at, little) * HALF + (low >>> 1);
  return low & 1 ? -size - 1 : size;
}

export function writeI8(view: DataView, at: number, value: number, little = true): void {
  const size = value < 0 ? -value - 1 : value;
  const high = Math.floor(size / HALF);
  view.setUint32(little ? at : at + 4, ((size - high * HALF) << 1) | (value < 0 ? 1 : 0), little);
  view.setUint32(little ? at + 4 : at, high, little);
}

export function readU8(view: DataView, at: number, little = true): number {
  return view.getUint32(little ? at + 4 : at, little) * WORD + view.getUint32(little ? at : at + 4, little);
}

export function writeU8(view: DataView, at: number, value: number, little = true): void {
  view.setUint32(little ? at : at + 4, value, little);
  view.setUint32(little ? at + 4 : at, Math.floor(value / WORD), little);
}

/** An identity is one number in the buffer's byte order, with `type` as its lowest byte. */
export function readId(view: DataView, at: number, little = true): Identity {
  return little
    ? new Identity(view.getUint8(at), view.getUint8(at + 1), view.getUint16(at + 2, true), view.getInt32(at + 4, true))
    : new Identity(view.getUint8(at + 7), view.getUint8(at + 6), view.getUint16(at + 4), view.getInt32(at));
}

export function writeId(view: DataView, at: number, value: Identity | Identity12, little = true): void {
  view.setUint8(little ? at : at + 7, value.type);
  view.setUint8(little ? at + 1 : at + 6, value.proxy);
  view.setUint16(little ? at + 2 : at + 4, value.server, little);
  view.setInt32(little ? at + 4 : at, value.id, little);
}

export function readId12(view: DataView, at: number, little = true): Identity12 {
  const { type, proxy, server, id } = readId(view, little ? at : at + 4, little);
  return new Identity12(type, proxy, server, id, view.getInt32(little ? at + 8 : at, little));
}

export function writeId12(view: DataView, at: number, value: Identity12, little = true): void {
  writeId(view, little ? at : at + 4, value, little);
  view.setInt32(little ? at + 8 : at, value.tag, little);
}
