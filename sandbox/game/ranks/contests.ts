import { activeTemplateRankTable } from '#core/tables/t_active_template_rank';
import { send } from '../goods/letters';
import { isNeighbour } from '../people/neighbours';
import type { Session } from '../Session';

/**
 * How much each player has done since a contest began. It is kept until the places are paid, even if a server is late.
 */
export interface Contest {
  /** 0 while none runs. */
  start: number;
  counts: Record<number, number>;
}
export const contestFrom = (start: number): Contest => ({ start, counts: {} });

export function countFor({ counts }: Contest, { player }: Session, by: number): void {
  counts[player.id] = (counts[player.id] ?? 0) + by;
}

/** A letter for every place, the first one first, with what `t_active_template_rank` has for it. */
export function payPlaces(best: readonly Session[], activeId: number, name: string): void {
  const bands = activeTemplateRankTable.where({ activeId });
  for (const [i, session] of best.entries()) {
    const band = bands.find(({ firstRank, lastRank }) => firstRank <= i + 1 && i + 1 <= lastRank);
    if (band && !isNeighbour(session)) send(session, 'ActivityRank', band.rewards, name, i + 1);
  }
}
