/** A stronghold that has lost so many stars is a ruin. */
export const RUIN = 3;
export const MOST_BUFF = 15;
