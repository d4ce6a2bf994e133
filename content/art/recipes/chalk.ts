/*
 * Builds the SVG of a lesson as one string: each scene gives its frame and then its things, so the
 * things lie over the frame. The parts are laid out in board units, and a single filter over the
 * whole group roughens them together.
 */
import { icons } from '../../../tools/interface/theme/shapes';
import type { Chalk, Scene } from './Recipe';

const COLOURS = { white: '#f4f4ea', blue: '#9adcff', red: '#ff9a8a', yellow: '#ffe08a', green: '#a8f0a0' };
/** The board on which scenes are laid out. */
const BOARD = 560;

const stroke = (d: string, colour: string, width = 5): string =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

function arrow([x1, y1]: [number, number], [x2, y2]: [number, number], colour: string): string {
  const a = Math.atan2(y2 - y1, x2 - x1);
  const tip = (d: number): string => `${x2 - Math.cos(a + d) * 20} ${y2 - Math.sin(a + d) * 20}`;
  // The curve's control point stands off the middle by 12% of the length, at a right angle. From
  // (100, 100) to (200, 100) it is (150, 88), so the line rises 6 at its middle.
  const bend = `${(x1 + x2) / 2 + (y2 - y1) * 0.12} ${(y1 + y2) / 2 - (x2 - x1) * 0.12}`;
  return (
    stroke(`M${x1} ${y1} Q${bend} ${x2} ${y2}`, colour) + stroke(`M${tip(0.5)} L${x2} ${y2} L${tip(-0.5)}`, colour)
  );
}

/**
 * Arrows need `to` and ignore size and turn; tiles ignore turn. Other names must be in the icon
 * set, or the whole drawing fails.
 */
function thing({ draw, at: [x, y], size = 80, colour = 'white', turn = 0, to }: Chalk): string {
  const c = COLOURS[colour];
  if (draw === 'arrow') return arrow([x, y], to!, c);
  if (draw === 'tile') {
    const [a, b] = [size / 2, size / 2 + 4];
    return stroke(
      `M${x - a} ${y - a + 2} Q${x} ${y - b} ${x + a} ${y - a + 1} Q${x + b} ${y} ${x + a - 1} ${y + a} Q${x} ${y + b} ${x - a + 1} ${y + a - 2} Q${x - b} ${y} ${x - a} ${y - a + 2}`,
      c,
      4,
    );
  }
  const icon = icons[draw];
  if (!icon) throw new Error(`no drawing ${draw}`);
  // The outline is divided by the scale that later shrinks it: at size 80, k is 0.15625 and 25.6
  // comes out as 4 again.
  const k = size / 512;
  return `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${k}) translate(-256 -256)" fill="${c}" fill-opacity=".32" stroke="${c}" stroke-width="${4 / k}" stroke-linejoin="round">${icon.body.replaceAll('fill="currentColor"', '')}</g>`;
}

const frame = ([y, h]: Scene['frame']): string =>
  stroke(
    `M28 ${y + 6} Q280 ${y - 5} 530 ${y + 4} Q537 ${y + h / 2} 531 ${y + h} Q280 ${y + h + 7} 30 ${y + h - 3} Q23 ${y + h / 2} 28 ${y + 6}`,
    COLOURS.white,
    4,
  );

/** Scenes one below the other, drawn in chalk: uneven lines and coarse grain. */
export function chalk(scenes: Scene[], w: number, h: number): Buffer {
  const drawn = scenes.map((scene) => frame(scene.frame) + scene.things.map(thing).join('')).join('');
  // The second noise becomes a mask with alpha 2.5 - 3a: solid up to a = 0.5, gone from about
  // 0.83, which leaves gaps in the strokes.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${BOARD} ${(BOARD * h) / w}"><defs><filter id="chalk" x="0" y="0" width="1" height="1">
    <feTurbulence type="fractalNoise" baseFrequency=".035" numOctaves="2" seed="3" result="w"/><feDisplacementMap in="SourceGraphic" in2="w" scale="7" result="a"/>
    <feTurbulence type="fractalNoise" baseFrequency=".5" numOctaves="1" seed="8" result="n"/><feColorMatrix in="n" type="matrix" values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 -3 2.5" result="m"/><feComposite in="a" in2="m" operator="in"/></filter></defs><g filter="url(#chalk)">${drawn}</g></svg>`);
}
