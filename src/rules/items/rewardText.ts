export interface Reward {
  id: number;
  count: number;
}

/** Rewards and costs as the tables write them: "id#count&id#count". An entry without a count is one piece. */
export function readRewards(text?: string | null, entries = '&', fields = '#'): Reward[] {
  if (!text) return [];
  return text
    .split(entries)
    .filter(Boolean)
    .map((entry) => {
      const [id, count] = entry.split(fields);
      return { id: Number(id), count: Number.parseInt(count ?? '1', 10) || 0 };
    });
}

export const writeRewards = (rewards: readonly Reward[]): string =>
  rewards.map(({ id, count }) => `${id}#${count}`).join('&');
/** One entry for each item, however often it is named. */
export function sumRewards(texts: readonly string[]): Reward[] {
  const sums = new Map<number, number>();
  for (const { id, count } of texts.flatMap((text) => readRewards(text))) sums.set(id, (sums.get(id) ?? 0) + count);
  return [...sums].sort(([a], [b]) => a - b).map(([id, count]) => ({ id, count }));
}
