import { availableParallelism } from 'node:os';
import { playTests } from './playTests';
import type { Trial } from './trial';

const GAMES = Number(process.env.GAMES ?? 300);
/** Games that are played one after another on one page. */
const ROW = 20;
/** Each page takes a core and a gigabyte. */
const PAGES = Math.ceil(availableParallelism() / 2);

/** The trial of late arrivals, with other games in each run of another seed. `GAMES=3000` plays longer. */
export const late: Trial = async (lose, { seed = 1 }) => {
  const games = Array.from({ length: GAMES }, (_, i) => seed * GAMES + i);
  const play = async (): Promise<void> => {
    while (games.length) {
      const SEEDS = games.splice(0, ROW).join();
      if (!(await playTests(['late'], { SEEDS }))) lose(`SEEDS=${SEEDS}, as told above`);
    }
  };
  await Promise.all(Array.from({ length: PAGES }, play));
  return GAMES;
};
