import { type CopyValhallaRow, copyValhallaTable } from '#core/tables/t_copy_valhalla';

export const VALHALLA = 1901;
/** Kinds of fights: a first attempt, and repeating one that was lost. */
export const [FIRST, AGAIN] = [1, 2] as const;

export const floorOf = (floor: number): CopyValhallaRow | undefined => copyValhallaTable.where({ floor })[0];
