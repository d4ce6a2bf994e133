import { Milliseconds } from '#core/time/units';

/** How long an invitation to a duel can be accepted. */
export const INVITATION = 10 * Milliseconds.minute;
