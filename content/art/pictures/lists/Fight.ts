/*
 * Maps five icon names to gold drawings, each made by `sign` at one shared size; the numbers in
 * the names have gaps.
 */
import { sign } from '../kinds';
import type { Pictures } from '../Picture';

const SIZE: [number, number] = [52, 52];

export default {
  'Fight/icon/0.png': sign(SIZE, 'gold/armor-upgrade'),
  'Fight/icon/2.png': sign(SIZE, 'gold/checklist'),
  'Fight/icon/3.png': sign(SIZE, 'gold/open-treasure-chest'),
  'Fight/icon/8.png': sign(SIZE, 'gold/crown-coin'),
  'Fight/icon/9.png': sign(SIZE, 'gold/card-random'),
} satisfies Pictures;
