import { playDays } from './playTests';
import type { Trial } from './trial';

const DAYS = 3;
const PRESSES = 30;

/** The trial of second taps, with more presses, and on some days. */
export const taps: Trial = (lose, { seed, days = DAYS }) => playDays(lose, ['taps'], PRESSES, days, seed);
