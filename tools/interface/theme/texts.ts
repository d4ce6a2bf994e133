/** Inks, gradients and text styles. */
import type { TextStyle } from '#engine/stage/textLayout';

/**
 * The drawings of the skins use some of these as well as the texts: abyss outlines keys and
 * windows, edge rims the plates, and dock ends the gradient of the dock. There they are joined to
 * an opacity by a slash, as in #070d1c/1, so a value has to stay a plain colour without a slash of
 * its own.
 */
export const colours = {
  abyss: '#060a15',
  /** The lower end of docks. */
  dock: '#070d1c',
  deep: '#0c1428',
  panel: '#132040',
  raised: '#1d2f59',
  line: '#35528f',
  edge: '#6f9be8',
  cyan: '#3ed8ff',
  gold: '#ffc857',
  ember: '#ff8610',
  ink: '#eff3ff',
  dim: '#9ca9c0',
  faint: '#62749a',
  good: '#58e03d',
  bad: '#ff4f4f',
};
/** Some texts come in inks made for light paper; on dark surfaces they show as their bright twins. */
export const surfaceInks = {
  dark: {
    '#006518': '#58e03d',
    '#25703c': '#58e03d',
    '#2e6523': '#58e03d',
    '#1e67b9': '#3ed8ff',
    '#8b1eb9': '#db4dff',
    '#be5e00': '#ff8610',
    '#be5f03': '#ff8610',
    '#cd272b': '#ff4f4f',
    '#cca800': '#fff000',
    '#34343c': '#eff3ff',
    '#333333': '#eff3ff',
    '#313d55': '#9ca9c0',
    '#666666': '#9ca9c0',
    '#009900': '#58e03d',
  },
};
/**
 * Stops run from 0 to 1 in rising order, each with its colour. In gold the two middle stops lie
 * close together, at 0.45 and 0.55, which gives a quick change across the middle of the letters.
 */
export const gradients: Record<string, [number, string][]> = {
  gold: [
    [0, '#fffbe6'],
    [0.45, '#ffdf8a'],
    [0.55, '#ffc24a'],
    [1, '#e08a20'],
  ],
  ice: [
    [0, '#ffffff'],
    [0.5, '#cfe4ff'],
    [1, '#7fb0ff'],
  ],
  ember: [
    [0, '#fff0d0'],
    [0.5, '#ffb066'],
    [1, '#ff5a2a'],
  ],
};
/**
 * Only the size is required. A style takes its colour either from color or, through fx, from one
 * of the gradients above by name, so renaming a gradient means changing the styles that use it.
 */
export const texts: Record<string, Partial<TextStyle> & { size: number }> = {
  body: { size: 21, color: colours.ink, leading: 5 },
  sub: { size: 19, color: colours.dim },
  tiny: { size: 16, color: colours.dim },
  label: { size: 20, color: colours.dim },
  name: { size: 23, color: colours.ink },
  val: { font: 'num', size: 26, color: colours.ink, drop: 1 },
  num: { font: 'num', size: 20, color: '#ffffff', stroke: 2, strokeColor: colours.abyss },
  title: { font: 'hy', size: 38, fx: 'gold', drop: 2 },
  hero: { font: 'hy', size: 44, fx: 'ice', drop: 2 },
  power: { font: 'hy', size: 40, fx: 'gold', stroke: 2, strokeColor: '#3a1a08' },
  /** How a battle ended, in front of golden rays. */
  triumph: { font: 'hy', size: 86, fx: 'gold', stroke: 7, strokeColor: '#4a1f06', drop: 4 },
  h1: { font: 'hy', size: 32, color: colours.ink, drop: 1 },
  h2: { size: 25, color: colours.ink, drop: 1 },
  tab: { size: 21, color: '#bccdee' },
  tabon: { size: 22, color: '#ffffff', stroke: 2, strokeColor: '#1b4796' },
  en: { font: 'hy', size: 15, color: colours.faint, spacing: 4 },
  btn: { size: 28, color: '#ffffff', stroke: 2, strokeColor: '#163a78' },
  btngold: { size: 28, color: '#fffdf2', stroke: 2, strokeColor: '#9a4408' },
  /** On the largest keys. */
  cta: { font: 'hy', size: 40, color: '#fffdf2', stroke: 2, strokeColor: '#9a4408' },
  btns: { size: 22, color: '#ffffff', stroke: 2, strokeColor: '#163a78' },
  /** Names below icons: small, and on any ground. */
  cap: { size: 18, color: '#ffffff', stroke: 2, strokeColor: colours.abyss },
};
