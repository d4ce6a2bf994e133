/** The morning over the flagship's home harbour, far behind the terrace of the home screen. */
import { Painting } from '../maps/Painting';

/**
 * Drawn around its own origin, with the rock below y = 0 and the towers above it, up to -122.
 * Neither path has a fill, so both take the colour of the group they are placed in.
 */
const ISLE =
  '<path d="M-120 0 Q0 -16 124 0 L88 42 L44 56 L10 118 L-16 66 L-66 48 Z"/><path d="M-70 0 V-40 H-34 V-74 H-4 V-40 H26 V-96 L44 -122 L62 -96 V0 Z" opacity=".92"/>';

export function harbour(): Buffer {
  const p = new Painting(720, 1560, 21);
  p.sky([
    [0, '#14256e'],
    [0.2, '#2f58c4'],
    [0.4, '#6aa4f0'],
    [0.54, '#c0e0fa'],
    [0.62, '#ffe9c8'],
  ]);
  p.stars(130, 0.2).mist('#8a6af0', 600, 160, 300, 110, 0.5).mist('#ffd8a0', 420, 880, 460, 130, 0.9);
  p.planet(190, 420, 150, ['#f6fcff', '#9accf4', '#4a6cc8'], '#f4f8ff');
  p.planet(598, 250, 34, ['#fff0e0', '#f0b8a0', '#a86a90']);
  p.clouds('#ffffff', 16, 520, 800, 240);
  // Position, scale and colour of each isle; the smaller ones are paler, which makes them look
  // further off. The first reaches up to 560 - 122 * 0.72, about 472.
  for (const [x, y, scale, c] of [
    [560, 560, 0.72, '#7c9fe0'],
    [90, 700, 0.46, '#93b4ea'],
    [404, 690, 0.34, '#a4c2f0'],
  ] as const) {
    // The windows sit in a group with its own fill, which overrides the isle's colour, and they
    // move and shrink with the isle.
    p.add(
      `<g transform="translate(${x} ${y}) scale(${scale})" fill="${c}">${ISLE}<g fill="#fff2c0"><rect x="-58" y="-28" width="9" height="12"/><rect x="-24" y="-58" width="9" height="12"/><rect x="38" y="-84" width="12" height="14"/><rect x="38" y="-50" width="12" height="14"/></g></g>`,
    );
  }
  p.lamp(620, 880, 0.62, '#7d9be0', 0.35).lamp(300, 860, 0.3, '#a0bcf0', 0.3);
  p.city('#a6c4f2', 850, 130, 0.25, ['#fffbe8', '#ffe2a0']).city('#84a6e6', 890, 120, 0.35, ['#fffbe8', '#ffe2a0']);
  p.cloudSea('#cfe2fb', 885, 120).cloudSea('#b4d0f6', 930, 170);
  // Covers the rest of the picture, 960 + 600 = 1560; a different height in the constructor needs
  // a change here too.
  return p.add(`<rect y="960" width="720" height="600" fill="#8fb2ea"/>`).finish();
}
