/** White sprites for all effects on one sheet of 4 x 4 cells; effects colour them. */
import sharp from 'sharp';

import { SPRITES, type Sprite } from './sprites';

const C = 128;

const DRAW: Record<Sprite, string> = {
  glow: `<circle cx="64" cy="64" r="62" fill="url(#soft)"/>`,
  spark: `<path d="M64 4 Q69 58 124 64 Q69 70 64 124 Q59 70 4 64 Q59 58 64 4 Z" fill="#fff"/><circle cx="64" cy="64" r="30" fill="url(#soft)"/>`,
  smoke: `<g fill="#fff" filter="url(#b)"><circle cx="52" cy="70" r="30" opacity=".8"/><circle cx="78" cy="74" r="26" opacity=".7"/><circle cx="66" cy="50" r="28" opacity=".75"/></g>`,
  ring: `<circle cx="64" cy="64" r="50" fill="none" stroke="#fff" stroke-width="5"/><circle cx="64" cy="64" r="50" fill="none" stroke="#fff" stroke-width="14" opacity=".3" filter="url(#s)"/>`,
  star: `<path d="M64 8 L76 48 L120 48 L84 72 L98 114 L64 88 L30 114 L44 72 L8 48 L52 48 Z" fill="#fff"/>`,
  slash: `<path d="M8 92 Q40 18 120 14 Q66 34 34 104 Q24 116 8 92 Z" fill="#fff"/><path d="M4 98 Q36 10 124 10 Q60 30 28 112 Z" fill="#fff" opacity=".35" filter="url(#s)"/>`,
  bolt: `<path d="M58 2 L40 50 L60 48 L42 90 L62 84 L52 126 L88 70 L66 74 L86 38 L66 42 L78 2 Z" fill="#fff"/>`,
  rune: `<g fill="none" stroke="#fff" stroke-width="4"><circle cx="64" cy="64" r="59"/><circle cx="64" cy="64" r="47" stroke-width="2"/><circle cx="64" cy="64" r="52.5" stroke-width="5" stroke-dasharray="3 8"/><path d="M64 20 L102 86 H26 Z" stroke-width="3"/><circle cx="64" cy="64" r="21" stroke-width="3"/><path d="M64 43 V85 M43 64 H85" stroke-width="2"/></g><g fill="#fff"><circle cx="64" cy="17" r="6"/><circle cx="105" cy="88" r="6"/><circle cx="23" cy="88" r="6"/></g>`,
  flame: `<path d="M64 6 Q98 48 92 82 Q86 118 62 122 Q34 116 34 82 Q36 62 50 50 Q50 70 62 72 Q74 50 64 6 Z" fill="#fff"/>`,
  shard: `<path d="M64 6 L84 56 L64 122 L44 56 Z" fill="#fff"/>`,
  plus: `<path d="M50 14 H78 V50 H114 V78 H78 V114 H50 V78 H14 V50 H50 Z" fill="#fff"/>`,
  wave: `<path d="M6 84 Q64 10 122 84 Q64 44 6 84 Z" fill="#fff"/><path d="M14 108 Q64 54 114 108 Q64 80 14 108 Z" fill="#fff" opacity=".5"/>`,
  ray: `<rect x="54" y="0" width="20" height="128" rx="10" fill="url(#v)"/><rect x="34" y="0" width="60" height="128" fill="url(#v)" opacity=".25"/>`,
  bubble: `<circle cx="64" cy="64" r="54" fill="url(#shell)"/><circle cx="64" cy="64" r="54" fill="none" stroke="#fff" stroke-width="3" opacity=".8"/><ellipse cx="44" cy="38" rx="14" ry="8" fill="#fff" opacity=".8" transform="rotate(-36 44 38)"/>`,
  feather: `<path d="M62 124 Q40 90 46 50 Q52 18 78 4 Q92 40 82 78 Q76 104 66 112 Z" fill="#fff"/><path d="M62 124 Q62 60 76 10" stroke="#000" stroke-opacity=".25" stroke-width="3" fill="none"/>`,
  scratch: `<g fill="#fff"><path d="M16 24 Q60 50 104 116 Q50 70 16 24 Z"/><path d="M44 10 Q86 42 120 96 Q74 54 44 10 Z"/><path d="M4 54 Q40 80 70 124 Q28 92 4 54 Z"/></g>`,
};

export async function effectAtlas(): Promise<Buffer> {
  const cells = SPRITES.map(
    (s, i) =>
      `<svg x="${(i % 4) * C}" y="${Math.floor(i / 4) * C}" width="${C}" height="${C}" viewBox="0 0 128 128">${DRAW[s]}</svg>`,
  ).join('');
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${C * 4}" height="${C * 4}"><defs><radialGradient id="soft"><stop offset="0" stop-color="#fff"/><stop offset=".25" stop-color="#fff" stop-opacity=".75"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
    <radialGradient id="shell"><stop offset=".55" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff" stop-opacity=".6"/></radialGradient>
    <linearGradient id="v" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset=".5" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>
    <filter id="b"><feGaussianBlur stdDeviation="7"/></filter><filter id="s"><feGaussianBlur stdDeviation="4"/></filter></defs>${cells}</svg>`;
  return sharp(Buffer.from(svg)).png({ compressionLevel: 9, palette: false }).toBuffer();
}
