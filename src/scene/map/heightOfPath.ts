import { MapMove } from './MapMove';

/** Height of the way at a place, between the two points around it; the way repeats with the ground. */
export function heightOfPath(z: number): number | undefined {
  const { paths, tileZ } = MapMove;
  if (!paths?.length) return undefined;
  const at = ((z % tileZ) + tileZ) % tileZ;
  const after = paths.findIndex(([, offset]) => offset! > at);
  const next = after < 0 ? [paths[0]![0]!, paths[0]![1]! + tileZ] : paths[after]!;
  const last = paths.at(-1)!;
  const before = after === 0 ? [last[0]!, last[1]! - tileZ] : paths[after < 0 ? paths.length - 1 : after - 1]!;
  const length = next[1]! - before[1]!;
  return length ? before[0]! + ((next[0]! - before[0]!) * (at - before[1]!)) / length : before[0]!;
}
