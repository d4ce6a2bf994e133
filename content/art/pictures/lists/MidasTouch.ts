/*
 * Photographs three chests, each shut and open, growing in size from wood to gold. `empty` reuses
 * `shut` with an opened look, so both states share size and framing.
 */
import type { Scenery } from '../../maps/scenery';
import { coin } from '../../props/shapes';
import { type ChestLook, chest, lantern } from '../../props/things';
import { thing } from '../kinds';
import type { Photo, Pictures } from '../Picture';

const WOOD: ChestLook = { wood: '#a8683a', band: '#8a94a8' };
const IRON: ChestLook = { wood: '#4a78b8', band: '#dfe8f8', jewel: '#6affc8' };
const GOLD: ChestLook = { wood: '#b83a4a', band: '#ffc24a', jewel: '#4ac8ff' };
/** Each is larger than the one before. */
const shut = (look: ChestLook, cut: number, more?: (s: Scenery) => void): Photo =>
  thing(
    [122, 122],
    (s) => {
      // Coins lie only beside a shut chest. `cut * 14 - 9` sets their number: 0.82 gives 3, 0.92
      // gives 4 and 1 gives 5.
      chest(s, look);
      // coins that fell beside it: more with each
      for (let i = 0; !look.open && i < cut * 14 - 9; i++)
        coin(s, [-0.7 + i * 0.3, 0.05 + (i % 2) * 0.05, 0.72 + (i % 3) * 0.12], 0.3, [i * 24, 0, i * 17]);
      more?.(s);
    },
    { cut },
  );
/**
 * `open` and `full` follow `...look`, so they win over it.
 */
const empty = (look: ChestLook, cut: number, more?: (s: Scenery) => void): Photo =>
  shut({ ...look, open: 105, full: 'none' }, cut, more);

export default {
  'MidasTouch/baoXiang1.png': shut(WOOD, 0.82),
  'MidasTouch/baoXiangOpen1.png': empty(WOOD, 0.82),
  'MidasTouch/baoXiang2.png': shut(IRON, 0.92),
  'MidasTouch/baoXiangOpen2.png': empty(IRON, 0.92),
  'MidasTouch/baoXiang5.png': shut(GOLD, 1, (s) => lantern(s, [0, 0.86, 0], 0.56)),
  'MidasTouch/baoXiangOpen5.png': empty(GOLD, 1, (s) => lantern(s, [0.95, 0, 0.5], 0.56)),
} satisfies Pictures;
