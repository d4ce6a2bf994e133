import { playDays } from './playTests';
import type { Trial } from './trial';

const THINGS = 20;

/** The trial of second taps, with more to tap on, and at all places. */
export const taps: Trial = (lose, { seed, days = 1 }) => playDays(lose, ['taps'], THINGS, days, seed);
