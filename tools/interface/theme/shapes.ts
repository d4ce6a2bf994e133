/*
 * Builds pictures as SVG text. The small functions return pieces: path data, or a gradient or
 * filter under an id that the same drawing names again as url(#id). `skin` puts such pieces into
 * an svg element of a given size and keeps size and margins beside it, and the functions for keys,
 * plates and stars compose whole pictures that way.
 */
import { createRequire } from 'node:module';
import { colours } from './texts';

/** Outlines of some 4,000 free icons. */
export const icons: Record<string, { body: string }> = createRequire(import.meta.url)(
  '@iconify-json/game-icons/icons.json',
).icons;

/** The shapes of which skins are made: chamfered plates, lit keys, stars, icons. */
export interface Skin {
  w: number;
  h: number;
  svg: string;
  /**
   * Margins left, top, right, bottom that keep their size while the middle stretches.
   */
  slice?: [number, number, number, number];
  /** Nothing in it has an edge: it may be drawn small and shown large. */
  soft?: boolean;
}
/**
 * Path of a rectangle whose named corners are cut off by c; the others get a cut of 0. So 2, 2,
 * 60, 60, 12 starts at 14,2, and Z draws the slant back from 2,14.
 */
export const cut = (x: number, y: number, w: number, h: number, c: number, corners = 'tl,br') => {
  const k = (n: string) => (corners.includes(n) ? c : 0),
    r = x + w,
    b = y + h;
  return `M${x + k('tl')} ${y}H${r - k('tr')}L${r} ${y + k('tr')}V${b - k('br')}L${r - k('br')} ${b}H${x + k('bl')}L${x} ${b - k('bl')}V${y + k('tl')}Z`;
};
/**
 * A stop reads colour/opacity/offset. Opacity defaults to 1 and offsets to even spacing, so an
 * offset needs the opacity before it, as in #9a9aa8/1/.55.
 */
export const grad = (id: string, stops: string[], o = 'x1="0" y1="0" x2="0" y2="1"') =>
  `<linearGradient id="${id}" ${o}>${stops
    .map((s, i) => {
      const [c, a = '1', at] = s.split('/');
      return `<stop offset="${at ?? i / (stops.length - 1)}" stop-color="${c}" stop-opacity="${a}"/>`;
    })
    .join('')}</linearGradient>`;
export const blur = (id: string, s: number) =>
  `<filter id="${id}" x="-60%" y="-60%" width="220%" height="220%"><feGaussianBlur stdDeviation="${s}"/></filter>`;
export const skin = (w: number, h: number, slice: Skin['slice'] | undefined, body: string): Skin => ({
  w,
  h,
  slice,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${body}</svg>`,
});

export const soft = (...drawing: Parameters<typeof skin>): Skin => ({ ...skin(...drawing), soft: true });

/** A raised, lit key: dark lip below, bright rim, glass sheen on the upper half. */
export const key = (h: number, c: number, hi: string, mid: string, lo: string, lip: string, rim: string) => {
  // The side margins take 2c + 16 of this, which leaves c + 8 to stretch: with c 16, 24 of 72.
  const w = 3 * c + 24,
    b = h - 6;
  return skin(
    w,
    h,
    [c + 8, c + 6, c + 8, c + 10],
    `<defs>${grad('f', [hi, mid + '/1/.5', lo])}${grad('s', ['#fff/.5', '#fff/.06'])}${blur('b', 2.5)}</defs>
   <path d="${cut(3, 6, w - 6, b - 2, c)}" fill="#000" opacity=".45" filter="url(#b)"/><path d="${cut(3, 5, w - 6, b - 2, c)}" fill="${lip}"/>
   <path d="${cut(3, 2, w - 6, b - 4, c)}" fill="url(#f)" stroke="${colours.abyss}" stroke-width="1.5"/><path d="${cut(5, 4, w - 10, (b - 8) * 0.46, c - 2, 'tl')}" fill="url(#s)"/>
   <path d="${cut(4.5, 3.5, w - 9, b - 7, c - 1)}" fill="none" stroke="${rim}" stroke-width="1.6"/>`,
  );
};
export const glass = (
  w: number,
  h: number,
  c: number,
  top: string,
  bottom: string,
  rim: string,
  slice = c + 6,
  corners = 'tl,br',
) =>
  skin(
    w,
    h,
    [slice, slice, slice, slice],
    `<defs>${grad('f', [top, bottom])}${grad('r', [rim + '/.9', rim + '/.18'])}</defs>
   <path d="${cut(1, 1, w - 2, h - 2, c, corners)}" fill="url(#f)" stroke="url(#r)" stroke-width="1.5"/>`,
  );
export const star = (cx: number, cy: number, r: number) =>
  'M' +
  Array.from({ length: 10 }, (_, i) => {
    // Starts at -90 degrees, so that the first tip points up.
    const a = Math.PI * (i / 5 - 0.5),
      q = i % 2 ? r * 0.46 : r;
    return `${(cx + q * Math.cos(a)).toFixed(2)} ${(cy + q * Math.sin(a)).toFixed(2)}`;
  }).join('L') +
  'Z';
export const starSkin = (a: string, b: string, rim: string, o = 1) =>
  skin(
    34,
    34,
    undefined,
    `<defs>${grad('f', [a, b])}${blur('b', 1.6)}</defs><path d="${star(17, 18.5, 15)}" fill="${rim}" opacity="${0.7 * o}" filter="url(#b)"/><path d="${star(17, 17.5, 14.5)}" fill="url(#f)" stroke="${rim}" stroke-width="1.6" stroke-linejoin="round"/><path d="M17 4L20.6 13.4L17 17.5L13.4 13.4Z" fill="#fff" opacity="${0.55 * o}"/>`,
  );
