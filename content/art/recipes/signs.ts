/*
 * Turns a key such as gold/laugh into an SVG, returned as a buffer. The part before the slash
 * picks three colours and a dark tone, the part after it the drawing. The drawing is laid down
 * twice, first dark with a thick stroke as outline, then filled with a gradient on top; a medal
 * adds discs underneath. An unknown material or drawing throws, so a misspelt key can't end in an
 * empty picture.
 */
import { materials } from '../../../tools/interface/theme/icons';
import { icons } from '../../../tools/interface/theme/shapes';

const DARK: Record<string, string> = {
  gold: '#5a2410',
  blue: '#0e1f5a',
  red: '#4a0c20',
  green: '#0c3a2a',
  violet: '#28104e',
};

/** What the icon set lacks. */
const OWN: Record<string, string> = {
  laugh:
    '<path fill="currentColor" fill-rule="evenodd" d="M256 24a232 232 0 1 0 0 464a232 232 0 1 0 0-464ZM104 286h304c0 92-66 154-152 154s-152-62-152-154ZM112 214q54-92 108 0l-28 18q-26-44-52 0ZM292 214q54-92 108 0l-28 18q-26-44-52 0Z"/>',
};

/** A drawing of the icon set in a material of the panels, alone or on a round medal of that colour. */
export function sign(name: string, w: number, h: number, medal = false): Buffer {
  const [material, drawing] = name.split('/');
  // The local drawings win over the icon set when both have the name.
  const body = OWN[drawing] ?? icons[drawing]?.body;
  if (!body || !materials[material]) throw new Error(`no sign ${name}`);
  const [light, mid, low] = materials[material];
  const dark = DARK[material] ?? '#081026';
  // Drawings must paint with currentColor; any fixed colour in them would show through in both the
  // outline and the face.
  const shape = (fill: string): string => body.replaceAll('currentColor', fill);
  const disc = medal
    ? `<circle cx="64" cy="64" r="59" fill="${dark}"/><circle cx="64" cy="64" r="56" fill="url(#e)"/><circle cx="64" cy="64" r="49" fill="url(#d)"/><path d="M20 50 A46 46 0 0 1 108 50 Q64 66 20 50 Z" fill="#fff" opacity=".12"/>`
    : '';
  const box = medal ? 74 : 112;
  // Centres the drawing in the 128 grid: 74 leaves 27 on each side, 112 leaves 8.
  const at = (128 - box) / 2;
  const ink = medal ? ['#fff8e0', '#ffe9b0', '#ffc85a'] : [light, mid, low];
  // Drawings use a 512 grid, hence the scale. Gradient f is measured in that grid, so a drawing of
  // several paths shares one run of colour.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 128 128"><defs>
    <linearGradient id="f" gradientUnits="userSpaceOnUse" x1="0" y1="20" x2="0" y2="500"><stop offset="0" stop-color="${ink[0]}"/><stop offset=".42" stop-color="${ink[1]}"/><stop offset="1" stop-color="${ink[2]}"/></linearGradient>
    <linearGradient id="e" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset=".5" stop-color="${mid}"/><stop offset="1" stop-color="${low}"/></linearGradient>
    <radialGradient id="d" cx=".5" cy=".36" r=".7"><stop offset="0" stop-color="${low}"/><stop offset="1" stop-color="${dark}"/></radialGradient></defs>${disc}
    <g transform="translate(${at} ${at}) scale(${box / 512})"><g stroke="${dark}" stroke-width="40" stroke-linejoin="round" transform="translate(0 10)">${shape(dark)}</g>${shape('url(#f)')}</g></svg>`);
}
