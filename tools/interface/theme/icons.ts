/** Game icons as solid little things: lit from above, with a dark rim that holds on any ground. */
import { icons, type Skin, skin } from './shapes';

/** What an icon is made of stands before its name: `gold/trophy`. */
export const materials: Record<string, [light: string, body: string, shade: string]> = {
  icon: ['#ffffff', '#d3e6ff', '#86ade6'],
  gold: ['#fff8d8', '#ffd05a', '#f08a1c'],
  blue: ['#e2f6ff', '#62c0ff', '#2a6fe0'],
  red: ['#ffe4dc', '#ff7a68', '#d42f3c'],
  green: ['#f0ffdc', '#86e860', '#279a4a'],
  violet: ['#f8e6ff', '#c890ff', '#7a3fe0'],
  ember: ['#fff0d4', '#ffa648', '#e0501e'],
  pink: ['#fff0f8', '#ff9ccc', '#dc3f8e'],
  white: ['#ffffff', '#ffffff', '#ffffff'],
};
const SIDE = 48;

function draw(name: string, [light, body, shade]: (typeof materials)[string]): Skin {
  const shape = (fill: string): string => icons[name]!.body.replaceAll('currentColor', fill);
  return skin(
    SIDE,
    SIDE,
    undefined,
    `<defs><linearGradient id="f" gradientUnits="userSpaceOnUse" x1="0" y1="20" x2="0" y2="500"><stop offset="0" stop-color="${light}"/><stop offset=".42" stop-color="${body}"/><stop offset="1" stop-color="${shade}"/></linearGradient></defs>
    <g transform="translate(4,3.4) scale(${40 / 512})"><g stroke="#081026" stroke-width="46" stroke-linejoin="round" opacity=".85" transform="translate(0,10)">${shape('#081026')}</g>${shape('url(#f)')}</g>`,
  );
}

/** The picture of `gold/trophy`, if that is an icon. */
export function iconOf(name: string): Skin | undefined {
  const [material = '', drawing = ''] = name.split('/');
  const inks = materials[material];
  return inks && icons[drawing] ? draw(drawing, inks) : undefined;
}
