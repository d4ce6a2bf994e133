import type { ByteBuffer } from './ByteBuffer';

/** What a frame is, in the high half of its first byte. */
export enum FrameType {
  Call = 0x10,
  Reply = 0x20,
  Push = 0x30,
  Ping = 0xa0,
  Pong = 0xb0,
}

/** Marks bodies that are plain values and no record. */
export const PLAIN_BODY = 1;
const ELIDED = 0x01;
const TYPE = 0xf0;

/** Numbers the frames of one direction, so that lost or faked ones are noticed. */
export class Counter {
  private last = 0;

  next(): number {
    this.last = (this.last + 1) & 0xff;
    return this.last;
  }
}

/** Reads the head of a frame and checks its number. What follows may have been stored without its zeros. */
export function openFrame(data: ByteBuffer, counter: Counter): { type: FrameType; elided: boolean } {
  // counted even if the frame is cut short: otherwise the next one would count as wrong
  const number = counter.next();
  const option = data.gU1();
  if (data.gU1() !== number) throw new Error('Check recver error');
  return { type: option & TYPE, elided: (option & ELIDED) !== 0 };
}

/** Each flag byte stands for eight bytes: a set bit for a zero, a clear one for the next stored byte. */
export function expandZeros(stored: Uint8Array): Uint8Array<ArrayBuffer> {
  const out = new Uint8Array(stored.length * 8);
  let end = 0;
  for (let at = 0; at < stored.length; ) {
    const flags = stored[at++]!;
    for (let mask = 0x80; mask; mask >>= 1) {
      if (flags & mask) end++;
      else if (at < stored.length) out[end++] = stored[at++]!;
      else break;
    }
  }
  return out.slice(0, end);
}

export function writeCall(out: ByteBuffer, counter: Counter, method: number, callback: number, args: ByteBuffer): void {
  out.sU1(FrameType.Call);
  out.sU1(counter.next());
  out.sU4(method);
  out.sU4(callback);
  out.sI4(PLAIN_BODY);
  out.sView(args.bufferView.subarray(0, args.length));
}

export function writePing(out: ByteBuffer, counter: Counter): void {
  out.sU1(FrameType.Ping);
  out.sU1(counter.next());
}
