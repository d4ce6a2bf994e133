import { Byte } from '#engine/world/Byte';
import type { AnimationClip } from './AnimationClip';
import { KEY_NUMBERS, KeyframeNode, KeyframeType } from './KeyframeNode';

const EXTENDED = 'NxLani';

/**
 * Reads clip files. An extended clip wraps an ordinary one and adds curves of single numbers, a frame rate and
 * whether the clip repeats.
 */
export class AnimationClipParser04 {
  static parse(clip: AnimationClip, reader: Byte): void {
    const start = reader.pos;
    if (startsWith(reader, EXTENDED)) {
      const inner = new Byte(reader.readBytes(reader.readInt32()).buffer);
      inner.readString();
      AnimationClipParser04.parseBody(clip, inner);
      AnimationClipParser04.nxParse(clip, reader);
    } else {
      reader.pos = start;
      AnimationClipParser04.parseBody(clip, reader);
    }
  }

  /** Texts stand once in a table at the start; times are milliseconds and turns are whole numbers, for small files. */
  static parseBody(clip: AnimationClip, reader: Byte): void {
    const texts = Array.from({ length: reader.readUint16() }, () => reader.readString());
    const text = (): string => texts[reader.readUint16()]!;
    clip.name = text();
    clip._duration = reader.readFloat32();
    clip._frameRate = reader.readInt16();
    clip.islooping = reader.readUint8() === 1;
    for (let count = reader.readUint16(); count > 0; count--) {
      clip._animationEvents.push({ time: reader.readFloat32(), eventName: text() });
    }
    for (let count = reader.readUint16(); count > 0; count--) {
      const type: KeyframeType = reader.readUint8();
      const path = Array.from({ length: reader.readUint8() }, text);
      const owner = text();
      const properties = Array.from({ length: reader.readUint8() }, text);
      const keys = reader.readUint16();
      const times = Float32Array.from(new Uint16Array(reader.readBytes(keys * 2).buffer), (ms) => ms / 1000);
      clip._nodes.push(new KeyframeNode(type, path, owner, properties, times, readValues(reader, type, keys)));
    }
  }

  static nxParse(clip: AnimationClip, reader: Byte): void {
    clip._frameRate = reader.readInt16();
    reader.readFloat32(); // the wrapped clip's own length counts
    clip.islooping = reader.readUint8() === 1;
    for (let count = reader.readUint16(); count > 0; count--) {
      const type: KeyframeType = reader.readUint8();
      const property = reader.readString();
      const path = Array.from({ length: reader.readInt16() }, () => reader.readString());
      const owner = reader.readString();
      const keys = new Float32Array(reader.readBytes(reader.readUint16() * 16).buffer);
      const times = keys.filter((_, i) => i % 4 === 0);
      const values = keys.filter((_, i) => i % 4 !== 0);
      clip._nodes.push(new KeyframeNode(type, path, owner, [property], times, values));
    }
  }
}

/** Tells the two formats apart: an ordinary clip starts with a number that could be a text's length. */
const startsWith = (reader: Byte, text: string): boolean =>
  reader.readUint16() === text.length && reader.readText(text.length) === text;

function readValues(reader: Byte, type: KeyframeType, keys: number): Float32Array {
  const count = keys * KEY_NUMBERS[type];
  if (type !== KeyframeType.Rotation) return new Float32Array(reader.readBytes(count * 4).buffer);
  const values = Float32Array.from(new Int16Array(reader.readBytes(count * 2).buffer), (value) => value / 32767);
  for (let i = 0; i < count; i += 4) {
    // rounded numbers are no longer of length one
    const length = Math.hypot(values[i]!, values[i + 1]!, values[i + 2]!, values[i + 3]!);
    for (let k = 0; k < 4; k++) values[i + k]! /= length;
  }
  return values;
}
