/**
 * Holds the number of diary missions, twelve, for other code.
 */
export const DIARY_MISSIONS = 12;
