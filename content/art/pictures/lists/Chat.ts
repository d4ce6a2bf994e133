/*
 * Draws a repeating SVG pattern on a scene without actors, and makes two small signs for each tab,
 * one plain and one golden. Three helpers return markup that is joined cell by cell, while the
 * tabs come from a single table, so a new tab needs just one more entry there.
 */
import { icons } from '../../../../tools/interface/theme/shapes';
import { sign } from '../kinds';
import type { Pictures } from '../Picture';

const TABS = { exp: 'laugh', vip: 'queen-crown', item: 'wooden-crate', equip: 'breastplate' };

/** Lamp towers, joined by thin lanes of stars. */
const PATTERN = '#a8c8ff';
/**
 * The drawing is scaled from a grid of 512, so a size of 50 means a factor of about 0.098; half
 * the size is taken off to centre it on x and y.
 */
const tower = (x: number, y: number, size: number): string =>
  `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 512})" color="${PATTERN}">${icons.lighthouse.body}</g>`;
/**
 * Round caps turn dashes of 1 with gaps of 9 into dots. SVG counts y downwards, so a negative `up`
 * climbs.
 */
const lane = (x: number, y: number, up: number): string =>
  `<path d="M${x + 30} ${y} q46 ${up * 0.2} 72 ${up}" fill="none" stroke="${PATTERN}" stroke-width="2.6" stroke-linecap="round" stroke-dasharray="1 9"/>`;
const star = (x: number, y: number, r: number): string =>
  `<path transform="translate(${x} ${y}) scale(${r})" d="M0 -1 Q.12 -.12 1 0 Q.12 .12 0 1 Q-.12 .12 -1 0 Q-.12 -.12 0 -1 Z" fill="${PATTERN}"/>`;

export default {
  'Chat/底图图案.png': {
    size: [668, 320],
    mood: 'night',
    quality: 50,
    actors: [],
    camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 40 },
    paint: (p) => {
      // Rows and columns begin at -1 and run past the far side, so that the pattern is cut by the
      // edges instead of ending before them.
      for (let row = -1; row < 4; row++)
        for (let i = -1; i < 6; i++) {
          // Odd rows shift by half a cell, 66 of 132. Row -1 counts as odd too, because -1 % 2 is
          // -1, which is truthy.
          const [x, y] = [i * 132 + (row % 2 ? 66 : 0) + 20, row * 106 + 54];
          p.add(tower(x, y, 50) + lane(x, y, row % 2 ? 60 : -60) + star(x + 66, y - 6, 9));
        }
    },
    finish: { grade: [1, 1] },
  },
  // tabs in the panels' pale blue, and golden once they are chosen
  ...Object.fromEntries(
    Object.entries(TABS).flatMap(([tab, drawing]) => [
      [`Chat/${tab}.png`, sign([32, 32], `icon/${drawing}`)],
      [`Chat/${tab}s.png`, sign([32, 32], `gold/${drawing}`)],
    ]),
  ),
} satisfies Pictures;
