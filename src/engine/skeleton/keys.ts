import { Ease } from '../stage/Ease';
import type { Key } from './format';

/** The value of a channel at a time; before its first key and after its last one it rests. */
export function valueAt(keys: readonly Key[], time: number): number {
  let next = 0;
  while (next < keys.length && keys[next]![0] <= time) next++;
  if (next === 0) return keys[0]?.[1] ?? 0;
  const [start, from, ease] = keys[next - 1]!;
  if (next === keys.length) return from;
  const [end, to] = keys[next]!;
  return from + (to - from) * Ease[ease ?? 'linear']((time - start) / (end - start));
}

/** What was switched on last at a time; nothing before the first switch. */
export function switchedAt<T>(keys: readonly (readonly [time: number, value: T])[], time: number): T | undefined {
  let value: T | undefined;
  for (const [start, each] of keys) {
    if (start > time) break;
    value = each;
  }
  return value;
}
