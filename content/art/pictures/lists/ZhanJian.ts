/*
 * Makes small pictures of ships: four are set up from a model's name with the same turn, lean and
 * camera, and the fifth has no model but recolours the finished picture of the first.
 */
import { copy, thing } from '../kinds';
import type { Photo, Pictures } from '../Picture';

const SIZE: [number, number] = [104, 76];
const ship = (who: string): Photo =>
  thing(SIZE, [{ who, turn: -56, lean: [6, 6], shadow: false }], {
    camera: { from: [0, 2, 7], look: [0, 0.6, 0], fov: 32 },
  });

export default {
  'ZhanJian/140001.png': ship('corvette'),
  'ZhanJian/140002.png': ship('monster_18'),
  'ZhanJian/140003.png': ship('ravager'),
  'ZhanJian/140004.png': ship('monster_24'),
  // a yellow sister of the first
  'ZhanJian/140005.png': copy(SIZE, 'module/ZhanJian/140001.png', {
    tint: ['#3a1a2a', '#a8502a', '#ffb82a', '#fff8d8'],
  }),
} satisfies Pictures;
