import { type CopyStarwarRow, copyStarwarTable } from '#core/tables/t_copy_starwar';

/** A god seat after its guardian has evolved so often: the guardian and the title. */
export const getByCount = (seat: number, count: number): CopyStarwarRow | undefined =>
  copyStarwarTable
    .where({ location: seat })
    .find(({ countFirst, countLast }) => countFirst <= Math.max(1, count) && countLast >= Math.max(1, count));
/** The first row of each group of seats. */
export function getGroupByGroup(): ReadonlyMap<number, CopyStarwarRow> {
  const groups = new Map<number, CopyStarwarRow>();
  for (const row of copyStarwarTable.all()) if (!groups.has(row.group)) groups.set(row.group, row);
  return groups;
}
/** How many evolutions a challenger may choose. */
export const EVOLUTIONS = [1, 5, 10] as const;
export const SEATS = [1, 2, 3, 4, 5, 6] as const;
