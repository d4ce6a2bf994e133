/**
 * Bounds of a line of chat. Whoever types has 41 signs; lines that the game makes of something shared name more. Longer
 * ones come from no page, and are neither passed on nor read.
 */
export const TYPED = 41;
const MOST = 120;
const MOST_BESIDE = 2000;

/** `beside` tells what pieces of the text stand for. */
export const isLine = (text: string, beside: string): boolean => text.length <= MOST && beside.length <= MOST_BESIDE;
