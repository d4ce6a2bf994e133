import { playDays } from './playTests';
import type { Trial } from './trial';

const DAYS = 7;
const PRESSES = 60;

/** The unit tests that drive the whole page, with more presses, and on each day of a week. */
export const week: Trial = (lose, { seed, days = DAYS }) =>
  playDays(lose, ['ways', 'promises', 'reconnect'], PRESSES, days, seed);
