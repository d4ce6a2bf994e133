/*
 * Builds complete frames as byte arrays: a type byte and the counter's next number, then a body
 * that depends on the kind of frame. The exported functions only supply that body, and `frame`
 * handles the buffer.
 */
import { ByteBuffer } from './ByteBuffer';
import { type Counter, FrameType, PLAIN_BODY } from './frames';
import type { Message } from './records';

/** Frames as servers write them. */
function frame(counter: Counter, type: FrameType, fill: (out: ByteBuffer) => void): Uint8Array {
  const out = ByteBuffer.Pool.pop(1024);
  out.sU1(type);
  out.sU1(counter.next());
  fill(out);
  // `slice` copies the bytes, so the frame stays intact when the pooled buffer is used again.
  const bytes = out.bufferView.slice(0, out.length);
  ByteBuffer.Pool.push(out);
  return bytes;
}

export const replyFrame = (counter: Counter, callback: number, results: (out: ByteBuffer) => void): Uint8Array =>
  frame(counter, FrameType.Reply, (out) => {
    out.sU4(callback);
    // This is the place where `refusalFrame` puts its code; 0 marks success.
    out.sU4(0);
    out.sI4(PLAIN_BODY);
    results(out);
  });

export const refusalFrame = (counter: Counter, callback: number, code: number, text: string): Uint8Array =>
  frame(counter, FrameType.Reply, (out) => {
    out.sU4(callback);
    out.sU4(code);
    out.sI4(PLAIN_BODY);
    out.sView(new TextEncoder().encode(text));
  });

export const pushFrame = (counter: Counter, command: number, record: Message): Uint8Array =>
  frame(counter, FrameType.Push, (out) => {
    out.sU4(command);
    // The id goes ahead of the body, since `__write` receives only the buffer.
    out.sI4(record.__id());
    record.__write(out);
  });

export const pongFrame = (counter: Counter, now: number): Uint8Array =>
  frame(counter, FrameType.Pong, (out) => out.sI8(now));
