import { playTests } from './playTests';
import type { Trial } from './trial';

const ROUNDS = 6;

/** The trial of quick hands, with other players. */
export const round: Trial = async (lose, { seed = 1 }) => {
  for (let i = 0; i < ROUNDS; i++) {
    const SEED = `${seed * ROUNDS + i}`;
    if (!(await playTests(['round'], { SEED }))) lose(`SEED=${SEED}, as told above`);
  }
  return ROUNDS;
};
