/** The points with which everybody begins a season. */
export const FIRST_SCORE = 1000;
/** The share of the points that a lost match still brings. */
export const LOSS = 0.6;
