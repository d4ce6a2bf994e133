import { playTests } from './playTests';
import type { Trial } from './trial';

const GAMES = 300;
/** Games that are played one after another on one page. */
const ROW = 30;

/** The trial of late arrivals, with other games in each run of another seed. */
export const late: Trial = async (lose, { seed = 1 }) => {
  for (let first = seed * GAMES; first < (seed + 1) * GAMES; first += ROW) {
    const SEEDS = Array.from({ length: ROW }, (_, i) => first + i).join();
    if (!(await playTests(['late'], { SEEDS }))) lose(`SEEDS=${SEEDS}, as told above`);
  }
  return GAMES;
};
