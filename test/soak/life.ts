import { playTests } from './playTests';
import type { Trial } from './trial';

const TWO_YEARS = 730;

/** One account is played for years, and must then find everything as quickly as a young one. */
export const life: Trial = async (lose, { days = TWO_YEARS }) => {
  if (!(await playTests(['years'], { DAYS: `${days}` }))) lose('as told above');
  return days;
};
