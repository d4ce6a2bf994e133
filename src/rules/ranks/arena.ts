/** Players in the arena's ranking, and how many of them one may like on a day. */
export const LISTED = 100;
export const LIKES = 10;
