/** What players wear beside their names: frames around their pictures, medals, and the cabinet that holds them. */
import type { Thing } from './things';

/** Medals by picture name: drawing and colour of the disc behind. */
export const MEDALS: Record<string, Thing> = {
  40001: ['anchor', '#4a9af0'],
  40002: ['caravel', '#4a9af0'],
  40003: ['lighthouse', '#f0b84a'],
  40004: ['three-friends', '#f08ab0'],
  40005: ['beer-stein', '#f08ab0'],
  40006: ['hot-meal', '#f0b84a'],
  40007: ['candle-flame', '#f08a3a'],
  40008: ['lantern-flame', '#f0b84a'],
  40009: ['wildfires', '#e8503a'],
  40010: ['fist', '#e8503a'],
  40011: ['laurel-crown', '#f0b84a'],
  40012: ['bandage-roll', '#9aa8c0'],
  40013: ['stairs', '#4ac8a0'],
  40014: ['fluffy-cloud', '#6ac8f0'],
  40015: ['whirlwind', '#6ac8f0'],
  40016: ['calendar', '#8ad06a'],
  40017: ['flying-flag', '#e8503a'],
  40018: ['hand-ok', '#8ad06a'],
  40019: ['checklist', '#b08af0'],
  40020: ['shopping-bag', '#b08af0'],
  40021: ['star-swirl', '#6a8af0'],
};

/** Cabinets for medals, from a bare drawer to a hall of legends. */
const CABINETS = [
  'cardboard-box',
  'wooden-crate',
  'chest',
  'strongbox',
  'trophies-shelf',
  'trophies-shelf',
  'bookshelf',
  'bookshelf',
  'locked-chest',
  'star-formation',
  'trophy',
  'trophy-cup',
  'lighthouse',
  'galaxy',
  'crown',
];
/**
 * One colour serves three cabinets in a row, so these five cover exactly the fifteen drawings
 * above. A sixteenth cabinet would need a sixth colour, since `mix` can't work on a missing one.
 */
const RISING = ['#a8b4c8', '#4ac878', '#3a9af4', '#b05af4', '#ff9a2a'];
/**
 * Indices 0 to 2 take the first colour and 12 to 14 the last. The order also counts outside: the
 * icon generator numbers the pictures by position, from 1.
 */
export const cabinets: Thing[] = CABINETS.map((drawing, i) => [drawing, RISING[Math.floor(i / 3)]]);

/** Frames: metal, gem, and what grows at their corners. */
const FRAMES: [metal: string, gem: string, corner: 'plain' | 'leaf' | 'star' | 'bolt' | 'wing'][] = [
  ['#a8763c', '#e8c88a', 'plain'],
  ['#c88a4a', '#ffd8a0', 'plain'],
  ['#6a8ac8', '#c8e4ff', 'star'],
  ['#3a9a7a', '#b0ffd8', 'leaf'],
  ['#d86a8a', '#ffd0e0', 'leaf'],
  ['#a8b8d0', '#f0f8ff', 'wing'],
  ['#e8a83a', '#fff0b0', 'wing'],
  ['#58b85a', '#e8ffc0', 'leaf'],
  ['#5a5ad8', '#a8d8ff', 'bolt'],
  ['#f0b83a', '#fffbe0', 'star'],
];
/**
 * Every shape is drawn around the origin, where its gem will sit, and is meant for the top left
 * corner; `frames` moves and turns it.
 */
const CORNERS = {
  plain: 'M-10 -10 H10 V10 H-10 Z',
  leaf: 'M-22 6 Q-20 -22 6 -22 Q22 -16 26 4 Q8 -2 4 4 Q-2 8 4 26 Q-16 22 -22 6 Z',
  star: 'M0 -26 L7 -7 L26 0 L7 7 L0 26 L-7 7 L-26 0 L-7 -7 Z',
  bolt: 'M-20 -22 L8 -18 L2 -4 L24 0 L-2 22 L4 6 L-18 4 L-8 -8 Z',
  wing: 'M-24 -24 Q10 -26 30 -4 Q14 -8 6 -4 Q14 2 14 8 Q4 2 -2 4 Q2 12 0 18 Q-8 8 -10 8 Q-8 20 -4 30 Q-26 10 -24 -24 Z',
};

/** Frames by their number, open in the middle. */
export function* frames(): Generator<[name: string, svg: string]> {
  for (const [i, [metal, gem, corner]] of FRAMES.entries()) {
    // The shift to (20, 20) is applied first and the turn about the centre (80, 80) after it, so a
    // quarter turn lands at (140, 20) with the shape facing its new corner. The dark copy with a
    // stroke of 7 shows 3.5 beyond the metal one as an outline.
    const corners = [0, 90, 180, 270].map(
      (turn) =>
        `<g transform="rotate(${turn} 80 80) translate(20 20)"><path d="${CORNERS[corner]}" fill="#0c0a1c" stroke="#0c0a1c" stroke-width="7"/><path d="${CORNERS[corner]}" fill="url(#m)"/><circle r="6" fill="${gem}"/></g>`,
    );
    // A stroke lies half on each side of the rectangle's edge at 14: width 17 covers 5.5 to 22.5,
    // width 11 covers 8.5 to 19.5. With no fill the middle stays open.
    const ring = (width: number, colour: string): string =>
      `<rect x="14" y="14" width="132" height="132" rx="14" fill="none" stroke="${colour}" stroke-width="${width}"/>`;
    // The widest ring must come first, or it would hide the narrower ones; the corners then cover
    // the ring where they meet. Ring and corners share the gradient "m".
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160"><defs><linearGradient id="m" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#fff"/><stop offset=".35" stop-color="${metal}"/><stop offset=".6" stop-color="${gem}"/><stop offset="1" stop-color="${metal}"/></linearGradient></defs>${ring(17, '#0c0a1c')}${ring(11, 'url(#m)')}${ring(2, gem)}${corners.join('')}</svg>`;
    // Names follow the position in the table, from 20001 to 20010, so a new frame belongs at the
    // end, or later ones change their number.
    yield [String(20001 + i), svg];
  }
}
