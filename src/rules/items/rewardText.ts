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
