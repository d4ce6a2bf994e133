import type { Session } from './Session';

/** Who did how much since a contest began. It stays until its places are paid, so nobody's clock can be too late. */
export interface Contest {
  /** 0 while none runs. */
  start: number;
  counts: Record<number, number>;
}
export const contestFrom = (start: number): Contest => ({ start, counts: {} });

export function countFor({ counts }: Contest, { player }: Session, by: number): void {
  counts[player.id] = (counts[player.id] ?? 0) + by;
}
