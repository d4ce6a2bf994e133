import { sign } from '../kinds';
import type { Pictures } from '../Picture';

const TABS = { exp: 'laugh', vip: 'queen-crown', item: 'wooden-crate', equip: 'breastplate' };

export default {
  // tabs in the panels' pale blue, and golden once they are chosen
  ...Object.fromEntries(
    Object.entries(TABS).flatMap(([tab, drawing]) => [
      [`Chat/${tab}.png`, sign([32, 32], `icon/${drawing}`)],
      [`Chat/${tab}s.png`, sign([32, 32], `gold/${drawing}`)],
    ]),
  ),
} satisfies Pictures;
