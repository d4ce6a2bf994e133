import { type CopyStarwarRow, copyStarwarTable } from '#core/tables/t_copy_starwar';

/** A god seat after its guardian has evolved so often: the guardian and the title. */
export const getByCount = (seat: number, count: number): CopyStarwarRow | undefined =>
  copyStarwarTable
    .where({ location: seat })
    .find(({ countFirst, countLast }) => countFirst <= Math.max(1, count) && countLast >= Math.max(1, count));
/** How many evolutions a challenger may choose. */
export const EVOLUTIONS = [1, 5, 10] as const;
export const SEATS = [1, 2, 3, 4, 5, 6] as const;
