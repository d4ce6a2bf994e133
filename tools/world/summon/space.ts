/** The colours and the sky of the films of a summoning. */
import type { Emitter } from '../../../content/art/fx/effects';

export type Tint = [string, string, string];
export const BLUE: Tint = ['#d8f4ff', '#58a8ff', '#3c48e0'];
export const VIOLET: Tint = ['#f0d0ff', '#a860ff', '#5a28c8'];
export const GOLD: Tint = ['#fff6c0', '#ffc83c', '#ff8a10'];
export const WHITE: Tint = ['#ffffff', '#ffffff', '#dfe8ff'];

export const SPACE = [0.03, 0.035, 0.11, 1];
export const LENS = 40;
/** Metres from the eye to the gate. Everything there is seen between 3.6 above and 3.6 below the middle. */
export const FAR = -10;
const ROUND: [number, number] = [0, 6.28];
export const FORWARD: [number, number, number] = [0, 0, 1];

/** Stars that fly past the eye. */
const passing = (colour: Tint, speed: number, wide: number): Emitter => ({
  sprite: 'glow',
  count: 10,
  over: 1.2,
  life: [1, 1.4],
  at: [0, 0, FAR * 3],
  box: [wide, wide * 1.6, 0],
  dir: FORWARD,
  speed: [speed * 0.7, speed],
  size: [0.05, 0.07, 0.09],
  colour,
  stretch: 26,
  appears: 0.3,
});
const nebula = (colour: Tint, x: number, y: number): Emitter => ({
  sprite: 'smoke',
  count: 2,
  over: 6,
  life: [6, 6],
  at: [x, y, FAR * 3],
  size: [9, 11, 12],
  colour,
  alpha: 0.34,
  appears: 0.5,
  angle: ROUND,
  spin: [-0.06, 0.06],
});
export const SKY: Emitter[] = [nebula(VIOLET, -4, 5), nebula(BLUE, 5, -6), passing(WHITE, 24, 5), passing(BLUE, 30, 8)];
