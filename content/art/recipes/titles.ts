/*
 * Sets a text as an SVG picture of w by h, returned as a buffer. The size is worked out first, the
 * letters are turned into one path, and that path is then painted several times from the widest
 * stroke to the bare face. As only the outline reaches the markup, the text needs no escaping.
 */
import type { Letters } from '../title/letters';
import type { Layer } from './Recipe';

/** Four stops of the letters from above, their lower edge, the rim, and the light around them. */
const INKS = {
  gold: ['#fffdf0', '#ffe9a6', '#ffbe45', '#f08a2a', '#ffd98a', '#7a3a12', '#ffb43a'],
  ice: ['#ffffff', '#dff0ff', '#8cc4ff', '#4a7ae8', '#c8e4ff', '#1f2f7a', '#5ab4ff'],
  ember: ['#fff6d8', '#ffc890', '#ff7a3a', '#d83a2a', '#ffb070', '#6a1420', '#ff6a3a'],
};

/** A name cast in metal, as the panels write their titles; a thin line of light may run below. */
export function title(
  letters: Letters,
  text: string,
  w: number,
  h: number,
  { ink = 'gold', left, lined }: Layer,
): Buffer {
  const inks = INKS[ink];
  // Height or width limits the size, whichever is tighter: ten letters in 400 by 100 without a
  // line give min(80, 360 / 10.4), about 34.6.
  const size = Math.min(h * (lined ? 0.74 : 0.8), (w * 0.9) / (text.length * 1.04));
  const { path, width } = letters(text, [size], size * 0.04);
  // The widest solid stroke reaches 0.1 of the size beyond the letters, so 0.14 keeps it inside
  // the left edge.
  const x = left ? size * 0.14 : (w - width) / 2;
  const y = h * (lined ? 0.46 : 0.5);
  // Left open on purpose: each use adds its own paint and closes the tag.
  const letter = `<path transform="translate(${x} ${y})" d="${path}"`;
  const foot = y + size * 0.52;
  // Two curves between the same ends, bent differently, make a sliver that is thickest in the
  // middle, where a four-pointed spark sits.
  const line = lined
    ? `<path d="M${x - size * 0.3} ${foot} Q${x + width / 2} ${foot + size * 0.1} ${x + width + size * 0.3} ${foot} Q${x + width / 2} ${foot + size * 0.02} ${x - size * 0.3} ${foot} Z" fill="url(#way)"/>
    <path transform="translate(${x + width / 2} ${foot + size * 0.05}) scale(${size / 100})" d="M0 -17 Q2 -2 22 0 Q2 2 0 17 Q-2 2 -22 0 Q-2 -2 0 -17 Z" fill="#fffdf2"/>`
    : '';
  // Order matters: glow, lowered shadow, rim, fine edge, face. Each solid stroke is narrower than
  // the one before (0.2, 0.13, 0.035), so the earlier ones stay visible around it.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}"><defs>
    <linearGradient id="f" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${inks[0]}"/><stop offset=".4" stop-color="${inks[1]}"/><stop offset=".5" stop-color="${inks[2]}"/><stop offset=".78" stop-color="${inks[3]}"/><stop offset="1" stop-color="${inks[4]}"/></linearGradient>
    <linearGradient id="way" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="${inks[6]}" stop-opacity="0"/><stop offset=".5" stop-color="#fff6d8"/><stop offset="1" stop-color="${inks[6]}" stop-opacity="0"/></linearGradient>
    <filter id="s" x="-.3" y="-.5" width="1.6" height="2"><feGaussianBlur stdDeviation="${size * 0.09}"/></filter></defs>
    ${letter} fill="${inks[6]}" stroke="${inks[6]}" stroke-width="${size * 0.12}" opacity=".45" filter="url(#s)"/>
    <g transform="translate(0 ${size * 0.045})">${letter} fill="#060a1c" stroke="#060a1c" stroke-width="${size * 0.2}" stroke-linejoin="round"/></g>
    ${letter} fill="${inks[5]}" stroke="${inks[5]}" stroke-width="${size * 0.13}" stroke-linejoin="round"/>
    ${letter} fill="${inks[0]}" stroke="${inks[0]}" stroke-width="${size * 0.035}" stroke-linejoin="round"/>
    ${letter} fill="url(#f)"/>${line}</svg>`);
}
