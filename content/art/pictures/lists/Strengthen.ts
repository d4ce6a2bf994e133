/*
 * Lists seven gold signs, type101 to type107, all drawn at one shared size, so a change to SIZE
 * resizes the whole set together.
 */
import { sign } from '../kinds';
import type { Pictures } from '../Picture';

const SIZE: [number, number] = [48, 48];

export default {
  'Strengthen/type101.png': sign(SIZE, 'gold/progression'),
  'Strengthen/type102.png': sign(SIZE, 'gold/breastplate'),
  'Strengthen/type103.png': sign(SIZE, 'gold/stars-stack'),
  'Strengthen/type104.png': sign(SIZE, 'gold/rank-3'),
  'Strengthen/type105.png': sign(SIZE, 'gold/battleship'),
  'Strengthen/type106.png': sign(SIZE, 'gold/star-flag'),
  'Strengthen/type107.png': sign(SIZE, 'gold/cubeforce'),
} satisfies Pictures;
