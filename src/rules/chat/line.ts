/**
 * The greatest length of a chat message: as typed by a player, and as the game writes it when something is shared. Longer
 * ones weren't written by the game, so they are ignored.
 */
export const TYPED = 41;
export const MOST = 120;
/** Lines that a channel keeps, and each private talk. */
export const KEPT = 30;
/** The province of somebody who tells none. */
export const NOWHERE = -1;
const MOST_BESIDE = 2000;

/** `beside` holds what the message's links and pictures stand for. */
export const isLine = (text: string, beside: string): boolean => text.length <= MOST && beside.length <= MOST_BESIDE;
