/** With which everybody begins a season. */
export const FIRST_SCORE = 1000;
/** A lost match brings less. */
export const LOSS = 0.6;
