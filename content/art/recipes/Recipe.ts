/** Pictures that aren't stored: the client's build makes them from others, from words, or from signs. */

import type { Chart } from './chart';

/** Shares of a width and a height. */
type Area = [left: number, top: number, width: number, height: number];

export interface Layer {
  /** Address of another picture. */
  of?: string;
  /** Only this part of it. */
  crop?: Area;
  mirror?: boolean;
  /** Its brightness becomes a colour of this ramp, from dark to bright. */
  tint?: [string, string, string, string];
  /** How bright it is left, 0 to 1. */
  dim?: number;
  /** Letters, as the panels write their titles. */
  word?: string;
  ink?: 'gold' | 'ice' | 'ember';
  /** Standing at the left edge instead of in the middle. */
  left?: boolean;
  /** With a thin line of light below. */
  lined?: boolean;
  /** A drawing of the icon set in a material of the panels: `gold/trophy`. */
  sign?: string;
  /** The sign stands on a round medal. */
  medal?: boolean;
  /** A face of light, from `faces.ts`. */
  face?: string;
  /** Scenes of an explanation, in chalk. */
  lesson?: Scene[];
  /** Where it lies in the picture; everywhere if left out. */
  at?: Area;
}

/** One thing in a lesson: a drawing, an arrow or a tile, in dots of a board 560 wide. */
export interface Chalk {
  draw: string;
  at: [x: number, y: number];
  size?: number;
  colour?: 'white' | 'blue' | 'red' | 'yellow' | 'green';
  turn?: number;
  /** An arrow that ends here. */
  to?: [x: number, y: number];
}
export interface Scene {
  /** Where its frame begins, and how high it is. */
  frame: [y: number, height: number];
  things: Chalk[];
}

/** A picture from one layer, or from several, the first one lowest. */
export interface Recipe extends Layer {
  size: [width: number, height: number];
  layers?: Layer[];
  /** The map of a chapter. */
  chart?: Chart;
}
