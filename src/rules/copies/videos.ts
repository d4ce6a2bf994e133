/** Likes that a player may give to replays in a day, and replays in a collection. */
export const LIKES_A_DAY = 3;
export const MOST_COLLECTED = 30;
