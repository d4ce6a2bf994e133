/** The game's name as a drawn title. */
import { openLetters } from './letters';

export async function lettering(): Promise<Buffer> {
  const [W, H] = [1020, 330];
  // Only these characters are kept in the font, so each one used in the two lines below must
  // appear here. One space is enough for the two in the smaller line.
  const letters = await openLetters('星海远征STAR VOYAGE');
  // One size per character: the first and last are larger and frame the two in the middle.
  const title = letters('星海远征', [268, 230, 230, 268], 4);
  const small = letters('STAR  VOYAGE', [40], 13);
  // The width leaves out the gap after the last character, so halving the rest centres the visible
  // letters.
  const left = (W - title.width) / 2;
  // The tag is left open on purpose: each use below adds its own fill and stroke and then closes
  // it. The letters lie around their middle line, which this puts at y = 148.
  const glyphs = `<path transform="translate(${left} 148)" d="${title.path}"`;
  const sub = `<path transform="translate(${(W - small.width) / 2} 300)" d="${small.path}"`;
  // Later shapes cover earlier ones, so the strokes must go from wide to narrow. Half of a stroke
  // lies outside the outline: 32, 19 and 10 reach out 16, 9.5 and 5, which leaves a dark edge, a
  // blue rim and a thin dark line around the golden face.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}" viewBox="0 0 ${W} ${H}"><defs>
    <linearGradient id="face" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fffdf2"/><stop offset=".42" stop-color="#ffe9a6"/><stop offset=".5" stop-color="#ffb93e"/><stop offset=".72" stop-color="#ff8a2e"/><stop offset="1" stop-color="#ffd67a"/></linearGradient>
    <linearGradient id="rim" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8fd8ff"/><stop offset=".5" stop-color="#3f78e0"/><stop offset="1" stop-color="#5a3cc0"/></linearGradient>
    <linearGradient id="way" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#7ad8ff" stop-opacity="0"/><stop offset=".5" stop-color="#d8f4ff"/><stop offset="1" stop-color="#ffe9a6"/></linearGradient>
    <filter id="soft" x="-.2" y="-.4" width="1.4" height="1.8"><feGaussianBlur stdDeviation="12"/></filter><filter id="near"><feGaussianBlur stdDeviation="2.4"/></filter></defs>
    ${glyphs} fill="#3f8cff" stroke="#3f8cff" stroke-width="30" stroke-linejoin="round" opacity=".55" filter="url(#soft)"/>
    ${glyphs} fill="#0a1136" stroke="#0a1136" stroke-width="32" stroke-linejoin="round"/>
    ${glyphs} fill="url(#rim)" stroke="url(#rim)" stroke-width="19" stroke-linejoin="round"/>
    ${glyphs} fill="#141a52" stroke="#141a52" stroke-width="10" stroke-linejoin="round"/>
    ${glyphs} fill="url(#face)"/>
    <path d="M40 262 Q420 292 980 214 Q560 278 40 262 Z" fill="url(#way)"/>
    <path d="M40 262 Q420 292 980 214" fill="none" stroke="#9fe4ff" stroke-width="7" opacity=".5" filter="url(#near)"/>
    <g transform="translate(962 214)"><circle r="46" fill="#ffe9a6" opacity=".5" filter="url(#soft)"/><path d="M0 -52 Q5 -5 44 0 Q5 5 0 52 Q-5 5 -44 0 Q-5 -5 0 -52 Z" fill="#fffdf2"/></g>
    ${sub} fill="#0a1136" stroke="#0a1136" stroke-width="9" stroke-linejoin="round"/>${sub} fill="#cfeaff"/></svg>`);
}
