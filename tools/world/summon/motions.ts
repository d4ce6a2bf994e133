/** How things move in the films of a summoning. */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { V3 } from '../../../content/art/geo/solid';
import { type ClipNode, writeClip } from '../writeClip';

interface Moves {
  name: string;
  seconds: number;
  loop?: boolean;
  nodes: ClipNode[];
}
/**
 * Flattens the keys into one run of times and one of values, in the order given. Times become
 * whole milliseconds in 16 bits, so a key later than 65.535 seconds would wrap round to the start.
 * Rotation parts must lie between -1 and 1: 0.5 is stored as 16384.
 */
export const track = (
  type: KeyframeType,
  ownerPath: string[],
  keys: readonly [time: number, value: number[]][],
): ClipNode => {
  const values = keys.flatMap(([, value]) => value);
  return {
    type,
    ownerPath,
    times: Uint16Array.from(keys, ([time]) => Math.round(time * 1000)),
    values:
      type === KeyframeType.Rotation
        ? Int16Array.from(values, (value) => Math.round(value * 32767))
        : Float32Array.from(values),
  };
};
export const clip = ({ name, seconds, loop = false, nodes }: Moves): Uint8Array =>
  writeClip({ name, seconds, frameRate: 60, loop, events: [], nodes });
export const animator = (clipPath: string): Json => ({
  type: 'Animator',
  playOnWake: true,
  cullingMode: 0,
  layers: [{ name: 'Base Layer', weight: 1, states: [{ name: 'film', clipPath }] }],
});
/**
 * `more` is spread last, so a caller can replace the name, mesh path or materials as well as add
 * props such as `scale`.
 */
export const solid = (name: string, mesh: string, more: Record<string, Json> = {}): Json => ({
  type: 'MeshSprite3D',
  props: { name, meshPath: `summon/${mesh}.lm`, materials: [{ path: 'summon/solid.lmatdata' }], ...more },
});
/**
 * The angle is in radians, and `axis` must have length one, for `setFromAxisAngle` doesn't
 * normalise it.
 */
export const turned = (axis: V3, angle: number): Quaternion =>
  new Quaternion().setFromAxisAngle(new Vector3(...axis), angle);
/** Many keys along a smooth way. */
export const flow = (seconds: number, count: number, at: (time: number) => number[]): [number, number[]][] =>
  Array.from({ length: count + 1 }, (_, i) => [(i / count) * seconds, at((i / count) * seconds)]);
export const soft = (share: number): number => {
  // Without the clamp the curve would turn back after its end: a share of 1.5 would give 0 instead
  // of 1. So callers may pass times beyond the move, as `approach` does with `t / 2.5` up to 4
  // seconds.
  const t = Math.min(1, Math.max(0, share));
  return t * t * (3 - 2 * t);
};
/** The rings turn ever faster. */
export const spin = (name: string, seconds: number, turns: number): ClipNode =>
  track(
    KeyframeType.Rotation,
    [name],
    flow(seconds, 32, (t) => turned([0, 0, 1], turns * Math.PI * 2 * (t / seconds) ** 1.8).toArray()),
  );
