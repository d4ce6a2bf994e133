import { dropTable } from '#core/tables/t_drop';
import { type Reward, readRewards } from '#rules/items/rewardText';
import type { Session } from '../Session';

const ALWAYS = 10_000;

/** Draws one by weight. */
export function pick<T>(session: Session, rows: readonly T[], weight: (row: T) => number): T {
  let at = session.random() * rows.reduce((sum, row) => sum + weight(row), 0);
  return rows.find((row) => (at -= weight(row)) < 0) ?? rows.at(-1)!;
}

/** What a row of `t_drop` brings: its fixed part, and what the lots give. Idle yields count by the minute. */
export function dropOf(session: Session, dropId: number, minutes = 1): Reward[] {
  const row = dropTable.get(dropId);
  const sums = new Map<number, number>();
  const add = (id: number, count: number): void => void (count && sums.set(id, (sums.get(id) ?? 0) + count));
  for (const { id, count } of readRewards(row?.rewards)) add(id, count * minutes);
  for (const { id, count, chance } of row?.randomItemsList ?? []) {
    // over many minutes the average comes for certain; only the rest is drawn
    const hits = (chance * minutes) / ALWAYS;
    add(id, count * (Math.floor(hits) + Number(session.random() < hits % 1)));
  }
  return [...sums].map(([id, count]) => ({ id, count }));
}
