export const TRAIL = 301;
/** Skills to choose from between two floors. */
export const TRAIL_BUFFS = { type: 4, typeEx: 2 };
/** The trigger of buffs that only help on the next floor. */
export const NEXT_FLOOR = 3;
/** A run begins so many floors below the best one. */
const BACK = 10;
export const startFloorOf = (best: number): number => Math.max(1, best - BACK);
/** A hired hero may be at most so many times as strong as the player's strongest. */
const MOST = 1.2;
export const isCanEmploy = (combat: number, strongest: number): boolean => combat <= strongest * MOST;

/** What the server tells beside the counts of entries; it may leave out whatever is still zero. */
export interface TrailRecords {
  /** Best floor ever, best of today, and up to where today's floors are paid. */
  extend?: { 1?: number; 2?: number; 3?: number };
  /** Floors whose first reward was taken. */
  extendEx?: Record<number, number>;
}
