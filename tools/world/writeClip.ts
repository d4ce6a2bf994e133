/*
 * Packs an animation clip into bytes: a version mark, a table of texts, then a body that names
 * each text by its number in the table. The body is written first into a writer of its own,
 * because the table is complete only when all events and nodes have been visited. The order of the
 * writes is the format itself.
 */
import type { AnimationEvent } from '#engine/world/animation/AnimationClip';
import type { KeyframeType } from '#engine/world/animation/KeyframeNode';
import { ByteWriter } from './ByteWriter';

export interface ClipNode {
  type: KeyframeType;
  ownerPath: string[];
  propertyOwner?: string;
  properties?: string[];
  /** Milliseconds. */
  times: Uint16Array;
  /** Numbers one after another; turns as whole numbers up to 32767. */
  values: Float32Array | Int16Array;
}
export interface ClipSource {
  name: string;
  seconds: number;
  frameRate: number;
  loop: boolean;
  events: AnimationEvent[];
  nodes: ClipNode[];
}

export function writeClip(clip: ClipSource): Uint8Array {
  const texts = new Map<string, number>();
  const body = new ByteWriter();
  const text = (value: string): void => {
    // A new text takes the next number, from 0. A Map keeps the order of insertion, so the table
    // written at the end matches these numbers.
    if (!texts.has(value)) texts.set(value, texts.size);
    body.uint16(texts.get(value)!);
  };
  text(clip.name);
  body.float32(clip.seconds).uint16(clip.frameRate).uint8(Number(clip.loop)).uint16(clip.events.length);
  for (const { time, eventName } of clip.events) {
    body.float32(time);
    text(eventName);
  }
  body.uint16(clip.nodes.length);
  for (const { type, ownerPath, propertyOwner = '', properties = [], times, values } of clip.nodes) {
    body.uint8(type).uint8(ownerPath.length);
    ownerPath.forEach(text);
    text(propertyOwner);
    body.uint8(properties.length);
    properties.forEach(text);
    // Only the times are counted. Values must therefore fit them: the 33 keys of `spin` need 132
    // numbers, four for each turn.
    body.uint16(times.length).bytes(times).bytes(values);
  }
  const out = new ByteWriter().string('CLIP:04').uint16(texts.size);
  for (const entry of texts.keys()) out.string(entry);
  return out.bytes(body.finish()).finish();
}
