/** So many people can be on a player's black list. */
export const MOST_BLOCKED = 100;
